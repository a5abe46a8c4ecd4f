namespace Tarnvik.Mechanics;

/// <summary>This part of the skin determines the sprites, positions and sizes of small items on an object, such as the glasses on a tea tray.</summary>
public sealed partial record MechanicSkin
{
    private const int SlotsPerWideRow = 3;

    /// <summary>Returns the sprite for an item's colour or, if the skin has none, for the item's slot.</summary>
    public Sprite? CollectionSprite(int slot, int color) =>
        collectionPaletteSprites.ElementAtOrDefault(color) ?? collectionSprites.ElementAtOrDefault(slot);

    /// <summary>
    /// Returns the position of a slot for a small item, such as a lamp, on an object. (0, 0) is the object's middle, (0.5, 0.5) its upper right corner.
    /// </summary>
    public Vector2 CollectionPosition(int slotIndex, int slotCount, bool isOneRow)
    {
        if (slotIndex >= 0 && slotIndex < collectionSlotPositions.Length) return collectionSlotPositions[slotIndex];
        var slotsPerRow = slotCount >= 5 ? SlotsPerWideRow : isOneRow ? slotCount : 2;
        var row = slotIndex / slotsPerRow;
        var column = slotIndex % slotsPerRow;
        var slotsInThisRow = Math.Min(slotsPerRow, slotCount - slotsPerRow * row);
        var rows = (slotCount + slotsPerRow - 1) / slotsPerRow;
        var columnSpacing = slotSpacing.X > 0 ? slotSpacing.X : slotsPerRow == 2 ? 0.43f : 0.29f;
        var rowSpacing = slotSpacing.Y > 0 ? slotSpacing.Y : 0.42f;
        return slotOffset + new Vector2(columnSpacing * (column - (slotsInThisRow - 1) / 2f), rowSpacing * ((rows - 1) / 2f - row));
    }

    /// <summary>Returns the size at which an object's items are drawn, small enough that they don't overlap.</summary>
    public float CollectionExtent(float width, float height, int slotCount, bool isOneRow)
    {
        var slotSize = Math.Min(width, height) * (slotScale > 0 ? slotScale : slotCount < 5 ? 0.39f : 0.32f);
        for (var i = 0; i < slotCount; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var slotDistance = Vector2.Abs(CollectionPosition(i, slotCount, isOneRow) - CollectionPosition(j, slotCount, isOneRow))
                    * new Vector2(width, height);
                slotSize = Math.Min(slotSize, 0.88f * Math.Max(slotDistance.X, slotDistance.Y));
            }
        }
        return Math.Max(slotSize, 0.001f);
    }

    public Vector2 GetContainerSlot(int slotIndex, int slotCount)
    {
        if (slotCount > 0 && containerSlotPositions.Length == slotCount) return containerSlotPositions[slotIndex];
        if (slotCount == 1) return containerContentOffset;
        var slotsPerRow = slotCount > 4 ? SlotsPerWideRow : 2;
        var row = slotIndex / slotsPerRow;
        var column = slotIndex % slotsPerRow;
        var gridPosition = new Vector2(
            slotsPerRow == 2 ? 2 * column - 1 : column - 1,
            slotCount >= 7 ? 1 - row : row == 0 ? 1 : -1);
        return containerContentOffset + gridPosition * Math.Clamp(containerSlotSpacing, 0.1f, 0.35f);
    }

    public float GetContentSize(int contentCount) => Math.Clamp(containerContentSize, 0.15f, contentCount == 1 ? 0.95f : 0.5f);
}
