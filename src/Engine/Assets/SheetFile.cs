using System.IO.Compression;
using System.IO.MemoryMappedFiles;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The file format of a sheet's pixels: width, height and rows per strip, then for each strip its length and its deflated pixels.
/// All strips are decompressed in parallel, so loading a sheet takes only a few milliseconds.
/// </summary>
internal static class SheetFile
{
    public static SKImage Read(string path)
    {
        using var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        using var reader = new BinaryReader(Part(0, 0));
        var (width, height, rows) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        using var bitmap = new SKBitmap();
        if (!bitmap.TryAllocPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)))
        {
            throw new OutOfMemoryException($"no room for {path}: {width} x {height}");
        }

        var strips = new (int Start, int Length)[(height + rows - 1) / rows];
        foreach (ref var strip in strips.AsSpan())
        {
            var length = reader.ReadInt32();
            strip = ((int)reader.BaseStream.Position, length);
            reader.BaseStream.Position += length;
        }

        var pixels = bitmap.GetPixels();
        var size = rows * bitmap.RowBytes;
        var all = bitmap.ByteCount;
        Parallel.For(0, strips.Length, i =>
        {
            using var inflate = new DeflateStream(Part(strips[i].Start, strips[i].Length), CompressionMode.Decompress);
            inflate.ReadExactly(Pixels(pixels, i * size, Math.Min(size, all - i * size)));
        });

        // SKImage shares the pixels of an immutable bitmap instead of copying them.
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);

        Stream Part(int start, int length) => file.CreateViewStream(start, length, MemoryMappedFileAccess.Read);
    }

    private static unsafe Span<byte> Pixels(nint pixels, int start, int length) => new((byte*)pixels + start, length);
}
