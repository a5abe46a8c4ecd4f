using Tarnvik.Board;
using static Tarnvik.Feedback.JuiceFractureGeometry;

namespace Tarnvik.Feedback;

/// <summary>Parts of broken pictures in the air. Their whole path follows from their age.</summary>
internal sealed class ShardRenderer : Renderer
{
    private const int MaxShards = 128, MaxNewPerFrame = 48, MaxSprites = 32;

    /// <summary>Pops of plain matches have budgets of their own, so that they never crowd out the rest.</summary>
    private const int MaxPopShards = 32, MaxPopShardsPerFrame = 16, MaxPopShardsPerWindow = 24;
    private const double PopWindowSeconds = 0.12;

    private struct Shard : ITimedEffect
    {
        public Part Shape;
        public Sheet? Sheet;
        public Vector2 Origin, Velocity, Scale;
        public float Rotation, Spin, Gravity, PopGrowth, Cell;
        public Color Color;
        public float Age { get; set; }
        public float Life { get; init; }
        public long BornFrame { get; init; }
    }

    private readonly List<Shard> shards = new(MaxShards);
    private readonly Dictionary<Sprite, Part?[]> partsBySprite = [];
    private readonly Mesh mesh = new();
    private PerFrameCounter addedThisFrame, poppedThisFrame;
    private double popWindowStart = double.NegativeInfinity;
    private int poppedInWindow;

    private bool CanAdd => shards.Count < MaxShards && addedThisFrame.Count < MaxNewPerFrame;

    /// <summary>An obstacle falls apart where it stands.</summary>
    public void BreakObstacle(SpriteRenderer source, FieldBoard board)
    {
        var sprite = source.Sprite!;
        if (!CanAdd || PartsOf(sprite) is not { } parts) return;
        var cell = board.squareHeight;
        var scale = source.Object.WorldScale;
        var size = Vector2.Abs(scale) * sprite.WorldSize;
        scale *= MathF.Min(1, 1.05f * cell / MathF.Max(MathF.Max(size.X, size.Y), 0.001f));
        if (source.FlipX) scale.X = -scale.X;
        if (source.FlipY) scale.Y = -scale.Y;
        var place = board.Object.ToLocal(source.Object.WorldPosition);
        var rotation = source.Object.WorldRotation;
        for (var i = 0; i < parts.Length && CanAdd; i++)
        {
            if (parts[i] is not { } part) continue;
            var side = i % 2 == 0 ? -1 : 1;
            var origin = place + Rotate(part.Center * scale, rotation);
            Add(new Shard
            {
                Shape = part, Sheet = sprite.Sheet, Cell = cell, Color = source.Color,
                Origin = origin, Scale = scale, Rotation = rotation,
                Velocity = cell * new Vector2(
                    side * (0.72f + 0.53f * Scatter(origin, i, 2)) * (1.45f + 0.6f * DestructionJuice.Strength),
                    0.55f + 2.05f * Scatter(origin, i, 3)),
                Gravity = 11 * cell, Spin = side * (100 + 220 * Scatter(origin, i, 4)), Life = 0.32f + 0.12f * Scatter(place, i, 1),
            });
        }
    }

    /// <summary>A piece is blown away from a blast. False when its picture can't be broken.</summary>
    /// <param name="away">Direction from the middle of the blast.</param>
    /// <param name="push">Greater near the middle.</param>
    public bool BlastPiece(Sprite sprite, Vector2 place, float cell, Vector2 away, float push)
    {
        if (!CanAdd) return true;
        if (PartsOf(sprite) is not { } parts) return false;
        for (var i = 0; i < parts.Length && CanAdd; i++)
        {
            if (parts[i] is not { } part) continue;
            var outward = Rotate(OutwardDirection(sprite, part, i), 48 * Scatter(place, i, 2) - 24);
            var spin = (95 + 245 * Scatter(place, i, 8)) * (Scatter(place, i, 7) < 0.5f ? -1 : 1);
            Add(CreatePieceShard(sprite, part, place, cell) with
            {
                Velocity = cell * (outward * (1.05f + Scatter(place, i, 4)) + away * push * (0.72f + 0.52f * Scatter(place, i, 3))
                    + new Vector2(0, 0.3f + 0.6f * Scatter(place, i, 5))),
                Gravity = cell * (7 + 3 * Scatter(place, i, 6)),
                Spin = spin,
                Life = 0.28f + 0.15f * Scatter(place, i, 1),
            });
        }
        return true;
    }

