using System.Numerics;

namespace SoundMaker.Blocks;

/// <summary>One of the pure tones in the sound of a struck object. Its frequency and duration are relative to those of the whole sound.</summary>
internal readonly record struct PureTone(double FrequencyRatio, double Level, double DurationRatio);

/// <summary>The basic sounds from which all synthetic sounds are made: noise, sliding tones, and the ringing of struck objects.</summary>
internal static class BasicSounds
{
    private const double MaxToneHertz = 11000;

    public static Sound Noise(double seconds, int seed = 1)
    {
        var random = new Random(seed);
        return new([.. Enumerable.Range(0, Sound.CountSamples(seconds)).Select(_ => random.NextSingle() * 2 - 1)]);
    }

    /// <summary>A tone that slides from one pitch to another. The slide takes about <paramref name="settleSeconds"/>.</summary>
    /// <param name="wave">The shape of the wave: returns the sample for a position in the wave, from 0 to 1. Null for a nearly pure tone.</param>
    public static Sound Glide(Pitch startPitch, Pitch endPitch, double seconds, double settleSeconds = 0.1, Func<double, double>? wave = null)
    {
        wave ??= phase => Math.Sin(Math.Tau * phase) + 0.15 * Math.Sin(2 * Math.Tau * phase);
        var samples = new float[Sound.CountSamples(seconds)];
        double phase = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] = (float)wave(phase);
            phase += endPitch.Hertz * Math.Pow(startPitch.Hertz / endPitch.Hertz, Math.Exp(-3 * i / (settleSeconds * Sound.SampleRate))) / Sound.SampleRate;
            phase -= Math.Floor(phase);
        }
        return new(samples);
    }

    /// <summary>The ringing of a struck object, such as a bell. It consists of several pure tones.</summary>
    public static Sound Ring(Pitch pitch, double seconds, params IEnumerable<PureTone> tones)
    {
        var samples = new float[Sound.CountSamples(seconds)];
        foreach (var tone in tones.Where(tone => tone.FrequencyRatio * pitch.Hertz < MaxToneHertz))
        {
            var sampleCount = Math.Min(1, tone.DurationRatio) * samples.Length;
            var rotationPerSample = Complex.FromPolarCoordinates(
                Math.Exp(-8 / sampleCount), Math.Tau * tone.FrequencyRatio * pitch.Hertz / Sound.SampleRate);
            Complex pointer = tone.Level;
            for (var i = 0; i < sampleCount; i++, pointer *= rotationPerSample)
                samples[i] += (float)pointer.Imaginary;
        }
        return new Sound(samples).WithFades(0.0015, 0.02);
    }
}
