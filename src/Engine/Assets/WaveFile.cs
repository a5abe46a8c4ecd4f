using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

internal static class WaveFile
{
    private const int HeaderLength = 44;

    /// <summary>The samples of a file of 16 bits with a plain header, which is all that the build lets through.</summary>
    public static short[] Read(string path)
    {
        using var file = File.OpenHandle(path, options: FileOptions.SequentialScan);
        var samples = new short[(RandomAccess.GetLength(file) - HeaderLength) / sizeof(short)];
        var bytes = MemoryMarshal.AsBytes(samples.AsSpan());
        for (var done = 0; done < bytes.Length;)
        {
            var read = RandomAccess.Read(file, bytes[done..], HeaderLength + done);
            if (read == 0) throw new EndOfStreamException($"{path} has become shorter");

            done += read;
        }

        return samples;
    }
}
