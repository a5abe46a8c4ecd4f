using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>
/// Flying shards of what is removed from a board, and the blasts of bombs where no pressure wave is drawn.
/// True means handled, also when the budget left nothing to show; on false the caller shows its plain effect.
/// </summary>
public sealed class DestructionJuiceVisuals : BoardFeedback, ILateUpdate
{
    private ShardRenderer shards = null!;
    private BombBlastRenderer blasts = null!;

    private bool IsReady => !IsAppInactive && World.Current.Clock.TimeScale > 0 && DestructionJuice.Enabled;

    public static DestructionJuiceVisuals? Ensure(FieldBoard? board) => board.Live()?.Object.GetOrAdd<DestructionJuiceVisuals>();

    /// <summary>A layer is removed from its cell.</summary>
    public bool Fracture(SpriteRenderer? source)
    {
        if (source is not { Sprite: not null } || !IsReady) return false;
        shards.BreakObstacle(source, Board);
        return true;
    }

    /// <summary>A piece is destroyed inside a fresh blast.</summary>
    public bool CandyFracture(Sprite? sprite, Vector2 place)
    {
        if (sprite == null || !IsReady || !DestructionJuice.Settings!.materialFragments) return false;
        place = Object.ToLocal(place);
        if (blasts.FindRecentBlastAt(place) is not var (center, radius)) return false;
        var way = place - center;
        var near = 1 - MathF.Min(1, way.Length() / MathF.Max(radius, 0.001f));
        return shards.BlastPiece(sprite, place, Board.squareHeight, way.LengthSquared() > 0.0001f ? Vector2.Normalize(way) : way, 2.15f + 0.85f * near);
    }

    /// <summary>A piece is destroyed by a plain match.</summary>
    public bool MatchFracture(Sprite? sprite, Vector2 place) =>
        sprite != null && IsReady && DestructionJuice.Settings!.materialFragments && shards.PopPiece(sprite, Object.ToLocal(place), Board.squareHeight);

    public bool Bomb(Vector2 place, float radius, bool combo)
    {
        if (JuiceImpact24.PressureBlast(Board, place, radius, combo)) return true;
        if (!IsReady) return false;
        blasts.Start(Object.ToLocal(place), radius, RadiusToLeaveScreen(place, radius), combo);
        return true;
    }

    /// <summary>A striped piece went off together with a wrapped bomb.</summary>
    public static void BombStripeImpact(Square? cell)
    {
        if (!DestructionJuice.SyncImpact || !DestructionJuice.Settings!.layeredBombBlast) return;
        if (!cell.Exists() || Ensure(cell.field) is not { } visuals) return;
        SafeCall.TryOrWarn("Juice bomb-stripe visual skipped: ", () =>
            visuals.Bomb(cell.Object.WorldPosition, 1.65f * visuals.Board.squareHeight, combo: true));
    }

    /// <summary>How far a wave must run from here to leave the screen.</summary>
    private static float RadiusToLeaveScreen(Vector2 place, float radius)
    {
        var least = MathF.Max(3 * radius, 0.1f);
        if (LevelManager.THIS.Live()?.BoardCamera is not { } camera) return least;
        var (low, high) = camera.View;
        return MathF.Max(least, 1.12f * Vector2.Max(Vector2.Abs(high - place), Vector2.Abs(low - place)).Length());
    }

    // ---- life

    protected override void OnCreated()
    {
        shards = new ShardRenderer { Layer = Layers.Effects, Order = (int)OverlayOrder.Shards };
        blasts = new BombBlastRenderer { Layer = Layers.Effects, Order = (int)OverlayOrder.Rings };
        Object.Add(new SceneObject("juice shards") { Components = [blasts, shards] });
    }

    public void LateUpdate()
    {
        if (IsAppInactive || !DestructionJuice.Enabled) Clear();
        else if (World.Current.Clock.TimeScale > 0)
        {
            shards.Advance(World.Current.Clock.DeltaTime);
            blasts.Advance(World.Current.Clock.DeltaTime);
        }
    }

    protected override void Clear()
    {
        shards.Clear();
        blasts.Clear();
    }
}
