using Tarnvik.Pieces;
using static Tarnvik.Feedback.JuiceFractureGeometry;

namespace Tarnvik.Feedback;

/// <summary>Breaks destroyed pieces into fragments of their own images.</summary>
internal sealed class PieceFragmentEffects(JuiceImpact24 effects, ShockWaves waves)
{
    private const int MaxFragments = 640;
    private const int MaxFragmentMeshes = 8, MaxCachedSprites = 32;
    private const float ColorBombPairEffectSeconds = 0.85f, ExplosionEffectSeconds = 0.35f;

    /// <summary>The angle between two fragments. The golden angle spreads any number of them evenly.</summary>
    private const float DegreesBetweenFragments = 137.5f;

    /// <summary>The maximum number of large, slow fragments per piece. Any other fragments fly faster and can be smaller.</summary>
    private const int LargeFragmentsPerPiece = 4;

    /// <summary>The acceleration at which fragments fall, in cells per second squared.</summary>
    private const float Gravity = 7;

    private struct Fragment : ITimedEffect
    {
        public Part Shape;
        public SpriteSheet? SpriteSheet;
        public Vector2 Origin, Velocity;
        public float Scale, Spin, Cell;
        public Color Tint;
        public float Age { get; set; }
        public float Life { get; set; }
        public long BornFrame { get; init; }
    }

    private readonly record struct FragmentStyle(int PartCount, int MaxPartsPerFrame, float Speed, float Size, float SmallPartSize, float Life);

    private static readonly FragmentStyle matchedPieceStyle = new(3, 48, 0.4f, 0.74f, 0.74f, 0.34f);
    private static readonly FragmentStyle explodedPieceStyle = new(5, 240, 1.6f, 1.05f, 1.05f, 0.52f);
    private static readonly FragmentStyle colorBombPairStyle = new(8, MaxFragments, 2.7f, 1.45f, 0.82f, 0.65f);

    private readonly List<Fragment> fragments = new(MaxFragments);
    private readonly List<SpriteSheet?> spriteSheetsWithFragmentMesh = new(MaxFragmentMeshes);
    private readonly Dictionary<Sprite, Part[]> fragmentShapesBySprite = [];

    /// <summary>The pieces that have already been broken and must not break again.</summary>
    private readonly Dictionary<Item, PieceHandle> brokenPieces = new(128);

    private PerFrameCounter fragmentsAddedThisFrame;

    /// <summary>
    /// The seconds until the effect of an explosion ends. boosterLeft is for any special piece, doubleLeft only for two combined colour bombs.
    /// </summary>
    private float boosterLeft, doubleLeft;
    private int fragmentsPerClearedPiece;

    /// <summary>Pieces that are at least this many cells away from a bomb break into fewer fragments than those near the bomb.</summary>
    private int minBombDistanceForFewerFragments = int.MaxValue;

    public int Count => fragments.Count;

    public bool IsColorBombPairEffectActive => doubleLeft > 0;

    /// <summary>Makes fragments fly away from a special piece for a short time after it goes off.</summary>
    /// <param name="pieceCountsByDistance">For a bomb, the number of pieces at each distance: index 2 is for the pieces two cells away. Empty for other special
    /// pieces.</param>
    public void StartExplosionEffect(ReadOnlySpan<int> pieceCountsByDistance)
    {
        boosterLeft = MathF.Max(boosterLeft, ExplosionEffectSeconds);
        var remainingParts = explodedPieceStyle.MaxPartsPerFrame;
        foreach (var pieceCount in pieceCountsByDistance) remainingParts -= pieceCount * matchedPieceStyle.PartCount;
        // The number of new fragments per frame is limited. If a bomb hits too many pieces, the pieces farther away from the bomb break into fewer fragments.
        minBombDistanceForFewerFragments = 0;
        foreach (var pieceCount in pieceCountsByDistance)
        {
            remainingParts -= pieceCount * (explodedPieceStyle.PartCount - matchedPieceStyle.PartCount);
            if (remainingParts < 0) return;
            minBombDistanceForFewerFragments++;
        }
        minBombDistanceForFewerFragments = int.MaxValue;
    }

    /// <summary>Starts the effect of two combined colour bombs. The more pieces they clear, the fewer fragments each piece breaks into.</summary>
    public void StartColorBombPairEffect(int pieceCount)
    {
        var budget = DestructionJuice.Settings!.profile == DestructionJuiceProfile.Strong ? MaxFragments : 400;
        fragmentsPerClearedPiece = Math.Clamp(budget / Math.Max(pieceCount, 1), 4, 10);
        boosterLeft = doubleLeft = ColorBombPairEffectSeconds;
    }

    /// <summary>Calculates the fragments of all normal pieces in advance, so that the first match isn't delayed.</summary>
    public void Prepare()
    {
        foreach (var sprite in PieceCatalog.GetSprites(PieceCatalog.GetTemplateName(ItemsTypes.NONE)))
        {
            GetFragmentShapes(sprite);
            TryPrepareFragmentMesh(sprite.Sheet);
        }
    }

