namespace Tarnvik.LevelUi;

public enum SceneryMotionKind
{
    Sway,
    Flutter = 2,
    Drift,
    Pulse,
}

/// <summary>How far an animated object has moved away from its rest position at one moment.</summary>
/// <param name="Offset">X points to the right and Y down.</param>
/// <param name="Degrees">Clockwise.</param>
public readonly record struct SceneryPose(Vector2 Offset, float Degrees, Vector2 Scale);

/// <summary>A repeated movement of an object around its rest position, such as the swaying of a balloon.</summary>
/// <param name="period">The duration of one cycle in seconds.</param>
/// <param name="angle">The maximum rotation in degrees.</param>
/// <param name="dx">The maximum horizontal distance from the rest position.</param>
/// <param name="dy">The maximum vertical distance from the rest position.</param>
/// <param name="phase">The starting point in the cycle, in radians.</param>
/// <param name="pause">Only for fluttering objects: how much they slow down once in each cycle. At 0, they don't slow down. At 1, they stop briefly.</param>
public sealed record SceneryMotion(
    SceneryMotionKind kind, float period, float angle = 0, float dx = 0, float dy = 0, float phase = 0, float pause = 0)
{
    public SceneryPose GetPose(double seconds)
    {
        var round = seconds * Math.Tau / Math.Max(1, period) + phase;
        var swing = Sin(round);
        switch (kind)
        {
            case SceneryMotionKind.Drift:
                var fallProgress = phase / Math.Tau + seconds / period;
                fallProgress -= Math.Floor(fallProgress);
                var offset = new Vector2(dx * Sin(Math.Tau * fallProgress), (2 * (float)fallProgress - 1) * dy);
                return new(offset, angle * swing, new(0.6f + 0.4f * MathF.Abs(Cos(round)), 1));
            case SceneryMotionKind.Flutter:
                var flightAngle = round + pause * swing;
                var wings = 0.3f + 0.7f * MathF.Abs(Sin(12.5 * seconds + phase));
                return new(new(dx * (0.75f * Sin(flightAngle) + 0.25f * Sin(2 * flightAngle)), dy * Sin(2 * flightAngle)), angle * Cos(flightAngle),
                    new(wings, 1));
            default:
                var size = kind == SceneryMotionKind.Pulse ? 0.78f + 0.22f * swing : 1;
                var turn = angle * (0.78f * swing + 0.22f * Sin(1.73 * round + 0.6));
                return new(new(dx * swing, dy * Sin(0.71 * round + 0.9)), turn, new(size));
        }
    }

    private static float Sin(double radians) => (float)Math.Sin(radians);
    private static float Cos(double radians) => (float)Math.Cos(radians);
}
