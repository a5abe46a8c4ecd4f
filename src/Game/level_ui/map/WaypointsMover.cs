namespace Tarnvik.LevelUi;

/// <summary>The pin above the player's level. It glides along the road to the next one, and leans aside where that would be behind it.</summary>
public sealed class WaypointsMover : Component
{
    private const float MoveSeconds = 1;

    private Tween? moveTween;

    public void PlaceAt(MapLevel level)
    {
        moveTween?.Cancel();
        Object.Position = level.Object.Position;
        Object.Rotation = MapPin.LeanDegreesAt(level.Number);
    }

    public void Move(MapLevel from, MapLevel to, Action finished)
    {
        PlaceAt(from);
        var (start, end) = (from.Object.Position, to.Object.Position);
        var (lean, endLean) = (Object.Rotation, MapPin.LeanDegreesAt(to.Number));
        moveTween = World.Current.Tweens.Start(MoveSeconds, share =>
        {
            Object.Position = Vector2.Lerp(start, end, share);
            Object.Rotation = float.Lerp(lean, endLean, share);
        }, this).Then(finished);
    }

    /// <summary>A level may begin before the pin has arrived.</summary>
    protected override void OnDisabled() => moveTween?.Cancel();
}
