namespace Tarnvik.Mechanics;

/// <summary>Shows the fragments of broken objects. Each position is calculated from the fragment's age, without an update in each frame.</summary>
public sealed partial class MechanicDebris : Renderer
{
    public const int Capacity = 96;
    public const int FrameBudget = 48;

    private const int QueueCapacity = 16;
    private const float MaxQueueAge = 0.1f;

    /// <summary>
    /// When an object breaks, its fragments are created only if this frame's budget still allows at least this many. Otherwise, they wait for a later frame.
    /// </summary>
    private const int MinFrameBudgetForBurst = 4;

    /// <summary>The kinds of fragments and effects, in their drawing order. Later kinds are in front.</summary>
    private enum DebrisKind { Fragment, Sparkle, Dust, Shard, Shockwave, Impact }

    private struct DebrisPiece
    {
        public Sprite Sprite;
        public SpriteRegion SpriteRegion;
        public DebrisKind Kind;
        public MechanicBreakMaterial Material;
        public Vector2 Origin, Velocity;
        public float StartTime, Duration, Size, Spin, Rotation, Gravity, Flutter, Phase;
    }

    private readonly record struct QueuedBurst(BreakEffectInfo BreakInfo, float CellHeight, float EffectStrength, float RequestTime);

    private readonly DebrisPiece[] pieces = new DebrisPiece[Capacity];
    private readonly Queue<QueuedBurst> queuedBursts = new(QueueCapacity);
    private int emittedThisFrame;
    private float frameTime = -1;

    public MechanicDebris()
    {
        Layer = Layers.InFrontOfPanels;
        OrderInLayer = 110;
    }

    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    /// <summary>The number of broken objects whose fragments are waiting to be created in a later frame.</summary>
    public int PendingBurstCount => queuedBursts.Count;

    public int CountActivePieces(float now) => pieces.Count(piece => !IsPieceExpired(piece, now));

    /// <summary>Returns how much an object is stretched vertically after a hit. It is first squashed (negative values) and then stretched.</summary>
    public static float HitStretch(float elapsed, float duration)
    {
        const float turn = 0.22f;
        var t = elapsed / MathF.Max(duration, 0.01f);
        return t is <= 0 or >= 1 ? 0 : t < turn ? -0.12f * MathF.Sin(MathF.PI * t / turn) : 0.075f * MathF.Sin(MathF.PI * (t - turn) / (1 - turn));
    }

    // ---- creating fragments

    /// <summary>
    /// Creates the fragments of a broken object. If this frame has already created too many, they are postponed, or left out if they would appear too late.
    /// </summary>
    /// <param name="effectStrength">The strength of the effect. 1 is normal.</param>
    public void Emit(in BreakEffectInfo breakInfo, float cellHeight, float effectStrength, float now)
    {
        ResetBudgetInNewFrame(now);
        if (HasBudgetForBurstInFrame) EmitNow(breakInfo, cellHeight, effectStrength, now);
        else if (queuedBursts.Count < QueueCapacity) queuedBursts.Enqueue(new QueuedBurst(breakInfo, cellHeight, effectStrength, now));
    }

    public void Tick(float now)
    {
        ResetBudgetInNewFrame(now);
        while (HasBudgetForBurstInFrame && queuedBursts.TryDequeue(out var burst))
        {
            if (now - burst.RequestTime <= MaxQueueAge) EmitNow(burst.BreakInfo, burst.CellHeight, burst.EffectStrength, now);
        }
    }

    private bool HasBudgetForBurstInFrame => emittedThisFrame <= FrameBudget - MinFrameBudgetForBurst;

    private void ResetBudgetInNewFrame(float now)
    {
        if (frameTime != now)
        {
            frameTime = now;
            emittedThisFrame = 0;
        }
    }

    private static bool IsPieceExpired(in DebrisPiece piece, float now) => now - piece.StartTime >= piece.Duration;

    private void EmitNow(in BreakEffectInfo breakInfo, float cellHeight, float effectStrength, float now)
    {
        var burst = new DebrisPieceFactory(breakInfo, cellHeight, effectStrength);
        var count = Math.Min(burst.PieceCount, FrameBudget - emittedThisFrame);
        var freeIndex = 0;
        for (var i = 0; i < count; i++)
        {
            while (freeIndex < Capacity && !IsPieceExpired(pieces[freeIndex], now)) freeIndex++;
            if (freeIndex == Capacity) return;
            if (burst.CreatePiece(i, i == count - 1) is not { } piece) continue;
            piece.StartTime += now;
            pieces[freeIndex++] = piece;
            emittedThisFrame++;
        }
    }
}
