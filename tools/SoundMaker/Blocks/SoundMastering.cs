namespace SoundMaker.Blocks;

/// <summary>Finishes a sound: turns it into a loop or removes the silence at its ends, sets its final loudness, and limits its peaks.</summary>
internal static class SoundMastering
{
    private const double MaxPeakDecibels = -1.5;

    public static Sound[] MasterSound(Sound[] channels, double targetLufs, double? loopSeconds)
    {
        channels = [.. channels.Select(channel => channel.HighPass(35)).Select(channel =>
            loopSeconds is { } seconds ? channel.WrapIntoLoop(seconds) : TrimSilence(channel))];
        // Limiting the peaks makes the sound softer, so a second pass corrects the loudness.
        for (var pass = 0; pass < 2; pass++)
        {
            var missingDecibels = targetLufs - MeasureLoudness(channels, loopSeconds != null);
            channels = LimitPeaks([.. channels.Select(channel => channel.WithGain(missingDecibels))]);
        }
        return channels;
    }

    public static double MeasureLoudness(Sound[] channels, bool isLoop) =>
        isLoop ? LoudnessMeter.MeasureOverallLoudness(channels) : LoudnessMeter.MeasurePeakLoudness(channels);

    private static Sound TrimSilence(Sound sound)
    {
        var peak = sound.Samples.Max(Math.Abs);
        var start = Array.FindIndex(sound.Samples, sample => Math.Abs(sample) > peak * 0.02);
        var end = Array.FindLastIndex(sound.Samples, sample => Math.Abs(sample) > peak * 0.002);
        return new Sound(sound.Samples[start..(end + 1)]).WithFades(0.001, 0.03);
    }

    /// <summary>
    /// Makes the sound softer around each peak that is too high. The volume changes so gradually that nobody notices, even where a loop starts again.
    /// </summary>
    private static Sound[] LimitPeaks(Sound[] channels)
    {
        var ceiling = Math.Pow(10, MaxPeakDecibels / 20);
        if (channels.All(channel => channel.Samples.Max(Math.Abs) <= ceiling))
            return channels;
        var length = channels[0].Samples.Length;
        double[] gain = [.. Enumerable.Range(0, length).Select(i => Math.Min(1, ceiling / channels.Max(channel => Math.Abs(channel.Samples[i]))))];
        // The first loop raises the volume within about 0.1 seconds after each peak. The second loop lowers it within 0.01 seconds before each peak.
        // Both loops wrap around, because the end of a repeated sound is followed by its start.
        for (var i = 1; i < 2 * length; i++)
            gain[i % length] = Math.Min(gain[i % length], gain[(i - 1) % length] + 1.0 / 6000);
        for (var i = 2 * length - 1; i > 0; i--)
            gain[(i - 1) % length] = Math.Min(gain[(i - 1) % length], gain[i % length] + 1.0 / 300);
        return [.. channels.Select(channel => new Sound([.. channel.Samples.Select((sample, i) => (float)(sample * gain[i]))]))];
    }
}
