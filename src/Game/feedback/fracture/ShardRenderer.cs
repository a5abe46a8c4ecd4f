/*
 * Breaks images into flying fragments and draws them in the board's local coordinates. The three
 * methods that add fragments get the shapes of a sprite from a cache, calculate the starting
 * values, and hand each fragment to Add. After that a fragment's starting values stay fixed, and
 * Draw derives its place, size and opacity from its age and life. All variation comes from
 * Scatter, so the same position gives the same flight. Limits on the total, on each frame and on
 * matched pieces are checked before Add, which doesn't check them itself.
 */
using Tarnvik.Board;
using static Tarnvik.Feedback.JuiceFractureGeometry;

namespace Tarnvik.Feedback;

/// <summary>Draws the flying fragments of broken images. The position of each fragment is calculated from its age.</summary>
internal sealed class ShardRenderer : Renderer
{
    private const int MaxShards = 128, MaxNewPerFrame = 48, MaxCachedSprites = 32;

    /// <summary>Limits for the fragments of matched pieces, so that explosions and obstacles can still add theirs.</summary>
    private const int MaxMatchedPieceShards = 32, MaxMatchedPieceShardsPerFrame = 16, MaxRecentMatchedPieceShards = 24;
    /// <summary>
    /// A period starts with the first matched piece after the previous one has run out. With 24
    /// fragments allowed, that is six pieces of four fragments in 0.12 seconds.
    /// </summary>
    private const double ShardLimitPeriodSeconds = 0.12;

    private struct Shard : ITimedEffect
    {
        public Part Shape;
        public SpriteSheet? SpriteSheet;
        public Vector2 Origin, Velocity, Scale;
        /// <summary>
        /// Rotation is in degrees and Spin in degrees per second. MatchGrowth is above 0 only for
        /// matched pieces, so it also marks which fragments count towards their limit.
        /// </summary>
        public float Rotation, Spin, Gravity, MatchGrowth, Cell;
        public Color Color;
        public float Age { get; set; }
        public float Life { get; init; }
        public long BornFrame { get; init; }
    }

    private readonly List<Shard> shards = new(MaxShards);
    /// <summary>
    /// Clear keeps these shapes, because they depend only on the sprite.
    /// </summary>
    private readonly Dictionary<Sprite, Part?[]> shardShapesBySprite = [];
    private readonly Mesh mesh = new();
    private PerFrameCounter shardsAddedThisFrame, matchedPieceShardsThisFrame;
    private double shardLimitPeriodStartTime = double.NegativeInfinity;
    private int recentMatchedPieceShardCount;

    /// <summary>
    /// Obstacles and blasted pieces check this before each fragment, so near a limit only some of
    /// their fragments appear.
    /// </summary>
    private bool CanAddShard => shards.Count < MaxShards && shardsAddedThisFrame.Count < MaxNewPerFrame;

    /// <summary>
    /// The source must have a sprite, which Fracture checks. If there is no space for fragments or
    /// shapes, nothing is added and the caller isn't told.
    /// </summary>
    public void AddObstacleShards(SpriteRenderer source, FieldBoard board)
    {
        var sprite = source.Sprite!;
        if (!CanAddShard || GetShardShapes(sprite) is not { } parts) return;
        var cellSize = board.squareHeight;
        var scale = source.Object.WorldScale;
        var size = Vector2.Abs(scale) * sprite.WorldSize;
        // Shrinks large obstacles to 1.05 cells on their longer side, but never enlarges small
        // ones. An image of 2 by 1 with a cell size of 1 gets the factor 0.525.
        scale *= MathF.Min(1, 1.05f * cellSize / MathF.Max(MathF.Max(size.X, size.Y), 0.001f));
        // A negative scale mirrors both the shape of a fragment and its offset from the centre.
        // The size above uses absolute values, so it works with mirrored objects too.
        if (source.IsFlippedHorizontally) scale.X = -scale.X;
        if (source.IsFlippedVertically) scale.Y = -scale.Y;
        var position = board.Object.WorldToLocal(source.Object.WorldPosition);
        var rotation = source.Object.WorldRotation;
        for (var i = 0; i < parts.Length && CanAddShard; i++)
        {
            if (parts[i] is not { } part) continue;
            // Even indexes are the left fragments in the order of Build, so they fly and spin the
            // opposite way to the right ones.
            var side = i % 2 == 0 ? -1 : 1;
            var origin = position + Rotate(part.Center * scale, rotation);
            Add(new Shard
            {
                Shape = part, SpriteSheet = sprite.Sheet, Cell = cellSize, Color = source.Color,
                Origin = origin, Scale = scale, Rotation = rotation,
                Velocity = cellSize * new Vector2(
                    side * (0.72f + 0.53f * Scatter(origin, i, 2)) * (1.45f + 0.6f * DestructionJuice.Strength),
                    0.55f + 2.05f * Scatter(origin, i, 3)),
                Gravity = 11 * cellSize, Spin = side * (100 + 220 * Scatter(origin, i, 4)), Life = 0.32f + 0.12f * Scatter(position, i, 1),
            });
        }
    }

