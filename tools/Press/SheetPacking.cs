using SkiaSharp;

namespace Press;

/// <summary>Finds room for many rectangles on one sheet: each goes where the skyline of those before it is lowest.</summary>
internal sealed record SheetPacking(SKSizeI Size, SKPointI[] Positions)
{
    private const int WidthStep = 64;

    /// <summary>The smallest sheet for these sizes, or null when the largest side doesn't suffice.</summary>
    public static SheetPacking? FindSmallest(SKSizeI[] sizes, int largestSide)
    {
        if (sizes is [var only]) return only.Width > largestSide || only.Height > largestSide ? null : new(only, [default]);

        var narrowest = sizes.Max(size => size.Width);
        return Enumerable.Range(1, largestSide / WidthStep).Select(step => step * WidthStep)
            .Where(width => width >= narrowest)
            .AsParallel().AsOrdered()
            .Select(width => PackIntoWidth(sizes, width))
            .Where(packing => packing.Size.Height <= largestSide)
            .MinBy(packing => ((long)packing.Size.Width * packing.Size.Height, Math.Max(packing.Size.Width, packing.Size.Height)));
    }

    private static SheetPacking PackIntoWidth(SKSizeI[] sizes, int width)
    {
        var skyline = new int[width];
        var places = new SKPointI[sizes.Length];
        foreach (var (i, size) in sizes.Index().OrderByDescending(size => size.Item.Height).ThenByDescending(size => size.Item.Width))
        {
            var place = FindLowestPosition(skyline, size.Width);
            places[i] = place;
            skyline.AsSpan(place.X, size.Width).Fill(place.Y + size.Height);
        }

        return new(new(width, skyline.Max()), places);
    }

    private static SKPointI FindLowestPosition(int[] skyline, int width)
    {
        var best = new SKPointI(0, int.MaxValue);
        for (var x = 0; x + width <= skyline.Length; x++)
        {
            // Only where a step begins can a place be lower than the one before it.
            if (x > 0 && skyline[x] == skyline[x - 1]) continue;

            var y = 0;
            foreach (var height in skyline.AsSpan(x, width)) y = Math.Max(y, height);

            if (y < best.Y) best = new(x, y);
        }

        return best;
    }
}
