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
        Object.Rotation = PlayerMapPin.GetLeanDegrees(level.Number);
    }

    public void Move(MapLevel from, MapLevel to, Action onFinished)
    {
        PlaceAt(from);
        var (start, end) = (from.Object.Position, to.Object.Position);
        var (lean, endLean) = (Object.Rotation, PlayerMapPin.GetLeanDegrees(to.Number));
        moveTween = World.Current.Tweens.Start(MoveSeconds, progress =>
        {
            Object.Position = Vector2.Lerp(start, end, progress);
            Object.Rotation = float.Lerp(lean, endLean, progress);
        }, this).OnCompleted(onFinished);
    }

    /// <summary>A level may begin before the pin has arrived.</summary>
    protected override void OnDisabled() => moveTween?.Cancel();
}
