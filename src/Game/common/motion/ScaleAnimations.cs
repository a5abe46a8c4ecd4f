namespace Tarnvik.Common;

/// <summary>Makes its object pulse like a heart, always two beats in a row.</summary>
public class motion_zaraban_ui : Component, IUpdate
{
    protected const float MinPulseScale = 0.85f;

    public float speed_scale_cube { get; init; } = 0.6f;

    /// <summary>Whether the pulse animation continues. If set to false, the animation stops after the current pair of beats.</summary>
    public bool ejzeScale { get; set; } = true;

    /// <summary>True if the last pulse animation has ended, so that the next one can start.</summary>
    public bool ejaze_etmam { get; private set; } = true;

    protected override void OnStart() => Object.Scale = Vector2.One;

    /// <summary>Deactivating the object stops its pulse animation. Mark it as finished, so that the next one can start.</summary>
    protected override void OnDisabled() => ejaze_etmam = true;

    public void Update()
    {
        if (!ejzeScale || !ejaze_etmam) return;
        ejaze_etmam = false;
        RunCoroutine(change_scale());
    }

    protected virtual IEnumerator WaitBetweenPulses()
    {
        yield break;
    }

    private IEnumerator change_scale()
    {
        var size = 1f;
        for (var beat = 0; beat < 2; beat++)
        {
            for (; Object.Scale.X >= MinPulseScale; Object.Scale = new Vector2(size -= ScaleChangePerFrame)) yield return null;
            for (; Object.Scale.X <= 1; Object.Scale = new Vector2(size += ScaleChangePerFrame)) yield return null;
        }
        yield return WaitBetweenPulses();
        ejaze_etmam = true;
    }

    private float ScaleChangePerFrame => speed_scale_cube * World.Current.Clock.DeltaTime;
}

/// <summary>A heartbeat animation that pauses for a second after every two beats.</summary>
public sealed class motion_zaraban_ba_stop : motion_zaraban_ui
{
    protected override IEnumerator WaitBetweenPulses()
    {
        yield return Wait.RealSeconds(1);
    }
}

/// <summary>Grows its object from nothing to slightly more than its normal size, then shrinks it to its normal size.</summary>
public sealed class scale0ta100 : Component
{
    private const float speed_scale_change = 3, max_scale = 1.1f;

    private float goal;

    /// <summary>Hides the object at once, because it may be drawn before <see cref="OnStart"/> is called.</summary>
    protected override void OnCreated() => (goal, Object.Scale) = (Object.Scale.X, Vector2.Zero);

    protected override void OnStart() => RunCoroutine(change_scale());

    private IEnumerator change_scale()
    {
        var size = 0f;
        for (; Object.Scale.X <= max_scale * goal; Object.Scale = new Vector2(size += ScaleChangePerFrame)) yield return null;
        for (; Object.Scale.X >= goal; Object.Scale = new Vector2(size -= ScaleChangePerFrame)) yield return null;
    }

    private static float ScaleChangePerFrame => speed_scale_change * World.Current.Clock.DeltaTime;
}

/// <summary>Grows several objects from nothing, each at its own speed and to its own size.</summary>
public sealed class change_scale(params (SceneObject Object, float Size, float Speed)[] objects) : Component, IUpdate
{
    protected override void OnStart()
    {
        foreach (var (sceneObject, _, _) in objects) sceneObject.Scale = Vector2.Zero;
    }

    public void Update()
    {
        foreach (var (sceneObject, size, speed) in objects)
        {
            if (sceneObject.Scale.X <= size) sceneObject.Scale += new Vector2(speed * World.Current.Clock.DeltaTime);
        }
    }
}
