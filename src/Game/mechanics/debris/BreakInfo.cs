namespace Tarnvik.Mechanics;

/// <summary>What broke, and where.</summary>
/// <param name="IsDestroyed">It is gone, not only damaged.</param>
/// <param name="Surface">The picture that falls into shards; null when only crumbs fly.</param>
/// <param name="Footprint">In cells.</param>
public readonly record struct BreakInfo(MechanicSkin? Skin, long EventId, bool IsDestroyed, Sprite? Surface, Vector2 Position, GridPos Footprint)
{
    /// <summary>The part of <see cref="Surface"/> that was seen.</summary>
    public SpriteRegion SurfaceRegion { get; init; } = SpriteRegion.WholeSprite;
}

/// <summary>A part of a picture, in shares from its lower left corner. A negative size mirrors it.</summary>
public readonly record struct SpriteRegion(Vector2 Origin, Vector2 Size)
{
    public static readonly SpriteRegion WholeSprite = new(Vector2.Zero, Vector2.One);

    public Vector2 PointAt(Vector2 share) => Vector2.Clamp(Origin + share * Size, Vector2.Zero, Vector2.One);

    /// <summary>One of its four quarters, row by row from the lower left.</summary>
    public SpriteRegion Quarter(int index) => new(Origin + Size * new Vector2(index % 2, index / 2) / 2, Size / 2);
}
