using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>A small endless animation that makes a screen look alive. Each type changes only the scale or only the rotation of its object.</summary>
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

public sealed class PulseAnimation : IdleAnimation
{
    public float Seconds { get; set; } = 1.6f;
    public float MaxScale { get; set; } = 1.03f;

    private protected override void Move() =>
        Object.Scale = new Vector2(1 + (MaxScale - 1) * (1 - MathF.Cos((float)(Time / Seconds % 1) * MathF.Tau)) / 2);
}

public sealed class SpinAnimation : IdleAnimation
{
    public float Seconds { get; set; } = 24;

    private protected override void Move() => Object.Rotation = (float)(Time / Seconds % 1) * -360;
}
