namespace Tarnvik.Engine;

/// <summary>Fills the span with samples from a place on, and returns how many there were.</summary>
public delegate int SampleReader(int from, Span<short> into);

/// <summary>A sound. Its samples have 16 bits each, channels in turn.</summary>
public sealed class SoundClip(string name, float length, int channels, int rate, SampleReader read)
{
    private readonly Lock gate = new();
    private short[]? samples;

    public string Name => name;

    /// <summary>In seconds; known without reading the samples.</summary>
    public float DurationSeconds => length;

    public int Channels => channels;

    /// <summary>Samples a second for each channel.</summary>
    public int SampleRate => rate;

    /// <summary>All of them. Read on first use and kept, so only meant for what is short.</summary>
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

    /// <summary>The samples are in memory.</summary>
    public bool IsLoaded => samples != null;

    /// <summary>A part of a long sound, such as music, that would take too much room as a whole.</summary>
    public int Read(int from, Span<short> into) => read(from, into);

    public override string ToString() => name;

    private short[] ReadAll()
    {
        // The length is rounded.
        var all = new short[(int)((length + 0.001f) * rate) * channels];
        return all[..read(0, all)];
    }
}
