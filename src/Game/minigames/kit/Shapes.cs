namespace Tarnvik.Minigames;

/// <summary>Two white shapes, drawn from their distance to the outline, that take any colour.</summary>
public static class Shapes
{
    private const int Side = 64;
    private const float Middle = (Side - 1) / 2f;

    private static readonly WorldLocal<Sprite> rounded = new(() => Draw("Rounded", isStar: false));
    private static readonly WorldLocal<Sprite> star = new(() => Draw("Star", isStar: true));

    public static Sprite Rounded => rounded.Value;

    /// <summary>With four points.</summary>
    public static Sprite Star => star.Value;

    /// <summary>How much of a pixel the shape covers.</summary>
    private static float Alpha(bool isStar, int x, int y)
    {
        var place = new Vector2(x - Middle, y - Middle);
        var distance = isStar
            ? place.Length() - (21 + 9 * MathF.Cos(4 * MathF.Atan2(place.Y, place.X)))
            : Vector2.Max(Vector2.Abs(place) - new Vector2(15.5f), Vector2.Zero).Length() - 15;
        return Math.Clamp(0.5f - distance, 0, 1);
    }

    private static Sprite Draw(string name, bool isStar)
    {
        var sheet = World.Current.Assets.HasPictures
            ? Painted.Sheet(name, Side, Side, (x, y) => Color.White.WithAlpha(Alpha(isStar, x, y)))
            : null;
        return Sprite.Make(name, new(Side), border: new(20, 20, 20, 20), sheet: sheet);
    }
}
