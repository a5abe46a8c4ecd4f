namespace Tarnvik.MainPage;

/// <summary>
/// Marks the chosen tab. A pressed icon shrinks, rests and grows over its size; meanwhile the bar plays no other press.
/// </summary>
public sealed class press_mainPage_navarPaiin : Component
{
    private const float minPersent_scale = 0.8f, maxPersent_scale = 1.07f;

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
            yield return IconPress.Play(place.Icon, Vector2.One, minPersent_scale, maxPersent_scale);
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
            place.Lifted.Offset = (0, place == choice ? -20 : 0);
            place.Icon.Scale = new Vector2(place == choice ? maxPersent_scale : 1);
        }
    }
}

/// <summary>The same press for an icon by itself, which returns to its size.</summary>
public sealed class pressIcon : Component
{
    private Vector2 Start_scale;
    private bool running;

    protected override void OnStart() => Start_scale = Object.Scale;

    public void change_scale()
    {
        if (!running) Run(Press());
    }

    private IEnumerator Press()
    {
        running = true;
        try
        {
            yield return IconPress.Play(Object, Start_scale, 0.8f, 1);
        }
        finally
        {
            running = false;
        }
    }
}

internal static class IconPress
{
    private const float dS_speed = 2.5f, timeRest_Scale = 0.2f;

    /// <summary>Shrinks to one share of the size, rests, and grows to the other.</summary>
    public static IEnumerator Play(SceneObject icon, Vector2 start, float least, float most)
    {
        for (var size = start; icon.Scale.Y >= least * start.Y; icon.Scale = size)
        {
            size -= Step;
            yield return null;
        }
        yield return Wait.Seconds(timeRest_Scale);
        for (var size = icon.Scale; icon.Scale.Y < most * start.Y; icon.Scale = size)
        {
            size += Step;
            yield return null;
        }
    }

    private static Vector2 Step => new(dS_speed * World.Current.Clock.DeltaTime);
}
