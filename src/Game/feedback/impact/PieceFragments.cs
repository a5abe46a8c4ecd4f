using Tarnvik.Pieces;
using static Tarnvik.Feedback.JuiceFractureGeometry;

namespace Tarnvik.Feedback;

/// <summary>Destroyed pieces break into parts of their own picture. The same piece in the same place always breaks alike.</summary>
internal sealed class PieceFragments(JuiceImpact24 layer, ShockWaves waves)
{
    private const int MaxFragments = 640;
    private const int MaxSheets = 8, MaxSprites = 32;
    private const float DoubleWindowSeconds = 0.85f, BoosterWindowSeconds = 0.35f;
    private const float GoldenAngle = 137.5f;

    /// <summary>The parts after these are splinters, and fly farther.</summary>
    private const int LargePartCount = 4;

    /// <summary>Cells a second, each second.</summary>
    private const float Gravity = 7;

    private struct Fragment : ITimedEffect
    {
        public Part Shape;
        public Sheet? Sheet;
        public Vector2 Origin, Velocity;
        public float Scale, Spin, Cell;
        public Color Tint;
        public float Age { get; set; }
        public float Life { get; set; }
        public long BornFrame { get; init; }
    }

    /// <summary>How a piece breaks: in how many parts, and how these fly.</summary>
    private readonly record struct BreakStyle(int PartCount, int MaxPerFrame, float Speed, float Size, float SmallSize, float Life);

    private static readonly BreakStyle matchStyle = new(3, 48, 0.4f, 0.74f, 0.74f, 0.34f);
    private static readonly BreakStyle boosterStyle = new(5, 240, 1.6f, 1.05f, 1.05f, 0.52f);
    private static readonly BreakStyle doubleStyle = new(8, MaxFragments, 2.7f, 1.45f, 0.82f, 0.65f);

    private readonly List<Fragment> fragments = new(MaxFragments);
    private readonly List<Sheet?> sheets = new(MaxSheets);
    private readonly Dictionary<Sprite, Part[]> partsBySprite = [];

    /// <summary>Pieces that have broken already.</summary>
    private readonly Dictionary<Item, PieceHandle> brokenPieces = new(128);

    private PerFrameCounter addedThisFrame;
    private float boosterLeft, doubleLeft;
    private int partsPerPieceInDouble;

    /// <summary>Of the pieces that a bomb blows away, those in so many rings around it break into all their parts.</summary>
    private int fullBreakRings = int.MaxValue;

    public int Count => fragments.Count;

    /// <summary>Two colour bombs sweep the board.</summary>
    public bool IsDoubleActive => doubleLeft > 0;

    /// <summary>For a moment, pieces fly away from where a booster struck.</summary>
    /// <param name="rings">
    /// For a bomb, the pieces that it reaches, by their distance in cells. Where they are many, the parts are spent from the blast outwards,
    /// so that the last of them still breaks.
    /// </param>
    public void StartBoosterWindow(ReadOnlySpan<int> rings)
    {
        boosterLeft = MathF.Max(boosterLeft, BoosterWindowSeconds);
        var spare = boosterStyle.MaxPerFrame;
        foreach (var pieces in rings) spare -= pieces * matchStyle.PartCount;
        fullBreakRings = 0;
        foreach (var pieces in rings)
        {
            spare -= pieces * (boosterStyle.PartCount - matchStyle.PartCount);
            if (spare < 0) return;
            fullBreakRings++;
        }
        fullBreakRings = int.MaxValue;
    }

    /// <param name="pieces">The more there are, the fewer parts each may have.</param>
    public void StartDoubleWindow(int pieces)
    {
        var budget = DestructionJuice.Settings!.profile == DestructionJuiceProfile.Strong ? MaxFragments : 400;
        partsPerPieceInDouble = Math.Clamp(budget / Math.Max(pieces, 1), 4, 10);
        boosterLeft = doubleLeft = DoubleWindowSeconds;
    }

    /// <summary>Plain pieces break all the time: how, is known before the first does.</summary>
    public void Prepare()
    {
        foreach (var sprite in PieceTemplates.Sprites(PieceTemplates.NameOf(ItemsTypes.NONE)))
        {
            PartsOf(sprite);
            EnsureMesh(sprite.Sheet);
        }
    }

