namespace Tarnvik.Engine.Tests;

public class LimiterTests
{
    private const int Rate = 48000, Part = 512;

    [Theory]
    [InlineData(0.1f, 0.1f)]
    [InlineData(0.55f, 0.55f)]
    [InlineData(1, 0.9f)]
    [InlineData(5, 0.93f)]
    public void What_is_soft_stays_as_it_is_and_what_is_loud_is_turned_down(float loudness, float heard)
    {
        var samples = Play(frame => loudness * Tone(frame));
        Assert.InRange(samples[Rate..].Max(), heard - 0.06f, heard + 0.005f);
        Assert.InRange(samples.Max(MathF.Abs), 0, 0.95f);
    }

    [Fact]
    public void A_blow_over_the_music_is_never_cut_off_and_the_music_comes_back()
    {
        float Music(int frame) => 0.5f * Tone(frame);
        var samples = Play(frame => Music(frame) + (frame is > Rate / 2 and < Rate / 2 + 2000 ? 2 * Tone(3 * frame) : 0));
        Assert.InRange(samples.Max(MathF.Abs), 0.7f, 0.95f);
        Assert.Equal(0.5f, samples[(Rate + Rate / 2)..].Max(), 0.01f);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    public void What_is_no_number_silences_nothing_but_itself(float wrong)
    {
        var samples = Play(frame => frame == Rate / 2 ? wrong : 0.5f * Tone(frame));
        Assert.All(samples, static sample => Assert.InRange(sample, -0.51f, 0.51f));
        Assert.Equal(0.5f, samples[Rate..].Max(), 0.01f);
    }

    private static float Tone(int frame) => MathF.Sin(MathF.Tau * 220 * frame / Rate);

    /// <summary>Two seconds, in parts as a loudspeaker asks for them; of the two channels, the left.</summary>
    private static float[] Play(Func<int, float> sound)
    {
        var limiter = new Limiter();
        var heard = new List<float>();
        var part = new float[2 * Part];
        for (var start = 0; start < 2 * Rate; start += Part)
        {
            for (var i = 0; i < part.Length; i++) part[i] = i % 2 == 0 ? sound(start + i / 2) : 0;
            limiter.Pass(part, 2, Rate);
            heard.AddRange(part.Where(static (_, i) => i % 2 == 0));
        }
        return [.. heard];
    }
}
