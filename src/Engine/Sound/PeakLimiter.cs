namespace Tarnvik.Engine;

/// <summary>
/// A look-ahead limiter for the final mix, which prevents clipping. Lowers the volume a few milliseconds before a loud peak and raises it
/// slowly afterwards. Quiet sound isn't changed.
/// </summary>
public sealed class PeakLimiter
{
    /// <summary>Peaks up to the knee aren't changed. Higher ones are compressed, so that they always stay below the ceiling.</summary>
    private const float Knee = 0.6f, Ceiling = 0.93f;

    private const float LookAheadSeconds = 0.004f, ReleaseSeconds = 0.12f;

    private float[] delayBuffer = [];
    private int position, holdFrames;
    private float peak, gain = 1;

    /// <param name="samples">Interleaved channels. Samples outside -1 to 1 are allowed: they are what is limited.</param>
    public void Process(Span<float> samples, int channels, int rate)
    {
        var frames = Math.Max((int)(LookAheadSeconds * rate), 1);
        if (delayBuffer.Length != frames * channels) (delayBuffer, position) = (new float[frames * channels], 0);
        // exp(-4.6) is 0.01, so the gain gets 99 % of the way to its target within the look-ahead time.
        float down = 1 - MathF.Exp(-4.6f / frames), back = 1 - MathF.Exp(-1 / (ReleaseSeconds * rate));
        for (var i = 0; i + channels <= samples.Length; i += channels)
        {
            var frame = samples.Slice(i, channels);
            TrackPeak(LoudestOf(frame), frames, back);
            var wanted = GainFor(peak);
            gain += (wanted - gain) * (wanted < gain ? down : 1);
            for (var channel = 0; channel < channels; channel++)
            {
                (frame[channel], delayBuffer[position]) = (Math.Clamp(delayBuffer[position] * gain, -1, 1), frame[channel]);
                position = (position + 1) % delayBuffer.Length;
            }
        }
    }

    /// <summary>Holds a peak until it has left the delay buffer. After that, the tracked value falls slowly.</summary>
    private void TrackPeak(float loudest, int frames, float back)
    {
        if (loudest >= peak) (peak, holdFrames) = (loudest, frames);
        else if (holdFrames > 0) holdFrames--;
        else peak += (loudest - peak) * back;
    }

    private static float LoudestOf(Span<float> frame)
    {
        var loudest = 0f;
        foreach (ref var sample in frame)
        {
            // A sample that is NaN or infinite would stay in the gain and silence everything after it.
            if (!float.IsFinite(sample)) sample = 0;
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        }
        return loudest;
    }

    private static float GainFor(float peak) =>
        peak <= Knee ? 1 : (Knee + (Ceiling - Knee) * MathF.Tanh((peak - Knee) / (Ceiling - Knee))) / peak;
}
