namespace Tarnvik.Mechanics;

/// <summary>The removable pieces of an object, such as the cream puffs in a box. Each hit removes the piece that is nearest to the hit cell.</summary>
public sealed class MechanicDirectionalPieces
{
    private readonly int[] remaining;
    private readonly int columns;

    /// <summary>Distributes an object's pieces, such as the cream puffs in a box, evenly among the object's cells. Each cell is one slot.</summary>
    public MechanicDirectionalPieces(int slotCount, int pieceCount, int columns)
    {
        if (slotCount is < 1 or > MechanicCellGrid.MaxCells || pieceCount < 1 || columns < 1 || columns > slotCount)
            throw new ArgumentOutOfRangeException(null, "Invalid directional piece layout.");
        remaining = new int[slotCount];
        this.columns = columns;
        for (var i = 0; i < pieceCount; i++) remaining[slotCount - 1 - i % slotCount]++;
    }

    public int Count => remaining.Length;

    /// <summary>The slot from which the last hit removed a piece. -1 if no piece was removed.</summary>
    public int LastPiece { get; private set; } = -1;

    /// <summary>True if the last hit emptied a slot.</summary>
    public bool LastRemoved { get; private set; }

    public int RemainingAt(int slotIndex) => slotIndex >= 0 && slotIndex < remaining.Length ? remaining[slotIndex] : 0;
    public bool IsPresent(int slotIndex) => RemainingAt(slotIndex) > 0;

    /// <summary>Finds the slot nearest to the hit cell, ignoring empty slots. Returns -1 if all slots are empty.</summary>
    public int Select(int hitCellIndex)
    {
        if (hitCellIndex < 0 || hitCellIndex >= remaining.Length) return -1;
        var nearest = -1;
        var shortest = int.MaxValue;
        for (var slot = 0; slot < remaining.Length; slot++)
        {
            var distance = Math.Abs(slot % columns - hitCellIndex % columns) + Math.Abs(slot / columns - hitCellIndex / columns);
            if (remaining[slot] > 0 && distance < shortest)
            {
                nearest = slot;
                shortest = distance;
            }
        }
        return nearest;
    }

    /// <summary>
    /// Removes one piece from the slot nearest to the hit cell, ignoring empty slots. Returns the slot's index, or -1 if all slots are empty.
    /// </summary>
    public int Consume(int hitCellIndex)
    {
        LastRemoved = false;
        LastPiece = Select(hitCellIndex);
        if (LastPiece >= 0) LastRemoved = --remaining[LastPiece] == 0;
        return LastPiece;
    }
}
