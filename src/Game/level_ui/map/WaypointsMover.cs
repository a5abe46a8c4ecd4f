namespace Tarnvik.LevelUi;

/// <summary>Moves the player's pin along the road on the map.</summary>
public sealed class WaypointsMover : Component
{
    private const float MoveSeconds = 1;

    private Tween? moveTween;

    public void PlaceAt(MapLevel level)
    {
        moveTween?.Cancel();
        Object.Position = level.Object.Position;
        Object.Rotation = PlayerMapPin.GetTiltDegrees(level.Number);
    }

    public void Move(MapLevel from, MapLevel to, Action onFinished)
    {
        PlaceAt(from);
        var (start, end) = (from.Object.Position, to.Object.Position);
        var (lean, endLean) = (Object.Rotation, PlayerMapPin.GetTiltDegrees(to.Number));
        moveTween = World.Current.Tweens.Start(MoveSeconds, progress =>
        {
            Object.Position = Vector2.Lerp(start, end, progress);
            Object.Rotation = float.Lerp(lean, endLean, progress);
        }, this).OnCompleted(onFinished);
    }

    /// <summary>Stops the pin if the map is hidden while the pin is still moving, for example because a level begins.</summary>
    protected override void OnDisabled() => moveTween?.Cancel();
}
