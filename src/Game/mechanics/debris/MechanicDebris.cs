using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>
/// The fragments of what breaks on a board. The whole path of a piece follows from its age, so that nothing is moved
/// from frame to frame. What one frame can't throw waits a moment for the next.
/// </summary>
public sealed class MechanicDebris : Renderer
{
    public const int Capacity = 96;
    public const int FrameBudget = 48;

    private const int QueueCapacity = 16;
    private const float MaxQueueAge = 0.1f;

    /// <summary>A burst isn't worth beginning with less left of the budget.</summary>
    private const int LeastRoom = 4;

    private const float GoldenAngle = 2.39996f;

    /// <summary>With more than this the feedback layer makes fragments fewer and larger.</summary>
    private const float Plain = 1.001f;

    /// <summary>In the order of drawing.</summary>
    private enum Kind { Fragment, Sparkle, Dust, Shard, Shockwave, Impact }

    private struct Piece
    {
        public Sprite Sprite;
        public PictureWindow Window;
        public Kind Kind;
        public MechanicBreakMaterial Material;
        public Vector2 Origin, Velocity;
        public float Started, Duration, Size, Spin, Rotation, Gravity, Flutter, Phase;
    }

    private readonly record struct Waiting(MechanicBreak Broken, float Cell, float Juice, float Requested);

    private readonly Piece[] pieces = new Piece[Capacity];
    private readonly Queue<Waiting> waiting = new(QueueCapacity);
    private readonly Mesh shards = new();
    private int emitted;
    private float frameTime = -1;

    public MechanicDebris()
    {
        Layer = Layers.Ui;
        Order = 110;
    }

    public override Matrix3x2 Place => Matrix3x2.Identity;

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
    public void Emit(in MechanicBreak broken, float cell, float juice, float now)
    {
        BeginFrame(now);
        if (HasRoom) Throw(broken, cell, juice, now);
        else if (waiting.Count < QueueCapacity) waiting.Enqueue(new Waiting(broken, cell, juice, now));
    }

    public void Tick(float now)
    {
        BeginFrame(now);
        while (HasRoom && waiting.TryDequeue(out var one))
        {
            if (now - one.Requested <= MaxQueueAge) Throw(one.Broken, one.Cell, one.Juice, now);
        }
    }

    private bool HasRoom => emitted <= FrameBudget - LeastRoom;

    private void BeginFrame(float now)
    {
        if (frameTime != now)
        {
            frameTime = now;
            emitted = 0;
        }
    }

    private static bool IsFree(in Piece piece, float now) => now - piece.Started >= piece.Duration;

    private void Throw(in MechanicBreak broken, float cell, float juice, float now)
    {
        var burst = new Burst(broken, cell, juice);
        var count = Math.Min(burst.Count, FrameBudget - emitted);
        var free = 0;
        for (var i = 0; i < count; i++)
        {
            while (free < Capacity && !IsFree(pieces[free], now)) free++;
            if (free == Capacity) return;
            if (burst.Make(i, i == count - 1) is not { } piece) continue;
            piece.Started += now;
            pieces[free++] = piece;
            emitted++;
        }
    }

