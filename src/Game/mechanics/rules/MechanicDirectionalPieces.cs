namespace Tarnvik.Mechanics;

/// <summary>Pieces on the cells of an object, taken away one by one: always the nearest to the hit.</summary>
public sealed class MechanicDirectionalPieces
{
    private readonly int[] remaining;
    private readonly int columns;

    /// <summary>Pieces fill the slots from the last one backwards, and then once more.</summary>
    public MechanicDirectionalPieces(int slotCount, int pieceCount, int columns)
    {
        if (slotCount is < 1 or > MechanicCellGrid.MaxCells || pieceCount < 1 || columns < 1 || columns > slotCount)
            throw new ArgumentOutOfRangeException(null, "Invalid directional piece layout.");
        remaining = new int[slotCount];
        this.columns = columns;
        for (var i = 0; i < pieceCount; i++) remaining[slotCount - 1 - i % slotCount]++;
    }

    public int Count => remaining.Length;

    /// <summary>The slot that last lost a piece; -1 for none.</summary>
    public int LastPiece { get; private set; } = -1;

    /// <summary>That slot is empty now.</summary>
    public bool LastRemoved { get; private set; }

    public int RemainingAt(int slotIndex) => slotIndex >= 0 && slotIndex < remaining.Length ? remaining[slotIndex] : 0;
    public bool IsPresent(int slotIndex) => RemainingAt(slotIndex) > 0;

    /// <summary>The slot nearest to the cell that still has a piece; -1 for none.</summary>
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

    /// <summary>Takes the nearest piece away and answers with its slot; -1 for none.</summary>
    public int Consume(int hitCellIndex)
    {
        LastRemoved = false;
        LastPiece = Select(hitCellIndex);
        if (LastPiece >= 0) LastRemoved = --remaining[LastPiece] == 0;
        return LastPiece;
    }
}
