namespace Tarnvik.Feedback;

/// <summary>Calculates fractions from 0 to 1, for example for the progress of an animation.</summary>
internal static class Interpolation
{
    /// <summary>Turns a steady progress from 0 to 1 into one that starts and ends slowly.</summary>
    public static float SmoothStep(float t) => Easings.SmoothStartAndEnd(Math.Clamp(t, 0, 1));

    /// <summary>Returns where <paramref name="value"/> is between the two limits, as a fraction from 0 to 1.</summary>
    public static float InverseLerp(float from, float to, float value) =>
        from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);

    /// <summary>Returns 1 for values up to <paramref name="fallStart"/>. Above that, the result falls smoothly and reaches 0 at <paramref name="fallEnd"/>.</summary>
    public static float SmoothStepDown(float fallStart, float fallEnd, float value) => 1 - SmoothStep(InverseLerp(fallStart, fallEnd, value));
}
