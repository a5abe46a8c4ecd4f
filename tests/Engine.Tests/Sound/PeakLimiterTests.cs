/*
 * Checks the output level of PeakLimiter for steady tones, a sudden loud sound and samples that
 * are not finite. LimitSound builds the input from a function of the frame number, and one limiter
 * instance handles the blocks in order, so what it keeps from one block can affect the next. Peaks
 * in a later stretch show the settled level, while peaks over the whole output cover the start as
 * well.
 */
namespace Tarnvik.Engine.Tests;

public class PeakLimiterTests
{
    private const int SampleRate = 48000, SamplesPerBlock = 512;

    [Theory]
    [InlineData(0.1f, 0.1f)]
    [InlineData(0.55f, 0.55f)]
    [InlineData(1, 0.9f)]
    [InlineData(5, 0.93f)]
    public void Quiet_sound_stays_unchanged_and_loud_sound_is_lowered(float inputPeak, float expectedPeak)
    {
        var samples = LimitSound(frame => inputPeak * GetToneSample(frame));
        Assert.InRange(samples[SampleRate..].Max(), expectedPeak - 0.06f, expectedPeak + 0.005f);
        Assert.InRange(samples.Max(MathF.Abs), 0, 0.95f);
    }

    [Fact]
    public void Short_loud_sound_is_limited_and_the_music_recovers_afterwards()
    {
        float Music(int frame) => 0.5f * GetToneSample(frame);
        // The loud sound lasts from frame 24001 to 25999 and can lift the sum to 2.5 at most.
        var samples = LimitSound(frame => Music(frame) + (frame is > SampleRate / 2 and < SampleRate / 2 + 2000 ? 2 * GetToneSample(3 * frame) : 0));
        Assert.InRange(samples.Max(MathF.Abs), 0.7f, 0.95f);
        // Measured from 1.5 seconds on, which leaves the limiter nearly a second to return to full
        // level.
        Assert.Equal(0.5f, samples[(SampleRate + SampleRate / 2)..].Max(), 0.01f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    public void Invalid_sample_does_not_silence_the_samples_after_it(float invalidSample)
    {
        var samples = LimitSound(frame => frame == SampleRate / 2 ? invalidSample : 0.5f * GetToneSample(frame));
        Assert.All(samples, static sample => Assert.InRange(sample, -0.51f, 0.51f));
        Assert.Equal(0.5f, samples[SampleRate..].Max(), 0.01f);
    }

    private static float GetToneSample(int frame) => MathF.Sin(MathF.Tau * 220 * frame / SampleRate);

    /// <summary>Runs two seconds of sound through the limiter in blocks. Only the left channel has sound, and only this channel is returned.</summary>
    private static float[] LimitSound(Func<int, float> getSample)
    {
        var limiter = new PeakLimiter();
        var limitedSamples = new List<float>();
        var block = new float[2 * SamplesPerBlock];
        for (var start = 0; start < 2 * SampleRate; start += SamplesPerBlock)
        {
            for (var i = 0; i < block.Length; i++) block[i] = i % 2 == 0 ? getSample(start + i / 2) : 0;
            limiter.LimitPeaks(block, 2, SampleRate);
            // Copies the left samples, which LimitPeaks has changed in place, before the next pass
            // overwrites the block.
            limitedSamples.AddRange(block.Where(static (_, i) => i % 2 == 0));
        }
        return [.. limitedSamples];
    }
}
