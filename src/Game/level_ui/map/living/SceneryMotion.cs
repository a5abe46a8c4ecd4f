namespace Tarnvik.LevelUi;

public enum SceneryMotionKind
{
    Sway,
    Flutter = 2,
    Drift,
    Pulse,
}

/// <param name="Offset">To the right and down.</param>
/// <param name="Degrees">Clockwise.</param>
public readonly record struct SceneryPose(Vector2 Offset, float Degrees, Vector2 Scale);

/// <summary>How a thing moves about its place of rest.</summary>
/// <param name="period">Seconds for one round.</param>
/// <param name="angle">How far it turns, in degrees; <paramref name="dx"/> and <paramref name="dy"/>: how far it moves.</param>
/// <param name="phase">Where in its round it begins, in radians.</param>
/// <param name="pause">How much a fluttering thing lingers and hurries on its way.</param>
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
                return new(new(dx * (0.75f * Sin(flightAngle) + 0.25f * Sin(2 * flightAngle)), dy * Sin(2 * flightAngle)), angle * Cos(flightAngle), new(wings, 1));
            default:
                var size = kind == SceneryMotionKind.Pulse ? 0.78f + 0.22f * swing : 1;
                var turn = angle * (0.78f * swing + 0.22f * Sin(1.73 * round + 0.6));
                return new(new(dx * swing, dy * Sin(0.71 * round + 0.9)), turn, new(size));
        }
    }

    private static float Sin(double radians) => (float)Math.Sin(radians);
    private static float Cos(double radians) => (float)Math.Cos(radians);
}
