namespace Tarnvik.MainPage;

/// <summary>
/// Marks the chosen tab. A pressed icon shrinks, rests and grows over its size; meanwhile the bar takes no other press.
/// </summary>
public sealed class press_mainPage_navarPaiin(params press_mainPage_navarPaiin.Place[] places) : Component
{
    private const float minPersent_scale = 0.8f, maxPersent_scale = 1.07f;

    /// <param name="Lifted">Stands higher while the tab is chosen.</param>
    public sealed record Place(MainTab Tab, Element Icon, Element Background, Element Lifted)
    {
        public Vector2 Start_scale { get; set; }
    }

    private Place? chosen, pressed;

    public MainTab? Chosen => chosen?.Tab;

    protected override void OnStart()
    {
        foreach (var place in places) place.Start_scale = place.Icon.Scale;
        Choose(Array.Find(places, static place => place.Tab == MainTab.Main)!);
        chosen!.Icon.Scale = maxPersent_scale * chosen.Start_scale;
    }

    /// <summary>Nothing happens on the chosen tab, nor while another is being pressed.</summary>
    public void select(MainTab tab)
    {
        if (pressed != null || chosen?.Tab == tab || Array.Find(places, place => place.Tab == tab) is not { } place) return;
        pressed = place;
        Run(Press(place));
    }

    private IEnumerator Press(Place place)
    {
        try
        {
            yield return IconPress.Play(place.Icon, place.Start_scale, minPersent_scale, maxPersent_scale);
        }
        finally
        {
            // The bar may be hidden meanwhile.
            pressed = null;
            Choose(place);
        }
    }

    private void Choose(Place choice)
    {
        chosen = choice;
        foreach (var place in places)
        {
            place.Background.Active = place == choice;
            place.Lifted.Offset = (0, place == choice ? -20 : 0);
            if (place != choice) place.Icon.Scale = place.Start_scale;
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
