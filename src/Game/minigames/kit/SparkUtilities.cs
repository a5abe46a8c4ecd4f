namespace Tarnvik.Minigames;

/// <summary>What the bursts of stars share. How they fly is each game's own.</summary>
internal static class SparkUtilities
{
    private const float GoldenAngle = 2.399963f;

    /// <summary>Hidden until it flies. Without its aspect it would be sliced like a box, and only its empty corners drawn.</summary>
    public static Image CreateStarSpark(string name, float size) => new(name, MinigameUi.Star) { Size = (size, size), KeepsAspectRatio = true, Active = false };

    /// <summary>Like the seeds of a sunflower: however many of them fly, they spread evenly.</summary>
    public static Vector2 GetSparkDirection(int sparkIndex)
    {
        var (sin, cos) = MathF.SinCos(sparkIndex * GoldenAngle);
        return new Vector2(cos, sin);
    }
}
