namespace Tarnvik.Common;

/// <summary>How the icons of the page look when they are pressed.</summary>
internal static class IconPress
{
    private const float dS_speed = 2.5f, timeRest_Scale = 0.2f, minPersent_scale = 0.8f;

    private static Vector2 Step => new(dS_speed * World.Current.Clock.DeltaTime);

    /// <summary>Shrinks, rests, and grows to a share of its size.</summary>
    public static IEnumerator Play(SceneObject icon, Vector2 start, float growsTo)
    {
        for (var size = start; icon.Scale.Y >= minPersent_scale * start.Y; icon.Scale = size)
        {
            size -= Step;
            yield return null;
        }
        yield return Wait.Seconds(timeRest_Scale);
        for (var size = icon.Scale; icon.Scale.Y < growsTo * start.Y; icon.Scale = size)
        {
            size += Step;
            yield return null;
        }
    }
}
