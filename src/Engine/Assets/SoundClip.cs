namespace Tarnvik.Engine;

/// <summary>Reads samples into the span, starting with sample number <paramref name="firstSample"/>, and returns how many were read.</summary>
public delegate int SampleReader(int firstSample, Span<short> buffer);

/// <summary>A sound with 16-bit samples. The samples of several channels are interleaved.</summary>
public sealed class SoundClip(string name, float durationSeconds, int channelCount, int sampleRate, SampleReader readSamples)
{
    private readonly Lock gate = new();
    private short[]? samples;

    public string Name => name;

    /// <summary>The duration is known even before the samples are loaded.</summary>
    public float DurationSeconds => durationSeconds;

    public int ChannelCount => channelCount;

    public int SampleRate => sampleRate;

    /// <summary>All samples. They are loaded on first use and then stay in memory, so use this only for short sounds.</summary>
    public short[] Samples
    {
        get
        {
            lock (gate)
            {
                return samples ??= ReadAllSamples();
            }
        }
    }

    public bool IsLoaded => samples != null;

    /// <summary>Reads a part of a long sound, such as music, which would need too much memory as a whole.</summary>
    public int ReadSamples(int firstSample, Span<short> buffer) => readSamples(firstSample, buffer);

    public override string ToString() => name;

    private short[] ReadAllSamples()
    {
        // The duration is rounded, so leave space for a few more samples.
        var buffer = new short[(int)((durationSeconds + 0.001f) * sampleRate) * channelCount];
        return buffer[..readSamples(0, buffer)];
    }
}