    /// <summary>How the pieces of one burst fly. They seem random but follow from the event.</summary>
    private readonly struct Burst
    {
        private readonly MechanicBreak broken;
        private readonly MechanicSkin? skin;
        private readonly MechanicBreakMaterial material;
        private readonly Vector2 footprint;
        private readonly float cell, juice, spread, size;
        private readonly bool shards, heavy, light;

        public Burst(in MechanicBreak broken, float cell, float juice)
        {
            this.broken = broken;
            this.cell = cell;
            this.juice = juice;
            skin = broken.Skin;
            material = skin?.breakMaterial ?? MechanicBreakMaterial.Solid;
            footprint = Vector2.Clamp(new Vector2(broken.Footprint.X, broken.Footprint.Y), Vector2.One, new Vector2(3));
            shards = broken.Surface is { Sheet: not null, Size: { X: >= 4, Y: >= 4 } } && material != MechanicBreakMaterial.Soft;
            heavy = shards && material is not (MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal or MechanicBreakMaterial.Foam);
            light = !shards && !broken.Complete;
            spread = MathF.Min(MathF.Sqrt(footprint.X * footprint.Y), 1.55f);
            size = spread * cell;
        }

        public int Count => juice <= Plain ? light ? 6 : 16 : light ? 5 : 12;

        public Piece? Make(int i, bool last)
        {
            var seed = (int)((73 * i + broken.EventId % 997 + 997) % 997);
            var (kind, sprite) = Choose(i, last, seed);
            if (sprite == null)
            {
                kind = Kind.Dust;
                sprite = skin?.dustSprite;
            }
            if (sprite == null) return null;

            var (sin, cos) = MathF.SinCos(i * GoldenAngle + seed * 0.013f);
            var piece = new Piece
            {
                Sprite = sprite, Window = PictureWindow.Whole, Kind = kind, Material = material,
                Origin = broken.Place, Phase = seed * 0.11f, Gravity = Fall * cell,
                Flutter = material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal ? 0.1f * cell : 0,
            };
            switch (kind)
            {
                case Kind.Impact:
                    piece.Duration = 0.075f;
                    piece.Size = size * (light ? 0.42f : 0.82f);
                    break;
                case Kind.Shockwave:
                    piece.Started = 0.03f;
                    piece.Duration = 0.23f;
                    piece.Size = size * 1.08f;
                    break;
                case Kind.Dust:
                    piece.Started = 0.035f;
                    piece.Duration = 0.32f;
                    piece.Size = size * 0.68f;
                    piece.Velocity = new Vector2(0, 0.25f * cell);
                    break;
                case Kind.Sparkle:
                    piece.Duration = 0.24f;
                    piece.Size = size * 0.22f;
                    piece.Velocity = new Vector2(sin, 1.6f) * cell;
                    break;
                case Kind.Shard:
                    MakeShard(ref piece, i - 1, seed);
                    break;
                default:
                    MakeFragment(ref piece, i, seed, sin, cos);
                    break;
            }
            if (juice > Plain && kind is Kind.Fragment or Kind.Shard) AddJuice(ref piece);
            return piece;
        }

        private (Kind, Sprite?) Choose(int i, bool last, int seed) => i switch
        {
            0 when skin is { impactSprite: { } flash } => (Kind.Impact, flash),
            >= 1 and <= 4 when shards => (Kind.Shard, broken.Surface),
            5 when (shards || broken.Complete) && skin is { dustSprite: { } dust } => (Kind.Dust, dust),
            6 when broken.Complete && skin is { shockwaveSprite: { } wave } => (Kind.Shockwave, wave),
            _ when last && skin is { sparkleSprite: { } sparkle } => (Kind.Sparkle, sparkle),
            _ => (Kind.Fragment, skin is { debrisVariants: { Length: > 0 } variants } ? variants[seed % variants.Length] : skin?.debrisSprite),
        };

        private float Fall => material == MechanicBreakMaterial.Foam ? -1.2f : !heavy ? 2.2f : material == MechanicBreakMaterial.Earth ? 13 : 9;

        private void MakeShard(ref Piece piece, int quarter, int seed)
        {
            var upper = quarter >= 2;
            var side = quarter % 2 == 0 ? -1 : 1;
            piece.Window = broken.Window.Quarter(quarter);
            piece.Started = 0.015f;
            piece.Duration = 0.38f + (quarter + 1) % 3 * 0.028f;
            piece.Size = size * MathF.Max(footprint.X, footprint.Y) / spread * (upper ? 0.15f : 0.26f);
            piece.Origin += footprint * new Vector2(side, upper ? 1 : -1) * (0.24f * cell);
            piece.Velocity = new Vector2(side * (0.5f * spread + 2.6f), upper ? 3.7f : 0.8f) * cell;
            piece.Spin = (170 + seed % 180) * -side;
        }

        private void MakeFragment(ref Piece piece, int i, int seed, float sin, float cos)
        {
            var speed = cell * (light ? 0.72f : 1.2f) * (0.8f + seed % 13 * 0.035f);
            piece.Duration = heavy ? 0.32f + seed % 9 * 0.019f : 0.46f + seed % 7 * 0.018f;
            piece.Size = size * (0.78f + seed % 11 * 0.045f) * (light ? 0.16f : i < 10 ? 0.43f : 0.33f);
            piece.Origin += (footprint - Vector2.One) * new Vector2(sin, cos) * (0.27f * cell);
            piece.Velocity = new Vector2((heavy ? 3 : 2) * sin, 1.3f + 1.7f * cos) * speed;
            var spin = heavy ? 210 + seed % 400 : 80 + seed % 180;
            piece.Spin = spin * (seed % 2 == 0 ? 1 : -1) * (material == MechanicBreakMaterial.Honey ? 0.2f : 1);
            piece.Rotation = seed % 360;
        }

        /// <summary>The feedback layer makes each material feel its weight.</summary>
        private void AddJuice(ref Piece piece)
        {
            piece.Size *= piece.Kind == Kind.Shard ? 1 + (juice - 1) * 0.65f : juice;
            var (side, rise, fall, spin, life) = material switch
            {
                MechanicBreakMaterial.Solid or MechanicBreakMaterial.Earth => (0.8f, 1f, 1.22f, 0.72f, 1f),
                MechanicBreakMaterial.Wood => (0.85f, 1.15f, 1, 0.62f, 1.12f),
                MechanicBreakMaterial.Glass => (1.12f, 1, 0.88f, 1.2f, 0.94f),
                MechanicBreakMaterial.Honey => (0.78f, 0.78f, 0.65f, 1, 1.12f),
                _ => (1, 1, 1, 1, 1),
            };
            piece.Velocity *= new Vector2(side, rise) * (1 + (juice - 1) * 0.3f);
            piece.Gravity *= fall;
            piece.Spin *= spin;
            piece.Duration *= life;
        }
    }

