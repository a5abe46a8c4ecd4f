namespace Tarnvik.Mechanics;

/// <summary>
/// Calculates the positions of up to nine items in a container. Each layer of four items is drawn behind the previous layer, slightly higher.
/// </summary>
public static class MechanicCompactContainer
{
    public const float ContentSize = 0.37f;
    public const float Column = 0.205f;
    public const float TopRow = 0.18f;
    public const float BottomRow = -0.26f;
    public const float LayerOffset = 0.04f;

    public static bool Uses(MechanicDefinition? definition) => definition is { mode: MechanicMode.Container, compactContainerLayout: true };

    public static Vector2 Position(int contentIndex, int contentCount)
    {
        if (contentCount == 1) return Vector2.Zero;
        var layer = contentIndex / 4;
        var slotInLayer = contentIndex % 4;
        return new Vector2(slotInLayer % 2 == 0 ? -Column : Column, (slotInLayer < 2 ? TopRow : BottomRow) + LayerOffset * layer);
    }

    public static Vector2 Position(int contentIndex, int contentCount, MechanicSkin? skin) =>
        skin != null && contentCount > 0 && skin.containerSlotPositions.Length == contentCount
            ? skin.GetContainerSlot(contentIndex, contentCount)
            : Position(contentIndex, contentCount);

    public static float Extent(MechanicSkin? skin) =>
        skin is { containerSlotPositions.Length: > 0 } ? skin.GetContentSize(skin.containerSlotPositions.Length) : ContentSize;

    /// <summary>Returns the drawing order of an item. Earlier items are drawn in front of later ones.</summary>
    public static int SortingOffset(int contentIndex, int contentCount) => contentCount - contentIndex;

    public static string? Validate(MechanicDefinition definition, GridPos size, int contentCount)
    {
        var isValid = !definition.compactContainerLayout
            || (size == (2, 2) && definition is { mode: MechanicMode.Container, fallsAfterRelease: false } && contentCount is >= 1 and <= 9);
        return isValid ? null : "Compact container requires stationary Container mode, a 2x2 footprint and 1..9 contents.";
    }
}
