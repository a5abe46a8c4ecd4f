namespace Tarnvik.Minigames;

/// <summary>Creates star-shaped sparks for the minigames. Each minigame moves them in its own way.</summary>
internal static class StarSparks
{
    private const float AngleBetweenSparks = 2.399963f;

    // KeepsAspectRatio turns off nine-slice scaling, which would distort the star.
    public static Image CreateStarSpark(string name, float size) => new(name, MinigameUi.Star) { Size = (size, size), KeepsAspectRatio = true, Active = false };

    /// <summary>
    /// Returns the direction in which a spark flies. Successive directions differ by the golden angle, which spreads any number of sparks evenly.
    /// </summary>
    public static Vector2 GetSparkDirection(int sparkIndex)
    {
        var (sin, cos) = MathF.SinCos(sparkIndex * AngleBetweenSparks);
        return new Vector2(cos, sin);
    }
}
