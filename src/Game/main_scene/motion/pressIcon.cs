namespace Tarnvik.MainPage;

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
