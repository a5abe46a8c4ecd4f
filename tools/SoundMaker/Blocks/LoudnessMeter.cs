namespace SoundMaker.Blocks;

/// <summary>Measures how loud people find a sound. The unit is LUFS, and the method is that of the standard ITU-R BS.1770.</summary>
internal static class LoudnessMeter
{
    private const double BlockSeconds = 0.4, BlockStepSeconds = 0.1, SilenceLufs = -70;

    /// <summary>Returns the loudness of the loudest moment. Use this for short effects, because people judge them by that moment.</summary>
    public static double MeasurePeakLoudness(Sound[] channels) => MeasureLoudnessOverTime(channels).Max();

    /// <summary>Returns the loudness of the whole sound, except its pauses. Use this for music.</summary>
    public static double MeasureOverallLoudness(Sound[] channels)
    {
        double[] audibleBlocks = [.. MeasureLoudnessOverTime(channels).Where(loudness => loudness > SilenceLufs)];
        return audibleBlocks.Length == 0
            ? SilenceLufs
            : CalculateMeanLoudness(audibleBlocks.Where(loudness => loudness >= CalculateMeanLoudness(audibleBlocks) - 10));
    }

    /// <summary>Returns the loudness at every tenth of a second. Each value is measured over 0.4 seconds.</summary>
    public static double[] MeasureLoudnessOverTime(Sound[] channels)
    {
        float[][] weightedChannels = [.. channels.Select(channel => ApplyFrequencyWeighting(channel.Samples))];
        int blockSize = Sound.CountSamples(BlockSeconds), step = Sound.CountSamples(BlockStepSeconds), length = weightedChannels[0].Length;
        double[] power = [.. Enumerable.Range(0, length / step + 1).Select(i =>
            weightedChannels.Sum(channel => channel.Skip(i * step).Take(step).Sum(sample => (double)sample * sample)))];
        return [.. Enumerable.Range(0, Math.Max(1, power.Length - 3)).Select(i => ToDecibels(power.Skip(i).Take(4).Sum() / blockSize))];
    }

    private static double CalculateMeanLoudness(IEnumerable<double> blockLoudnesses) =>
        ToDecibels(blockLoudnesses.Average(loudness => Math.Pow(10, (loudness + 0.691) / 10)));

    private static double ToDecibels(double power) => 10 * Math.Log10(power + 1e-12) - 0.691;

    /// <summary>Applies K-weighting, a filter that imitates human hearing: high frequencies become louder, and very low ones softer.</summary>
    private static float[] ApplyFrequencyWeighting(float[] samples)
    {
        const double high = 1681.97445, highFocus = 0.70717524, gain = 1.58486471, low = 38.1354709, lowFocus = 0.50032704;
        var k = Math.Tan(Math.PI * high / Sound.SampleRate);
        var bend = Math.Pow(gain, 0.499666774);
        var shelf = ApplyFilter(samples, gain + bend * k / highFocus + k * k, 2 * (k * k - gain), gain - bend * k / highFocus + k * k,
            1 + k / highFocus + k * k, 2 * (k * k - 1), 1 - k / highFocus + k * k);
        k = Math.Tan(Math.PI * low / Sound.SampleRate);
        var highPassGain = 1 + k / lowFocus + k * k;
        return ApplyFilter(shelf, highPassGain, -2 * highPassGain, highPassGain, highPassGain, 2 * (k * k - 1), 1 - k / lowFocus + k * k);
    }

    private static float[] ApplyFilter(float[] samples, double b0, double b1, double b2, double a0, double a1, double a2)
    {
        (b0, b1, b2, a1, a2) = (b0 / a0, b1 / a0, b2 / a0, a1 / a0, a2 / a0);
        var filtered = new float[samples.Length];
        double first = 0, second = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = b0 * samples[i] + first;
            first = b1 * samples[i] - a1 * sample + second;
            second = b2 * samples[i] - a2 * sample;
            filtered[i] = (float)sample;
        }
        return filtered;
    }
}