    // ---- drawing

    public override void Draw(Painter painter)
    {
        var now = (float)World.Current.Clock.Time;
        var view = painter.Transform;
        shards.Clear();
        Sheet? sheet = null;
        for (var kind = Kind.Fragment; kind <= Kind.Impact; kind++)
        {
            foreach (ref readonly var piece in pieces.AsSpan())
            {
                var age = now - piece.Started;
                if (piece.Kind != kind || age < 0 || IsFree(piece, now)) continue;
                if (kind != Kind.Shard) DrawPiece(painter, view, piece, age);
                else if (sheet == null || sheet == piece.Sprite.Sheet) AddShard(piece, age, sheet = piece.Sprite.Sheet!);
            }
            painter.Transform = view;
            if (kind == Kind.Shard) painter.Mesh(shards, sheet, Color.White);
        }
    }

    private static Vector2 PlaceOf(in Piece piece, float age)
    {
        var place = piece.Origin + piece.Velocity * (age * (1 - 0.25f * age / piece.Duration));
        if (piece.Kind is Kind.Fragment or Kind.Shard) place.Y -= piece.Gravity * age * age / 2;
        if (piece.Kind == Kind.Fragment) place.X += piece.Flutter * (MathF.Sin(piece.Phase + 16 * age) - MathF.Sin(piece.Phase));
        return place;
    }

