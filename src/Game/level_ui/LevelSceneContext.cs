using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Who stands at the edges of the map, from the top down: three on the right, the others on the left.</summary>
public enum MapIconSlot
{
    Festival,
    Rescue,
    Pins,
    Puzzles,
    Escape,
}

/// <summary>What the level scene offers its features: the level, icons on the map, and room for screens over it.</summary>
public sealed class LevelSceneContext
{
    /// <summary>A longer column would reach the middle of the picture, and cover the player's level where the road swings out.</summary>
    private const int MaxIconsPerColumn = 3;

    private readonly Column[] iconColumns;
    private readonly Row[] iconSlots = [.. Enum.GetValues<MapIconSlot>().Select(static slot => new Row($"place_{slot}") { Active = false })];
    private readonly List<(Element Slot, Func<bool> IsShown)> icons = [];
    private readonly Element screenLayer = new("screens") { Anchor = Anchor.Stretch };

    /// <summary>Keeps drags and taps from the map, however little of it a screen covers.</summary>
    private readonly FullScreenCover touchBlocker = new("floor", Color.Transparent) { Active = false };

    public LevelSceneContext(SceneObject root, LevelManager manager, MenuReference menus, Action returnToMainPage)
    {
        Root = root;
        Manager = manager;
        ReturnToMainPage = returnToMainPage;
        Menus = menus;
        iconColumns =
        [
            new Column("right") { Anchor = Anchor.TopRight, Offset = (-10, 128), ChildSpacing = 10, Active = false, Children = [.. iconSlots[..MaxIconsPerColumn]] },
            new Column("left") { Anchor = Anchor.TopLeft, Offset = (10, 128), ChildSpacing = 10, Active = false, Children = [.. iconSlots[MaxIconsPerColumn..]] },
        ];
        root.Add(new Canvas("CanvasMapIcons", Layers.LevelPanel, 1)
        {
            MaxWidth = BackgroundImage.ImageWidth, Children = [.. iconColumns], Components = [new MapIconVisibilityUpdater(this)],
        });
        root.Add(new Canvas("CanvasSideScreens", Layers.Windows, -10) { Children = [touchBlocker, screenLayer] });
    }

    /// <summary>For what a feature needs in the scene besides its icon and its screen.</summary>
    public SceneObject Root { get; }

    public LevelManager Manager { get; }

    /// <summary>The windows around a level.</summary>
    public MenuReference Menus { get; }

    /// <summary>The way to the main page.</summary>
    public Action ReturnToMainPage { get; }

    /// <summary>The map is the scene's state, and none of its own windows is open. A side game that runs may go on.</summary>
    public bool IsMapShowing => Manager.GameStatus == GameState.Map && !RestartLevel.IsRestarting && !Menus.IsMenuOpen;

    /// <summary>The map is showing, and no side game lies over it. Something new may open.</summary>
    public bool IsMapUncovered => IsMapShowing && !IsScreenOpen;

    /// <summary>Something is told on the map that the panel of the next level would hide; it waits for that long.</summary>
    public bool IsEntryMenuDelayed { get; set; }

    private bool IsScreenOpen => IsAnyScreenOpen(includeClosing: true);

    /// <summary>The icons make room for whatever opens, until that closes.</summary>
    private bool ShouldShowIcons => Manager.GameStatus == GameState.Map && !RestartLevel.IsRestarting && !Menus.ShouldHideMapControls && !IsAnyScreenOpen(includeClosing: false);

    private bool IsAnyScreenOpen(bool includeClosing)
    {
        for (var i = 0; i < screenLayer.Children.Count; i++)
        {
            if (screenLayer.Children[i] is not { Active: true } screen || !screen.Exists()) continue;
            if (includeClosing || screen is not Window { IsClosing: true }) return true;
        }
        return false;
    }

    /// <summary>Puts an icon into its column, which closes up around those that are hidden.</summary>
    /// <param name="isShown">Asked in every frame in which the map is free.</param>
    public T AddIcon<T>(MapIconSlot slot, T icon, Func<bool> isShown) where T : Element
    {
        var slotRow = iconSlots[(int)slot];
        slotRow.Add(icon);
        icons.Add((slotRow, isShown));
        return icon;
    }

    /// <summary>Lays a screen or window over the map, under the scene's own windows. It is open while it is active.</summary>
    /// <param name="onBack">What Escape does, unless something inside the screen has an answer of its own.</param>
    public T AddScreen<T>(T screen, Action onBack) where T : Element
    {
        screen.BackKeyAction = onBack;
        screenLayer.Add(screen);
        return screen;
    }

    private sealed class MapIconVisibilityUpdater(LevelSceneContext levelScene) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            levelScene.touchBlocker.Active = levelScene.IsScreenOpen;
            var showsIcons = levelScene.ShouldShowIcons;
            // Each by itself: all that lies between them need not be faded.
            foreach (var column in levelScene.iconColumns) column.FadeAndSetActive(showsIcons);
            if (!levelScene.IsMapUncovered) return;
            foreach (var (slot, isShown) in levelScene.icons) slot.Active = isShown();
        }
    }
}
