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

    private readonly Dictionary<MainTab, (Lazy<Element> View, string[] Needs)> views = [];
    private readonly motion_navarPaiin gardenParallax;
    private Element shownView;
    private Tween? pendingSwitch, fadeTween;

    internal PageViews(Element home, motion_navarPaiin pose) : base("Panel_Main_menu")
    {
        this.gardenParallax = pose;
        Anchor = Anchor.Stretch;
        Add(shownView = home);
    }

    public BottomBar Bar { get; } = new();

    /// <summary>The tab whose view shows.</summary>
    public MainTab ShownTab { get; private set; } = MainTab.Main;

    /// <summary>The tab whose view shows, or is about to.</summary>
    public MainTab ChosenTab { get; private set; } = MainTab.Main;

    public bool IsSwitching => pendingSwitch is { Done: false } || fadeTween is { Done: false };

    /// <summary>Gives a tab its place in the bar.</summary>
    /// <param name="build">The view. It learns of each opening by being switched on.</param>
    /// <param name="pressed">What the tab does, where that is more than to <see cref="Open"/> its view.</param>
    /// <param name="count">What its badge says; asked in every frame.</param>
    /// <param name="needs">Large sheets of the view. They are read while the tab gives way.</param>
    public void Add(MainTab tab, Func<Element> build, Action? pressed = null, Func<int>? count = null, params string[] needs)
    {
        views.Add(tab, (new Lazy<Element>(build), needs));
        Bar.Add(tab, pressed ?? (() => Open(tab)), count);
    }

    /// <summary>Goes to a tab as a player does. Nothing happens where the page has no such tab.</summary>
    public void Press(MainTab tab) => Bar.Press(tab);

    /// <summary>Shows a view after a moment, and leaves the bar as it is. Of two quick calls the later wins.</summary>
    public void Open(MainTab tab)
    {
        ChosenTab = tab;
        gardenParallax.Play(tab.GardenPose);
        World.Current.Assets.PreloadSheets(views[tab].Needs);
        pendingSwitch?.Cancel();
        pendingSwitch = World.Current.Tweens.CallAfter(OpenDelaySeconds, () => Show(tab), this).InRealTime();
    }

    private void Show(MainTab tab)
    {
        var view = views[tab].View.Value;
        var isAtHome = ShownTab == MainTab.Main || tab == MainTab.Main;
        ShownTab = tab;
        if (view == shownView) return;
        if (isAtHome) fadeTween = FadeOutView(shownView, tab == MainTab.Main ? 0 : FadeDelaySeconds);
        else shownView.Active = false;
        shownView = view;
        if (view.Parent == null) Add(view);
        view.Active = true;
    }

    private static Tween FadeOutView(Element view, float after)
    {
        view.Interactable = false;
        view.FreezesWhileFading = true;
        return view.FadeTo(0, FadeSeconds).WithDelay(after).Then(() =>
        {
            view.Active = false;
            view.Interactable = true;
            view.Alpha = 1;
        });
    }
}
