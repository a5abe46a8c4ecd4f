using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Who stands at the edges of the map, from the top down: three on the right, the others on the left.</summary>
public enum MapPlace
{
    Festival,
    Rescue,
    Pins,
    Puzzles,
    Escape,
}

/// <summary>What the level scene offers its features: the level, icons on the map, and room for screens over it.</summary>
public sealed class LevelStage
{
    /// <summary>A longer column would reach the middle of the picture, and cover the player's level where the road swings out.</summary>
    private const int InColumn = 3;

    private readonly Column[] columns;
    private readonly Row[] slots = [.. Enum.GetValues<MapPlace>().Select(static place => new Row($"place_{place}") { Active = false })];
    private readonly List<(Element Slot, Func<bool> IsShown)> icons = [];
    private readonly Element screens = new("screens") { Anchor = Anchor.Stretch };

    /// <summary>Keeps drags and taps from the map, however little of it a screen covers.</summary>
    private readonly Cover floor = new("floor", Color.Clear) { Active = false };

    public LevelStage(SceneObject root, LevelManager manager, MenuReference menus, Action goHome)
    {
        Root = root;
        Manager = manager;
        GoHome = goHome;
        Menus = menus;
        columns =
        [
            new Column("right") { Anchor = Anchor.TopRight, Offset = (-10, 128), Gap = 10, Active = false, Children = [.. slots[..InColumn]] },
            new Column("left") { Anchor = Anchor.TopLeft, Offset = (10, 128), Gap = 10, Active = false, Children = [.. slots[InColumn..]] },
        ];
        root.Add(new Canvas("CanvasMapIcons", Layers.LevelPanel, 1)
        {
            Widest = Scenery.Breadth, Children = [.. columns], Components = [new Upkeep(this)],
        });
        root.Add(new Canvas("CanvasSideScreens", Layers.Windows, -10) { Children = [floor, screens] });
    }

    /// <summary>For what a feature needs in the scene besides its icon and its screen.</summary>
    public SceneObject Root { get; }

    public LevelManager Manager { get; }

    /// <summary>The windows around a level.</summary>
    public MenuReference Menus { get; }

    /// <summary>The way to the main page.</summary>
    public Action GoHome { get; }

    /// <summary>The map is the scene's state, and none of its own windows is open. A side game that runs may go on.</summary>
    public bool IsMapShowing => Manager.GameStatus == GameState.Map && !RestartLevel.IsUnderWay && !Menus.IsMenuOpen;

    /// <summary>The map is showing, and no side game lies over it. Something new may open.</summary>
    public bool IsMapFree => IsMapShowing && !IsScreenOpen;

    /// <summary>Something is told on the map that the panel of the next level would hide; it waits for that long.</summary>
    public bool IsTelling { get; set; }

    private bool IsScreenOpen => IsAnyOpen(orClosing: true);

    /// <summary>The icons make room for whatever opens, until that closes.</summary>
    private bool HasRoomForIcons => Manager.GameStatus == GameState.Map && !RestartLevel.IsUnderWay && !Menus.TakesRoom && !IsAnyOpen(orClosing: false);

    private bool IsAnyOpen(bool orClosing)
    {
        for (var i = 0; i < screens.Children.Count; i++)
        {
            if (screens.Children[i] is not { Active: true } screen || !screen.Exists()) continue;
            if (orClosing || screen is not Window { IsClosing: true }) return true;
        }
        return false;
    }

    /// <summary>Puts an icon into its column, which closes up around those that are hidden.</summary>
    /// <param name="isShown">Asked in every frame in which the map is free.</param>
    public T AddIcon<T>(MapPlace place, T icon, Func<bool> isShown) where T : Element
    {
        var slot = slots[(int)place];
        slot.Add(icon);
        icons.Add((slot, isShown));
        return icon;
    }

    /// <summary>Lays a screen or window over the map, under the scene's own windows. It is open while it is active.</summary>
    /// <param name="back">What Escape does, unless something inside the screen has an answer of its own.</param>
    public T AddScreen<T>(T screen, Action back) where T : Element
    {
        screen.Back = back;
        screens.Add(screen);
        return screen;
    }

    private sealed class Upkeep(LevelStage stage) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            stage.floor.Active = stage.IsScreenOpen;
            var hasRoom = stage.HasRoomForIcons;
            // Each by itself: all that lies between them need not be faded.
            foreach (var column in stage.columns) column.Show(hasRoom);
            if (!stage.IsMapFree) return;
            foreach (var (slot, isShown) in stage.icons) slot.Active = isShown();
        }
    }
}
