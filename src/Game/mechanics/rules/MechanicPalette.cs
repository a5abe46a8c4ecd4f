namespace Tarnvik.Mechanics;

/// <summary>Fits colours into the palette of a level.</summary>
public static class MechanicPalette
{
    /// <summary>
    /// Colours outside the palette become unused ones inside it, each always the same one.
    /// Different colours stay different as long as the palette has room.
    /// </summary>
    public static int[] Adapt(int[]? sequence, int paletteSize)
    {
        int[] adapted = [.. sequence ?? []];
        if (paletteSize is < 1 or > MechanicDefinition.MaxColors) return adapted;

        Span<int> mapped = stackalloc int[MechanicDefinition.MaxColors];
        mapped.Fill(-1);
        Span<bool> used = stackalloc bool[paletteSize];
        foreach (var color in adapted)
        {
            if (color >= 0 && color < paletteSize)
            {
                used[color] = true;
                mapped[color] = color;
            }
        }
        foreach (ref var color in adapted.AsSpan())
        {
            if (color is < 0 or >= MechanicDefinition.MaxColors) continue;
            if (mapped[color] < 0)
            {
                var free = used.IndexOf(false);
                mapped[color] = free >= 0 ? free : color % paletteSize;
                if (free >= 0) used[free] = true;
            }
            color = mapped[color];
        }
        return adapted;
    }
}
