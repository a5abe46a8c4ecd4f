namespace Tarnvik.Engine;

/// <summary>
/// The last thing that all sounds together pass: what would be too loud for the loudspeaker is turned down some milliseconds
/// ahead and comes back slowly, so that nobody hears it clip. What is soft enough stays as it is.
/// </summary>
public sealed class PeakLimiter
{
    /// <summary>Up to the knee nothing changes. From there on all that may come is bent below the ceiling.</summary>
    private const float Knee = 0.6f, Ceiling = 0.93f;

    private const float LookAheadSeconds = 0.004f, ReleaseSeconds = 0.12f;

    private float[] delayBuffer = [];
    private int position, holdFrames;
    private float peak, gain = 1;

    /// <param name="samples">From -1 to 1 and beyond; channels in turn.</param>
    public void Process(Span<float> samples, int channels, int rate)
    {
        var frames = Math.Max((int)(LookAheadSeconds * rate), 1);
        if (delayBuffer.Length != frames * channels) (delayBuffer, position) = (new float[frames * channels], 0);
        // Within the time ahead the gain has gone 99 % of its way.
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

    /// <summary>A peak counts until it has been heard.</summary>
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
            // One that is no number would stay in the gain, and silence all that follows.
            if (!float.IsFinite(sample)) sample = 0;
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        }
        return loudest;
    }

    private static float GainFor(float peak) =>
        peak <= Knee ? 1 : (Knee + (Ceiling - Knee) * MathF.Tanh((peak - Knee) / (Ceiling - Knee))) / peak;
}
