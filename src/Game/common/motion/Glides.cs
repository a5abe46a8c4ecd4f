namespace Tarnvik.Common;

/// <summary>
/// Moves its object to another one in a straight line. The vertical speed is constant; purely horizontal movement is three times slower.
/// Stops as soon as the horizontal position is reached, so the object may end up slightly beside the target.
/// </summary>
public abstract class Glide : Component
{
    public required SceneObject endMotion { get; init; }
    public float yspeed { get; init; } = 300;

    protected Vector2 Start_position { get; private set; }

    protected override void OnStart()
    {
        Start_position = Object.Position;
        RunCoroutine(move_toEnd());
    }

    /// <summary>Deactivating the object stops its coroutines, so the movement has to be started again from the current position.</summary>
    protected override void OnEnabled()
    {
        if (HasStarted) RunCoroutine(move_toEnd());
    }

    protected abstract IEnumerator move_toEnd();

    /// <summary>Reads the target position in every frame, because the target may move.</summary>
    protected IEnumerator GlideTo(Func<Vector2> goal)
    {
        var rises = MathF.Sign(goal().Y - Object.Position.Y);
        var toRight = Object.Position.X < goal().X;
        while (toRight ? Object.Position.X < goal().X : Object.Position.X > goal().X)
        {
            var way = goal() - Object.Position;
            var step = yspeed * World.Current.Clock.DeltaTime;
            Object.Position += rises == 0
                ? new Vector2(MathF.Sign(way.X) * step / 3, 0)
                : new Vector2(way.X * MathF.Min(step / MathF.Abs(way.Y), 1), rises * step);
            yield return null;
        }
    }

    /// <summary>The target's position in the coordinates of the object's parent.</summary>
    protected Vector2 End => Object.Position + Object.Parent!.ToLocal(endMotion.WorldPosition) - Object.Parent.ToLocal(Object.WorldPosition);
}

/// <summary>Moves to the target once.</summary>
public sealed class move_AB : Glide
{
    protected override IEnumerator move_toEnd()
    {
        yield return GlideTo(() => End);
        Enabled = false;
    }
}

/// <summary>Moves to the target and back in an endless loop.</summary>
public sealed class moveABAB : Glide
{
    protected override IEnumerator move_toEnd()
    {
        while (true)
        {
            yield return GlideTo(() => End);
            yield return GlideTo(() => Start_position);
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