    /// <summary>What is left of its opacity, and its size as a share of the full one.</summary>
    private static (float Alpha, float Scale) LookOf(Kind kind, float a)
    {
        var late = a < 0.48f ? 1 : (1 - a) / 0.52f;
        return kind switch
        {
            Kind.Dust => (0.38f * (1 - a), 0.6f + 0.9f * a),
            Kind.Impact => (1 - a, 1 - 0.6f * a),
            Kind.Shockwave => (0.32f * (1 - a), 0.3f + 0.85f * (1 - (1 - a) * (1 - a))),
            Kind.Sparkle => (late, 0.6f + 0.6f * MathF.Sin(MathF.PI * a)),
            Kind.Shard => (late, 1 - 0.45f * a * a),
            _ => (late, 1 - 0.32f * a),
        };
    }

    private static void DrawPiece(Painter painter, in Matrix3x2 view, in Piece piece, float age)
    {
        var a = age / piece.Duration;
        var (alpha, scale) = LookOf(piece.Kind, a);
        var half = piece.Sprite.WorldSize * (MechanicView.Fit(piece.Sprite, piece.Size * scale) / 2);
        if (piece is { Kind: Kind.Fragment, Material: MechanicBreakMaterial.Honey })
        {
            var wobble = 1 + 0.18f * MathF.Sin(MathF.PI * a);
            half *= new Vector2(1 / wobble, wobble);
        }
        painter.Transform = Turn(piece, age) * Matrix3x2.CreateTranslation(PlaceOf(piece, age)) * view;
        painter.Sprite(piece.Sprite, new SKRect(-half.X, half.Y, half.X, -half.Y), Color.White.WithAlpha(alpha));
    }

    private static Matrix3x2 Turn(in Piece piece, float age) => Matrix3x2.CreateRotation((piece.Rotation + piece.Spin * age) * (MathF.PI / 180));

    // ---- shards

    private static readonly Vector2[] soft =
    [
        new(0.15f, 0), new(0.5f, 0.14f), new(0.85f, 0.3f), new(0.98f, 0.55f), new(1, 0.74f), new(0.82f, 0.9f),
        new(0.59f, 1), new(0.4f, 0.89f), new(0.2f, 0.71f), new(0.05f, 0.45f), new(0, 0.2f),
    ];

    private static readonly Vector2[] sharp =
    [
        new(0, 0.35f), new(0.22f, 0), new(0.68f, 0.12f), new(1, 0.42f), new(0.78f, 0.6f), new(0.86f, 1), new(0.3f, 0.86f),
    ];

    /// <summary>A piece of the broken picture, torn or splintered.</summary>
    private void AddShard(in Piece piece, float age, Sheet sheet)
    {
        var isSoft = piece.Material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal
            or MechanicBreakMaterial.Honey or MechanicBreakMaterial.Foam;
        var outline = isSoft ? soft : sharp;
        var (alpha, scale) = LookOf(Kind.Shard, age / piece.Duration);
        var size = piece.Sprite.WorldSize * Vector2.Abs(piece.Window.Size);
        size *= piece.Size * scale / MathF.Max(size.X, size.Y);
        var place = Turn(piece, age) * Matrix3x2.CreateTranslation(PlaceOf(piece, age));
        SKColor color = Color.White.WithAlpha(alpha);

        var first = shards.VertexCount;
        Add(piece, new Vector2(0.5f), color);
        foreach (var point in outline) Add(piece, point, color);
        // A thin ring that ends in nothing keeps the edge smooth.
        foreach (var point in outline) Add(piece, point, color.WithAlpha(0), 1.07f);
        for (var i = 0; i < outline.Length; i++)
        {
            var here = first + 1 + i;
            var next = first + 1 + (i + 1) % outline.Length;
            shards.Triangle(first, here, next);
            shards.Quad(here, next, next + outline.Length, here + outline.Length);
        }

        void Add(in Piece piece, Vector2 point, SKColor color, float grown = 1) =>
            shards.Add(Vector2.Transform((point - new Vector2(0.5f)) * size * grown, place), piece.Sprite.Uv(piece.Window.At(point)), color);
    }
}
