namespace Tarnvik.MainPage;

/// <summary>The views behind the tabs, of which one shows. Each is built when it is first opened, and then kept.</summary>
public sealed class PageViews : Element
{
    /// <summary>A view opens this long after the click, while its tab gives way.</summary>
    private const float OpenDelaySeconds = 0.3f;

    /// <summary>So long what the garden holds fades behind a view, and a view before the garden. Two views change places at once.</summary>
    private const float FadeSeconds = 0.16f;

    /// <summary>The first pictures of a view have enough to do without the fading of the garden behind it.</summary>
    private const float FadeDelaySeconds = 0.05f;

    private readonly Dictionary<MainTab, (Lazy<Element> View, string[] SpriteSheetNames)> views = [];
    private readonly motion_navarPaiin gardenParallax;
    private Element shownView;
    private Tween? pendingSwitch, fadeTween;

    internal PageViews(Element homeView, motion_navarPaiin gardenParallax) : base("Panel_Main_menu")
    {
        this.gardenParallax = gardenParallax;
        Anchor = Anchor.Stretch;
        Add(shownView = homeView);
    }

    public BottomBar Bar { get; } = new();

    /// <summary>The tab whose view shows.</summary>
    public MainTab ShownTab { get; private set; } = MainTab.Home;

    /// <summary>The tab whose view shows, or is about to.</summary>
    public MainTab ChosenTab { get; private set; } = MainTab.Home;

    public bool IsSwitching => pendingSwitch is { IsDone: false } || fadeTween is { IsDone: false };

    /// <summary>Gives a tab its place in the bar.</summary>
    /// <param name="createView">The view. It learns of each opening by being switched on.</param>
    /// <param name="onPressed">What the tab does, where that is more than to <see cref="Open"/> its view.</param>
    /// <param name="getBadgeCount">What its badge says; asked in every frame.</param>
    /// <param name="spriteSheetNames">Large sheets of the view. They are read while the tab gives way.</param>
    public void Add(MainTab tab, Func<Element> createView, Action? onPressed = null, Func<int>? getBadgeCount = null, params string[] spriteSheetNames)
    {
        views.Add(tab, (new Lazy<Element>(createView), spriteSheetNames));
        Bar.Add(tab, onPressed ?? (() => Open(tab)), getBadgeCount);
    }

    /// <summary>Goes to a tab as a player does. Nothing happens where the page has no such tab.</summary>
    public void PressTab(MainTab tab) => Bar.PressTab(tab);

    /// <summary>Shows a view after a moment, and leaves the bar as it is. Of two quick calls the later wins.</summary>
    public void Open(MainTab tab)
    {
        ChosenTab = tab;
        gardenParallax.Play(tab.GardenPoseName);
        World.Current.Assets.PreloadSpriteSheets(views[tab].SpriteSheetNames);
        pendingSwitch?.Cancel();
        pendingSwitch = World.Current.Tweens.CallAfter(OpenDelaySeconds, () => Show(tab), this).UseRealTime();
    }

    private void Show(MainTab tab)
    {
        var view = views[tab].View.Value;
        var involvesHomeView = ShownTab == MainTab.Home || tab == MainTab.Home;
        ShownTab = tab;
        if (view == shownView) return;
        if (involvesHomeView) fadeTween = FadeOutView(shownView, tab == MainTab.Home ? 0 : FadeDelaySeconds);
        else shownView.Active = false;
        shownView = view;
        if (view.Parent == null) Add(view);
        view.Active = true;
    }

    private static Tween FadeOutView(Element view, float delaySeconds)
    {
        view.IsInteractable = false;
        view.UsesSnapshotWhileFading = true;
        return view.FadeTo(0, FadeSeconds).WithDelay(delaySeconds).OnCompleted(() =>
        {
            view.Active = false;
            view.IsInteractable = true;
            view.Alpha = 1;
        });
    }
}
