using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>A hash of everything that affects how something is drawn. Things with equal fingerprints look the same.</summary>
internal struct Fingerprint
{
    private const ulong Factor = 0x9E37_79B9_7F4A_7C15;

    public ulong Value { get; private set; }

    /// <param name="part">Its type must have no padding between fields, because all bytes are hashed.</param>
    public void Add<T>(in T part) where T : unmanaged => Add(new ReadOnlySpan<T>(in part));

    public void Add<T>(ReadOnlySpan<T> parts) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(parts);
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var word in words) Mix(word);
        var rest = 0ul;
        foreach (var one in bytes[(words.Length * sizeof(ulong))..]) rest = rest << 8 | one;
        Mix(rest ^ (ulong)bytes.Length << 56);
    }

    public void Mix(ulong word)
    {
        var mixed = (Value ^ word) * Factor;
        Value = mixed ^ mixed >> 32;
    }
}
