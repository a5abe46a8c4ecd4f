using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>
/// Reads WAV files with 16-bit samples and a header of fixed length, and creates such headers. All sounds of the game have this format: the build rejects any
/// other.
/// </summary>
internal static class WaveFile
{
    public const int HeaderLength = 44;

    /// <param name="sampleBytes">The size of all samples, in bytes.</param>
    public static byte[] CreateHeader(int channels, int sampleRate, int sampleBytes)
    {
        var header = new byte[HeaderLength];
        "RIFF"u8.CopyTo(header);
        Write(4, HeaderLength - 8 + sampleBytes);
        "WAVEfmt "u8.CopyTo(header.AsSpan(8));
        Write(16, 16);
        Write(20, 1 | channels << 16);
        Write(24, sampleRate);
        Write(28, sampleRate * channels * sizeof(short));
        Write(32, channels * sizeof(short) | 16 << 16);
        "data"u8.CopyTo(header.AsSpan(36));
        Write(40, sampleBytes);
        return header;

        void Write(int at, int number) => BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(at), number);
    }

    /// <summary>Reads samples into the span, starting with sample number <paramref name="firstSample"/>.</summary>
    /// <returns>The number of samples read. It is smaller than requested only at the end of the file.</returns>
    public static int ReadSamples(string path, int firstSample, Span<short> buffer)
    {
        using var file = File.OpenHandle(path);
        var bytes = MemoryMarshal.AsBytes(buffer);
        var bytesRead = 0;
        while (bytesRead < bytes.Length)
        {
            var read = RandomAccess.Read(file, bytes[bytesRead..], HeaderLength + (long)firstSample * sizeof(short) + bytesRead);
            if (read == 0) break;

            bytesRead += read;
        }

        return bytesRead / sizeof(short);
    }
}
