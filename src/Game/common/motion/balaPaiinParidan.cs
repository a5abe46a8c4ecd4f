/*
 * Runs two endless coroutines side by side, one for the height and one for the vertical scale.
 * Update starts both, and each height cycle sets ejazedsy to release one squeeze in the other.
 * Both measure against the values stored in OnStart, so overshoot from a last step doesn't add up.
 */
namespace Tarnvik.Common;

/// <summary>Makes its object crouch, jump, land and rest in an endless loop.</summary>
public sealed class balaPaiinParidan : Component, IUpdate
{
    private const float y_rang = 3, dy_speed = 80, dyS_speed = 5;

    private float Ystart;
    private Vector2 Start_scale;
    private bool isRunning, ejazedsy;

    private static float DeltaTime => World.Current.Clock.DeltaTime;

    protected override void OnStart() => (Ystart, Start_scale) = (Object.Position.Y, Object.Scale);

    /// <summary>Deactivating the object stops its coroutines. Resetting the flag lets <see cref="Update"/> start them again.</summary>
    protected override void OnDisabled() => isRunning = false;

    public void Update()
    {
        if (isRunning) return;
        isRunning = true;
        RunCoroutine(dy());
        RunCoroutine(SqueezeBeforeJump());
    }

    private IEnumerator dy()
    {
        while (true)
        {
            ejazedsy = true;
            // With y_rang at 3, the object dips to 3 below Ystart at 240 units per second, then
            // rises to 9 above it at 80.
            for (; Ystart - Y < y_rang; Y -= 3 * dy_speed * DeltaTime) yield return null;
            for (; Y - Ystart < 3 * y_rang; Y += dy_speed * DeltaTime) yield return null;
            for (; Y - Ystart > 0; Y -= dy_speed * DeltaTime) yield return null;
            yield return Wait.Seconds(1.3f);
        }
    }

    private IEnumerator SqueezeBeforeJump()
    {
        while (true)
        {
            while (!ejazedsy) yield return null;
            // Cleared before the squeeze, so that one signal gives one squeeze.
            ejazedsy = false;
            for (; ScaleY >= 0.85f * Start_scale.Y; ScaleY -= 3 * dyS_speed * DeltaTime) yield return null;
            for (; ScaleY < Start_scale.Y; ScaleY += dyS_speed * DeltaTime) yield return null;
        }
    }

    private float Y
    {
        get => Object.Position.Y;
        set => Object.Position = new Vector2(Object.Position.X, value);
    }

    private float ScaleY
    {
        get => Object.Scale.Y;
        // Each write also sets the width back to its stored value.
        set => Object.Scale = new Vector2(Start_scale.X, value);
    }
}
