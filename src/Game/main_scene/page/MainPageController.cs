using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page. Features add their icons, windows and views to it, but the page itself has no reference to any feature. <c>docs/screens.md</c> explains how
/// to add a feature.
/// </summary>
public sealed class MainPageController : Component, IUpdate
{
    private readonly SceneObject featureComponents = new("Features");
    private readonly IconColumn rightIconColumn = new("column_own", isOnRight: true), leftIconColumn = new("column_shared", isOnRight: false);
    private bool wasHomeViewFullyVisible = true;

    public MainPageController(SceneObject root, group_mgr server)
    {
        ServerClient = server;
        main_form = new Element("main_form")
        {
            Anchor = Anchor.StretchHeight, Size = (720, Element.AutoSize), Children = [Mascot, rightIconColumn, leftIconColumn]
        };
        TabSwitcher = new TabSwitcher(main_form, Garden.LayerShiftAnimation);
        Navigation = new btn_Handeler(TabSwitcher, Windows, SceneLoader);
        TabSwitcher.Add(MainTab.Home, () => main_form, Navigation.mainform_Panel);
        TabSwitcher.BackKeyAction = Navigation.GoBack;
        CurrencyBar = new CurrencyBar(Navigation.inc_heart, () => TabSwitcher.PressTab(MainTab.Shop));
        Rewards = new PendingRewards(CurrencyBar, Windows);
        PlayerDataSync = new OptionGen(this);
        LevelResultPresenter = new LevelResultPresenter
        {
            CanStartShowingResults = () => !Windows.HasPriorityWindowOpenOrQueued && !Garden.IsChangingLandscape
                && !Rewards.IsAnimating,
            AreResultsVisible = () => IsHomeViewFullyVisible,
        };

        // Components start in this order. SceneLoader corrects invalid progress, so it must start before the first refresh sends the progress to the server,
        // and before features read it.
        root.Add(new SceneObject("Total") { Components = [SceneLoader, server, PlayerDataSync, new total_script(PlayerDataSync)] });
        root.Add(new SceneObject("Hub") { Components = [this, Navigation, Sounds, Rewards, LevelResultPresenter, new InterfaceSounds()] });
        root.Add(new Canvas("Canvas_main") { Children = [Garden, TabSwitcher, TabSwitcher.TabBar, CurrencyBar, Rewards.BurstLayer] });
        root.Add(Windows);
        root.Add(SceneLoader.Panel_relodScene);
        root.Add(featureComponents);
        root.Add(new SceneObject("Levels") { Components = [new reward_mgr(Rewards)] });
        Windows.CanOpenQueuedWindows = () => IsHomeViewIdle && !LevelResultPresenter.AreResultsPending;
        Windows.CanOpenPriorityWindows = () => IsHomeViewIdle && !LevelResultPresenter.HasStartedShowingResults;
    }

    /// <summary>
    /// The sprite sheets that stay in memory while the main page is open. All others are unloaded when the player returns to the home tab or closes a
    /// window there.
    /// </summary>
    public static string[] AlwaysLoadedSpriteSheetNames => [
        .. GardenBackground.RequiredSpriteSheets, GardenMascot.SpriteSheetName, "ui", "prizes", "chests", "page", "people", "looks",
        .. SideDecorations.RequiredSpriteSheets];

    public group_mgr ServerClient { get; }
    public btn_Handeler Navigation { get; }
    public OptionGen PlayerDataSync { get; }
    public ui_sound Sounds { get; } = new();
    public CurrencyBar CurrencyBar { get; }
    public GardenMascot Mascot { get; } = new();
    public PendingRewards Rewards { get; }

    public GardenBackground Garden { get; } = new();

    /// <summary>Shows the lessons that explain the icons and buttons of the page.</summary>
    internal LessonSpotlight LessonSpotlight { get; } = new();

    /// <summary>Opens another scene, such as the levels, or reloads the main page.</summary>
    public Main_marhaleHA SceneLoader { get; } = new();

    // ---- extension points: features add their tabs, windows and icons here

    /// <summary>The tabs at the bottom of the page, and the view that each of them opens.</summary>
    public TabSwitcher TabSwitcher { get; }

    public WindowStack Windows { get; } = new("CanvasGlobal") { OpensWindowsQueuedByPreviousScene = true };

    public LevelResultPresenter LevelResultPresenter { get; }

    public SettingsWindowControls SettingsControls { get; } = new();

    /// <summary>The view of the home tab. It is 720 units wide and as high as the app window.</summary>
    public Element main_form { get; }

    public MainPageIcon Add(MainPageIcon icon)
    {
        (icon.Slot < IconSlot.Tournament ? rightIconColumn : leftIconColumn).InsertIcon(icon);
        return icon;
    }

    /// <summary>Adds an element to the view of the home tab, in front of the garden. The element's centre is placed at the position.</summary>
    public T PlaceInGarden<T>(GardenPosition position, T element) where T : Element
    {
        main_form.Add(element.WithCentreAt(position.Anchor, position.Offset));
        return element;
    }

    /// <summary>
    /// Adds a component that runs as long as the page exists, no matter which tab or window is open. Components start in the order in which they were added.
    /// </summary>
    public T Add<T>(T component) where T : Component
    {
        featureComponents.Add(new SceneObject(typeof(T).Name) { Components = [component] });
        return component;
    }

    public bool IsHomeViewFullyVisible => main_form.IsActiveInHierarchy && !TabSwitcher.IsSwitchingView && Windows.HasNoOpenWindow;

    private bool IsHomeViewIdle => IsHomeViewFullyVisible && !LessonSpotlight.IsLessonShown && !SceneLoader.Panel_relodScene.Active && !Rewards.IsAnimating
        && !Garden.IsChangingLandscape;

    /// <summary>Raised when the server has changed the player's progress. Everything that shows progress must then be updated.</summary>
    public Signal ProgressChangedByServer { get; } = new();

    void IUpdate.Update()
    {
        if (IsHomeViewFullyVisible && !wasHomeViewFullyVisible) World.Current.Assets.ReplaceLoadedSpriteSheets(AlwaysLoadedSpriteSheetNames);
        wasHomeViewFullyVisible = IsHomeViewFullyVisible;
    }
}
