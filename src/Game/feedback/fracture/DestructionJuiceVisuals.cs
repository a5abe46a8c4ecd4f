using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Shows explosions and the fragments of destroyed pieces and obstacles. If a method returns false, the caller must show a simpler effect.</summary>
public sealed class DestructionJuiceVisuals : BoardEffectComponent, ILateUpdate
{
    private ShardRenderer shards = null!;
    private BombBlastRenderer blasts = null!;

    private bool IsReady => !IsAppPausedOrUnfocused && World.Current.Clock.TimeScale > 0 && DestructionJuice.Enabled;

    public static DestructionJuiceVisuals? Ensure(FieldBoard? board) => board.NullIfDestroyed()?.Object.GetOrAddComponent<DestructionJuiceVisuals>();

    /// <summary>Breaks the image of an obstacle into fragments when the obstacle is removed from its cell.</summary>
    public bool Fracture(SpriteRenderer? source)
    {
        if (source is not { Sprite: not null } || !IsReady) return false;
        shards.AddObstacleShards(source, Board);
        return true;
    }

    /// <summary>Breaks a piece into fragments that fly away from a recent explosion. Returns false if no recent explosion reached the piece.</summary>
    public bool CandyFracture(Sprite? sprite, Vector2 position)
    {
        if (sprite == null || !IsReady || !DestructionJuice.Settings!.materialFragments) return false;
        position = Object.WorldToLocal(position);
        if (blasts.FindRecentBlastAt(position) is not var (center, radius)) return false;
        var offset = position - center;
        var closeness = 1 - MathF.Min(1, offset.Length() / MathF.Max(radius, 0.001f));
        return shards.TryAddBlastedPieceShards(
            sprite, position, Board.squareHeight, offset.LengthSquared() > 0.0001f ? Vector2.Normalize(offset) : offset, 2.15f + 0.85f * closeness);
    }

    /// <summary>Breaks a piece into fragments. Used for pieces that no recent explosion has reached, for example after a match.</summary>
    public bool MatchFracture(Sprite? sprite, Vector2 position) =>
        sprite != null && IsReady && DestructionJuice.Settings!.materialFragments
            && shards.TryAddMatchedPieceShards(sprite, Object.WorldToLocal(position), Board.squareHeight);

    public bool Bomb(Vector2 position, float radius, bool isCombo)
    {
        if (JuiceImpact24.PressureBlast(Board, position, radius, isCombo)) return true;
        if (!IsReady) return false;
        blasts.Start(Object.WorldToLocal(position), radius, CalculateOffscreenRadius(position, radius), isCombo);
        return true;
    }

    /// <summary>Shows the explosion of a striped piece that the player has combined with a wrapped one.</summary>
    public static void BombStripeImpact(Square? cell)
    {
        if (!DestructionJuice.SyncImpact || !DestructionJuice.Settings!.layeredBombBlast) return;
        if (!cell.Exists() || Ensure(cell.field) is not { } visuals) return;
        SafeCall.TryOrWarn("Juice bomb-stripe visual skipped: ", () =>
            visuals.Bomb(cell.Object.WorldPosition, 1.65f * visuals.Board.squareHeight, isCombo: true));
    }

    private static float CalculateOffscreenRadius(Vector2 position, float radius)
    {
        var minRadius = MathF.Max(3 * radius, 0.1f);
        if (LevelManager.THIS.NullIfDestroyed()?.BoardCamera is not { } camera) return minRadius;
        var (low, high) = camera.VisibleWorldArea;
        return MathF.Max(minRadius, 1.12f * Vector2.Max(Vector2.Abs(high - position), Vector2.Abs(low - position)).Length());
    }

    protected override void OnCreated()
    {
        shards = new ShardRenderer { Layer = Layers.Effects, OrderInLayer = (int)BoardEffectDrawOrder.Shards };
        blasts = new BombBlastRenderer { Layer = Layers.Effects, OrderInLayer = (int)BoardEffectDrawOrder.Rings };
        Object.Add(new SceneObject("juice shards") { Components = [blasts, shards] });
    }

    public void LateUpdate()
    {
        if (IsAppPausedOrUnfocused || !DestructionJuice.Enabled) Clear();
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
