namespace SoundMaker.Blocks;

/// <summary>The room around a sound: eight echo lines that feed one another and grow duller on the way.</summary>
internal static class Reverb
{
    private static readonly int[] echoDelays = [887, 1061, 1277, 1451, 1693, 1907, 2153, 2371];
    private static readonly int[] diffusionDelays = [113, 241, 397];

    /// <summary>The sound with its room: <paramref name="reverbLevel"/> is the room's share, <paramref name="seconds"/> how long it answers.</summary>
    public static Sound WithReverb(this Sound drySound, double reverbLevel, double seconds) => drySound + CreateEchoes(drySound, seconds, 0) * reverbLevel;

    /// <summary>Only the room's answer. Another <paramref name="extraDelay"/> hears other echoes, as two ears do.</summary>
    public static Sound CreateEchoes(Sound drySound, double seconds, int extraDelay)
    {
        var echoSamples = new float[drySound.Samples.Length + Sound.CountSamples(seconds)];
        drySound.Samples.CopyTo(echoSamples, 0);
        foreach (var delay in diffusionDelays)
            DiffuseEcho(echoSamples, new float[delay + extraDelay]);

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

    /// <summary>An all-pass echo, which smears a stroke without colouring it.</summary>
    private static void DiffuseEcho(float[] samples, float[] delayLine)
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
