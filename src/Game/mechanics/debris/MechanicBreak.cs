namespace Tarnvik.Mechanics;

/// <summary>What broke, and where.</summary>
/// <param name="Complete">It is gone, not only damaged.</param>
/// <param name="Surface">The picture that falls into shards; null when only crumbs fly.</param>
/// <param name="Footprint">In cells.</param>
public readonly record struct MechanicBreak(MechanicSkin? Skin, long EventId, bool Complete, Sprite? Surface, Vector2 Place, GridPos Footprint)
{
    /// <summary>The part of <see cref="Surface"/> that was seen.</summary>
    public PictureWindow Window { get; init; } = PictureWindow.Whole;
}

/// <summary>A part of a picture, in shares from its lower left corner. A negative size mirrors it.</summary>
public readonly record struct PictureWindow(Vector2 From, Vector2 Size)
{
    public static readonly PictureWindow Whole = new(Vector2.Zero, Vector2.One);

    public Vector2 At(Vector2 share) => Vector2.Clamp(From + share * Size, Vector2.Zero, Vector2.One);

    /// <summary>One of its four quarters, row by row from the lower left.</summary>
    public PictureWindow Quarter(int index) => new(From + Size * new Vector2(index % 2, index / 2) / 2, Size / 2);
}
