namespace Tarnvik.Common;

/// <summary>
/// Base class for animations that move an object to another object. The last step isn't shortened, so the object can stop slightly past the target.
/// </summary>
public abstract class MoveToTargetAnimation : Component
{
    public required SceneObject endMotion { get; init; }
    public float yspeed { get; init; } = 300;

    protected Vector2 Start_position { get; private set; }

    protected override void OnStart()
    {
        Start_position = Object.Position;
        RunCoroutine(move_toEnd());
    }

    /// <summary>Restarts the movement from the current position when the object is activated again, because deactivating it stopped the coroutine.</summary>
    protected override void OnEnabled()
    {
        if (HasStarted) RunCoroutine(move_toEnd());
    }

    protected abstract IEnumerator move_toEnd();

    /// <summary>Moves the object to a target. The target may move too, so its position is read in every frame.</summary>
    protected IEnumerator MoveTo(Func<Vector2> getTarget)
    {
        var verticalDirection = MathF.Sign(getTarget().Y - Object.Position.Y);
        var isMovingRight = Object.Position.X < getTarget().X;
        while (isMovingRight ? Object.Position.X < getTarget().X : Object.Position.X > getTarget().X)
        {
            var distance = getTarget() - Object.Position;
            var step = yspeed * World.Current.Clock.DeltaTime;
            Object.Position += verticalDirection == 0
                ? new Vector2(MathF.Sign(distance.X) * step / 3, 0)
                : new Vector2(distance.X * MathF.Min(step / MathF.Abs(distance.Y), 1), verticalDirection * step);
            yield return null;
        }
    }

    /// <summary>The target's position in the coordinates of the object's parent.</summary>
    protected Vector2 TargetPosition =>
        Object.Position + Object.Parent!.WorldToLocal(endMotion.WorldPosition) - Object.Parent.WorldToLocal(Object.WorldPosition);
}

public sealed class move_AB : MoveToTargetAnimation
{
    protected override IEnumerator move_toEnd()
    {
        yield return MoveTo(() => TargetPosition);
        Enabled = false;
    }
}

/// <summary>Moves its object to the target and back in an endless loop.</summary>
public sealed class moveABAB : MoveToTargetAnimation
{
    protected override IEnumerator move_toEnd()
    {
        while (true)
        {
            yield return MoveTo(() => TargetPosition);
            yield return MoveTo(() => Start_position);
            yield return null;
        }
    }
}

/// <summary>Moves its object back to the start position whenever it is activated again.</summary>
public sealed class resetPotionOnElable : Component
{
    private Vector2? startPosition;

    protected override void OnStart() => startPosition = Object.Position;

    protected override void OnEnabled() => resetPotionOn();

    public void resetPotionOn() => Object.Position = startPosition ?? Object.Position;
}
