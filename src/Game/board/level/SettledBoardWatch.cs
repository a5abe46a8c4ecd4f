/*
 * Samples the cells of the current board at intervals and acts once consecutive samples have
 * stayed equal for long enough. Observe drives this: it binds to the board, rearms after a move or
 * a return to play, lets the empty cells be handled and takes a sample when one is due.
 * CellChanged and RequestAudit only reset the shared audit state, and a later Observe does the
 * work. Settle ends the audit, so another one needs a new request.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks after a board at rest. It has <see cref="EmptyCells"/> filled; and when the board has been still for a while, its last matches
/// are burnt, or else it is asked whether it is won or lost.
/// </summary>
internal sealed class SettledBoardWatch(LevelManager manager)
{
    public const float Interval = 0.25f;

    /// <summary>So long must a board lie still.</summary>
    public const float Delay = 0.5f;

    private const int MostSamples = 12;

    /// <summary>
    /// Compared by value. Positions are whole thousandths of a world unit, so a drift from 1.2341
    /// to 1.2344 still counts as lying still.
    /// </summary>
    private readonly record struct Sample(PieceStamp Piece, int Color, ItemsTypes Type, int X, int Y, SquareTypes Layer);

    private readonly EmptyCells emptyCells = new(manager);

    // What the watch is bound to.
    private BoardStamp bound;
    private Square[] cells = [];
    private int move;
    private bool wasPlaying;

    private Sample[] samples = [];
    private bool auditPending, hasSample;
    private int samplesTaken;
    private double nextSample, stableSince;

    /// <inheritdoc cref="EmptyCells.Repairs"/>
    public int Repairs => emptyCells.Repairs;

    private static double Now => World.Current.Clock.Time;

    /// <summary>Once in every frame.</summary>
    public void Observe()
    {
        if (manager is not { GameStatus: GameState.Playing, levelData: not null }
            || manager.field is not { IsActive: true, squaresArray.Length: > 0 } current)
        {
            // Makes the first frame back in play rearm, even if no move was made meanwhile.
            wasPlaying = false;
            return;
        }

        if (!IsBound(current)) Bind(current);
        else if (!wasPlaying || move != manager.moveID) Rearm();
        wasPlaying = true;
        if (World.Current.Clock.TimeScale <= 0) return;

        emptyCells.Observe();
        if (auditPending && Now >= nextSample) TakeSample();
    }

    public void CellChanged(Square cell)
    {
        if (manager.field is not { } current || cell.field != current || !IsBound(current)) return;
        var index = cell.row * current.fieldData.maxCols + cell.col;
        if (index >= cells.Length || cells[index] != cell) return;
        emptyCells.CellChanged(index);
        RequestAudit();
    }

    public void RequestAudit()
    {
        auditPending = true;
        hasSample = false;
        samplesTaken = 0;
        // Each request pushes the next sample back, so changes less than half a second apart keep
        // postponing it.
        nextSample = Now + Delay;
    }

    private bool IsBound(FieldBoard current) => bound == manager.Stamp && cells == current.squaresArray;

    private void Bind(FieldBoard current)
    {
        bound = manager.Stamp;
        cells = current.squaresArray;
        samples = new Sample[cells.Length];
        emptyCells.Bind(current);
        Rearm();
    }

    private void Rearm()
    {
        emptyCells.Rearm();
        move = manager.moveID;
        RequestAudit();
    }

    // ---- a board that lies still

    private void TakeSample()
    {
        nextSample = Now + Interval;
        if (manager.IsResolving || manager.IsCollecting || manager.ActivatedBoost != null)
        {
            hasSample = false;
            return;
        }
        // Samples skipped above aren't counted, but those that meet an unsettled piece are. The
        // thirteenth ends the audit without settling.
        if (++samplesTaken > MostSamples)
        {
            auditPending = false;
            return;
        }

        var changed = !hasSample;
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = cells[i];
            if (cell.IsNone()) continue;
            if (cell.Item is { } piece && !piece.IsSettledIn(cell, bound.Board))
            {
                // Earlier cells are already overwritten here, so the array mixes two samples and
                // must not serve as a comparison.
                hasSample = false;
                return;
            }
            var sample = Look(cell);
            changed |= samples[i] != sample;
            samples[i] = sample;
        }
        hasSample = true;
        if (changed) stableSince = Now;
        else if (Now - stableSince >= Delay) Settle();
    }

    private static Sample Look(Square cell)
    {
        // An empty cell still records its layer, so a change of the cell's type restarts the quiet
        // time.
        if (cell.Item is not { } piece) return new Sample(default, 0, ItemsTypes.NONE, 0, 0, cell.type);
        var place = piece.Object.WorldPosition * 1000;
        return new Sample(
            piece.Stamp, piece.color, piece.currentType, (int)MathF.Round(place.X), (int)MathF.Round(place.Y), cell.type);
    }

    private void Settle()
    {
        // Cleared first, so that an audit requested during the calls below survives. The win or
        // loss is checked only if both calls return false.
        auditPending = false;
        if (manager.CollectBottomTargets69()) return;
        if (manager.TryDestroySettledMatches()) manager.FindMatches();
        else manager.CheckWinLose();
    }
}
