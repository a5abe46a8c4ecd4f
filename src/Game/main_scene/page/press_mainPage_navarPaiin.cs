namespace Tarnvik.MainPage;

/// <summary>Highlights the chosen tab in the bar at the bottom, and animates the press. Only one press is animated at a time.</summary>
public sealed class press_mainPage_navarPaiin : Component
{
    private const float maxPersent_scale = 1.07f, LiftHeight = 20;

    /// <param name="LiftedPart">The part of the tab that moves up while the tab is chosen.</param>
    internal sealed record TabParts(MainTab Tab, Element Icon, Element Background, Element LiftedPart);

    private readonly List<TabParts> tabs = [];
    private TabParts? chosenTab, pressedTab;
    private bool isAnimating;

    public MainTab? ChosenTab => chosenTab?.Tab;

    internal void Add(TabParts tabParts) => tabs.Add(tabParts);

    protected override void OnStart() => MarkChosenTab(tabs.First(static tabParts => tabParts.Tab == MainTab.Home));

    /// <summary>Highlights a tab after its press animation. If the player presses other tabs during the animation, the last of them is highlighted.</summary>
    public void select(MainTab tab)
    {
        pressedTab = tabs.Find(tabParts => tabParts.Tab == tab);
        if (!isAnimating && pressedTab != null && pressedTab != chosenTab) RunCoroutine(AnimatePress(pressedTab));
    }

    private IEnumerator AnimatePress(TabParts tabParts)
    {
        isAnimating = true;
        try
        {
            yield return IconPressAnimation.Play(tabParts.Icon, Vector2.One, maxPersent_scale);
        }
        finally
        {
            // If the bar is hidden during the animation, the coroutine is stopped. The finally block still runs then, so that later presses can be animated.
            isAnimating = false;
            MarkChosenTab(pressedTab ?? tabParts);
        }
    }

    private void MarkChosenTab(TabParts newTab)
    {
        chosenTab = newTab;
        foreach (var tabParts in tabs)
        {
            tabParts.Background.Active = tabParts == newTab;
            MoveIcon(tabParts.LiftedPart, tabParts == newTab ? -LiftHeight : 0);
            tabParts.Icon.Scale = new Vector2(tabParts == newTab ? maxPersent_scale : 1);
        }
    }

    private static void MoveIcon(Element icon, float targetY)
    {
        icon.CancelTweens();
        var from = icon.Offset.Y;
        if (from != targetY) icon.Animate(0.15f, share => icon.Offset = (0, float.Lerp(from, targetY, share))).WithEase(Easings.OutBack).UseRealTime();
    }
}
