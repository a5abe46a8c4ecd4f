namespace Tarnvik.Feedback;

/// <summary>Shares of a way, from 0 to 1.</summary>
internal static class Interpolation
{
    /// <summary>Soft at both ends.</summary>
    public static float SmoothStep(float t) => Eases.Smooth(Math.Clamp(t, 0, 1));

    /// <summary>How far <paramref name="value"/> has come on its way between the two.</summary>
    public static float InverseLerp(float from, float to, float value) =>
        from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);

    /// <summary>1 until <paramref name="from"/>, then softly down to 0.</summary>
    public static float FadeOut(float from, float to, float value) => 1 - SmoothStep(InverseLerp(from, to, value));
}
