using Tarnvik.Pieces;
using static Tarnvik.Feedback.JuiceFractureGeometry;

namespace Tarnvik.Feedback;

/// <summary>Destroyed pieces break into parts of their own picture. The same piece in the same place always breaks alike.</summary>
internal sealed class PieceFragments(JuiceImpact24 effects, ShockWaves waves)
{
    private const int MaxFragments = 640;
    private const int MaxSheets = 8, MaxSprites = 32;
    private const float ColorBombPairSeconds = 0.85f, BoosterImpactSeconds = 0.35f;
    private const float GoldenAngleDegrees = 137.5f;

    /// <summary>The parts after these are splinters, and fly farther.</summary>
    private const int LargePartsPerPiece = 4;

    /// <summary>Cells a second, each second.</summary>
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

    /// <summary>How a piece breaks: in how many parts, and how these fly.</summary>
    private readonly record struct BreakStyle(int PartCount, int MaxPartsPerFrame, float Speed, float Size, float SmallPartSize, float Life);

    private static readonly BreakStyle matchBreakStyle = new(3, 48, 0.4f, 0.74f, 0.74f, 0.34f);
    private static readonly BreakStyle boosterBreakStyle = new(5, 240, 1.6f, 1.05f, 1.05f, 0.52f);
    private static readonly BreakStyle colorBombPairBreakStyle = new(8, MaxFragments, 2.7f, 1.45f, 0.82f, 0.65f);

    private readonly List<Fragment> fragments = new(MaxFragments);
    private readonly List<SpriteSheet?> spriteSheetsWithMesh = new(MaxSheets);
    private readonly Dictionary<Sprite, Part[]> partsBySprite = [];

    /// <summary>Pieces that have broken already.</summary>
    private readonly Dictionary<Item, PieceHandle> brokenPieces = new(128);

    private PerFrameCounter fragmentsAddedThisFrame;
    private float boosterLeft, doubleLeft;
    private int partsPerPieceInColorBombPair;

    /// <summary>Of the pieces that a bomb blows away, those in so many rings around it break into all their parts.</summary>
    private int fullBreakRadiusInCells = int.MaxValue;

    public int Count => fragments.Count;

    /// <summary>Two colour bombs sweep the board.</summary>
    public bool IsColorBombPairActive => doubleLeft > 0;

    /// <summary>For a moment, pieces fly away from where a booster struck.</summary>
    /// <param name="pieceCountsByDistance">
    /// For a bomb, the pieces that it reaches, by their distance in cells. Where they are many, the parts are spent from the blast outwards,
    /// so that the last of them still breaks.
    /// </param>
    public void StartBoosterImpact(ReadOnlySpan<int> pieceCountsByDistance)
    {
        boosterLeft = MathF.Max(boosterLeft, BoosterImpactSeconds);
        var remainingParts = boosterBreakStyle.MaxPartsPerFrame;
        foreach (var pieceCount in pieceCountsByDistance) remainingParts -= pieceCount * matchBreakStyle.PartCount;
        fullBreakRadiusInCells = 0;
        foreach (var pieceCount in pieceCountsByDistance)
        {
            remainingParts -= pieceCount * (boosterBreakStyle.PartCount - matchBreakStyle.PartCount);
            if (remainingParts < 0) return;
            fullBreakRadiusInCells++;
        }
        fullBreakRadiusInCells = int.MaxValue;
    }

    /// <param name="pieceCount">The more there are, the fewer parts each may have.</param>
    public void StartColorBombPair(int pieceCount)
    {
        var budget = DestructionJuice.Settings!.profile == DestructionJuiceProfile.Strong ? MaxFragments : 400;
        partsPerPieceInColorBombPair = Math.Clamp(budget / Math.Max(pieceCount, 1), 4, 10);
        boosterLeft = doubleLeft = ColorBombPairSeconds;
    }

    /// <summary>Plain pieces break all the time: how, is known before the first does.</summary>
    public void Prepare()
    {
        foreach (var sprite in PieceTemplates.GetSprites(PieceTemplates.GetTemplateName(ItemsTypes.NONE)))
        {
            GetSpriteParts(sprite);
            TryEnsureMeshForSheet(sprite.Sheet);
        }
    }

    /// <summary>False when the piece can't be shown breaking.</summary>
    /// <param name="blastCenter">Where the last booster struck.</param>
    public bool Break(Item piece, float cellSize, Vector2 blastCenter)
    {
        if (brokenPieces.GetValueOrDefault(piece).IsSamePieceInUse) return true;
        if (piece.GetSpriteRenderer() is not { Sprite: { } sprite } renderer) return false;
        if (GetSpriteParts(sprite) is not { } parts || !TryEnsureMeshForSheet(sprite.Sheet)) return false;

        var isBlown = boosterLeft > 0 || piece.explodedItem.Exists();
        var position = effects.Object.WorldToLocal(piece.Object.WorldPosition);
        var style = IsColorBombPairActive ? colorBombPairBreakStyle with { PartCount = partsPerPieceInColorBombPair }
            : !isBlown ? matchBreakStyle
            : boosterLeft <= 0 || GetLargerAxisLength(position - blastCenter) < (fullBreakRadiusInCells - 0.5f) * cellSize ? boosterBreakStyle
            : boosterBreakStyle with { PartCount = matchBreakStyle.PartCount };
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
            var (speed, size) = i < LargePartsPerPiece ? (2.1f, style.Size) : (3.5f, style.SmallPartSize);
            var (sin, cos) = MathF.SinCos((i * GoldenAngleDegrees + 65 * Scatter(position, i, 1)) * (MathF.PI / 180));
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

    private static float GetLargerAxisLength(Vector2 offset) => MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Y));

    private Part[]? GetSpriteParts(Sprite sprite)
    {
        if (partsBySprite.TryGetValue(sprite, out var cachedParts)) return cachedParts;
        if (partsBySprite.Count == MaxSprites) return null;
        return partsBySprite[sprite] = [.. Build(sprite).OfType<Part>()];
    }

    /// <summary>Each sheet is drawn by a mesh of its own, and there are only so many.</summary>
    private bool TryEnsureMeshForSheet(SpriteSheet? sheet)
    {
        if (spriteSheetsWithMesh.Contains(sheet)) return true;
        if (spriteSheetsWithMesh.Count == MaxSheets) return false;
        AddMeshForSheet(sheet);
        return true;
    }

    private void AddMeshForSheet(SpriteSheet? sheet)
    {
        effects.AddMeshRenderer(BoardEffectDrawOrder.Fragments, mesh => Fill(mesh, sheet), sheet);
        spriteSheetsWithMesh.Add(sheet);
    }

    private void Fill(Mesh mesh, SpriteSheet? sheet)
    {
        // In the frame of its end the piece itself is still seen.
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
        var alpha = Interpolation.FadeOut(0.42f, 1, t) * waves.GetFragmentOpacity(position);
        if (alpha <= 0.001f) return;

        mesh.AddSpritePart(common.Shape, position, new Vector2(common.Scale * (1 - 0.12f * t)), common.Spin * common.Age, common.Tint.WithAlpha(common.Tint.A * alpha));
    }
}
