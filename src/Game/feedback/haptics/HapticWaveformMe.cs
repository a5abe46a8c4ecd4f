namespace Tarnvik.Feedback;

/// <summary>A part of a vibration with a constant strength from 0 to 255.</summary>
public readonly record struct VibrationSegment(int Milliseconds, int Strength);

public static class HapticWaveformMe
{
    /// <summary>Converts the steps of a vibration into segments that a device can play.</summary>
    /// <param name="strength">The overall strength of vibrations, from 0 to 1.</param>
    /// <returns>The segments, or an empty array if all of them would have strength 0.</returns>
    public static VibrationSegment[] Build(HapticStepMe[] steps, float strength)
    {
        strength = Math.Clamp(strength, 0, 1);
        var segments = new List<VibrationSegment>(steps.Length * 2);
        foreach (var step in steps)
        {
            var force = strength * Math.Clamp(step.amplitude01, 0, 1);
            if (step.durationMs > 0) segments.Add(new VibrationSegment(step.durationMs, force <= 0 ? 0 : Math.Max(1, (int)MathF.Round(force * 255))));
            if (step.gapAfterMs > 0) segments.Add(new VibrationSegment(step.gapAfterMs, 0));
        }
        return segments.Exists(static segment => segment.Strength > 0) ? [.. segments] : [];
    }

    public static int DurationMs(HapticStepMe[] steps) =>
        (int)Math.Min(steps.Sum(static step => (long)Math.Max(0, step.durationMs) + Math.Max(0, step.gapAfterMs)), int.MaxValue);
}
