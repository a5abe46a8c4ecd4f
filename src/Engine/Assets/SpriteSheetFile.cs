using System.IO.Compression;
using System.IO.MemoryMappedFiles;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Reads the pixels of a sprite sheet from a file. The file contains the width, the height and the number of rows per strip, then for each strip its length and
/// its deflated pixels. All strips are decompressed in parallel, so loading a sheet takes only a few milliseconds.
/// </summary>
internal static class SpriteSheetFile
{
    public static SKImage ReadImage(string path)
    {
        using var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        using var reader = new BinaryReader(OpenPart(0, 0));
        var (width, height, rowsPerStrip) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        using var bitmap = new SKBitmap();
        if (!bitmap.TryAllocPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)))
        {
            throw new OutOfMemoryException($"not enough memory for {path}: {width} x {height}");
        }

        var strips = new (int Start, int Length)[(height + rowsPerStrip - 1) / rowsPerStrip];
        foreach (ref var strip in strips.AsSpan())
        {
            var length = reader.ReadInt32();
            strip = ((int)reader.BaseStream.Position, length);
            reader.BaseStream.Position += length;
        }

        var pixels = bitmap.GetPixels();
        var stripSize = rowsPerStrip * bitmap.RowBytes;
        var byteCount = bitmap.ByteCount;
        Parallel.For(0, strips.Length, i =>
        {
            using var inflate = new DeflateStream(OpenPart(strips[i].Start, strips[i].Length), CompressionMode.Decompress);
            inflate.ReadExactly(GetPixelBytes(pixels, i * stripSize, Math.Min(stripSize, byteCount - i * stripSize)));
        });

        // SKImage shares the pixels of an immutable bitmap instead of copying them.
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);

        Stream OpenPart(int start, int length) => file.CreateViewStream(start, length, MemoryMappedFileAccess.Read);
    }

    private static unsafe Span<byte> GetPixelBytes(nint firstPixel, int start, int length) => new((byte*)firstPixel + start, length);
}
