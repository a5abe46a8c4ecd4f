using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Small motions that keep a screen alive. They take over one side of the object's place; the rest stays free.</summary>
public abstract class IdleAnimation : Component, ILateUpdate
{
    private protected double Time { get; private set; }

    protected override void OnEnabled() => Time = 0;

    public void LateUpdate()
    {
        Time += World.Current.Clock.RealDeltaTime;
        Move();
    }

    private protected abstract void Move();
}

/// <summary>Grows a little and back, over and over.</summary>
public sealed class PulseAnimation : IdleAnimation
{
    public float Seconds { get; set; } = 1.6f;
    public float MaxScale { get; set; } = 1.03f;

    private protected override void Move() =>
        Object.Scale = new Vector2(1 + (MaxScale - 1) * (1 - MathF.Cos((float)(Time / Seconds % 1) * MathF.Tau)) / 2);
}

/// <summary>Turns round and round.</summary>
public sealed class SpinAnimation : IdleAnimation
{
    public float Seconds { get; set; } = 24;

    private protected override void Move() => Object.Rotation = (float)(Time / Seconds % 1) * -360;
}
