namespace Tarnvik.Mechanics;

/// <summary>The hit points of an object whose cells are hit one by one. One event takes at most one point from each cell.</summary>
public sealed class MechanicCellGrid
{
    public const int MaxCells = 81;
    public const int MaxHitsPerCell = 5;

    private readonly int[] health;

    /// <summary>The events that each cell took in the current move.</summary>
    private readonly HashSet<long>[] seen;

    private int move = int.MinValue;

    public MechanicCellGrid(int cellCount, int hits)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(cellCount, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cellCount, MaxCells);
        ArgumentOutOfRangeException.ThrowIfLessThan(hits, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(hits, MaxHitsPerCell);
        health = new int[cellCount];
        Array.Fill(health, hits);
        seen = [.. health.Select(static _ => new HashSet<long>())];
    }

    public int Remaining(int cell) => cell >= 0 && cell < health.Length ? health[cell] : 0;

    public bool HasProcessed(int cell, long eventId) => cell >= 0 && cell < seen.Length && seen[cell].Contains(eventId);

    public MechanicHitResult Hit(int cell, long eventId, int moveId)
    {
        if (Remaining(cell) == 0 || eventId < 1 || moveId < move) return MechanicHitResult.Rejected;
        if (moveId > move)
        {
            move = moveId;
            foreach (var events in seen) events.Clear();
        }
        if (!seen[cell].Add(eventId)) return MechanicHitResult.Duplicate;
        return --health[cell] == 0 ? MechanicHitResult.Completed : MechanicHitResult.Progressed;
    }

    /// <summary>Moves the contents on by one cell, the last one to the front.</summary>
    public void Rotate()
    {
        var last = health[^1];
        Array.Copy(health, 0, health, 1, health.Length - 1);
        health[0] = last;
    }
}
