namespace SoundMaker;

/// <summary>Measures recordings of the whole game: how loud it is, where it is loudest, and where it falls silent.</summary>
internal static class RecordingCheck
{
    /// <summary>Softer than this for so many tenths of a second is a hole, which a listener takes for a fault.</summary>
    private const double SilenceLufs = -34;

    private const int MinSilenceLength = 3;

    public static int Run(string[] files)
    {
        foreach (var file in files)
        {
            var channels = WaveFile.Read(file);
            var moments = Loudness.LoudnessOverTime(channels);
            var peak = 20 * Math.Log10(channels.Max(channel => channel.Samples.Max(Math.Abs)));
            Console.WriteLine($"{file}: {moments.Length / 10.0:0.0} s, {Loudness.OverallLoudness(channels):0.0} LUFS, "
                + $"loudest {moments.Max():0.0} at {Array.IndexOf(moments, moments.Max()) / 10.0:0.0} s, peak {peak:0.0} dB");
            foreach (var (from, to) in FindSilences(moments))
                Console.WriteLine($"    hole from {from / 10.0:0.0} to {to / 10.0:0.0} s, down to {moments[from..to].Min():0} LUFS");
        }
        return 0;
    }

    /// <summary>What lies before the first sound is none.</summary>
    private static IEnumerable<(int From, int To)> FindSilences(double[] moments)
    {
        for (int i = Array.FindIndex(moments, moment => moment > SilenceLufs), from = i; i >= 0 && i <= moments.Length; i++)
        {
            if (i < moments.Length && moments[i] <= SilenceLufs)
                continue;
            if (i - from >= MinSilenceLength)
                yield return (from, i);
            from = i + 1;
        }
    }
}
