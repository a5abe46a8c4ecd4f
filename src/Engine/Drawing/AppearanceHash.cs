using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>A hash of everything that affects how something is drawn. If two hashes are equal, the results look the same.</summary>
internal struct AppearanceHash
{
    private const ulong HashMultiplier = 0x9E37_79B9_7F4A_7C15;

    public ulong Value { get; private set; }

    /// <param name="value">Its type must have no padding between fields, because all bytes are hashed.</param>
    public void Add<T>(in T value) where T : unmanaged => Add(new ReadOnlySpan<T>(in value));

    public void Add<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        var longs = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var value in longs) AddLong(value);
        var remainingBytes = 0ul;
        foreach (var remainingByte in bytes[(longs.Length * sizeof(ulong))..]) remainingBytes = remainingBytes << 8 | remainingByte;
        AddLong(remainingBytes ^ (ulong)bytes.Length << 56);
    }

    public void AddLong(ulong value)
    {
        var mixed = (Value ^ value) * HashMultiplier;
        Value = mixed ^ mixed >> 32;
    }
}
