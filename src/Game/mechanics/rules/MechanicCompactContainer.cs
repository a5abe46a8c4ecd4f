namespace Tarnvik.Mechanics;

/// <summary>A container of two by two cells for up to nine contents: every four lie on the places of the four before, a little higher.</summary>
public static class MechanicCompactContainer
{
    public const float ContentSize = 0.37f;
    public const float Column = 0.205f;
    public const float TopRow = 0.18f;
    public const float BottomRow = -0.26f;
    public const float LayerOffset = 0.04f;

    public static bool Uses(MechanicDefinition? definition) => definition is { mode: MechanicMode.Container, compactContainerLayout: true };

    public static Vector2 Position(int index, int count)
    {
        if (count == 1) return Vector2.Zero;
        var layer = index / 4;
        var place = index % 4;
        return new Vector2(place % 2 == 0 ? -Column : Column, (place < 2 ? TopRow : BottomRow) + LayerOffset * layer);
    }

    public static Vector2 Position(int index, int count, MechanicSkin? skin) =>
        skin != null && count > 0 && skin.containerSlotPositions.Length == count ? skin.GetContainerSlot(index, count) : Position(index, count);

    public static float Extent(MechanicSkin? skin) =>
        skin is { containerSlotPositions.Length: > 0 } ? skin.GetContentSize(skin.containerSlotPositions.Length) : ContentSize;

    /// <summary>Earlier contents are drawn above later ones.</summary>
    public static int SortingOffset(int index, int count) => count - index;

    public static string? Validate(MechanicDefinition definition, GridPos size, int count)
    {
        var sound = !definition.compactContainerLayout
            || (size == (2, 2) && definition is { mode: MechanicMode.Container, fallsAfterRelease: false } && count is >= 1 and <= 9);
        return sound ? null : "Compact container requires stationary Container mode, a 2x2 footprint and 1..9 contents.";
    }
}
