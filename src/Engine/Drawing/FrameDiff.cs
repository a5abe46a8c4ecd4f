using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Finds the parts of a frame that differ from the previous one. Each tile has a fingerprint of the draw commands that touch it,
/// so no other code has to report what has moved, appeared or disappeared.
/// </summary>
internal sealed class FrameDiff
{
    /// <summary>In pixels.</summary>
    private const int TileSize = 16;

    /// <summary>The fixed cost of drawing a part, expressed as a number of tiles.</summary>
    private const int PartCost = 16;

    private readonly int columns, rows;
    private readonly SKRectI frameArea;
    private readonly List<SKRectI> parts = new(64);
    private Fingerprint[] tiles, previousTiles;

    public FrameDiff(Vector2 pixels)
    {
        frameArea = new SKRectI(0, 0, (int)MathF.Ceiling(pixels.X), (int)MathF.Ceiling(pixels.Y));
        columns = (int)MathF.Ceiling(pixels.X / TileSize);
        rows = (int)MathF.Ceiling(pixels.Y / TileSize);
        tiles = new Fingerprint[columns * rows];
        previousTiles = new Fingerprint[columns * rows];
    }

    public void Begin()
    {
        (tiles, previousTiles) = (previousTiles, tiles);
        Clear();
    }

    /// <summary>Makes all tiles of the current frame empty.</summary>
    public void Clear()
    {
        var empty = new Fingerprint();
        // Not 0: that stands for unknown content, as on a new surface.
        empty.Mix(1);
        Array.Fill(tiles, empty);
    }

    public void MarkAllChanged() => Array.Clear(previousTiles);

    public void Add(SKRect reach, Fingerprint stroke)
    {
        var (left, right) = (Math.Max((int)reach.Left / TileSize, 0), Math.Min((int)reach.Right / TileSize + 1, columns));
        var (top, bottom) = (Math.Max((int)reach.Top / TileSize, 0), Math.Min((int)reach.Bottom / TileSize + 1, rows));
        for (var row = top; row < bottom && left < right; row++)
        {
            foreach (ref var tile in tiles.AsSpan(row * columns + left, right - left)) tile.Mix(stroke.Value);
        }
    }

    /// <summary>Returns a few rectangles, in pixels, that cover everything that has changed. They may overlap.</summary>
    public ReadOnlySpan<SKRectI> FindChangedParts()
    {
        parts.Clear();
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var first = column;
                while (column < columns && tiles[row * columns + column].Value != previousTiles[row * columns + column].Value) column++;
                if (column > first) AddMerged(new SKRectI(first * TileSize, row * TileSize, column * TileSize, (row + 1) * TileSize));
            }
        }
        BusyFrames = IsMostChanged() ? BusyFrames + 1 : 0;
        return CollectionsMarshal.AsSpan(parts);
    }

    /// <summary>The number of frames in a row, up to this one, in which more than half of the pixels have changed.</summary>
    public int BusyFrames { get; private set; }

    private bool IsMostChanged()
    {
        var area = 0;
        foreach (var part in parts) area += part.Width * part.Height;
        return 2 * area > frameArea.Width * frameArea.Height;
    }

    /// <summary>Merges the new part with others as long as one larger part is cheaper to draw than two.</summary>
    private void AddMerged(SKRectI part)
    {
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            var both = SKRectI.Union(part, parts[i]);
            if (Cost(both) > Cost(part) + Cost(parts[i])) continue;
            part = both;
            parts.RemoveAt(i);
            i = parts.Count;
        }
        parts.Add(SKRectI.Intersect(part, frameArea));
    }

    private static int Cost(SKRectI part) => PartCost + part.Width * part.Height / (TileSize * TileSize);
}
