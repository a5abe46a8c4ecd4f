namespace Tarnvik.Mechanics;

/// <summary>Describes what has broken on the board, so that its fragments can be shown.</summary>
/// <param name="IsCompletelyDestroyed">False if the object was only damaged. Each cell of a cloth or shelf counts as a separate object.</param>
/// <param name="SurfaceSprite">The image that breaks into shards. Null if there are no shards.</param>
/// <param name="Footprint">The size of the broken object or part, in cells.</param>
public readonly record struct BreakEffectInfo(
    MechanicSkin? Skin, long EventId, bool IsCompletelyDestroyed, Sprite? SurfaceSprite, Vector2 Position, GridPos Footprint)
{
    /// <summary>The part of <see cref="SurfaceSprite"/> that was visible before the object broke.</summary>
    public SpriteRegion VisibleSurfaceRegion { get; init; } = SpriteRegion.WholeSprite;
}

/// <summary>A rectangle within a sprite, in fractions of the sprite's size. A negative size mirrors the image.</summary>
public readonly record struct SpriteRegion(Vector2 LowerLeftCorner, Vector2 Size)
{
    public static readonly SpriteRegion WholeSprite = new(Vector2.Zero, Vector2.One);

    public Vector2 GetPointInSprite(Vector2 fractionOfRegion) => Vector2.Clamp(LowerLeftCorner + fractionOfRegion * Size, Vector2.Zero, Vector2.One);

    /// <summary>Returns one of the four quarters of this region, counted row by row from the lower left.</summary>
    public SpriteRegion GetQuarter(int quarterIndex) => new(LowerLeftCorner + Size * new Vector2(quarterIndex % 2, quarterIndex / 2) / 2, Size / 2);
}
