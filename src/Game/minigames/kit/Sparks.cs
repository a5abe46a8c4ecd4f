namespace Tarnvik.Minigames;

/// <summary>What the bursts of stars share. How they fly is each game's own.</summary>
internal static class Sparks
{
    private const float GoldenAngle = 2.399963f;

    /// <summary>Hidden until it flies.</summary>
    public static Image Star(string name, float side) => new(name, Shapes.Star) { Size = (side, side), Active = false };

    /// <summary>Like the seeds of a sunflower: however many of them fly, they spread evenly.</summary>
    public static Vector2 Way(int number)
    {
        var (sin, cos) = MathF.SinCos(number * GoldenAngle);
        return new Vector2(cos, sin);
    }
}