    /// <summary>Breaks a piece into fragments. Returns false if the caller must show another effect instead.</summary>
    /// <param name="blastCenter">The position of the last explosion.</param>
    public bool Break(Item piece, float cellSize, Vector2 blastCenter)
    {
        if (brokenPieces.GetValueOrDefault(piece).IsStillValid) return true;
        if (piece.GetSpriteRenderer() is not { Sprite: { } sprite } renderer) return false;
        if (GetFragmentShapes(sprite) is not { } parts || !TryPrepareFragmentMesh(sprite.Sheet)) return false;

        var isBlown = boosterLeft > 0 || piece.explodedItem.Exists();
        var position = effects.Object.WorldToLocal(piece.Object.WorldPosition);
        var style = IsColorBombPairEffectActive ? colorBombPairStyle with { PartCount = fragmentsPerClearedPiece }
            : !isBlown ? matchedPieceStyle
            : boosterLeft <= 0 || GetLargerCoordinate(position - blastCenter) < (minBombDistanceForFewerFragments - 0.5f) * cellSize ? explodedPieceStyle
            : explodedPieceStyle with { PartCount = matchedPieceStyle.PartCount };
        var away = isBlown && Vector2.DistanceSquared(position, blastCenter) > 0.001f ? Vector2.Normalize(position - blastCenter) : Vector2.UnitY;
        var common = new Fragment
        {
            SpriteSheet = sprite.Sheet,
            Cell = cellSize,
            Tint = renderer.Color,
            BornFrame = World.Current.Clock.FrameNumber,
        };
        var cellScale = 0.9f * cellSize / MathF.Max(MathF.Max(sprite.WorldSize.X, sprite.WorldSize.Y), 0.001f);
        var middle = GetOffsetFromPivotToCenter(sprite);

        var before = fragments.Count;
        for (var i = 0; i < style.PartCount && fragments.Count < MaxFragments && fragmentsAddedThisFrame.Count < style.MaxPartsPerFrame; i++)
        {
            var part = parts[i % parts.Length];
            var (speed, size) = i < LargeFragmentsPerPiece ? (2.1f, style.Size) : (3.5f, style.SmallPartSize);
            var (sin, cos) = MathF.SinCos((i * DegreesBetweenFragments + 65 * Scatter(position, i, 1)) * (MathF.PI / 180));
            fragments.Add(common with
            {
                Shape = part,
                Origin = position + cellScale * (part.Center - middle),
                Velocity = cellSize * (new Vector2(cos, sin) * speed + away * style.Speed + new Vector2(0, 1.4f)),
                Scale = cellScale * size,
                Spin = (160 + 200 * Scatter(position, i, 3)) * (i % 2 == 0 ? -1 : 1),
                Life = style.Life + 0.16f * Scatter(position, i, 2),
            });
            fragmentsAddedThisFrame.Increment();
        }
        if (fragments.Count == before) return false;
        brokenPieces[piece] = piece.CurrentHandle;
        return true;
    }

    public void Advance(float seconds)
    {
        boosterLeft = MathF.Max(boosterLeft - seconds, 0);
        doubleLeft = MathF.Max(doubleLeft - seconds, 0);
        TimedEffects.Advance(fragments, seconds);
    }

    public void Clear()
    {
        boosterLeft = doubleLeft = 0;
        fragments.Clear();
        brokenPieces.Clear();
    }

    private static float GetLargerCoordinate(Vector2 offset) => MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Y));

    private Part[]? GetFragmentShapes(Sprite sprite)
    {
        if (fragmentShapesBySprite.TryGetValue(sprite, out var cachedParts)) return cachedParts;
        if (fragmentShapesBySprite.Count == MaxCachedSprites) return null;
        return fragmentShapesBySprite[sprite] = [.. Build(sprite).OfType<Part>()];
    }

    private bool TryPrepareFragmentMesh(SpriteSheet? sheet)
    {
        if (spriteSheetsWithFragmentMesh.Contains(sheet)) return true;
        if (spriteSheetsWithFragmentMesh.Count == MaxFragmentMeshes) return false;
        AddFragmentMesh(sheet);
        return true;
    }

    private void AddFragmentMesh(SpriteSheet? sheet)
    {
        effects.AddMeshRenderer(BoardEffectDrawOrder.Fragments, mesh => Fill(mesh, sheet), sheet);
        spriteSheetsWithFragmentMesh.Add(sheet);
    }

    private void Fill(Mesh mesh, SpriteSheet? sheet)
    {
        // A piece is still drawn in the frame in which it breaks. Draw its fragments from the next frame on.
        var frame = World.Current.Clock.FrameNumber;
        foreach (var fragment in fragments)
        {
            if (fragment.SpriteSheet == sheet && fragment.BornFrame != frame && mesh.HasSpaceForVertices(fragment.Shape.Corners.Length)) Draw(mesh, fragment);
        }
    }

    private void Draw(Mesh mesh, in Fragment common)
    {
        var t = common.Age / common.Life;
        var position = common.Origin + common.Velocity * common.Age - new Vector2(0, Gravity / 2 * common.Cell * common.Age * common.Age);
        var alpha = Interpolation.SmoothStepDown(0.42f, 1, t) * waves.GetPieceFragmentOpacityNearWaves(position);
        if (alpha <= 0.001f) return;

        mesh.AddSpritePart(common.Shape, position, new Vector2(common.Scale * (1 - 0.12f * t)), common.Spin * common.Age,
            common.Tint.WithAlpha(common.Tint.A * alpha));
    }
}