    /// <summary>A piece of a plain match pops. False when its picture can't be broken.</summary>
    public bool PopPiece(Sprite sprite, Vector2 place, float cell)
    {
        var now = World.Current.Clock.Time;
        if (now - popWindowStart >= PopWindowSeconds)
        {
            popWindowStart = now;
            poppedInWindow = 0;
        }
        if (!CanPop()) return true;
        if (PartsOf(sprite) is not { } parts) return false;
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i] is not { } part) continue;
            poppedThisFrame.Increment();
            poppedInWindow++;
            var outward = Rotate(OutwardDirection(sprite, part, i), 36 * Scatter(place, i, 12) - 18);
            var spin = (120 + 120 * Scatter(place, i, 17)) * (Scatter(place, i, 16) < 0.5f ? -1 : 1);
            Add(CreatePieceShard(sprite, part, place, cell) with
            {
                Velocity = cell * (outward * (1.15f + 0.5f * Scatter(place, i, 13)) + new Vector2(0, 0.35f + 0.35f * Scatter(place, i, 14))),
                Gravity = cell * (8 + 3 * Scatter(place, i, 15)),
                Spin = spin,
                Life = 0.24f + 0.08f * Scatter(place, i, 11),
                PopGrowth = 0.12f,
            });
        }
        return true;
    }

    private bool CanPop()
    {
        const int parts = 4;
        var flying = 0;
        foreach (var shard in shards) flying += shard.PopGrowth > 0 ? 1 : 0;
        return poppedThisFrame.Count + parts <= MaxPopShardsPerFrame && shards.Count + parts <= MaxShards && flying + parts <= MaxPopShards
            && poppedInWindow + parts <= MaxPopShardsPerWindow && addedThisFrame.Count + parts <= MaxNewPerFrame;
    }

    private static Shard CreatePieceShard(Sprite sprite, Part part, Vector2 place, float cell)
    {
        var scale = 0.9f * cell / MathF.Max(MathF.Max(sprite.WorldSize.X, sprite.WorldSize.Y), 0.001f);
        return new Shard
        {
            Shape = part, Sheet = sprite.Sheet, Cell = cell, Color = Color.White,
            Origin = place + scale * (part.Center - CenterFromPivot(sprite)), Scale = new Vector2(scale),
        };
    }

    private static Vector2 OutwardDirection(Sprite sprite, Part part, int index)
    {
        var way = part.Center - CenterFromPivot(sprite);
        if (way.LengthSquared() < 0.0001f) way = new Vector2((index & 1) != 0 ? 1 : -1, (index & 2) != 0 ? 1 : -1);
        return Vector2.Normalize(way);
    }

    private void Add(Shard shard)
    {
        addedThisFrame.Increment();
        shards.Add(shard with { BornFrame = World.Current.Clock.FrameNumber });
    }

    private Part?[]? PartsOf(Sprite sprite)
    {
        if (partsBySprite.TryGetValue(sprite, out var known)) return known;
        return partsBySprite.Count == MaxSprites ? null : partsBySprite[sprite] = Build(sprite);
    }

    public void Advance(float seconds) => TimedEffects.Advance(shards, seconds);

    public void Clear()
    {
        shards.Clear();
        popWindowStart = double.NegativeInfinity;
        poppedInWindow = 0;
    }

    // ---- drawing

    public override void Draw(Painter painter)
    {
        mesh.Clear();
        Sheet? sheet = null;
        foreach (var shard in shards)
        {
            if (shard.Sheet != sheet)
            {
                painter.Mesh(mesh, sheet, Color.White);
                mesh.Clear();
                sheet = shard.Sheet;
            }
            Draw(shard);
        }
        painter.Mesh(mesh, sheet, Color.White);
    }

    private void Draw(in Shard one)
    {
        var age = one.Age;
        var t = one.Age / one.Life;
        var fallen = one.Velocity * ((1 - 0.2f * t) * age) - new Vector2(0, one.Gravity / 2 * age * age);
        // None falls onto the cells below.
        if (fallen.Y < -1.05f * one.Cell) return;

        var size = one.Scale * ((1 - 0.22f * t * t) * (1 + one.PopGrowth * MathF.Sin(MathF.PI * Math.Clamp(age / 0.08f, 0, 1))));
        mesh.AddPart(one.Shape, one.Origin + fallen, size, one.Rotation + one.Spin * age, one.Color.WithAlpha(one.Color.A * Interpolation.FadeOut(0.5f, 1, t)));
    }

    private static Vector2 Rotate(Vector2 way, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }
}
