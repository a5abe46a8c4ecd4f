namespace Tarnvik.Minigames;

/// <summary>Creates two white shapes that can be drawn in any colour: a rounded box and a star.</summary>
public static class StarAndBoxSprites
{
    private const int SizeInPixels = 64;
    private const float SpriteCenterInPixels = (SizeInPixels - 1) / 2f;

    private static readonly PerWorldValue<Sprite> rounded = new(() => CreateSprite("Rounded", isStar: false));
    private static readonly PerWorldValue<Sprite> star = new(() => CreateSprite("Star", isStar: true));

    public static Sprite Rounded => rounded.Value;

    public static Sprite Star => star.Value;

    /// <summary>Returns how much of the pixel is inside the shape, from 0 to 1. Partly transparent pixels at the edge make the outline smooth.</summary>
    private static float GetPixelOpacity(bool isStar, int x, int y)
    {
        var offset = new Vector2(x - SpriteCenterInPixels, y - SpriteCenterInPixels);
        var distanceToEdge = isStar
            ? offset.Length() - (21 + 9 * MathF.Cos(4 * MathF.Atan2(offset.Y, offset.X)))
            : Vector2.Max(Vector2.Abs(offset) - new Vector2(15.5f), Vector2.Zero).Length() - 15;
        return Math.Clamp(0.5f - distanceToEdge, 0, 1);
    }

    private static Sprite CreateSprite(string name, bool isStar)
    {
        var sheet = World.Current.Assets.HasImages
            ? ProceduralSpriteSheet.Create(name, SizeInPixels, SizeInPixels, (x, y) => Color.White.WithAlpha(GetPixelOpacity(isStar, x, y)))
            : null;
        return Sprite.Create(name, new(SizeInPixels), border: new(20, 20, 20, 20), sheet: sheet);
    }
}
