/*
 * Computes two white 64-pixel sprites from formulas: each pixel's offset from the centre gives a
 * distance, which becomes its alpha.
 */
namespace Tarnvik.Minigames;

/// <summary>Two white shapes, drawn from their distance to the outline, that take any colour.</summary>
public static class ShapeSprites
{
    private const int SizeInPixels = 64;
    private const float CentreOffset = (SizeInPixels - 1) / 2f;

    private static readonly WorldLocal<Sprite> rounded = new(() => CreateSprite("Rounded", isStar: false));
    private static readonly WorldLocal<Sprite> star = new(() => CreateSprite("Star", isStar: true));

    public static Sprite Rounded => rounded.Value;

    /// <summary>With four points.</summary>
    public static Sprite Star => star.Value;

    /// <summary>How much of a pixel the shape covers.</summary>
    private static float PixelOpacity(bool isStar, int x, int y)
    {
        var place = new Vector2(x - CentreOffset, y - CentreOffset);
        // Negative inside. The star's radius swings from 30 on the axes to 12 on the diagonals;
        // the box reaches 15.5 + 15 = 30.5.
        var distance = isStar
            ? place.Length() - (21 + 9 * MathF.Cos(4 * MathF.Atan2(place.Y, place.X)))
            : Vector2.Max(Vector2.Abs(place) - new Vector2(15.5f), Vector2.Zero).Length() - 15;
        // Fades over one pixel: distance 0 gives 0.5, and 0.5 or more gives 0.
        return Math.Clamp(0.5f - distance, 0, 1);
    }

    private static Sprite CreateSprite(string name, bool isStar)
    {
        var sheet = World.Current.Assets.HasPictures
            ? ProceduralSheet.Create(name, SizeInPixels, SizeInPixels, (x, y) => Color.White.WithAlpha(PixelOpacity(isStar, x, y)))
            : null;
        // The borders must contain the rounded corners, which end about 16 pixels in, or
        // stretching would distort them.
        return Sprite.Make(name, new(SizeInPixels), border: new(20, 20, 20, 20), sheet: sheet);
    }
}
