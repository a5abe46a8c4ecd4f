namespace Tarnvik.Mechanics;

/// <summary>Changes the colours that must be matched to clear an object, so that all of them occur in the level.</summary>
public static class MechanicPalette
{
    /// <summary>Replaces colours that the level doesn't have. Different colours stay different if the level has enough colours.</summary>
    public static int[] Adapt(int[]? colors, int paletteSize)
    {
        int[] adaptedColors = [.. colors ?? []];
        if (paletteSize is < 1 or > MechanicDefinition.MaxColors) return adaptedColors;

        Span<int> newColors = stackalloc int[MechanicDefinition.MaxColors];
        newColors.Fill(-1);
        Span<bool> isColorUsed = stackalloc bool[paletteSize];
        foreach (var color in adaptedColors)
        {
            if (color >= 0 && color < paletteSize)
            {
                isColorUsed[color] = true;
                newColors[color] = color;
            }
        }
        foreach (ref var color in adaptedColors.AsSpan())
        {
            if (color is < 0 or >= MechanicDefinition.MaxColors) continue;
            if (newColors[color] < 0)
            {
                var unusedColor = isColorUsed.IndexOf(false);
                newColors[color] = unusedColor >= 0 ? unusedColor : color % paletteSize;
                if (unusedColor >= 0) isColorUsed[unusedColor] = true;
            }
            color = newColors[color];
        }
        return adaptedColors;
    }
}
