using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

internal static class WaveFile
{
    private const int HeaderLength = 44;

    /// <summary>Reads samples of a file of 16 bits with a plain header, which is all that the build lets through.</summary>
    /// <returns>How many there were; fewer than wanted only at the end.</returns>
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
