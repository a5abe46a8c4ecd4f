namespace Tarnvik.Minigames;

/// <summary>Creates star-shaped sparks for the minigames. Each minigame moves them in its own way.</summary>
internal static class SparkUtilities
{
    private const float GoldenAngle = 2.399963f;

    /// <summary>
    /// Creates a hidden spark. KeepsAspectRatio is needed, because the star would otherwise be drawn like a box with stretched borders. Only the empty corners
    /// of the star would then be visible.
    /// </summary>
    public static Image CreateStarSpark(string name, float size) => new(name, MinigameUi.Star) { Size = (size, size), KeepsAspectRatio = true, Active = false };

    /// <summary>
    /// Returns the direction in which a spark flies. The directions of two successive sparks differ by the golden angle, so any number of sparks is spread
    /// evenly.
    /// </summary>
    public static Vector2 GetSparkDirection(int sparkIndex)
    {
        var (sin, cos) = MathF.SinCos(sparkIndex * GoldenAngle);
        return new Vector2(cos, sin);
    }
}
