/*
 * Keeps a state for each cell of the board and, when an empty cell has waited long enough, looks
 * for a piece to send into it. SetBoard must come first, then ResetRefillAttempts, which begins
 * the tracking; OnCellChanged keeps it up to date. Update does nothing before nextScanTime, then
 * RefillEmptyCells hands due cells to RefillCell, which walks back along the way that pieces come
 * from until it meets a piece or an entrance. The arrays cells and cellStates share their indices.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds cells that were left empty by mistake, and makes pieces fall into them.</summary>
internal sealed class EmptyCellRefiller(LevelManager manager)
{
    /// <summary>The maximum number of attempts to fill an empty cell. The attempts take place after half a second, one second and two seconds.</summary>
    private const int MaxRefillAttempts = 3;
    /// <summary>
    /// Spreads the work over several calls of Update: ten cells that are due together are tried 4,
    /// 4 and 2 at a time.
    /// </summary>
    private const int MaxRefillAttemptsPerScan = 4;

    private struct EmptyCellState
    {
        public bool IsWaitingForPiece;
        public int RefillAttemptCount;
        public double EmptySince, NextRefillAttemptTime;
    }

    private FieldBoard? board;
    private Square[] cells = [];
    private EmptyCellState[] cellStates = [];
    private int nextCellIndexToScan;
    private double nextScanTime = double.PositiveInfinity;

    /// <summary>How often this class had to fill a cell that a bug had left empty.</summary>
    public int RefilledCellCount { get; private set; }

    private static double Now => World.Current.Clock.GameTime;

    public void SetBoard(FieldBoard board)
    {
        this.board = board;
        cells = board.squaresArray;
        cellStates = new EmptyCellState[cells.Length];
        nextCellIndexToScan = 0;
    }

    /// <summary>Allows new attempts to fill cells that have stayed empty. Called when play begins or resumes, and after each move.</summary>
    public void ResetRefillAttempts()
    {
        // No scan is due until a cell is tracked; each tracked cell then pulls this time forward.
        nextScanTime = double.PositiveInfinity;
        for (var i = 0; i < cells.Length; i++)
        {
            cellStates[i].IsWaitingForPiece = false;
            if (CanBeFilled(cells[i])) StartTrackingEmptyCell(i);
        }
    }

    public void OnCellChanged(int cellIndex)
    {
        ref var emptyCell = ref cellStates[cellIndex];
        // An empty cell that is still being tracked keeps its times and its count. One that has
        // used up its attempts starts afresh.
        if (cells[cellIndex].Item != null) emptyCell.IsWaitingForPiece = false;
        else if (!emptyCell.IsWaitingForPiece || emptyCell.RefillAttemptCount >= MaxRefillAttempts) StartTrackingEmptyCell(cellIndex);
    }

    public void Update()
    {
        if (Now < nextScanTime) return;
        // While falling is stopped, a swap runs or a booster is active, the scan is put off
        // without using up any attempts.
        if (manager.StopFall || manager.activeSwaps67 > 0 || manager.ActivatedBoost != null) nextScanTime = Now + SettledBoardRepairer.SecondsBetweenChecks;
        else RefillEmptyCells();
    }

    private void StartTrackingEmptyCell(int cellIndex)
    {
        cellStates[cellIndex] = new EmptyCellState
        {
            IsWaitingForPiece = true, EmptySince = Now, NextRefillAttemptTime = Now + SettledBoardRepairer.SecondsUntilSettled
        };
        nextScanTime = Math.Min(nextScanTime, Now + SettledBoardRepairer.SecondsUntilSettled);
    }

    private bool CanBeFilled(Square? cell) =>
        cell is { Item: null, Mechanic: null, IsActive: true } && cell.field == board && !cell.IsNone() && cell.CanGoInto();

    private void RefillEmptyCells()
    {
        nextScanTime = double.PositiveInfinity;
        var attempts = 0;
        for (var visited = 0; visited < cells.Length; visited++)
        {
            var cellIndex = nextCellIndexToScan;
            nextCellIndexToScan = (nextCellIndexToScan + 1) % cells.Length;
            if (!cellStates[cellIndex].IsWaitingForPiece || cellStates[cellIndex].RefillAttemptCount >= MaxRefillAttempts) continue;
            if (!CanBeFilled(cells[cellIndex]))
            {
                cellStates[cellIndex].IsWaitingForPiece = false;
                continue;
            }
            if (Now < cellStates[cellIndex].NextRefillAttemptTime || attempts == MaxRefillAttemptsPerScan) continue;
            attempts++;
            // Counted before the try, so an attempt that finds the way blocked is used up too.
            ScheduleNextRefillAttempt(ref cellStates[cellIndex]);
            RefillCell(cells[cellIndex]);
        }
        // A due cell that was passed over because of the limit keeps its past time, so the next
        // Update scans again.
        foreach (ref var emptyCell in cellStates.AsSpan())
        {
            if (emptyCell.IsWaitingForPiece && emptyCell.RefillAttemptCount < MaxRefillAttempts)
                nextScanTime = Math.Min(nextScanTime, emptyCell.NextRefillAttemptTime);
        }
    }

    private static void ScheduleNextRefillAttempt(ref EmptyCellState emptyCell)
    {
        emptyCell.RefillAttemptCount++;
        // The delay is measured from the moment the cell became empty, not from the last attempt.
        // For a cell empty since 10.0, the second attempt comes at 11.0 at the earliest and the
        // third at 12.0; after that there are no more.
        emptyCell.NextRefillAttemptTime = emptyCell.RefillAttemptCount == MaxRefillAttempts
            ? double.PositiveInfinity
            : Math.Max(Now + SettledBoardRepairer.SecondsBetweenChecks,
                emptyCell.EmptySince + Math.Max(SettledBoardRepairer.SecondsUntilSettled, emptyCell.RefillAttemptCount));
    }

    /// <summary>Makes the nearest piece fall towards an empty cell, or creates a new piece if there is none. Does nothing if the way is blocked.</summary>
    private void RefillCell(Square emptyCell)
    {
        var cell = emptyCell;
        // At most one step for each cell of the board, so that a way leading in a circle still
        // ends.
        for (var steps = cells.Length; steps > 0; steps--)
        {
            if (cell is not { IsActive: true, Mechanic: null } || cell.field != board || cell.IsNone() || !cell.CanGoInto()) return;
            if (cell.Item is { } piece)
            {
                RestartPieceFall(cell, piece);
                return;
            }
            if (cell.isEnterPoint)
            {
                // A refill counts as a repair only if no search for matches was running, since a
                // gap can be normal while the board is still changing.
                UpdateRefilledCellCount(cell.EnsureRefill68() && !manager.findMatchesStarted);
                return;
            }
            if (!cell.CanGoOut()) return;
            cell = cell.GetPreviousSquare();
        }
    }

    private void RestartPieceFall(Square cell, Item piece)
    {
        if (!cell.CanGoOut() || !piece.IsSettledIn(cell, board)) return;
        // Read before the fall is triggered, because the fall could change this state.
        var wasBoardAtRest = !manager.findMatchesStarted;
        piece.TriggerSquareBelowCheck();
        UpdateRefilledCellCount(wasBoardAtRest && (piece.falling || piece.needFall));
    }

    private void UpdateRefilledCellCount(bool wasRefilled)
    {
        if (wasRefilled) RefilledCellCount++;
    }
}
