namespace Tarnvik.Engine;

/// <summary>Prevents clipping in the final mix. Lowers the volume a few milliseconds before a loud peak, and raises it slowly afterwards.</summary>
public sealed class PeakLimiter
{
    /// <summary>
    /// Peaks above <see cref="CompressionThreshold"/> are made quieter. Even the loudest peaks are reduced to roughly <see cref="MaxOutputPeak"/>.
    /// </summary>
    private const float CompressionThreshold = 0.6f, MaxOutputPeak = 0.93f;

    private const float LookAheadSeconds = 0.004f, ReleaseSeconds = 0.12f;

    private float[] delayBuffer = [];
    private int delayBufferIndex, remainingPeakHoldFrames;
    private float trackedPeak, currentGain = 1;

    /// <param name="samples">Samples with interleaved channels. Values outside the normal range from -1 to 1 are allowed, and are reduced to fit into
    /// it.</param>
    public void LimitPeaks(Span<float> samples, int channels, int sampleRate)
    {
        var lookAheadFrames = Math.Max((int)(LookAheadSeconds * sampleRate), 1);
        if (delayBuffer.Length != lookAheadFrames * channels) (delayBuffer, delayBufferIndex) = (new float[lookAheadFrames * channels], 0);
        // exp(-4.6) is 0.01, so the gain gets 99 % of the way to its target within the look-ahead time.
        float attackFactor = 1 - MathF.Exp(-4.6f / lookAheadFrames), releaseFactor = 1 - MathF.Exp(-1 / (ReleaseSeconds * sampleRate));
        for (var i = 0; i + channels <= samples.Length; i += channels)
        {
            var frame = samples.Slice(i, channels);
            TrackPeak(FindPeak(frame), lookAheadFrames, releaseFactor);
            var targetGain = CalculateGain(trackedPeak);
            currentGain += (targetGain - currentGain) * (targetGain < currentGain ? attackFactor : 1);
            for (var channel = 0; channel < channels; channel++)
            {
                (frame[channel], delayBuffer[delayBufferIndex]) = (Math.Clamp(delayBuffer[delayBufferIndex] * currentGain, -1, 1), frame[channel]);
                delayBufferIndex = (delayBufferIndex + 1) % delayBuffer.Length;
            }
        }
    }

    /// <summary>
    /// Updates the tracked peak: it rises to a louder peak at once, stays there until that peak has left the delay buffer, and then falls slowly.
    /// </summary>
    private void TrackPeak(float loudest, int framesToHold, float releaseFactor)
    {
        if (loudest >= trackedPeak) (trackedPeak, remainingPeakHoldFrames) = (loudest, framesToHold);
        else if (remainingPeakHoldFrames > 0) remainingPeakHoldFrames--;
        else trackedPeak += (loudest - trackedPeak) * releaseFactor;
    }

    private static float FindPeak(Span<float> frame)
    {
        var loudest = 0f;
        foreach (ref var sample in frame)
        {
            // A sample that is NaN or infinite would make the gain invalid, which would silence everything after it.
            if (!float.IsFinite(sample)) sample = 0;
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        }
        return loudest;
    }

    private static float CalculateGain(float peak) =>
        peak <= CompressionThreshold
            ? 1
            : (CompressionThreshold + (MaxOutputPeak - CompressionThreshold)
                * MathF.Tanh((peak - CompressionThreshold) / (MaxOutputPeak - CompressionThreshold))) / peak;
}
