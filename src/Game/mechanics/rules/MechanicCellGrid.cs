namespace Tarnvik.Mechanics;

/// <summary>
/// Stores how many more hits each cell of an object needs until it is cleared. A single event, such as an explosion, can hit a cell only once.
/// </summary>
public sealed class MechanicCellGrid
{
    public const int MaxCells = 81;
    public const int MaxHitsPerCell = 5;

    private readonly int[] remainingHitsByCell;

    /// <summary>For each cell, the IDs of the events that have hit it in the current move.</summary>
    private readonly HashSet<long>[] processedEventsByCell;

    private int currentMoveId = int.MinValue;

    public MechanicCellGrid(int cellCount, int hitsPerCell)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(cellCount, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cellCount, MaxCells);
        ArgumentOutOfRangeException.ThrowIfLessThan(hitsPerCell, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(hitsPerCell, MaxHitsPerCell);
        remainingHitsByCell = new int[cellCount];
        Array.Fill(remainingHitsByCell, hitsPerCell);
        processedEventsByCell = [.. remainingHitsByCell.Select(static _ => new HashSet<long>())];
    }

    public int Remaining(int cellIndex) => cellIndex >= 0 && cellIndex < remainingHitsByCell.Length ? remainingHitsByCell[cellIndex] : 0;

    public bool HasProcessedEvent(int cellIndex, long eventId) =>
        cellIndex >= 0 && cellIndex < processedEventsByCell.Length && processedEventsByCell[cellIndex].Contains(eventId);

    public MechanicHitResult Hit(int cellIndex, long eventId, int moveId)
    {
        if (Remaining(cellIndex) == 0 || eventId < 1 || moveId < currentMoveId) return MechanicHitResult.Rejected;
        if (moveId > currentMoveId)
        {
            currentMoveId = moveId;
            foreach (var events in processedEventsByCell) events.Clear();
        }
        if (!processedEventsByCell[cellIndex].Add(eventId)) return MechanicHitResult.Duplicate;
        return --remainingHitsByCell[cellIndex] == 0 ? MechanicHitResult.Completed : MechanicHitResult.Progressed;
    }

    /// <summary>Moves the remaining hits of each cell to the next cell. Called when the items on a conveyor move on by one cell.</summary>
    public void Rotate()
    {
        var lastCellHits = remainingHitsByCell[^1];
        Array.Copy(remainingHitsByCell, 0, remainingHitsByCell, 1, remainingHitsByCell.Length - 1);
        remainingHitsByCell[0] = lastCellHits;
    }
}
