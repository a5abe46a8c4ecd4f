using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// A picture that flies in a curve from the board to the icon of its goal. The goal counts when it lands:
/// exactly once, or not at all when the flight is cancelled.
/// </summary>
public sealed class MechanicCollectible : AnimateItems
{
    public const float Duration = 0.72f;

    private const float MarshmallowDuration = 0.9f;
    private const float FadeOutSeconds = 0.16f;
    private const float TrailIntervalSeconds = 0.035f;

    private readonly MechanicArrival arrival = new();
    private readonly LevelManager manager = LevelManager.THIS;
    private readonly FieldBoard field;
    private readonly TargetCounter? goal;
    private readonly SpriteRenderer art;
    private readonly MechanicCollectionFx fx;
    private readonly Vector2 start, scale;
    private readonly float started = (float)World.Current.Clock.Time;
    private readonly float side;
    private TargetGUI? targetGui;
    private Vector2 finish;
    private float arrivedAt, lastTrail;
    private Action? onArrive;
    private bool marshmallowCollection;

    private MechanicCollectible(
        FieldBoard board, Sprite sprite, Vector2 place, Vector2 scale, TargetCounter? goal, int column, Action commit, Action? cancelled)
    {
        field = board;
        this.goal = goal;
        this.scale = scale;
        start = place;
        finish = place + new Vector2(0, board.squareHeight * (board.fieldData.maxRows + 1));
        side = column % 2 != 0 ? 1 : -1;
        onArrive = commit;
        CancelledCallback = cancelled;
        target = goal != null;
        targetGui = MechanicTargetAnchor.Find(goal);
        art = new SpriteRenderer { Sprite = sprite, Layer = Layers.Ui, Order = 16 };
        fx = MechanicBoard.Ensure(board).CollectionFx;
    }

    /// <summary>Run instead of the commit when the flight never lands.</summary>
    public Action? CancelledCallback { get; private set; }

    public static MechanicCollectible Create(
        FieldBoard board, Sprite sprite, Vector2 place, Vector2 scale, TargetCounter? goal, int column, Action commit, Action? cancelled)
    {
        var flight = new MechanicCollectible(board, sprite, place, scale, goal, column, commit, cancelled);
        World.Current.Scenes.Add(new SceneObject("Rescued target flight") { Position = place, Scale = scale, Components = [flight, flight.art] });
        flight.fx.Launch(place, board.squareHeight);
        flight.arrival.TryLaunch();
        flight.BlockTurnEnd();
        MechanicCollectSound.Takeoff();
        return flight;
    }

    /// <summary>The flight begins with a turn and a swell.</summary>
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
            if (now - arrivedAt >= FadeOutSeconds) Object.Destroy();
            return;
        }

        var progress = Math.Clamp((now - started) / (marshmallowCollection ? MarshmallowDuration : Duration), 0, 1);
        if (!targetGui.Exists()) targetGui = MechanicTargetAnchor.Find(goal);
        finish = targetGui.Exists()
            ? MechanicTargetAnchor.Position(targetGui, finish)
            : start + new Vector2(0, 0.55f * field.squareHeight);

        var eased = EaseProgress(progress);
        UpdateTransform(progress, eased);
        if (!targetGui.Exists()) art.Color = Color.White.WithAlpha(1 - eased);
        if (progress < 0.96f && now - lastTrail >= TrailIntervalSeconds)
        {
            fx.Trail(Object.Position, field.squareHeight, now);
            lastTrail = now;
        }
        if (progress >= 1 && arrival.TryArrive()) Land(now);
    }

    /// <summary>Holds still for a moment, then starts slowly.</summary>
    private float EaseProgress(float progress)
    {
        var rest = marshmallowCollection ? 0.3f : 0.12f;
        var moving = Math.Clamp((progress - rest) / (1 - rest), 0, 1);
        return moving * moving;
    }

    private void UpdateTransform(float progress, float eased)
    {
        var bend = start + new Vector2(0.9f * side * field.squareWidth, 1.8f * field.squareHeight);
        Object.Position = TweenExtensions.QuadraticBezier(start, bend, finish, eased);
        if (!marshmallowCollection)
        {
            Object.Scale = scale * (1 + 0.38f * MathF.Sin(MathF.PI * progress) - 0.48f * eased);
            return;
        }
        var turn = Eases.Smooth(Math.Clamp(progress / 0.3f, 0, 1));
        Object.Scale = scale * ((1 + 0.28f * turn) * (1 - 0.72f * eased));
        Object.Rotation = turn * side * 360;
    }

    private void Land(float now)
    {
        arrivedAt = now;
        art.Enabled = false;
        var commit = onArrive;
        onArrive = null;
        CancelledCallback = null;
        try
        {
            commit?.Invoke();
            fx.Arrival(finish, field.squareHeight, targetGui.Live(), now);
        }
        finally
        {
            ReleaseAnimation75();
        }
        // Nothing else may be left to decide the level with its last goal.
        manager.CheckWinLose();
    }

    public void Cancel()
    {
        CancelPending();
        Object.Destroy();
    }

    /// <summary>Cancels without destroying.</summary>
    public void CancelPending()
    {
        arrival.Cancel();
        var cancelled = CancelledCallback;
        onArrive = null;
        CancelledCallback = null;
        try
        {
            cancelled?.Invoke();
        }
        finally
        {
            ReleaseAnimation75();
        }
    }

    protected override void OnDisabled() => CancelPending();
}
