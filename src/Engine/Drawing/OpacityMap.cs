using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Stores which squares of an image are fully transparent and which are fully opaque. Backgrounds consist of several images as large as
/// the app window. With this map, hidden parts are skipped, so most pixels are drawn once instead of four times.
/// </summary>
internal sealed class OpacityMap
{
    private const int Square = 16;
    private const uint Opaque = 0xFF00_0000;

    private readonly int columns, rows;

    /// <summary>Any is 0 if the whole square is transparent. All is <see cref="Opaque"/> if the whole square is opaque.</summary>
    private readonly (uint Any, uint All)[] squares;

    /// <param name="image">Must be in main memory.</param>
    public OpacityMap(SKImage image)
    {
        columns = (image.Width + Square - 1) / Square;
        rows = (image.Height + Square - 1) / Square;
        squares = new (uint, uint)[columns * rows];
        using var pixmap = image.PeekPixels();
        var readable = pixmap?.ColorType is SKColorType.Rgba8888 or SKColorType.Bgra8888;
        Array.Fill(squares, readable ? (0, Opaque) : (Opaque, 0u));
        for (var y = 0; readable && y < image.Height; y++)
        {
            AddPixelLine(MemoryMarshal.Cast<byte, uint>(pixmap!.GetPixelSpan(0, y))[..image.Width], squares.AsSpan(y / Square * columns, columns));
        }
    }

    /// <summary>Whether an area is fully transparent or fully opaque. Includes the neighbouring pixels that image filtering reads.</summary>
    public (bool IsClear, bool IsSolid) Of(SKRect area)
    {
        var (any, all) = (0u, Opaque);
        for (var row = At(area.Top - 1, rows); row <= At(area.Bottom + 1, rows); row++)
        {
            foreach (var square in squares.AsSpan(row * columns)[At(area.Left - 1, columns)..(At(area.Right + 1, columns) + 1)])
            {
                any |= square.Any;
                all &= square.All;
            }
        }
        return (any == 0, all == Opaque);
    }

    /// <summary>The largest range of rows that are opaque across the whole area, even in the neighbouring pixels that filtering reads.</summary>
    public (float Top, float Bottom) FindOpaqueRows(SKRect area)
    {
        var (first, last) = (At(area.Top - 1, rows), At(area.Bottom + 1, rows));
        var (left, right) = (At(area.Left - 1, columns), At(area.Right + 1, columns) + 1);
        var (begin, longest) = (first, first..first);
        for (var row = first; row <= last; row++)
        {
            if (!IsOpaque(squares.AsSpan(row * columns)[left..right])) begin = row + 1;
            else if (row + 1 - begin > longest.End.Value - longest.Start.Value) longest = begin..(row + 1);
        }
        var (from, to) = (longest.Start.Value, longest.End.Value);
        return (from == first ? area.Top : from * Square + 1, to == last + 1 ? area.Bottom : to * Square - 1);
    }

    private static int At(float pixel, int count) => Math.Clamp((int)pixel / Square, 0, count - 1);

    private static bool IsOpaque(ReadOnlySpan<(uint Any, uint All)> row)
    {
        foreach (var square in row)
        {
            if (square.All != Opaque) return false;
        }
        return true;
    }

    /// <summary>Checks 16 pixels at once, which is ten times as fast as one by one.</summary>
    private static (uint Any, uint All) CombineSquareLine(Vector512<uint> pixels, uint any, uint all) => (
        pixels == Vector512<uint>.Zero ? any : Opaque,
        (pixels & Vector512.Create(Opaque)) == Vector512.Create(Opaque) ? all : 0);

    private static void AddPixelLine(ReadOnlySpan<uint> line, Span<(uint Any, uint All)> row)
    {
        for (var column = 0; column < row.Length; column++)
        {
            var (any, all) = row[column];
            // The square is already known to be neither transparent nor opaque.
            if (any != 0 && all != Opaque) continue;
            var pixels = line[(column * Square)..Math.Min((column + 1) * Square, line.Length)];
            if (pixels.Length == Square) row[column] = CombineSquareLine(Vector512.Create(pixels), any, all);
            else foreach (var pixel in pixels) row[column] = (any |= pixel, all &= pixel);
        }
    }
}
