/*
 * Adds up real time in LateUpdate and then calls UpdateTransform, where the subclasses turn it
 * into a scale or rotation of their object. OnEnabled resets the time, so enabling restarts the
 * cycle.
 */
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>An endless decorative animation, such as a pulsing prize or a spinning ball.</summary>
public abstract class IdleAnimation : Component, ILateUpdate
{
    private protected double ElapsedSeconds { get; private set; }

    protected override void OnEnabled() => ElapsedSeconds = 0;

    public void LateUpdate()
    {
        ElapsedSeconds += World.Current.Clock.RealDeltaTime;
        UpdateTransform();
    }

    private protected abstract void UpdateTransform();
}

public sealed class PulseAnimation : IdleAnimation
{
    public float PeriodSeconds { get; set; } = 1.6f;
    public float MaxScale { get; set; } = 1.03f;

    /// <summary>
    /// The cosine gives scale 1 at the start of a period and MaxScale halfway: 1.03 after 0.8 s
    /// with the defaults.
    /// </summary>
    private protected override void UpdateTransform() =>
        Object.Scale = new Vector2(1 + (MaxScale - 1) * (1 - MathF.Cos((float)(ElapsedSeconds / PeriodSeconds % 1) * MathF.Tau)) / 2);
}

public sealed class SpinAnimation : IdleAnimation
{
    public float SecondsPerTurn { get; set; } = 24;

    /// <summary>
    /// Wrapping to one turn before the cast keeps the angle precise after long running. After 6 of
    /// 24 seconds, it is -90.
    /// </summary>
    private protected override void UpdateTransform() => Object.Rotation = (float)(ElapsedSeconds / SecondsPerTurn % 1) * -360;
}
