namespace Tarnvik.Mechanics;

/// <summary>What broke, and where.</summary>
/// <param name="IsCompletelyDestroyed">It is gone, not only damaged.</param>
/// <param name="SurfaceSprite">The picture that falls into shards; null when only crumbs fly.</param>
/// <param name="Footprint">In cells.</param>
public readonly record struct BreakEffectInfo(MechanicSkin? Skin, long EventId, bool IsCompletelyDestroyed, Sprite? SurfaceSprite, Vector2 Position, GridPos Footprint)
{
    /// <summary>The part of <see cref="SurfaceSprite"/> that was seen.</summary>
    public SpriteRegion VisibleSurfaceRegion { get; init; } = SpriteRegion.WholeSprite;
}

/// <summary>A part of a picture, in shares from its lower left corner. A negative size mirrors it.</summary>
public readonly record struct SpriteRegion(Vector2 LowerLeftCorner, Vector2 Size)
{
    public static readonly SpriteRegion WholeSprite = new(Vector2.Zero, Vector2.One);

    public Vector2 GetPointInSprite(Vector2 fractionOfRegion) => Vector2.Clamp(LowerLeftCorner + fractionOfRegion * Size, Vector2.Zero, Vector2.One);

    /// <summary>One of its four quarters, row by row from the lower left.</summary>
    public SpriteRegion GetQuarter(int quarterIndex) => new(LowerLeftCorner + Size * new Vector2(quarterIndex % 2, quarterIndex / 2) / 2, Size / 2);
}
