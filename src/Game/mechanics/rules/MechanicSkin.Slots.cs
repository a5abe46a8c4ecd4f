namespace Tarnvik.Mechanics;

/// <summary>Where lamps, bowls and contents sit on their object.</summary>
public sealed partial record MechanicSkin
{
    private const int WideRowLength = 3;

    /// <param name="slot">-1 when only the colour is known.</param>
    public Sprite? CollectionSprite(int slot, int color) =>
        collectionPaletteSprites.ElementAtOrDefault(color) ?? collectionSprites.ElementAtOrDefault(slot);

    /// <summary>From the middle of the body, as a share of its size.</summary>
    public Vector2 CollectionPosition(int index, int count, bool oneRow)
    {
        if (index >= 0 && index < collectionSlotPositions.Length) return collectionSlotPositions[index];
        var perRow = count >= 5 ? WideRowLength : oneRow ? count : 2;
        var row = index / perRow;
        var column = index % perRow;
        var inRow = Math.Min(perRow, count - perRow * row);
        var rows = (count + perRow - 1) / perRow;
        var across = slotSpacing.X > 0 ? slotSpacing.X : perRow == 2 ? 0.43f : 0.29f;
        var down = slotSpacing.Y > 0 ? slotSpacing.Y : 0.42f;
        return slotOffset + new Vector2(across * (column - (inRow - 1) / 2f), down * ((rows - 1) / 2f - row));
    }

    /// <summary>The size of a slot, small enough for none to overlap.</summary>
    public float CollectionExtent(float width, float height, int count, bool oneRow)
    {
        var extent = Math.Min(width, height) * (slotScale > 0 ? slotScale : count < 5 ? 0.39f : 0.32f);
        for (var i = 0; i < count; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var apart = Vector2.Abs(CollectionPosition(i, count, oneRow) - CollectionPosition(j, count, oneRow)) * new Vector2(width, height);
                extent = Math.Min(extent, 0.88f * Math.Max(apart.X, apart.Y));
            }
        }
        return Math.Max(extent, 0.001f);
    }

    public Vector2 GetContainerSlot(int index, int count)
    {
        if (count > 0 && containerSlotPositions.Length == count) return containerSlotPositions[index];
        if (count == 1) return containerContentOffset;
        var perRow = count > 4 ? WideRowLength : 2;
        var row = index / perRow;
        var column = index % perRow;
        var place = new Vector2(
            perRow == 2 ? 2 * column - 1 : column - 1,
            count >= 7 ? 1 - row : row == 0 ? 1 : -1);
        return containerContentOffset + place * Math.Clamp(containerSlotSpacing, 0.1f, 0.35f);
    }

    public float GetContentSize(int count) => Math.Clamp(containerContentSize, 0.15f, count == 1 ? 0.95f : 0.5f);
}
