namespace Tarnvik.Feedback;

/// <summary>Shares of a way, from 0 to 1.</summary>
internal static class Ramp
{
    /// <summary>Soft at both ends.</summary>
    public static float Smooth(float share) => Eases.Smooth(Math.Clamp(share, 0, 1));

    /// <summary>How far <paramref name="value"/> has come on its way between the two.</summary>
    public static float Between(float from, float to, float value) =>
        from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);

    /// <summary>1 until <paramref name="from"/>, then softly down to 0.</summary>
    public static float Fade(float from, float to, float value) => 1 - Smooth(Between(from, to, value));
}