    /// <summary>
    /// Breaks a piece into fragments that an explosion pushes away. Returns false if the cache of fragment shapes has no space for this sprite.
    /// </summary>
    /// <param name="blastDirection">The direction from the centre of the explosion to the piece.</param>
    /// <param name="pushStrength">Higher for pieces near the centre of the explosion.</param>
    public bool TryAddBlastedPieceShards(Sprite sprite, Vector2 position, float cellSize, Vector2 blastDirection, float pushStrength)
    {
        // If too many fragments exist, add none. Return true anyway, because false tells the caller to show particles instead.
        if (!CanAddShard) return true;
        if (GetShardShapes(sprite) is not { } parts) return false;
        for (var i = 0; i < parts.Length && CanAddShard; i++)
        {
            if (parts[i] is not { } part) continue;
            // Turns the direction by -24 to 24 degrees. A scatter value of 0.75 gives 12 degrees.
            // Each property uses its own salt, so that they don't vary together.
            var outward = Rotate(GetOutwardDirection(sprite, part, i), 48 * Scatter(position, i, 2) - 24);
            var spin = (95 + 245 * Scatter(position, i, 8)) * (Scatter(position, i, 7) < 0.5f ? -1 : 1);
            Add(CreatePieceShard(sprite, part, position, cellSize) with
            {
                Velocity = cellSize * (outward * (1.05f + Scatter(position, i, 4)) + blastDirection * pushStrength * (0.72f + 0.52f * Scatter(position, i, 3))
                    + new Vector2(0, 0.3f + 0.6f * Scatter(position, i, 5))),
                Gravity = cellSize * (7 + 3 * Scatter(position, i, 6)),
                Spin = spin,
                Life = 0.28f + 0.15f * Scatter(position, i, 1),
            });
        }
        return true;
    }

    /// <summary>
    /// Breaks a matched piece into fragments. Returns false if the cache of fragment shapes has no space for this sprite. The caller then shows particles
    /// instead.
    /// </summary>
    public bool TryAddMatchedPieceShards(Sprite sprite, Vector2 position, float cellSize)
    {
        var now = World.Current.Clock.GameTime;
        // Calls at 0, 0.05 and 0.13 seconds use two periods: the second call shares the count of
        // the first, and the third starts again at 0.
        if (now - shardLimitPeriodStartTime >= ShardLimitPeriodSeconds)
        {
            shardLimitPeriodStartTime = now;
            recentMatchedPieceShardCount = 0;
        }
        // A matched piece gets all its fragments or none. True here means that the caller needs no
        // replacement effect, although nothing was added.
        if (!CanAddMatchedPieceShards()) return true;
        if (GetShardShapes(sprite) is not { } parts) return false;
        for (var i = 0; i < parts.Length; i++)
        {
            // Empty fragments don't use up the limits. The loop needs no further check, because
            // space for four was confirmed above.
            if (parts[i] is not { } part) continue;
            matchedPieceShardsThisFrame.Increment();
            recentMatchedPieceShardCount++;
            var outward = Rotate(GetOutwardDirection(sprite, part, i), 36 * Scatter(position, i, 12) - 18);
            var spin = (120 + 120 * Scatter(position, i, 17)) * (Scatter(position, i, 16) < 0.5f ? -1 : 1);
            Add(CreatePieceShard(sprite, part, position, cellSize) with
            {
                Velocity = cellSize * (outward * (1.15f + 0.5f * Scatter(position, i, 13)) + new Vector2(0, 0.35f + 0.35f * Scatter(position, i, 14))),
                Gravity = cellSize * (8 + 3 * Scatter(position, i, 15)),
                Spin = spin,
                Life = 0.24f + 0.08f * Scatter(position, i, 11),
                MatchGrowth = 0.12f,
            });
        }
        return true;
    }

    private bool CanAddMatchedPieceShards()
    {
        // The length of the array from Build. It must change if Build divides images into more
        // fragments.
        const int parts = 4;
        var flying = 0;
        foreach (var shard in shards) flying += shard.MatchGrowth > 0 ? 1 : 0;
        // With 20 recent fragments another piece still fits, because 20 + 4 is exactly 24. With 21
        // it is refused.
        return matchedPieceShardsThisFrame.Count + parts <= MaxMatchedPieceShardsPerFrame && shards.Count + parts <= MaxShards
            && flying + parts <= MaxMatchedPieceShards
            && recentMatchedPieceShardCount + parts <= MaxRecentMatchedPieceShards && shardsAddedThisFrame.Count + parts <= MaxNewPerFrame;
    }

