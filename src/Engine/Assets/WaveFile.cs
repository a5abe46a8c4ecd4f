using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>WAV files with 16-bit samples and a header of fixed length. The build accepts no others.</summary>
internal static class WaveFile
{
    public const int HeaderLength = 44;

    /// <param name="size">The size of all samples, in bytes.</param>
    public static byte[] Header(int channels, int rate, int size)
    {
        var header = new byte[HeaderLength];
        "RIFF"u8.CopyTo(header);
        Write(4, HeaderLength - 8 + size);
        "WAVEfmt "u8.CopyTo(header.AsSpan(8));
        Write(16, 16);
        Write(20, 1 | channels << 16);
        Write(24, rate);
        Write(28, rate * channels * sizeof(short));
        Write(32, channels * sizeof(short) | 16 << 16);
        "data"u8.CopyTo(header.AsSpan(36));
        Write(40, size);
        return header;

        void Write(int at, int number) => BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(at), number);
    }

    /// <summary>Reads samples into the span, starting with sample number <paramref name="from"/>.</summary>
    /// <returns>The number of samples read. It is smaller than requested only at the end of the file.</returns>
    public static int Read(string path, int from, Span<short> into)
    {
        using var file = File.OpenHandle(path);
        var bytes = MemoryMarshal.AsBytes(into);
        var done = 0;
        while (done < bytes.Length)
        {
            var read = RandomAccess.Read(file, bytes[done..], HeaderLength + (long)from * sizeof(short) + done);
            if (read == 0) break;

            done += read;
        }

        return done / sizeof(short);
    }
}
