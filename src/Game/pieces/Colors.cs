namespace Tarnvik.Pieces;

/// <summary>The colour of a piece: a number and the sprite that shows it.</summary>
public sealed partial class IColorableComponent : Component
{
    public int color;

    public void SetColor(int color) => throw new NotImplementedException();
    public void RandomizeColor(IColorGenerator generator) => throw new NotImplementedException();
    public IReadOnlyList<Sprite> GetSprites(int level) => throw new NotImplementedException();
    public Sprite? GetSprite(int level, int color) => throw new NotImplementedException();
}

/// <summary>Draws colours that don't complete a line at once.</summary>
public sealed class ColorGenerator : IColorGenerator
{
    public int GenColor(Square? cell, int avoid = -1) => throw new NotImplementedException();
}
