/*
 * Update binds the watch to the current board, runs EmptyCellWatchdog and, while an audit is
 * pending, takes timed samples of the cells. A new board, a new move, a resumed level or a changed
 * cell leads to RequestAudit, which starts the wait. Once the samples have stayed equal for
 * SettleSeconds, FinishAudit collects, destroys matches or checks for a win or loss. The arrays
 * cells and samples share their indices, so WatchBoard replaces both together.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks after a board at rest. It has <see cref="EmptyCellWatchdog"/> filled; and when the board has been still for a while, its last matches
/// are burnt, or else it is asked whether it is won or lost.
/// </summary>
internal sealed class BoardWatchdog(LevelManager manager)
{
    public const float SampleIntervalSeconds = 0.25f;

    /// <summary>So long must a board lie still.</summary>
    public const float SettleSeconds = 0.5f;

    /// <summary>
    /// Visits while the manager is busy don't count. If twelve samples bring no result, the audit
    /// is dropped until RequestAudit is called again.
    /// </summary>
    private const int MaxSamples = 12;

    private readonly record struct Sample(PieceHandle Piece, int Color, ItemsTypes Type, int X, int Y, SquareTypes Layer);

    private readonly EmptyCellWatchdog emptyCellWatchdog = new(manager);

    // What the watch is bound to.
    private BoardHandle watchedBoard;
    private Square[] cells = [];
    private int watchedMoveID;
    private bool wasPlaying;

    private Sample[] samples = [];
    private bool isAuditPending, hasSample;
    private int sampleCount;
    private double nextSampleTime, unchangedSince;

    /// <inheritdoc cref="EmptyCellWatchdog.RepairCount"/>
    public int RepairCount => emptyCellWatchdog.RepairCount;

    private static double Now => World.Current.Clock.Time;

    /// <summary>Once in every frame.</summary>
    public void Update()
    {
        if (manager is not { GameStatus: GameState.Playing, levelData: not null }
            || manager.field is not { IsActive: true, squaresArray.Length: > 0 } current)
        {
            wasPlaying = false;
            return;
        }

        if (!IsWatching(current)) WatchBoard(current);
        else if (!wasPlaying || watchedMoveID != manager.moveID) Restart();
        wasPlaying = true;
        if (World.Current.Clock.TimeScale <= 0) return;

        emptyCellWatchdog.Update();
        if (isAuditPending && Now >= nextSampleTime) TakeSample();
    }

    public void OnCellChanged(Square cell)
    {
        if (manager.field is not { } current || cell.field != current || !IsWatching(current)) return;
        // Cells lie row by row: with 9 columns, row 2 and column 3 give index 21.
        var index = cell.row * current.fieldData.maxCols + cell.col;
        if (index >= cells.Length || cells[index] != cell) return;
        emptyCellWatchdog.OnCellChanged(index);
        RequestAudit();
    }

    /// <summary>
    /// Each call starts the wait over, so a board whose cells keep changing isn't sampled until the
    /// changes pause for SettleSeconds.
    /// </summary>
    public void RequestAudit()
    {
        isAuditPending = true;
        hasSample = false;
        sampleCount = 0;
        nextSampleTime = Now + SettleSeconds;
    }

    /// <summary>
    /// The arrays are compared by reference, so a board that gets a new squaresArray is bound again
    /// even under an equal handle.
    /// </summary>
    private bool IsWatching(FieldBoard current) => watchedBoard == manager.BoardHandle && cells == current.squaresArray;

    private void WatchBoard(FieldBoard current)
    {
        watchedBoard = manager.BoardHandle;
        cells = current.squaresArray;
        samples = new Sample[cells.Length];
        emptyCellWatchdog.SetBoard(current);
        Restart();
    }

    private void Restart()
    {
        emptyCellWatchdog.ResetAttempts();
        watchedMoveID = manager.moveID;
        RequestAudit();
    }

    // ---- a board that lies still

    private void TakeSample()
    {
        nextSampleTime = Now + SampleIntervalSeconds;
        if (manager.IsResolving || manager.IsCollecting || manager.ActivatedBoost != null)
        {
            hasSample = false;
            return;
        }
        if (++sampleCount > MaxSamples)
        {
            isAuditPending = false;
            return;
        }

        var changed = !hasSample;
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = cells[i];
            if (cell.IsNone()) continue;
            if (cell.Item is { } piece && !piece.IsSettledIn(cell, watchedBoard.Board))
            {
                // Some entries of samples may already be overwritten, so the next full pass must
                // count as changed.
                hasSample = false;
                return;
            }
            var sample = CreateSample(cell);
            changed |= samples[i] != sample;
            samples[i] = sample;
        }
        hasSample = true;
        // The first full sample just sets the start. If it is taken 0.5 seconds after the request
        // and those at 0.75 and 1.0 are equal, the audit finishes at 1.0.
        if (changed) unchangedSince = Now;
        else if (Now - unchangedSince >= SettleSeconds) FinishAudit();
    }

    private static Sample CreateSample(Square cell)
    {
        if (cell.Item is not { } piece) return new Sample(default, 0, ItemsTypes.NONE, 0, 0, cell.type);
        // Rounded to thousandths of a unit, so that tiny shifts don't count as movement: 1.2341
        // and 1.2344 both give 1234.
        var place = piece.Object.WorldPosition * 1000;
        return new Sample(
            piece.Handle, piece.color, piece.currentType, (int)MathF.Round(place.X), (int)MathF.Round(place.Y), cell.type);
    }

    private void FinishAudit()
    {
        // Cleared first, so that an audit requested during the calls below stays pending.
        isAuditPending = false;
        if (manager.CollectBottomTargets69()) return;
        if (manager.TryDestroySettledMatches()) manager.FindMatches();
        else manager.CheckWinLose();
    }
}
