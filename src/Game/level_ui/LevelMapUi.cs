using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The places for icons beside the level map, from top to bottom. The first three are on the right, the others on the left.</summary>
public enum MapIconSlot
{
    Festival,
    Rescue,
    Pins,
    Puzzles,
    Escape,
}

/// <summary>Lets features such as minigames add icons to the level map, open screens over the map, and control the level.</summary>
public sealed class LevelMapUi
{
    /// <summary>Limits each column to three icons. A fourth would reach the middle of the screen, where it could cover the player's level on the map.</summary>
    private const int MaxIconsPerColumn = 3;

    private readonly Column[] iconColumns;
    private readonly Row[] iconSlots = [.. Enum.GetValues<MapIconSlot>().Select(static slot => new Row($"place_{slot}") { Active = false })];
    private readonly List<(Element Slot, Func<bool> IsShown)> mapIcons = [];
    private readonly Element screensOverMap = new("screens") { Anchor = Anchor.Stretch };

    /// <summary>Blocks touches on the map behind an open screen, even if the screen covers only a part of the map.</summary>
    private readonly FullScreenCover mapTouchBlocker = new("floor", Color.Transparent) { Active = false };

    public LevelMapUi(SceneObject root, LevelManager manager, MenuReference menus, Action returnToMainPage)
    {
        Root = root;
        Manager = manager;
        ReturnToMainPage = returnToMainPage;
        Menus = menus;
        iconColumns =
        [
            new Column("right")
            {
                Anchor = Anchor.TopRight, Offset = (-10, 128), ChildSpacing = 10, Active = false, Children = [.. iconSlots[..MaxIconsPerColumn]]
            },
            new Column("left")
            {
                Anchor = Anchor.TopLeft, Offset = (10, 128), ChildSpacing = 10, Active = false, Children = [.. iconSlots[MaxIconsPerColumn..]]
            },
        ];
        root.Add(new Canvas("CanvasMapIcons", Layers.LevelPanel, 1)
        {
            MaxWidth = BackgroundImage.ImageWidth, Children = [.. iconColumns], Components = [new MapIconVisibilityUpdater(this)],
        });
        root.Add(new Canvas("CanvasSideScreens", Layers.Windows, -10) { Children = [mapTouchBlocker, screensOverMap] });
    }

    /// <summary>The root object of the scene. Features such as minigames add their own objects to it.</summary>
    public SceneObject Root { get; }

    public LevelManager Manager { get; }

    public MenuReference Menus { get; }

    public Action ReturnToMainPage { get; }

    /// <summary>True if the map is showing and none of the windows in <see cref="Menus"/> is open. A minigame may still cover the map.</summary>
    public bool IsMapShownWithoutMenu => Manager.GameStatus == GameState.Map && !RestartLevel.IsRestarting && !Menus.IsMenuOpen;

    /// <summary>True if neither a window nor a minigame covers the map or is about to cover it, so that a new window may open.</summary>
    public bool IsMapFullyVisible => IsMapShownWithoutMenu && !IsAnyScreenOverMap && !SceneTransition.IsCoveringScreen;

    /// <summary>True while the next level's start window must wait for an animation on the map.</summary>
    public bool IsLevelStartMenuDelayed { get; set; }

    private bool IsAnyScreenOverMap => IsAnyScreenOpen(includeClosing: true);

    /// <summary>
    /// False while a window or screen is open. Becomes true as soon as the window or screen begins to close, so that the icons reappear early.
    /// </summary>
    public bool ShouldShowMapIcons =>
        Manager.GameStatus == GameState.Map && !RestartLevel.IsRestarting && !Menus.ShouldHideMapControls && !IsAnyScreenOpen(includeClosing: false);

    private bool IsAnyScreenOpen(bool includeClosing)
    {
        for (var i = 0; i < screensOverMap.Children.Count; i++)
        {
            if (screensOverMap.Children[i] is not { Active: true } screen || !screen.Exists()) continue;
            if (includeClosing || screen is not Window { IsClosing: true }) return true;
        }
        return false;
    }

    /// <summary>Adds an icon at the edge of the map. Hidden icons leave no gap in their column.</summary>
    /// <param name="isShown">Returns true if the icon should be visible. Called in every frame in which nothing covers the map.</param>
    public T AddMapIcon<T>(MapIconSlot slot, T icon, Func<bool> isShown) where T : Element
    {
        var slotRow = iconSlots[(int)slot];
        slotRow.Add(icon);
        mapIcons.Add((slotRow, isShown));
        return icon;
    }

    /// <summary>Adds a screen or window that covers the map while it is active. The windows in <see cref="Menus"/> open in front of it.</summary>
    /// <param name="onBack">Called when the player presses Escape, unless an element inside the screen handles the key.</param>
    public T AddScreenOverMap<T>(T screen, Action onBack) where T : Element
    {
        screen.BackKeyAction = onBack;
        screensOverMap.Add(screen);
        return screen;
    }

    private sealed class MapIconVisibilityUpdater(LevelMapUi levelMapUi) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            levelMapUi.mapTouchBlocker.Active = levelMapUi.IsAnyScreenOverMap;
            var showsIcons = levelMapUi.ShouldShowMapIcons;
            // Fade only the two columns: a common parent would be as large as the screen and expensive to fade.
            foreach (var column in levelMapUi.iconColumns) column.FadeAndSetActive(showsIcons);
            if (!levelMapUi.IsMapFullyVisible) return;
            foreach (var (slot, isShown) in levelMapUi.mapIcons) slot.Active = isShown();
        }
    }
}
