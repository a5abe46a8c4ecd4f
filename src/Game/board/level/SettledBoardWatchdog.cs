/*
 * Waits until the board has stopped changing, then has the level manager collect bottom targets,
 * destroy leftover matches or check for a win or loss. Update drives this: it adopts a new board,
 * restarts after a new move, and takes a sample when one is due. OnCellChanged and
 * ScheduleBoardCheck start the wait over, while CheckForChanges compares the cells with their
 * previous samples. Empty cells are left to the EmptyCellWatchdog, which gets the same board,
 * restarts and cell changes.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Repairs a board that has come to rest: fills cells that were left empty by mistake, and destroys remaining matches.</summary>
internal sealed class SettledBoardWatchdog(LevelManager manager)
{
    public const float SecondsBetweenSamples = 0.25f;

    /// <summary>A board counts as settled if it hasn't changed for this long.</summary>
    public const float SecondsUntilSettled = 0.5f;

    /// <summary>
    /// Ends a check that never finds the board at rest: the thirteenth counted sample stops it
    /// until a new check is scheduled. Samples skipped because the manager is busy don't count.
    /// </summary>
    private const int MaxSamplesPerCheck = 12;

    private readonly record struct CellSample(PieceHandle Piece, int Color, ItemsTypes Type, int X, int Y, SquareTypes Layer);

    private readonly EmptyCellWatchdog emptyCellWatchdog = new(manager);

    private BoardHandle watchedBoard;
    private Square[] cells = [];
    private int lastSeenMoveID;
    private bool wasLevelBeingPlayed;

    private CellSample[] cellSamples = [];
    private bool isBoardCheckPending, hasPreviousSample;
    private int sampleCount;
    private double nextSampleTime, boardUnchangedSince;

    public int StuckCellCount => emptyCellWatchdog.StuckCellCount;

    private static double Now => World.Current.Clock.GameTime;

    public void Update()
    {
        if (manager is not { GameStatus: GameState.Playing, levelData: not null }
            || manager.field is not { IsActive: true, squaresArray.Length: > 0 } currentBoard)
        {
            wasLevelBeingPlayed = false;
            return;
        }

        if (!IsWatchingBoard(currentBoard)) WatchBoard(currentBoard);
        else if (!wasLevelBeingPlayed || lastSeenMoveID != manager.moveID) Restart();
        wasLevelBeingPlayed = true;
        // Comes after the checks above, so a new board or move is noticed even while time is
        // stopped.
        if (World.Current.Clock.TimeScale <= 0) return;

        emptyCellWatchdog.Update();
        if (isBoardCheckPending && Now >= nextSampleTime) CheckForChanges();
    }

    public void OnCellChanged(Square cell)
    {
        if (manager.field is not { } currentBoard || cell.field != currentBoard || !IsWatchingBoard(currentBoard)) return;
        // Cells are stored row by row: with nine columns, row 2 and column 3 give index 21.
        var index = cell.row * currentBoard.fieldData.maxCols + cell.col;
        if (index >= cells.Length || cells[index] != cell) return;
        emptyCellWatchdog.OnCellChanged(index);
        ScheduleBoardCheck();
    }

    public void ScheduleBoardCheck()
    {
        isBoardCheckPending = true;
        hasPreviousSample = false;
        sampleCount = 0;
        nextSampleTime = Now + SecondsUntilSettled;
    }

    /// <summary>
    /// The array is compared by reference, so replacing it or the board handle makes Update start
    /// over with fresh samples.
    /// </summary>
    private bool IsWatchingBoard(FieldBoard currentBoard) => watchedBoard == manager.BoardHandle && cells == currentBoard.squaresArray;

    private void WatchBoard(FieldBoard currentBoard)
    {
        watchedBoard = manager.BoardHandle;
        cells = currentBoard.squaresArray;
        cellSamples = new CellSample[cells.Length];
        emptyCellWatchdog.SetBoard(currentBoard);
        Restart();
    }

    private void Restart()
    {
        emptyCellWatchdog.ResetRefillAttempts();
        lastSeenMoveID = manager.moveID;
        ScheduleBoardCheck();
    }

    // ---- checking whether the board has changed

    private void CheckForChanges()
    {
        nextSampleTime = Now + SecondsBetweenSamples;
        if (manager.IsResolvingMoves || manager.IsCollectingGoalPieces || manager.ActivatedBoost != null)
        {
            hasPreviousSample = false;
            return;
        }
        if (++sampleCount > MaxSamplesPerCheck)
        {
            isBoardCheckPending = false;
            return;
        }

        var changed = !hasPreviousSample;
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = cells[i];
            if (cell.IsNone()) continue;
            if (cell.Item is { } piece && !piece.IsSettledIn(cell, watchedBoard.Board))
            {
                // The loop may have overwritten only some samples, so the next full pass must not
                // be compared with them.
                hasPreviousSample = false;
                return;
            }
            var sample = CreateCellSample(cell);
            changed |= cellSamples[i] != sample;
            cellSamples[i] = sample;
        }
        hasPreviousSample = true;
        // With samples exactly on time, the one at 0.5 s counts as a change, 0.75 s is too early,
        // and 1.0 s acts.
        if (changed) boardUnchangedSince = Now;
        else if (Now - boardUnchangedSince >= SecondsUntilSettled) DestroyMatchesOrCheckResult();
    }

    private static CellSample CreateCellSample(Square cell)
    {
        if (cell.Item is not { } piece) return new CellSample(default, 0, ItemsTypes.NONE, 0, 0, cell.type);
        // Rounding hides tiny movements: 1.2341 and 1.2344 both become 1234.
        var positionInThousandths = piece.Object.WorldPosition * 1000;
        return new CellSample(
            piece.CurrentHandle, piece.color, piece.currentType, (int)MathF.Round(positionInThousandths.X), (int)MathF.Round(positionInThousandths.Y),
            cell.type);
    }

    private void DestroyMatchesOrCheckResult()
    {
        // Cleared first, so that a cell change reported during the calls below can schedule
        // another check.
        isBoardCheckPending = false;
        if (manager.CollectBottomTargets69()) return;
        if (manager.TryDestroySettledMatches()) manager.FindMatches();
        else manager.CheckWinLose();
    }
}
