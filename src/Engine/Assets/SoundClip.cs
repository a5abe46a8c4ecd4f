namespace Tarnvik.Engine;

/// <summary>Reads samples into the span, starting with sample number <paramref name="from"/>, and returns how many were read.</summary>
public delegate int SampleReader(int from, Span<short> into);

/// <summary>A sound with 16-bit samples. Those of several channels are interleaved.</summary>
public sealed class SoundClip(string name, float length, int channels, int rate, SampleReader read)
{
    private readonly Lock gate = new();
    private short[]? samples;

    public string Name => name;

    /// <summary>Known without loading the samples.</summary>
    public float DurationSeconds => length;

    public int Channels => channels;

    /// <summary>The number of samples per second in each channel.</summary>
    public int SampleRate => rate;

    /// <summary>All samples. They are loaded on first use and then stay in memory, so use this only for short sounds.</summary>
    public short[] Samples
    {
        get
        {
            lock (gate)
            {
                return samples ??= ReadAll();
            }
        }
    }

    public bool IsLoaded => samples != null;

    /// <summary>Reads a part of a long sound, such as music, which would need too much memory as a whole.</summary>
    public int Read(int from, Span<short> into) => read(from, into);

    public override string ToString() => name;

    private short[] ReadAll()
    {
        // The length is rounded, so leave space for a few more samples.
        var all = new short[(int)((length + 0.001f) * rate) * channels];
        return all[..read(0, all)];
    }
}
