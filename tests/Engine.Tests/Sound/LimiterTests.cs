/*
 * Feeds generated sounds through a PeakLimiter and checks the peaks that come out. Each test gives
 * a function from frame number to sample; LimitSound calls it for two seconds of stereo blocks,
 * passes them in order through one limiter and returns the left channel. ToneSample has a peak of
 * 1, so the factor before it is the peak of the input.
 */
namespace Tarnvik.Engine.Tests;

public class LimiterTests
{
    private const int SampleRate = 48000, SamplesPerBlock = 512;

    [Theory]
    [InlineData(0.1f, 0.1f)]
    [InlineData(0.55f, 0.55f)]
    [InlineData(1, 0.9f)]
    [InlineData(5, 0.93f)]
    public void What_is_soft_stays_as_it_is_and_what_is_loud_is_turned_down(float loudness, float heard)
    {
        var samples = LimitSound(frame => loudness * ToneSample(frame));
        // The first second is left out so that the limiter can settle. For loudness 1, the peak
        // must then lie between 0.84 and 0.905.
        Assert.InRange(samples[SampleRate..].Max(), heard - 0.06f, heard + 0.005f);
        Assert.InRange(samples.Max(MathF.Abs), 0, 0.95f);
    }

    [Fact]
    public void A_blow_over_the_music_is_never_cut_off_and_the_music_comes_back()
    {
        float Music(int frame) => 0.5f * ToneSample(frame);
        var samples = LimitSound(frame => Music(frame) + (frame is > SampleRate / 2 and < SampleRate / 2 + 2000 ? 2 * ToneSample(3 * frame) : 0));
        Assert.InRange(samples.Max(MathF.Abs), 0.7f, 0.95f);
        Assert.Equal(0.5f, samples[(SampleRate + SampleRate / 2)..].Max(), 0.01f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    public void What_is_no_number_silences_nothing_but_itself(float wrong)
    {
        var samples = LimitSound(frame => frame == SampleRate / 2 ? wrong : 0.5f * ToneSample(frame));
        // A NaN in the output fails this check too, because it compares as less than the lower
        // bound.
        Assert.All(samples, static sample => Assert.InRange(sample, -0.51f, 0.51f));
        Assert.Equal(0.5f, samples[SampleRate..].Max(), 0.01f);
    }

    private static float ToneSample(int frame) => MathF.Sin(MathF.Tau * 220 * frame / SampleRate);

    /// <summary>Two seconds, in parts as a loudspeaker asks for them; of the two channels, the left.</summary>
    private static float[] LimitSound(Func<int, float> sound)
    {
        var limiter = new PeakLimiter();
        var heard = new List<float>();
        var part = new float[2 * SamplesPerBlock];
        for (var start = 0; start < 2 * SampleRate; start += SamplesPerBlock)
        {
            // Even places hold the left channel: with start 512, place 6 gets frame 515.
            for (var i = 0; i < part.Length; i++) part[i] = i % 2 == 0 ? sound(start + i / 2) : 0;
            limiter.Process(part, 2, SampleRate);
            heard.AddRange(part.Where(static (_, i) => i % 2 == 0));
        }
        return [.. heard];
    }
}
