namespace Tarnvik.Common;

/// <summary>Animates a tapped icon on the main page: the icon shrinks briefly and grows back.</summary>
internal static class IconPressAnimation
{
    private const float dS_speed = 2.5f, timeRest_Scale = 0.2f, minPersent_scale = 0.8f;

    private static Vector2 ScaleChangePerFrame => new(dS_speed * World.Current.Clock.DeltaTime);

    /// <summary>Shrinks the icon, pauses, then grows it to <paramref name="endScaleRatio"/> times its start size.</summary>
    public static IEnumerator Play(SceneObject icon, Vector2 startScale, float endScaleRatio)
    {
        for (var size = startScale; icon.Scale.Y >= minPersent_scale * startScale.Y; icon.Scale = size)
        {
            size -= ScaleChangePerFrame;
            yield return null;
        }
        yield return Wait.Seconds(timeRest_Scale);
        for (var size = icon.Scale; icon.Scale.Y < endScaleRatio * startScale.Y; icon.Scale = size)
        {
            size += ScaleChangePerFrame;
            yield return null;
        }
    }
}

/// <summary>Plays the press animation on an icon and then restores its size.</summary>
public sealed class pressIcon : Component
{
    private Vector2 Start_scale;
    private bool running;

    protected override void OnStart() => Start_scale = Object.Scale;

    public void change_scale()
    {
        if (!running) RunCoroutine(PlayPressAnimation());
    }

    private IEnumerator PlayPressAnimation()
    {
        running = true;
        try
        {
            yield return IconPressAnimation.Play(Object, Start_scale, endScaleRatio: 1);
        }
        finally
        {
            // Restore the size here, because this code also runs if the icon is hidden during the animation.
            Object.Scale = Start_scale;
            running = false;
        }
    }
}
