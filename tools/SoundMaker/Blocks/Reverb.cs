namespace SoundMaker.Blocks;

/// <summary>
/// Adds the echoes of a room to a sound. Eight delay lines repeat the sound, feed their output into each other, and make it duller each time.
/// </summary>
internal static class Reverb
{
    private static readonly int[] echoDelays = [887, 1061, 1277, 1451, 1693, 1907, 2153, 2371];
    private static readonly int[] diffusionDelays = [113, 241, 397];

    /// <summary>
    /// Adds the echoes of a room to the sound. <paramref name="reverbLevel"/> is the volume of the echoes, and <paramref name="seconds"/> the time in which
    /// they fade out.
    /// </summary>
    public static Sound WithReverb(this Sound drySound, double reverbLevel, double seconds) => drySound + CreateEchoes(drySound, seconds, 0) * reverbLevel;

    /// <summary>
    /// Returns only the echoes, without the sound itself. For stereo, use a different <paramref name="extraDelay"/> (in samples) for each ear.
    /// </summary>
    public static Sound CreateEchoes(Sound drySound, double seconds, int extraDelay)
    {
        var echoSamples = new float[drySound.Samples.Length + Sound.CountSamples(seconds)];
        drySound.Samples.CopyTo(echoSamples, 0);
        foreach (var delay in diffusionDelays)
            DiffuseEchoes(echoSamples, new float[delay + extraDelay]);

        float[][] delayLines = [.. echoDelays.Select(length => new float[length + extraDelay])];
        double[] decayFactors = [.. delayLines.Select(delayLine => Math.Pow(10, -3.0 * delayLine.Length / (seconds * Sound.SampleRate)))];
        var echoes = new double[delayLines.Length];
        var linePositions = new int[delayLines.Length];
        for (var i = 0; i < echoSamples.Length; i++)
        {
            double sum = 0;
            for (var n = 0; n < delayLines.Length; n++)
                sum += echoes[n] += 0.6 * (decayFactors[n] * delayLines[n][linePositions[n]] - echoes[n]);
            for (var n = 0; n < delayLines.Length; n++)
            {
                delayLines[n][linePositions[n]] = (float)(echoSamples[i] + echoes[n] - sum * 2 / delayLines.Length);
                linePositions[n] = linePositions[n] + 1 < delayLines[n].Length ? linePositions[n] + 1 : 0;
            }
            echoSamples[i] = (float)sum * 0.35f;
        }
        return new Sound(echoSamples).HighPass(180);
    }

    /// <summary>Blurs the echoes with an all-pass filter, so that they can't be heard one by one.</summary>
    private static void DiffuseEchoes(float[] samples, float[] delayLine)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var delayed = delayLine[i % delayLine.Length];
            var input = samples[i] + 0.6f * delayed;
            delayLine[i % delayLine.Length] = input;
            samples[i] = delayed - 0.6f * input;
        }
    }
}
