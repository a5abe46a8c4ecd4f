using System.Numerics;

namespace SoundMaker.Blocks;

/// <summary>Measures how the power of a sound is distributed over its frequencies.</summary>
internal sealed class Spectrum
{
    private const int TransformSize = 1 << 14;

    /// <summary>In the measured spectrum, the power of a pure tone is spread over this range above and below its real frequency.</summary>
    private const double ToneWidthHertz = 12;

    private readonly double[] powerByFrequency = new double[TransformSize / 2];

    public Spectrum(Sound[] channels)
    {
        foreach (var channel in channels)
            for (var start = 0; start == 0 || start + TransformSize <= channel.Samples.Length; start += TransformSize)
                AddSamples(channel.Samples.AsSpan(start, Math.Min(TransformSize, channel.Samples.Length - start)));
    }

    public double MeasureOctaveDecibels(double hertz) => 10 * Math.Log10(SumPowerBetween(hertz / Math.Sqrt(2), hertz * Math.Sqrt(2)) + 1e-12);

    public double MeasurePowerRatioAbove(double hertz) => SumPowerBetween(hertz, Sound.SampleRate / 2) / powerByFrequency.Sum();

    /// <summary>Returns the share of the power that belongs to the strongest pure tone, from 0 to 1. A sound with a high share resembles a test tone.</summary>
    public double MeasureStrongestToneRatio()
    {
        var loudestHertz = Array.IndexOf(powerByFrequency, powerByFrequency.Max()) * (double)Sound.SampleRate / TransformSize;
        return SumPowerBetween(loudestHertz - ToneWidthHertz, loudestHertz + ToneWidthHertz) / powerByFrequency.Sum();
    }

    private double SumPowerBetween(double minHertz, double maxHertz) =>
        powerByFrequency[Math.Clamp(
            GetFrequencyIndex(minHertz), 0, powerByFrequency.Length)..Math.Clamp(GetFrequencyIndex(maxHertz) + 1, 0, powerByFrequency.Length)].Sum();

    private static int GetFrequencyIndex(double hertz) => (int)Math.Round(hertz * TransformSize / Sound.SampleRate);

    private void AddSamples(ReadOnlySpan<float> samples)
    {
        var waves = new Complex[TransformSize];
        for (var i = 0; i < samples.Length; i++)
            waves[i] = samples[i];
        FourierTransform(waves);
        for (var i = 0; i < powerByFrequency.Length; i++)
            powerByFrequency[i] += waves[i].Real * waves[i].Real + waves[i].Imaginary * waves[i].Imaginary;
    }

    /// <summary>The fast Fourier transform: transforms the samples at even and at odd indexes separately, and then combines the results.</summary>
    private static void FourierTransform(Span<Complex> waves)
    {
        if (waves.Length == 1)
            return;
        var half = waves.Length / 2;
        var halves = new Complex[waves.Length];
        for (var i = 0; i < half; i++)
            (halves[i], halves[half + i]) = (waves[2 * i], waves[2 * i + 1]);
        FourierTransform(halves.AsSpan(0, half));
        FourierTransform(halves.AsSpan(half));
        var turn = Complex.FromPolarCoordinates(1, -Math.Tau / waves.Length);
        Complex turned = 1;
        for (var i = 0; i < half; i++, turned *= turn)
            (waves[i], waves[half + i]) = (halves[i] + turned * halves[half + i], halves[i] - turned * halves[half + i]);
    }
}
