/*
 * Waits until the current board has been quiet long enough, then has remaining matches destroyed
 * or the level result checked. LevelManager.Update calls Update, which binds to the current board,
 * runs the empty-cell refiller and, when a check is due, compares the cells with the previous
 * snapshot. Cell changes, new moves and a return to play all end in ScheduleBoardCheck, which
 * starts the wait again. The cell array, snapshots and refiller belong to one board, so
 * StartWatchingBoard replaces them together.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Repairs a board that has come to rest: fills cells that were left empty by mistake, and destroys remaining matches.</summary>
internal sealed class SettledBoardRepairer(LevelManager manager)
{
    public const float SecondsBetweenChecks = 0.25f;

    /// <summary>How long a board must stay unchanged before it counts as settled.</summary>
    public const float SecondsUntilSettled = 0.5f;

    /// <summary>
    /// Limits the checks made while the manager is idle. The thirteenth gives up, and checking
    /// stays off until something schedules it again.
    /// </summary>
    private const int MaxBoardChecks = 12;

    private readonly record struct CellSnapshot(PieceHandle Piece, int Color, ItemsTypes Type, int X, int Y, SquareTypes Layer);

    private readonly EmptyCellRefiller emptyCellRefiller = new(manager);

    private BoardHandle watchedBoard;
    private Square[] cells = [];
    private int lastSeenMoveID;
    private bool wasPlayingAtLastUpdate;

    private CellSnapshot[] cellSnapshots = [];
    /// <summary>
    /// hasPreviousSnapshot is false whenever cellSnapshots may be stale or only partly overwritten.
    /// The next complete check then counts as a change.
    /// </summary>
    private bool isBoardCheckPending, hasPreviousSnapshot;
    private int boardCheckCount;
    private double nextBoardCheckTime, boardUnchangedSince;

    public int RefilledCellCount => emptyCellRefiller.RefilledCellCount;

    private static double Now => World.Current.Clock.GameTime;

    public void Update()
    {
        if (manager is not { GameStatus: GameState.Playing, levelData: not null }
            || manager.field is not { IsActive: true, squaresArray.Length: > 0 } currentBoard)
        {
            wasPlayingAtLastUpdate = false;
            return;
        }

        if (!IsWatchedBoard(currentBoard)) StartWatchingBoard(currentBoard);
        else if (!wasPlayingAtLastUpdate || lastSeenMoveID != manager.moveID) Restart();
        wasPlayingAtLastUpdate = true;
        if (World.Current.Clock.TimeScale <= 0) return;

        emptyCellRefiller.Update();
        if (isBoardCheckPending && Now >= nextBoardCheckTime) CheckWhetherBoardSettled();
    }

    public void OnCellChanged(Square cell)
    {
        if (manager.field is not { } currentBoard || cell.field != currentBoard || !IsWatchedBoard(currentBoard)) return;
        var index = cell.row * currentBoard.fieldData.maxCols + cell.col;
        // Ignores a cell whose row and column lead past the end or to another entry. With 9
        // columns, row 2 and column 3 give index 21.
        if (index >= cells.Length || cells[index] != cell) return;
        emptyCellRefiller.OnCellChanged(index);
        ScheduleBoardCheck();
    }

    public void ScheduleBoardCheck()
    {
        isBoardCheckPending = true;
        hasPreviousSnapshot = false;
        boardCheckCount = 0;
        nextBoardCheckTime = Now + SecondsUntilSettled;
    }

    /// <summary>
    /// Compares the arrays by reference, so a replaced cell array counts as a new board even under
    /// the same handle.
    /// </summary>
    private bool IsWatchedBoard(FieldBoard currentBoard) => watchedBoard == manager.BoardHandle && cells == currentBoard.squaresArray;

    private void StartWatchingBoard(FieldBoard currentBoard)
    {
        watchedBoard = manager.BoardHandle;
        cells = currentBoard.squaresArray;
        cellSnapshots = new CellSnapshot[cells.Length];
        emptyCellRefiller.SetBoard(currentBoard);
        Restart();
    }

    private void Restart()
    {
        emptyCellRefiller.ResetRefillAttempts();
        lastSeenMoveID = manager.moveID;
        ScheduleBoardCheck();
    }

    // ---- checking whether the board has changed

    private void CheckWhetherBoardSettled()
    {
        nextBoardCheckTime = Now + SecondsBetweenChecks;
        if (manager.IsResolvingMoves || manager.IsCollectingGoalPieces || manager.ActivatedBoost != null)
        {
            hasPreviousSnapshot = false;
            return;
        }
        if (++boardCheckCount > MaxBoardChecks)
        {
            isBoardCheckPending = false;
            return;
        }

        var changed = !hasPreviousSnapshot;
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = cells[i];
            if (cell.IsNone()) continue;
            if (cell.Item is { } piece && !piece.IsSettledIn(cell, watchedBoard.Board))
            {
                hasPreviousSnapshot = false;
                return;
            }
            var snapshot = CreateCellSnapshot(cell);
            changed |= cellSnapshots[i] != snapshot;
            cellSnapshots[i] = snapshot;
        }
        hasPreviousSnapshot = true;
        // Apart from frame delays, a change at 0 s leads to checks at 0.5, 0.75 and 1.0 s. The
        // first has nothing to compare with and counts as changed, so the quiet time runs from 0.5
        // s and is complete at 1.0 s.
        if (changed) boardUnchangedSince = Now;
        else if (Now - boardUnchangedSince >= SecondsUntilSettled) DestroyMatchesOrCheckLevelResult();
    }

    private static CellSnapshot CreateCellSnapshot(Square cell)
    {
        if (cell.Item is not { } piece) return new CellSnapshot(default, 0, ItemsTypes.NONE, 0, 0, cell.type);
        var positionInThousandths = piece.Object.WorldPosition * 1000;
        return new CellSnapshot(
            piece.CurrentHandle, piece.color, piece.currentType, (int)MathF.Round(positionInThousandths.X), (int)MathF.Round(positionInThousandths.Y),
            cell.type);
    }

    private void DestroyMatchesOrCheckLevelResult()
    {
        // Cleared before the calls below, so that a check they schedule stays pending. Clearing it
        // afterwards would drop that check.
        isBoardCheckPending = false;
        if (manager.CollectBottomTargets69()) return;
        if (manager.TryDestroySettledMatches()) manager.FindMatches();
        else manager.CheckWinLose();
    }
}
