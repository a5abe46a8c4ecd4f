using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A light that flies from the moves that are left to a piece, before a win. It calls back when it lands.</summary>
public sealed class TrailEffect : Component
{
    private const float Duration = 0.5f;

    public Item? target { get; init; }

    /// <summary>Landed, or given up.</summary>
    public bool WorkComplete76 { get; private set; }

    public static TrailEffect Create(Vector2 from, Item? target)
    {
        var trail = new TrailEffect { target = target };
        World.Current.Scenes.Add(new SceneObject("win trail") { Position = from, Components = [trail] });
        return trail;
    }

    public static bool CanAnimate76(LevelManager? manager, uint attempt, PieceHandle piece) =>
        manager.Exists() && LevelManager.THIS == manager && manager.BoardAttempt67 == attempt && !manager.skipWin
        && manager.GameStatus == GameState.PreWinAnimations && piece.IsValid;

    public void StartAnim(Action<Item>? landed)
    {
        WorkComplete76 = false;
        RunCoroutine(StartAnimation(landed));
    }

    private IEnumerator StartAnimation(Action<Item>? landed)
    {
        var manager = LevelManager.THIS;
        var piece = target;
        var attempt = manager.BoardAttempt67;
        var stamp = piece?.Handle ?? default;
        bool Goes() => CanAnimate76(manager, attempt, stamp);
        var clock = World.Current.Clock;
        var start = clock.Time;
        var from = Object.WorldPosition;
        var bend = new Vector2(World.Current.CosmeticRandom.Range(-2.5f, 2.5f), World.Current.CosmeticRandom.Range(-2.5f, 2.5f));
        while (Goes() && clock.Time - start < Duration)
        {
            var t = (float)(clock.Time - start) / Duration;
            var before = Object.WorldPosition;
            Object.WorldPosition = Vector2.Lerp(from, piece!.Object.WorldPosition, t) + bend * MathF.Sin(t * MathF.PI);
            BoardEffects.Trail(before, Object.WorldPosition, piece.color);
            yield return null;
        }
        if (Goes())
        {
            BoardEffects.LandingBurst(piece!.Object.WorldPosition, BurstStyle.Default);
            landed?.Invoke(piece);
        }
        Cancel76();
    }

    public void Cancel76()
    {
        WorkComplete76 = true;
        Object.Destroy();
    }

    protected override void OnDisabled() => WorkComplete76 = true;
}
