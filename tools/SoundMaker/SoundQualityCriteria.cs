namespace SoundMaker;

/// <summary>A measurement that must be between two limits, and the sounds to which it applies.</summary>
internal sealed record SoundQualityCriterion(string Name, Func<SoundRecipe, bool> AppliesTo, Func<MeasuredSound, double> Calculate, double Min, double Max);

/// <summary>A finished sound, and the measurements that show whether it has faults.</summary>
internal sealed class MeasuredSound(SoundRecipe recipe, Sound[] channels)
{
    private readonly Lazy<Spectrum> spectrum = new(() => new(channels));

    public Sound[] Channels => channels;
    public Spectrum Spectrum => spectrum.Value;
    public double DurationSeconds => (double)channels[0].Samples.Length / Sound.SampleRate;
    public double PeakDecibels => 20 * Math.Log10(channels.Max(channel => channel.Samples.Max(Math.Abs)));

    /// <summary>How much louder the sound is than its recipe requires. Negative if it is too soft.</summary>
    public double DecibelsAboveTargetLoudness => SoundMastering.MeasureLoudness(channels, recipe.LoopSeconds != null) - recipe.TargetLufs;

    public double MeasureLoudnessRelativeTo500Hertz(double hertz) => Spectrum.MeasureOctaveDecibels(hertz) - Spectrum.MeasureOctaveDecibels(500);

    /// <summary>
    /// Returns how much louder a loop is at its start than at its end, in decibels. Players notice a large difference each time the loop starts again.
    /// </summary>
    public double MeasureLoudnessJumpAtLoopStart()
    {
        const double PartSeconds = 3;
        return MeasurePart(0, PartSeconds) - MeasurePart(DurationSeconds - PartSeconds, DurationSeconds);

        double MeasurePart(double from, double to) =>
            LoudnessMeter.MeasureOverallLoudness(
                [.. channels.Select(channel =>
                    new Sound(channel.Samples[Sound.CountSamples(from)..Math.Min(Sound.CountSamples(to), channel.Samples.Length)]))]);
    }
}

/// <summary>The ranges within which the measurements of a sound must fall. Most ranges cover the values that are common in games.</summary>
internal static class SoundQualityCriteria
{
    public static readonly SoundQualityCriterion[] All =
    [
        new("loudness", _ => true, sound => sound.DecibelsAboveTargetLoudness, -0.7, 0.7),
        new("peak", _ => true, sound => sound.PeakDecibels, -30, -1),
        new("63 Hz", IsMusic, sound => sound.MeasureLoudnessRelativeTo500Hertz(63), -8, 9),
        new("4 kHz", IsMusic, sound => sound.MeasureLoudnessRelativeTo500Hertz(4000), -15, -4),
        new("8 kHz", IsMusic, sound => sound.MeasureLoudnessRelativeTo500Hertz(8000), -20, -6),
        new("join", IsMusic, sound => sound.MeasureLoudnessJumpAtLoopStart(), -3, 3),
        // A pure tone that players hear again and again is tiring.
        new("tone %", IsPlayedOften, sound => 100 * sound.Spectrum.MeasureStrongestToneRatio(), 0, 50),
        new("treble %", recipe => recipe.Name.StartsWith("destroy_"), sound => 100 * sound.Spectrum.MeasurePowerRatioAbove(2000), 15, 60),
    ];

    private static bool IsMusic(SoundRecipe recipe) => recipe.Name.StartsWith("music_");

    private static bool IsPlayedOften(SoundRecipe recipe) =>
        recipe.LoopSeconds == null && recipe.TargetLufs <= SoundLevels.Soft || recipe.Name.StartsWith("destroy_");
}
