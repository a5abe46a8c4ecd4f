namespace Tarnvik.LevelUi;

/// <summary>The pin above the player's level. It glides along the road to the next one, and leans aside where that would be behind it.</summary>
public sealed class WaypointsMover : Component
{
    private const float Length = 1;

    private Tween? glide;

    public void StandAt(MapLevel level)
    {
        glide?.Cancel();
        Object.Position = level.Object.Position;
        Object.Rotation = MapPin.LeanAt(level.Number);
    }

    public void Move(MapLevel from, MapLevel to, Action finished)
    {
        StandAt(from);
        var (start, end) = (from.Object.Position, to.Object.Position);
        var (lean, endLean) = (Object.Rotation, MapPin.LeanAt(to.Number));
        glide = World.Current.Tweens.To(Length, share =>
        {
            Object.Position = Vector2.Lerp(start, end, share);
            Object.Rotation = float.Lerp(lean, endLean, share);
        }, this).Then(finished);
    }

    /// <summary>A level may begin before the pin has arrived.</summary>
    protected override void OnDisabled() => glide?.Cancel();
}
