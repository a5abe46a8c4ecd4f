namespace Tarnvik.Engine;

public sealed class SoundClip(string name, float length, int channels, int rate, Func<short[]> load)
{
    private readonly Lock gate = new();
    private short[]? samples;

    public string Name => name;

    /// <summary>In seconds; known without reading the samples.</summary>
    public float Length => length;

    public int Channels => channels;

    /// <summary>Samples a second for each channel.</summary>
    public int Rate => rate;

    /// <summary>16 bits each, channels in turn. Read on first use.</summary>
    public short[] Samples
    {
        get
        {
            lock (gate)
            {
                return samples ??= load();
            }
        }
    }

    /// <summary>The samples are in memory.</summary>
    public bool IsRead => samples != null;

    public override string ToString() => name;
}
