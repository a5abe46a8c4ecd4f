using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Stores which squares of an image are fully transparent or fully opaque. This allows the game to skip hidden parts of the background, so that most pixels are
/// drawn once instead of four times.
/// </summary>
internal sealed class OpacityMap
{
    private const int SquareWidthPixels = 16;
    private const uint OpaqueAlpha = 0xFF00_0000;

    private readonly int columns, rows;

    /// <summary>A square of the image is fully transparent if its OrOfPixels is 0, and fully opaque if its AndOfPixels is <see cref="OpaqueAlpha"/>.</summary>
    private readonly (uint OrOfPixels, uint AndOfPixels)[] squareOpacities;

    /// <param name="image">Must be in main memory.</param>
    public OpacityMap(SKImage image)
    {
        columns = (image.Width + SquareWidthPixels - 1) / SquareWidthPixels;
        rows = (image.Height + SquareWidthPixels - 1) / SquareWidthPixels;
        squareOpacities = new (uint, uint)[columns * rows];
        using var pixmap = image.PeekPixels();
        var readable = pixmap?.ColorType is SKColorType.Rgba8888 or SKColorType.Bgra8888;
        Array.Fill(squareOpacities, readable ? (0, OpaqueAlpha) : (OpaqueAlpha, 0u));
        for (var y = 0; readable && y < image.Height; y++)
        {
            UpdateSquareOpacities(MemoryMarshal.Cast<byte, uint>(pixmap!.GetPixelSpan(0, y))[..image.Width],
                squareOpacities.AsSpan(y / SquareWidthPixels * columns, columns));
        }
    }

    /// <summary>Whether an area is fully transparent or fully opaque. Also checks the neighbouring pixels, because image filtering blends them in.</summary>
    public (bool IsTransparent, bool IsOpaque) GetOpacityOf(SKRect area)
    {
        var (any, all) = (0u, OpaqueAlpha);
        for (var row = ToSquareIndex(area.Top - 1, rows); row <= ToSquareIndex(area.Bottom + 1, rows); row++)
        {
            foreach (var square in squareOpacities.AsSpan(row * columns)[ToSquareIndex(area.Left - 1, columns)..(ToSquareIndex(area.Right + 1, columns) + 1)])
            {
                any |= square.OrOfPixels;
                all &= square.AndOfPixels;
            }
        }
        return (any == 0, all == OpaqueAlpha);
    }

    /// <summary>Returns the longest range of opaque rows in the area. Excludes edge pixels that texture filtering may blend with transparent ones.</summary>
    public (float Top, float Bottom) FindOpaqueRows(SKRect area)
    {
        var (first, last) = (ToSquareIndex(area.Top - 1, rows), ToSquareIndex(area.Bottom + 1, rows));
        var (left, right) = (ToSquareIndex(area.Left - 1, columns), ToSquareIndex(area.Right + 1, columns) + 1);
        var (begin, longest) = (first, first..first);
        for (var row = first; row <= last; row++)
        {
            if (!AreAllOpaque(squareOpacities.AsSpan(row * columns)[left..right])) begin = row + 1;
            else if (row + 1 - begin > longest.End.Value - longest.Start.Value) longest = begin..(row + 1);
        }
        var (from, to) = (longest.Start.Value, longest.End.Value);
        return (from == first ? area.Top : from * SquareWidthPixels + 1, to == last + 1 ? area.Bottom : to * SquareWidthPixels - 1);
    }

    private static int ToSquareIndex(float pixel, int squareCount) => Math.Clamp((int)pixel / SquareWidthPixels, 0, squareCount - 1);

    private static bool AreAllOpaque(ReadOnlySpan<(uint OrOfPixels, uint AndOfPixels)> row)
    {
        foreach (var square in row)
        {
            if (square.AndOfPixels != OpaqueAlpha) return false;
        }
        return true;
    }

    /// <summary>
    /// Checks 16 pixels at once, which is ten times as fast as a loop. OrOfPixels stays 0 as long as all pixels are transparent. AndOfPixels stays
    /// <see cref="OpaqueAlpha"/> as long as all are opaque.
    /// </summary>
    private static (uint OrOfPixels, uint AndOfPixels) CombinePixelOpacities(Vector512<uint> pixels, uint orOfPixels, uint andOfPixels) => (
        pixels == Vector512<uint>.Zero ? orOfPixels : OpaqueAlpha,
        (pixels & Vector512.Create(OpaqueAlpha)) == Vector512.Create(OpaqueAlpha) ? andOfPixels : 0);

    private static void UpdateSquareOpacities(ReadOnlySpan<uint> pixelRow, Span<(uint OrOfPixels, uint AndOfPixels)> squareRow)
    {
        for (var column = 0; column < squareRow.Length; column++)
        {
            var (any, all) = squareRow[column];
            // Skip squares that are already known to be neither fully transparent nor fully opaque. Their other pixels can't change this.
            if (any != 0 && all != OpaqueAlpha) continue;
            var pixels = pixelRow[(column * SquareWidthPixels)..Math.Min((column + 1) * SquareWidthPixels, pixelRow.Length)];
            if (pixels.Length == SquareWidthPixels) squareRow[column] = CombinePixelOpacities(Vector512.Create(pixels), any, all);
            else foreach (var pixel in pixels) squareRow[column] = (any |= pixel, all &= pixel);
        }
    }
}
