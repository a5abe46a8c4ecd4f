using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Finds the parts of a frame that differ from the previous frame. The frame is divided into tiles. Each tile has a hash of the draw commands that touch it.
/// </summary>
internal sealed class FrameChangeDetector
{
    /// <summary>Tiles are squares with this side length.</summary>
    private const int TileWidthPixels = 16;

    /// <summary>The fixed cost of drawing an area, whatever its size. The unit is the cost of drawing one tile.</summary>
    private const int FixedDrawingCostInTiles = 16;

    private readonly int columns, rows;
    private readonly SKRectI frameArea;
    private readonly List<SKRectI> changedAreas = new(64);
    private AppearanceHash[] tileHashes, previousTileHashes;

    public FrameChangeDetector(Vector2 frameSize)
    {
        frameArea = new SKRectI(0, 0, (int)MathF.Ceiling(frameSize.X), (int)MathF.Ceiling(frameSize.Y));
        columns = (int)MathF.Ceiling(frameSize.X / TileWidthPixels);
        rows = (int)MathF.Ceiling(frameSize.Y / TileWidthPixels);
        tileHashes = new AppearanceHash[columns * rows];
        previousTileHashes = new AppearanceHash[columns * rows];
    }

    public void BeginFrame()
    {
        (tileHashes, previousTileHashes) = (previousTileHashes, tileHashes);
        ClearCurrentFrameTiles();
    }

    /// <summary>Makes all tiles of the current frame empty, for example when an opaque rectangle hides everything drawn before it.</summary>
    public void ClearCurrentFrameTiles()
    {
        var empty = new AppearanceHash();
        // Give empty tiles a hash other than 0, because 0 stands for unknown content, as on a new surface.
        empty.AddLong(1);
        Array.Fill(tileHashes, empty);
    }

    public void MarkWholeFrameChanged() => Array.Clear(previousTileHashes);

    public void AddCommand(SKRect commandArea, AppearanceHash commandHash)
    {
        var (left, right) = (Math.Max((int)commandArea.Left / TileWidthPixels, 0), Math.Min((int)commandArea.Right / TileWidthPixels + 1, columns));
        var (top, bottom) = (Math.Max((int)commandArea.Top / TileWidthPixels, 0), Math.Min((int)commandArea.Bottom / TileWidthPixels + 1, rows));
        for (var row = top; row < bottom && left < right; row++)
        {
            foreach (ref var tile in tileHashes.AsSpan(row * columns + left, right - left)) tile.AddLong(commandHash.Value);
        }
    }

    /// <summary>Returns a few rectangles, in pixels, that cover everything that has changed. They may overlap.</summary>
    public ReadOnlySpan<SKRectI> FindChangedAreas()
    {
        changedAreas.Clear();
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var first = column;
                while (column < columns && tileHashes[row * columns + column].Value != previousTileHashes[row * columns + column].Value) column++;
                if (column > first)
                    AddChangedArea(new SKRectI(first * TileWidthPixels, row * TileWidthPixels, column * TileWidthPixels, (row + 1) * TileWidthPixels));
            }
        }
        ConsecutiveLargeChangeCount = HasMostOfFrameChanged() ? ConsecutiveLargeChangeCount + 1 : 0;
        return CollectionsMarshal.AsSpan(changedAreas);
    }

    /// <summary>The number of frames in a row, up to this one, in which more than half of the pixels have changed.</summary>
    public int ConsecutiveLargeChangeCount { get; private set; }

    private bool HasMostOfFrameChanged()
    {
        var changedPixels = 0;
        foreach (var area in changedAreas) changedPixels += area.Width * area.Height;
        return 2 * changedPixels > frameArea.Width * frameArea.Height;
    }

    /// <summary>Adds an area to the list. Merges it with an area in the list if drawing one larger area is cheaper than drawing both.</summary>
    private void AddChangedArea(SKRectI area)
    {
        for (var i = changedAreas.Count - 1; i >= 0; i--)
        {
            var union = SKRectI.Union(area, changedAreas[i]);
            if (EstimateDrawingCost(union) > EstimateDrawingCost(area) + EstimateDrawingCost(changedAreas[i])) continue;
            area = union;
            changedAreas.RemoveAt(i);
            i = changedAreas.Count;
        }
        changedAreas.Add(SKRectI.Intersect(area, frameArea));
    }

    private static int EstimateDrawingCost(SKRectI area) => FixedDrawingCostInTiles + area.Width * area.Height / (TileWidthPixels * TileWidthPixels);
}
