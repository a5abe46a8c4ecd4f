namespace Tarnvik.Engine;

/// <summary>
/// The last thing that all sounds together pass: what would be too loud for the loudspeaker is turned down some milliseconds
/// ahead and comes back slowly, so that nobody hears it clip. What is soft enough stays as it is.
/// </summary>
public sealed class Limiter
{
    /// <summary>Up to the knee nothing changes. From there on all that may come is bent below the ceiling.</summary>
    private const float Knee = 0.6f, Ceiling = 0.93f;

    private const float Ahead = 0.004f, Back = 0.12f;

    private float[] waiting = [];
    private int place, held;
    private float peak, gain = 1;

    /// <param name="samples">From -1 to 1 and beyond; channels in turn.</param>
    public void Pass(Span<float> samples, int channels, int rate)
    {
        var frames = Math.Max((int)(Ahead * rate), 1);
        if (waiting.Length != frames * channels) (waiting, place) = (new float[frames * channels], 0);
        // Within the time ahead the gain has gone 99 % of its way.
        float down = 1 - MathF.Exp(-4.6f / frames), back = 1 - MathF.Exp(-1 / (Back * rate));
        for (var i = 0; i + channels <= samples.Length; i += channels)
        {
            var frame = samples.Slice(i, channels);
            Follow(LoudestOf(frame), frames, back);
            var wanted = Bent(peak);
            gain += (wanted - gain) * (wanted < gain ? down : 1);
            for (var channel = 0; channel < channels; channel++)
            {
                (frame[channel], waiting[place]) = (Math.Clamp(waiting[place] * gain, -1, 1), frame[channel]);
                place = (place + 1) % waiting.Length;
            }
        }
    }

    /// <summary>A peak counts until it has been heard.</summary>
    private void Follow(float loudest, int frames, float back)
    {
        if (loudest >= peak) (peak, held) = (loudest, frames);
        else if (held > 0) held--;
        else peak += (loudest - peak) * back;
    }

    private static float LoudestOf(Span<float> frame)
    {
        var loudest = 0f;
        foreach (ref var sample in frame)
        {
            // One that is no number would stay in the gain, and silence all that follows.
            if (!float.IsFinite(sample)) sample = 0;
            loudest = MathF.Max(loudest, MathF.Abs(sample));
        }
        return loudest;
    }

    private static float Bent(float peak) =>
        peak <= Knee ? 1 : (Knee + (Ceiling - Knee) * MathF.Tanh((peak - Knee) / (Ceiling - Knee))) / peak;
}
