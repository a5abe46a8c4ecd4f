namespace Tarnvik.Common;

/// <summary>
/// Glides to another object in a straight line, at a steady speed upwards or downwards; level ways take three times as
/// long. It has arrived as soon as it is beside the goal, and doesn't settle onto it.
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

    /// <summary>A way ends with the activity of its object. Shown again, it goes on from where it is.</summary>
    protected override void OnEnabled()
    {
        if (HasStarted) RunCoroutine(move_toEnd());
    }

    protected abstract IEnumerator move_toEnd();

    /// <summary>The goal is asked for in each frame: it may move.</summary>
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

    /// <summary>The goal's place among the object's own neighbours.</summary>
    protected Vector2 End => Object.Position + Object.Parent!.ToLocal(endMotion.WorldPosition) - Object.Parent.ToLocal(Object.WorldPosition);
}

/// <summary>Once.</summary>
public sealed class move_AB : Glide
{
    protected override IEnumerator move_toEnd()
    {
        yield return GlideTo(() => End);
        Enabled = false;
    }
}

/// <summary>There and back, for ever.</summary>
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

/// <summary>Goes back to where it started whenever it is shown again.</summary>
public sealed class resetPotionOnElable : Component
{
    private Vector2? startPosition;

    protected override void OnStart() => startPosition = Object.Position;

    protected override void OnEnabled() => resetPotionOn();

    public void resetPotionOn() => Object.Position = startPosition ?? Object.Position;
}
