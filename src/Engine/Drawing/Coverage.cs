using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Where a picture is wholly clear and where nothing shines through it, in coarse squares. Sceneries lie one behind the other,
/// each as large as the window: with this, most of a place is filled once instead of four times.
/// </summary>
internal sealed class Coverage
{
    private const int Square = 16;
    private const uint Opaque = 0xFF00_0000;

    private readonly int columns, rows;

    /// <summary>The bits that any pixel of a square has, and those that all have.</summary>
    private readonly (uint Any, uint All)[] squares;

    /// <param name="image">In memory.</param>
    public Coverage(SKImage image)
    {
        columns = (image.Width + Square - 1) / Square;
        rows = (image.Height + Square - 1) / Square;
        squares = new (uint, uint)[columns * rows];
        using var pixmap = image.PeekPixels();
        var readable = pixmap?.ColorType is SKColorType.Rgba8888 or SKColorType.Bgra8888;
        Array.Fill(squares, readable ? (0, Opaque) : (Opaque, 0u));
        for (var y = 0; readable && y < image.Height; y++)
        {
            Take(MemoryMarshal.Cast<byte, uint>(pixmap!.GetPixelSpan(0, y))[..image.Width], squares.AsSpan(y / Square * columns, columns));
        }
    }

    /// <summary>Of the pixels that are read for an area: those in it, and their neighbours.</summary>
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

        static int At(float pixel, int count) => Math.Clamp((int)pixel / Square, 0, count - 1);
    }

    private static void Take(ReadOnlySpan<uint> line, Span<(uint Any, uint All)> row)
    {
        for (var column = 0; column < row.Length; column++)
        {
            var (any, all) = row[column];
            // A square that is neither stays so.
            if (any != 0 && all != Opaque) continue;
            foreach (var pixel in line[(column * Square)..Math.Min((column + 1) * Square, line.Length)])
            {
                any |= pixel;
                all &= pixel;
            }
            row[column] = (any, all);
        }
    }
}
