namespace Tarnvik.MainPage;

/// <summary>
/// Marks the chosen tab. A pressed icon shrinks, rests and grows over its size; meanwhile the bar plays no other press.
/// </summary>
public sealed class press_mainPage_navarPaiin : Component
{
    private const float maxPersent_scale = 1.07f, LiftHeight = 20;

    /// <param name="LiftedPart">Stands higher while the tab is chosen.</param>
    internal sealed record TabParts(MainTab Tab, Element Icon, Element Background, Element LiftedPart);

    private readonly List<TabParts> tabs = [];
    private TabParts? chosenTab, pressedTab;
    private bool isAnimating;

    public MainTab? ChosenTab => chosenTab?.Tab;

    internal void Add(TabParts place) => tabs.Add(place);

    protected override void OnStart() => MarkChosen(tabs.First(static place => place.Tab == MainTab.Main));

    /// <summary>Of two quick presses the later is marked in the end, as it is its view that shows.</summary>
    public void select(MainTab tab)
    {
        pressedTab = tabs.Find(place => place.Tab == tab);
        if (!isAnimating && pressedTab != null && pressedTab != chosenTab) RunCoroutine(AnimatePress(pressedTab));
    }

    private IEnumerator AnimatePress(TabParts place)
    {
        isAnimating = true;
        try
        {
            yield return IconPress.Play(place.Icon, Vector2.One, maxPersent_scale);
        }
        finally
        {
            // The bar may be hidden meanwhile.
            isAnimating = false;
            MarkChosen(pressedTab ?? place);
        }
    }

    private void MarkChosen(TabParts choice)
    {
        chosenTab = choice;
        foreach (var place in tabs)
        {
            place.Background.Active = place == choice;
            MoveIcon(place.LiftedPart, place == choice ? -LiftHeight : 0);
            place.Icon.Scale = new Vector2(place == choice ? maxPersent_scale : 1);
        }
    }

    private static void MoveIcon(Element icon, float to)
    {
        icon.StopMotion();
        var from = icon.Offset.Y;
        if (from != to) icon.Animate(0.15f, share => icon.Offset = (0, float.Lerp(from, to, share))).WithEase(Eases.OutBack).InRealTime();
    }
}
