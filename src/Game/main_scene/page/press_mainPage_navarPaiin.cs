namespace Tarnvik.MainPage;

/// <summary>
/// Marks the chosen tab. A pressed icon shrinks, rests and grows over its size; meanwhile the bar plays no other press.
/// </summary>
public sealed class press_mainPage_navarPaiin : Component
{
    private const float maxPersent_scale = 1.07f, Height = 20;

    /// <param name="Lifted">Stands higher while the tab is chosen.</param>
    internal sealed record Place(MainTab Tab, Element Icon, Element Background, Element Lifted);

    private readonly List<Place> places = [];
    private Place? chosen, wanted;
    private bool busy;

    public MainTab? Chosen => chosen?.Tab;

    internal void Add(Place place) => places.Add(place);

    protected override void OnStart() => Choose(places.First(static place => place.Tab == MainTab.Main));

    /// <summary>Of two quick presses the later is marked in the end, as it is its view that shows.</summary>
    public void select(MainTab tab)
    {
        wanted = places.Find(place => place.Tab == tab);
        if (!busy && wanted != null && wanted != chosen) Run(Press(wanted));
    }

    private IEnumerator Press(Place place)
    {
        busy = true;
        try
        {
            yield return IconPress.Play(place.Icon, Vector2.One, maxPersent_scale);
        }
        finally
        {
            // The bar may be hidden meanwhile.
            busy = false;
            Choose(wanted ?? place);
        }
    }

    private void Choose(Place choice)
    {
        chosen = choice;
        foreach (var place in places)
        {
            place.Background.Active = place == choice;
            Lift(place.Lifted, place == choice ? -Height : 0);
            place.Icon.Scale = new Vector2(place == choice ? maxPersent_scale : 1);
        }
    }

    private static void Lift(Element icon, float to)
    {
        icon.StopMotion();
        var from = icon.Offset.Y;
        if (from != to) icon.Animate(0.15f, share => icon.Offset = (0, float.Lerp(from, to, share))).With(Eases.OutBack).InRealTime();
    }
}
