/*
 * Restarts falls and refills for cells that stay empty. SetBoard must come first, because it sizes
 * the state array that the other calls index. ResetAttempts and OnCellChanged put empty cells on a
 * timer; Update waits for the earliest timer, then scans unless a swap, a chosen booster or a
 * stopped fall is in the way. For a due cell the scan walks upstream to a piece or an enter point
 * and sets that going again.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Cells of the played board that stay empty: each gets its fall or its refill started again, a few times.</summary>
internal sealed class EmptyCellWatchdog(LevelManager manager)
{
    /// <summary>Three tries: soon, then about one and two seconds after the cell became empty.</summary>
    private const int MaxAttempts = 3;
    /// <summary>
    /// Limits the work of one scan. With six due cells, four are tried now; the other two keep
    /// their past due time, so the next Update scans again.
    /// </summary>
    private const int MaxAttemptsPerScan = 4;

    private struct EmptyCellState
    {
        public bool IsPending;
        public int Attempts;
        public double EmptySince, NextAttemptTime;
    }

    private FieldBoard? board;
    private Square[] cells = [];
    /// <summary>
    /// Parallel to cells: the same index means the same cell in both arrays.
    /// </summary>
    private EmptyCellState[] cellStates = [];
    private int nextCellIndex;
    /// <summary>
    /// The earliest time at which a scan is worthwhile. Infinity means that no cell is waiting, so
    /// Update ends after one comparison.
    /// </summary>
    private double nextScanTime = double.PositiveInfinity;

    /// <summary>How often a fall or a refill had really been lost: a sound board never comes to rest without it.</summary>
    public int RepairCount { get; private set; }

    private static double Now => World.Current.Clock.Time;

    public void SetBoard(FieldBoard board)
    {
        this.board = board;
        cells = board.squaresArray;
        cellStates = new EmptyCellState[cells.Length];
        nextCellIndex = 0;
    }

    /// <summary>A new move: all tries are open again.</summary>
    public void ResetAttempts()
    {
        nextScanTime = double.PositiveInfinity;
        for (var i = 0; i < cells.Length; i++)
        {
            cellStates[i].IsPending = false;
            if (CanBeFilled(cells[i])) StartTracking(i);
        }
    }

    /// <summary>
    /// The index is a position in the board's squaresArray. A cell that is already waiting keeps
    /// its timer and its count, so repeated reports don't delay its next try. A cell that has used
    /// up its tries starts afresh.
    /// </summary>
    public void OnCellChanged(int index)
    {
        ref var vacancy = ref cellStates[index];
        if (cells[index].Item != null) vacancy.IsPending = false;
        else if (!vacancy.IsPending || vacancy.Attempts >= MaxAttempts) StartTracking(index);
    }

    /// <summary>Once in every frame.</summary>
    public void Update()
    {
        if (Now < nextScanTime) return;
        // Postpones the whole scan without using up any cell's tries.
        if (manager.StopFall || manager.activeSwaps67 > 0 || manager.ActivatedBoost != null) nextScanTime = Now + BoardWatchdog.SampleIntervalSeconds;
        else RetryEmptyCells();
    }

    private void StartTracking(int index)
    {
        cellStates[index] = new EmptyCellState { IsPending = true, EmptySince = Now, NextAttemptTime = Now + BoardWatchdog.SettleSeconds };
        // Only ever moves the scan forward, so a newly empty cell can't delay one that is due
        // sooner.
        nextScanTime = Math.Min(nextScanTime, Now + BoardWatchdog.SettleSeconds);
    }

    private bool CanBeFilled(Square? cell) =>
        cell is { Item: null, Mechanic: null, IsActive: true } && cell.field == board && !cell.IsNone() && cell.CanGoInto();

    private void RetryEmptyCells()
    {
        nextScanTime = double.PositiveInfinity;
        var attempts = 0;
        for (var visited = 0; visited < cells.Length; visited++)
        {
            var index = nextCellIndex;
            nextCellIndex = (nextCellIndex + 1) % cells.Length;
            if (!cellStates[index].IsPending || cellStates[index].Attempts >= MaxAttempts) continue;
            if (!CanBeFilled(cells[index]))
            {
                cellStates[index].IsPending = false;
                continue;
            }
            if (Now < cellStates[index].NextAttemptTime || attempts == MaxAttemptsPerScan) continue;
            attempts++;
            // The try is counted before the walk, so it is used up even if the walk finds nothing
            // to restart.
            ScheduleNextAttempt(ref cellStates[index]);
            RestartRefill(cells[index]);
        }
        // Covers cells that were tried, skipped or not yet due, so the next scan comes at the
        // earliest time among them.
        foreach (ref var vacancy in cellStates.AsSpan())
        {
            if (vacancy.IsPending && vacancy.Attempts < MaxAttempts) nextScanTime = Math.Min(nextScanTime, vacancy.NextAttemptTime);
        }
    }

    private static void ScheduleNextAttempt(ref EmptyCellState vacancy)
    {
        vacancy.Attempts++;
        // Times count from when the cell became empty. If that was 10.0, and both the interval and
        // the settle time are well under a second, a punctual first try puts the second at 11.0
        // and the third at 12.0. A late try still leaves at least one interval before the next.
        vacancy.NextAttemptTime = vacancy.Attempts == MaxAttempts
            ? double.PositiveInfinity
            : Math.Max(Now + BoardWatchdog.SampleIntervalSeconds, vacancy.EmptySince + Math.Max(BoardWatchdog.SettleSeconds, vacancy.Attempts));
    }

    /// <summary>Upstream from the empty cell to the piece that should fall, or to the enter point that should bring one.</summary>
    private void RestartRefill(Square empty)
    {
        var cell = empty;
        // The number of cells bounds the walk, so it ends even if the previous squares form a
        // loop.
        for (var steps = cells.Length; steps > 0; steps--)
        {
            // A null cell fails this pattern too, so the walk also stops where there is no
            // previous square.
            if (cell is not { IsActive: true, Mechanic: null } || cell.field != board || cell.IsNone() || !cell.CanGoInto()) return;
            if (cell.Item is { } piece)
            {
                RestartFall(cell, piece);
                return;
            }
            if (cell.isEnterPoint)
            {
                CountRepair(cell.EnsureRefill68() && !manager.findMatchesStarted);
                return;
            }
            if (!cell.CanGoOut()) return;
            cell = cell.GetPreviousSquare();
        }
    }

    private void RestartFall(Square cell, Item piece)
    {
        if (!cell.CanGoOut() || !piece.IsSettledIn(cell, board)) return;
        // Read before the call below, so that processing started by that call doesn't hide a
        // repair.
        var resting = !manager.findMatchesStarted;
        piece.TriggerSquareBelowCheck();
        CountRepair(resting && (piece.falling || piece.needFall));
    }

    private void CountRepair(bool repaired)
    {
        if (repaired) RepairCount++;
    }
}
