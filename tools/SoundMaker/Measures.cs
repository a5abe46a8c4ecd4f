namespace SoundMaker;

/// <summary>A figure that good sounds of some kind keep within limits.</summary>
internal sealed record Measure(string Name, Func<Recipe, bool> IsFor, Func<Measured, double> Of, double Least, double Most);

/// <summary>The samples of a sound, and what was found out about them.</summary>
internal sealed class Measured(Recipe recipe, Sound[] channels)
{
    private readonly Lazy<Spectrum> spectrum = new(() => new(channels));

    public Sound[] Channels => channels;
    public Spectrum Spectrum => spectrum.Value;
    public double Seconds => (double)channels[0].Samples.Length / Sound.Rate;
    public double Peak => 20 * Math.Log10(channels.Max(channel => channel.Samples.Max(Math.Abs)));

    /// <summary>How far its loudness is from the wanted one.</summary>
    public double Off => Master.LoudnessOf(channels, recipe.Loop != null) - recipe.Loudness;

    /// <summary>An octave against that around 500 Hz.</summary>
    public double Band(double hertz) => Spectrum.Band(hertz) - Spectrum.Band(500);

    /// <summary>How much louder a loop is where it begins than where it ends.</summary>
    public double Join()
    {
        const double Around = 3;
        return Part(0, Around) - Part(Seconds - Around, Seconds);

        double Part(double from, double to) =>
            Loudness.Whole([.. channels.Select(channel => new Sound(channel.Samples[Sound.Count(from)..Math.Min(Sound.Count(to), channel.Samples.Length)]))]);
    }
}

/// <summary>All of them. The limits are drawn around well-liked games of this kind, as far as our instruments go.</summary>
internal static class Measures
{
    public static readonly Measure[] All =
    [
        new("loudness", _ => true, sound => sound.Off, -0.7, 0.7),
        new("peak", _ => true, sound => sound.Peak, -30, -1),
        new("63 Hz", IsMusic, sound => sound.Band(63), -8, 9),
        new("4 kHz", IsMusic, sound => sound.Band(4000), -15, -4),
        new("8 kHz", IsMusic, sound => sound.Band(8000), -20, -6),
        new("join", IsMusic, sound => sound.Join(), -3, 3),
        // A pure tone that comes again and again tires the ear.
        new("tone %", IsFrequent, sound => 100 * sound.Spectrum.StrongestTone(), 0, 50),
        new("treble %", recipe => recipe.Name.StartsWith("destroy_"), sound => 100 * sound.Spectrum.ShareAbove(2000), 15, 60),
    ];

    private static bool IsMusic(Recipe recipe) => recipe.Name.StartsWith("music_");

    private static bool IsFrequent(Recipe recipe) => recipe.Loop == null && recipe.Loudness <= Balance.Soft || recipe.Name.StartsWith("destroy_");
}
