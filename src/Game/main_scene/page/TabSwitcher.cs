namespace Tarnvik.MainPage;

/// <summary>
/// The views of the main page's tabs. One of them is open at a time. Except for the home view, each is created when its tab is first opened, and then kept.
/// </summary>
public sealed class TabSwitcher : Element
{
    /// <summary>The time between a click on a tab and the change to its view. Meanwhile, the tab's press animation is played.</summary>
    private const float ViewOpenDelaySeconds = 0.3f;

    /// <summary>How long the old view takes to fade out when the home tab is opened or left. Between two other tabs, the view changes without a fade.</summary>
    private const float ViewFadeSeconds = 0.16f;

    /// <summary>The delay before the home view fades out, so that the fade doesn't slow down the new view's first frames, which take long to draw.</summary>
    private const float HomeViewFadeDelaySeconds = 0.05f;

    private readonly Dictionary<MainTab, (Lazy<Element> View, string[] SpriteSheetNames)> views = [];
    private readonly motion_navarPaiin backgroundShiftAnimation;
    private Element shownView;
    private Tween? pendingViewSwitch, fadeTween;

    internal TabSwitcher(Element homeView, motion_navarPaiin backgroundShiftAnimation) : base("Panel_Main_menu")
    {
        this.backgroundShiftAnimation = backgroundShiftAnimation;
        Anchor = Anchor.Stretch;
        Add(shownView = homeView);
    }

    public BottomTabBar TabBar { get; } = new();

    public MainTab ShownTab { get; private set; } = MainTab.Home;

    /// <summary>The tab that was chosen last. Its view may not be visible yet.</summary>
    public MainTab ChosenTab { get; private set; } = MainTab.Home;

    public bool IsSwitchingView => pendingViewSwitch is { IsDone: false } || fadeTween is { IsDone: false };

    /// <param name="createView">Creates the tab's view. The view is activated each time the tab is opened.</param>
    /// <param name="onPressed">Called when the player presses the tab. If null, the tab's view is opened.</param>
    /// <param name="getBadgeCount">Returns the number on the tab's badge. Called in every frame. Null if the tab has no badge.</param>
    /// <param name="spriteSheetNames">Large sprite sheets that the view needs. They are loaded while the tab's press animation is played.</param>
    public void Add(MainTab tab, Func<Element> createView, Action? onPressed = null, Func<int>? getBadgeCount = null, params string[] spriteSheetNames)
    {
        views.Add(tab, (new Lazy<Element>(createView), spriteSheetNames));
        TabBar.Add(tab, onPressed ?? (() => Open(tab)), getBadgeCount);
    }

    /// <summary>Opens a tab as if the player had pressed it. Does nothing if the page has no such tab.</summary>
    public void PressTab(MainTab tab) => TabBar.PressTab(tab);

    /// <summary>Shows a tab's view after a short delay. To also highlight the tab in the bar at the bottom, call <see cref="PressTab"/> instead.</summary>
    public void Open(MainTab tab)
    {
        ChosenTab = tab;
        backgroundShiftAnimation.Play(tab.BackgroundShiftName);
        World.Current.Assets.PreloadSpriteSheets(views[tab].SpriteSheetNames);
        pendingViewSwitch?.Cancel();
        pendingViewSwitch = World.Current.Tweens.CallAfter(ViewOpenDelaySeconds, () => Show(tab), this).UseRealTime();
    }

    private void Show(MainTab tab)
    {
        var view = views[tab].View.Value;
        var involvesHomeView = ShownTab == MainTab.Home || tab == MainTab.Home;
        ShownTab = tab;
        if (view == shownView) return;
        if (involvesHomeView) fadeTween = FadeOutView(shownView, tab == MainTab.Home ? 0 : HomeViewFadeDelaySeconds);
        else shownView.Active = false;
        shownView = view;
        if (view.Parent == null) Add(view);
        view.Active = true;
    }

    private static Tween FadeOutView(Element view, float delaySeconds)
    {
        view.IsInteractable = false;
        view.UsesSnapshotWhileFading = true;
        return view.FadeTo(0, ViewFadeSeconds).WithDelay(delaySeconds).OnCompleted(() =>
        {
            view.Active = false;
            view.IsInteractable = true;
            view.Alpha = 1;
        });
    }
}
