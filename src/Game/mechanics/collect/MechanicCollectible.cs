using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>A collected item that flies in a curve to the icon of its goal. The item is counted when it arrives.</summary>
public sealed class MechanicCollectible : AnimateItems
{
    public const float Duration = 0.72f;

    private const float MarshmallowFlightSeconds = 0.9f;
    private const float FadeOutAfterArrivalSeconds = 0.16f;
    private const float TrailIntervalSeconds = 0.035f;

    private readonly MechanicArrival arrival = new();
    private readonly LevelManager manager = LevelManager.THIS;
    private readonly FieldBoard field;
    private readonly SpriteRenderer art;
    private readonly MechanicCollectionFx fx;
    private readonly Vector2 start, scale;
    private readonly float started = (float)World.Current.Clock.GameTime;
    private readonly float side;
    private TargetGUI? targetGui;
    private Vector2 finish;
    private float arrivedAt, lastTrail;
    private Action? onArrive;
    private bool marshmallowCollection;

    private MechanicCollectible(
        FieldBoard board, Sprite sprite, Vector2 startPosition, Vector2 scale, TargetCounter? goal, int column, Action onArrived, Action? onCancelled)
    {
        field = board;
        Goal = goal;
        this.scale = scale;
        start = startPosition;
        finish = startPosition + new Vector2(0, board.squareHeight * (board.fieldData.maxRows + 1));
        side = column % 2 != 0 ? 1 : -1;
        onArrive = onArrived;
        CancelledCallback = onCancelled;
        target = goal != null;
        targetGui = MechanicTargetAnchor.Find(goal);
        art = new SpriteRenderer { Sprite = sprite, Layer = Layers.InFrontOfPanels, OrderInLayer = 16 };
        fx = MechanicBoard.Ensure(board).CollectionFx;
    }

    /// <summary>Called if the flight is cancelled. Null once the flight has ended.</summary>
    public Action? CancelledCallback { get; private set; }

    public static MechanicCollectible Create(
        FieldBoard board, Sprite sprite, Vector2 startPosition, Vector2 scale, TargetCounter? goal, int column, Action onArrived, Action? onCancelled)
    {
        var flight = new MechanicCollectible(board, sprite, startPosition, scale, goal, column, onArrived, onCancelled);
        World.Current.Scenes.Add(new SceneObject("Rescued target flight") { Position = startPosition, Scale = scale, Components = [flight, flight.art] });
        flight.fx.Launch(startPosition, board.squareHeight);
        flight.arrival.TryLaunch();
        flight.DelayTurnEnd();
        MechanicCollectSound.Takeoff();
        return flight;
    }

    /// <summary>Uses the animation for marshmallows: the item turns and grows before it flies away.</summary>
    public void UseMarshmallowCollection() => marshmallowCollection = true;

    public void Tick(float now)
    {
        if (arrival.Cancelled) return;
        if (!manager.Exists() || !field.Exists() || manager.field != field)
        {
            Cancel();
            return;
        }
        if (arrival.Arrived)
        {
            if (now - arrivedAt >= FadeOutAfterArrivalSeconds) Object.Destroy();
            return;
        }

        var progress = Math.Clamp((now - started) / (marshmallowCollection ? MarshmallowFlightSeconds : Duration), 0, 1);
        if (!targetGui.Exists()) targetGui = MechanicTargetAnchor.Find(Goal);
        finish = targetGui.Exists()
            ? MechanicTargetAnchor.Position(targetGui, finish)
            : start + new Vector2(0, 0.55f * field.squareHeight);

        var easedProgress = GetEasedProgress(progress);
        UpdatePositionAndScale(progress, easedProgress);
        if (!targetGui.Exists()) art.Color = Color.White.WithAlpha(1 - easedProgress);
        if (progress < 0.96f && now - lastTrail >= TrailIntervalSeconds)
        {
            fx.Trail(Object.Position, field.squareHeight, now);
            lastTrail = now;
        }
        if (progress >= 1 && arrival.TryArrive()) Land(now);
    }

    /// <summary>
    /// Converts the elapsed fraction of the flight time to the completed fraction of the path. The item first waits for a moment and then accelerates.
    /// </summary>
    private float GetEasedProgress(float progress)
    {
        var pauseRatio = marshmallowCollection ? 0.3f : 0.12f;
        var movementProgress = Math.Clamp((progress - pauseRatio) / (1 - pauseRatio), 0, 1);
        return movementProgress * movementProgress;
    }

    private void UpdatePositionAndScale(float progress, float easedProgress)
    {
        var curveControlPoint = start + new Vector2(0.9f * side * field.squareWidth, 1.8f * field.squareHeight);
        Object.Position = TweenExtensions.GetBezierPoint(start, curveControlPoint, finish, easedProgress);
        if (!marshmallowCollection)
        {
            Object.Scale = scale * (1 + 0.38f * MathF.Sin(MathF.PI * progress) - 0.48f * easedProgress);
            return;
        }
        var turnProgress = Easings.SmoothStartAndEnd(Math.Clamp(progress / 0.3f, 0, 1));
        Object.Scale = scale * ((1 + 0.28f * turnProgress) * (1 - 0.72f * easedProgress));
        Object.Rotation = turnProgress * side * 360;
    }

    private void Land(float now)
    {
        arrivedAt = now;
        art.Enabled = false;
        var arrivalCallback = onArrive;
        onArrive = null;
        CancelledCallback = null;
        try
        {
            arrivalCallback?.Invoke();
            fx.Arrival(finish, field.squareHeight, targetGui.NullIfDestroyed(), now);
        }
        finally
        {
            ReleaseAnimation75();
        }
        // This item may have completed the last goal. If nothing else is moving, no other code will check whether the level is won, so check it here.
        manager.CheckWinLose();
    }

    public void Cancel()
    {
        CancelPending();
        Object.Destroy();
    }

    /// <summary>Cancels the flight without destroying the scene object. Use this if the scene object is already being destroyed.</summary>
    public void CancelPending()
    {
        arrival.Cancel();
        var onCancelled = CancelledCallback;
        onArrive = null;
        CancelledCallback = null;
        try
        {
            onCancelled?.Invoke();
        }
        finally
        {
            ReleaseAnimation75();
        }
    }

    protected override void OnDisabled() => CancelPending();
}
