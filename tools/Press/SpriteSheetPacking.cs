using SkiaSharp;

namespace Press;

/// <summary>Says where each drawing is placed on a sprite sheet, and how large the sheet is.</summary>
internal sealed record SpriteSheetPacking(SKSizeI Size, SKPointI[] Positions)
{
    private const int SheetWidthStep = 64;

    /// <summary>
    /// Arranges the drawings on sheets of different widths, and returns the smallest of these sheets. Null if the drawings don't fit on a sheet with sides of
    /// <paramref name="maxSide"/> pixels.
    /// </summary>
    public static SpriteSheetPacking? FindSmallestSheet(SKSizeI[] drawingSizes, int maxSide)
    {
        if (drawingSizes is [var singleSize]) return singleSize.Width > maxSide || singleSize.Height > maxSide ? null : new(singleSize, [default]);

        var minWidth = drawingSizes.Max(size => size.Width);
        return Enumerable.Range(1, maxSide / SheetWidthStep).Select(step => step * SheetWidthStep)
            .Where(width => width >= minWidth)
            .AsParallel().AsOrdered()
            .Select(width => PackIntoWidth(drawingSizes, width))
            .Where(packing => packing.Size.Height <= maxSide)
            .MinBy(packing => ((long)packing.Size.Width * packing.Size.Height, Math.Max(packing.Size.Width, packing.Size.Height)));
    }

    private static SpriteSheetPacking PackIntoWidth(SKSizeI[] sizes, int width)
    {
        var skyline = new int[width];
        var positions = new SKPointI[sizes.Length];
        foreach (var (i, size) in sizes.Index().OrderByDescending(size => size.Item.Height).ThenByDescending(size => size.Item.Width))
        {
            var position = FindLowestPosition(skyline, size.Width);
            positions[i] = position;
            skyline.AsSpan(position.X, size.Width).Fill(position.Y + size.Height);
        }

        return new(new(width, skyline.Max()), positions);
    }

    private static SKPointI FindLowestPosition(int[] skyline, int width)
    {
        var lowestPosition = new SKPointI(0, int.MaxValue);
        for (var x = 0; x + width <= skyline.Length; x++)
        {
            // The skyline contains the filled height of each column. If the column to the left is filled equally high, this position can't be better than the
            // previous one.
            if (x > 0 && skyline[x] == skyline[x - 1]) continue;

            var y = 0;
            foreach (var height in skyline.AsSpan(x, width)) y = Math.Max(y, height);

            if (y < lowestPosition.Y) lowestPosition = new(x, y);
        }

        return lowestPosition;
    }
}
