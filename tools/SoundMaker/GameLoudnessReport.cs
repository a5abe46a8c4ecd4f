namespace SoundMaker;

/// <summary>Measures recordings of the whole game: how loud they are, where they are loudest, and where they are silent.</summary>
internal static class GameLoudnessReport
{
    /// <summary>The loudness below which players think that the sound has stopped, in LUFS.</summary>
    private const double MaxSilenceLoudness = -34;

    /// <summary>The length of the shortest silence that is reported, in tenths of a second.</summary>
    private const int MinSilentBlockCount = 3;

    public static int PrintReport(string[] recordingFiles)
    {
        foreach (var recordingFile in recordingFiles)
        {
            var channels = WaveFile.ReadChannels(recordingFile);
            var blockLoudnesses = LoudnessMeter.MeasureLoudnessOverTime(channels);
            var peak = 20 * Math.Log10(channels.Max(channel => channel.Samples.Max(Math.Abs)));
            Console.WriteLine($"{recordingFile}: {blockLoudnesses.Length / 10.0:0.0} s, {LoudnessMeter.MeasureOverallLoudness(channels):0.0} LUFS, "
                + $"loudest {blockLoudnesses.Max():0.0} at {Array.IndexOf(blockLoudnesses, blockLoudnesses.Max()) / 10.0:0.0} s, peak {peak:0.0} dB");
            foreach (var (from, to) in FindSilences(blockLoudnesses))
                Console.WriteLine($"    silence from {from / 10.0:0.0} to {to / 10.0:0.0} s, down to {blockLoudnesses[from..to].Min():0} LUFS");
        }
        return 0;
    }

    /// <summary>Returns the start and end of each silence, in tenths of a second. Silence before the first sound is ignored.</summary>
    private static IEnumerable<(int From, int To)> FindSilences(double[] blockLoudnesses)
    {
        for (int i = Array.FindIndex(blockLoudnesses, moment => moment > MaxSilenceLoudness), from = i; i >= 0 && i <= blockLoudnesses.Length; i++)
        {
            if (i < blockLoudnesses.Length && blockLoudnesses[i] <= MaxSilenceLoudness)
                continue;
            if (i - from >= MinSilentBlockCount)
                yield return (from, i);
            from = i + 1;
        }
    }
}