    /// <summary>False when the piece can't be shown breaking.</summary>
    /// <param name="blast">Where the last booster struck.</param>
    public bool Break(Item piece, float cell, Vector2 blast)
    {
        if (brokenPieces.GetValueOrDefault(piece).IsValid) return true;
        if (piece.GetSpriteRenderer() is not { Sprite: { } sprite } picture) return false;
        if (PartsOf(sprite) is not { } parts || !EnsureMesh(sprite.Sheet)) return false;

        var isBlown = boosterLeft > 0 || piece.explodedItem.Exists();
        var place = layer.Object.ToLocal(piece.Object.WorldPosition);
        var manner = IsDoubleActive ? doubleStyle with { PartCount = partsPerPieceInDouble }
            : !isBlown ? matchStyle
            : boosterLeft <= 0 || LargerAxisLength(place - blast) < (fullBreakRings - 0.5f) * cell ? boosterStyle
            : boosterStyle with { PartCount = matchStyle.PartCount };
        var away = isBlown && Vector2.DistanceSquared(place, blast) > 0.001f ? Vector2.Normalize(place - blast) : Vector2.UnitY;
        var common = new Fragment
        {
            Sheet = sprite.Sheet,
            Cell = cell,
            Tint = picture.Color,
            BornFrame = World.Current.Clock.FrameNumber,
        };
        var fitting = 0.9f * cell / MathF.Max(MathF.Max(sprite.WorldSize.X, sprite.WorldSize.Y), 0.001f);
        var middle = CenterFromPivot(sprite);

        var before = fragments.Count;
        for (var i = 0; i < manner.PartCount && fragments.Count < MaxFragments && addedThisFrame.Count < manner.MaxPerFrame; i++)
        {
            var part = parts[i % parts.Length];
            var (speed, size) = i < LargePartCount ? (2.1f, manner.Size) : (3.5f, manner.SmallSize);
            var (sin, cos) = MathF.SinCos((i * GoldenAngle + 65 * Scatter(place, i, 1)) * (MathF.PI / 180));
            fragments.Add(common with
            {
                Shape = part,
                Origin = place + fitting * (part.Center - middle),
                Velocity = cell * (new Vector2(cos, sin) * speed + away * manner.Speed + new Vector2(0, 1.4f)),
                Scale = fitting * size,
                Spin = (160 + 200 * Scatter(place, i, 3)) * (i % 2 == 0 ? -1 : 1),
                Life = manner.Life + 0.16f * Scatter(place, i, 2),
            });
            addedThisFrame.Increment();
        }
        if (fragments.Count == before) return false;
        brokenPieces[piece] = piece.Handle;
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

    private static float LargerAxisLength(Vector2 way) => MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Y));

    private Part[]? PartsOf(Sprite sprite)
    {
        if (partsBySprite.TryGetValue(sprite, out var known)) return known;
        if (partsBySprite.Count == MaxSprites) return null;
        return partsBySprite[sprite] = [.. Build(sprite).OfType<Part>()];
    }

    /// <summary>Each sheet is drawn by a mesh of its own, and there are only so many.</summary>
    private bool EnsureMesh(Sheet? sheet)
    {
        if (sheets.Contains(sheet)) return true;
        if (sheets.Count == MaxSheets) return false;
        AddMesh(sheet);
        return true;
    }

    private void AddMesh(Sheet? sheet)
    {
        layer.AddMesh(OverlayOrder.Fragments, mesh => Fill(mesh, sheet), sheet);
        sheets.Add(sheet);
    }

    private void Fill(Mesh mesh, Sheet? sheet)
    {
        // In the frame of its end the piece itself is still seen.
        var frame = World.Current.Clock.FrameNumber;
        foreach (var fragment in fragments)
        {
            if (fragment.Sheet == sheet && fragment.BornFrame != frame && mesh.Fits(fragment.Shape.Corners.Length)) Draw(mesh, fragment);
        }
    }

    private void Draw(Mesh mesh, in Fragment one)
    {
        var t = one.Age / one.Life;
        var place = one.Origin + one.Velocity * one.Age - new Vector2(0, Gravity / 2 * one.Cell * one.Age * one.Age);
        var alpha = Interpolation.FadeOut(0.42f, 1, t) * waves.FragmentOpacityAt(place);
        if (alpha <= 0.001f) return;

        mesh.AddPart(one.Shape, place, new Vector2(one.Scale * (1 - 0.12f * t)), one.Spin * one.Age, one.Tint.WithAlpha(one.Tint.A * alpha));
    }
}