    private static Shard CreatePieceShard(Sprite sprite, Part part, Vector2 position, float cellSize)
    {
        // Scales the longer side to 0.9 cells, and unlike obstacles, small sprites are enlarged.
        // The centre of a part is relative to the pivot, but the position is the middle of the
        // piece, so the offset between the two is subtracted below.
        var scale = 0.9f * cellSize / MathF.Max(MathF.Max(sprite.WorldSize.X, sprite.WorldSize.Y), 0.001f);
        return new Shard
        {
            Shape = part, SpriteSheet = sprite.Sheet, Cell = cellSize, Color = Color.White,
            Origin = position + scale * (part.Center - GetOffsetFromPivotToCenter(sprite)), Scale = new Vector2(scale),
        };
    }

    private static Vector2 GetOutwardDirection(Sprite sprite, Part part, int index)
    {
        var direction = part.Center - GetOffsetFromPivotToCenter(sprite);
        // A fragment centred on the middle of the image has no direction, and normalizing a zero
        // vector would give NaN. Its index then selects a diagonal: 0 gives lower left, 3 gives
        // upper right.
        if (direction.LengthSquared() < 0.0001f) direction = new Vector2((index & 1) != 0 ? 1 : -1, (index & 2) != 0 ? 1 : -1);
        return Vector2.Normalize(direction);
    }

    private void Add(Shard shard)
    {
        // Counts fragments of all kinds, so obstacles, explosions and matches share the limit for
        // a frame.
        shardsAddedThisFrame.Increment();
        shards.Add(shard with { BornFrame = World.Current.Clock.FrameNumber });
    }

    /// <summary>
    /// Returns null only for a new sprite when the cache is full. Sprites already in it keep
    /// working, because the lookup comes first.
    /// </summary>
    private Part?[]? GetShardShapes(Sprite sprite)
    {
        if (shardShapesBySprite.TryGetValue(sprite, out var cachedParts)) return cachedParts;
        return shardShapesBySprite.Count == MaxCachedSprites ? null : shardShapesBySprite[sprite] = Build(sprite);
    }

    public void Advance(float seconds) => TimedEffects.Advance(shards, seconds);

    /// <summary>
    /// Also ends the current period, so the next matched piece starts with a fresh count.
    /// </summary>
    public void Clear()
    {
        shards.Clear();
        shardLimitPeriodStartTime = double.NegativeInfinity;
        recentMatchedPieceShardCount = 0;
    }

    public override void Draw(Painter painter)
    {
        mesh.Clear();
        SpriteSheet? sheet = null;
        foreach (var shard in shards)
        {
            // Consecutive fragments with the same sheet share one mesh. The list isn't sorted, so
            // sheets A, A, B, A need three meshes, but the drawing order is kept.
            if (shard.SpriteSheet != sheet)
            {
                painter.DrawMesh(mesh, sheet, Color.White);
                mesh.Clear();
                sheet = shard.SpriteSheet;
            }
            Draw(shard);
        }
        // The loop draws a mesh only when the sheet changes, so the last group is still waiting
        // here.
        painter.DrawMesh(mesh, sheet, Color.White);
    }

    private void Draw(in Shard shard)
    {
        var age = shard.Age;
        var t = shard.Age / shard.Life;
        // Drag reduces the distance from the starting velocity by up to 20 percent at the end of
        // life. Halfway through, the factor is 0.9. Gravity is subtracted separately.
        var travel = shard.Velocity * ((1 - 0.2f * t) * age) - new Vector2(0, shard.Gravity / 2 * age * age);
        // Hide fragments that have fallen as far as the next cell.
        if (travel.Y < -1.05f * shard.Cell) return;

        // Every fragment shrinks to 78 percent by the end of its life. Matched ones also swell
        // during the first 0.08 seconds, with a peak of 12 percent at 0.04. The clamp keeps the
        // sine from repeating afterwards.
        var size = shard.Scale * ((1 - 0.22f * t * t) * (1 + shard.MatchGrowth * MathF.Sin(MathF.PI * Math.Clamp(age / 0.08f, 0, 1))));
        mesh.AddSpritePart(shard.Shape, shard.Origin + travel, size, shard.Rotation + shard.Spin * age,
            shard.Color.WithAlpha(shard.Color.A * Interpolation.SmoothStepDown(0.5f, 1, t)));
    }

    /// <summary>
    /// Positive angles turn counterclockwise where Y points up: (1, 0) turned by 90 degrees becomes
    /// (0, 1).
    /// </summary>
    private static Vector2 Rotate(Vector2 direction, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new Vector2(direction.X * cos - direction.Y * sin, direction.X * sin + direction.Y * cos);
    }
}
