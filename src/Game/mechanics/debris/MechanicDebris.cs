namespace Tarnvik.Mechanics;

/// <summary>
/// The fragments of what breaks on a board. The whole path of a piece follows from its age, so that nothing is moved
/// from frame to frame. What one frame can't throw waits a moment for the next.
/// </summary>
public sealed partial class MechanicDebris : Renderer
{
    public const int Capacity = 96;
    public const int FrameBudget = 48;

    private const int QueueCapacity = 16;
    private const float MaxQueueAge = 0.1f;

    /// <summary>A burst isn't worth beginning with less left of the budget.</summary>
    private const int MinBudgetForBurst = 4;

    /// <summary>In the order of drawing.</summary>
    private enum PieceKind { Fragment, Sparkle, Dust, Shard, Shockwave, Impact }

    private struct Piece
    {
        public Sprite Sprite;
        public SpriteRegion Window;
        public PieceKind Kind;
        public MechanicBreakMaterial Material;
        public Vector2 Origin, Velocity;
        public float Started, Duration, Size, Spin, Rotation, Gravity, Flutter, Phase;
    }

    private readonly record struct QueuedBurst(BreakInfo BreakInfo, float CellHeight, float Juice, float Requested);

    private readonly Piece[] pieces = new Piece[Capacity];
    private readonly Queue<QueuedBurst> waiting = new(QueueCapacity);
    private int emittedThisFrame;
    private float frameTime = -1;

    public MechanicDebris()
    {
        Layer = Layers.Ui;
        Order = 110;
    }

    public override Matrix3x2 LocalToWorld => Matrix3x2.Identity;

    /// <summary>Bursts that wait for the next frame.</summary>
    public int Pending => waiting.Count;

    /// <summary>Pieces in the air.</summary>
    public int Active(float now) => pieces.Count(piece => !IsFree(piece, now));

    /// <summary>How much taller something is after a hit: squashed first, then stretched.</summary>
    public static float HitStretch(float elapsed, float duration)
    {
        const float turn = 0.22f;
        var t = elapsed / MathF.Max(duration, 0.01f);
        return t is <= 0 or >= 1 ? 0 : t < turn ? -0.12f * MathF.Sin(MathF.PI * t / turn) : 0.075f * MathF.Sin(MathF.PI * (t - turn) / (1 - turn));
    }

    // ---- throwing

    /// <param name="cell">The height of a cell.</param>
    /// <param name="juice">What the feedback layer adds; 1 for nothing.</param>
    public void Emit(in BreakInfo broken, float cell, float juice, float now)
    {
        BeginFrame(now);
        if (HasFrameBudget) EmitNow(broken, cell, juice, now);
        else if (waiting.Count < QueueCapacity) waiting.Enqueue(new QueuedBurst(broken, cell, juice, now));
    }

    public void Tick(float now)
    {
        BeginFrame(now);
        while (HasFrameBudget && waiting.TryDequeue(out var one))
        {
            if (now - one.Requested <= MaxQueueAge) EmitNow(one.BreakInfo, one.CellHeight, one.Juice, now);
        }
    }

    private bool HasFrameBudget => emittedThisFrame <= FrameBudget - MinBudgetForBurst;

    private void BeginFrame(float now)
    {
        if (frameTime != now)
        {
            frameTime = now;
            emittedThisFrame = 0;
        }
    }

    private static bool IsFree(in Piece piece, float now) => now - piece.Started >= piece.Duration;

    private void EmitNow(in BreakInfo broken, float cell, float juice, float now)
    {
        var burst = new Burst(broken, cell, juice);
        var count = Math.Min(burst.PieceCount, FrameBudget - emittedThisFrame);
        var free = 0;
        for (var i = 0; i < count; i++)
        {
            while (free < Capacity && !IsFree(pieces[free], now)) free++;
            if (free == Capacity) return;
            if (burst.CreatePiece(i, i == count - 1) is not { } piece) continue;
            piece.Started += now;
            pieces[free++] = piece;
            emittedThisFrame++;
        }
    }
}
