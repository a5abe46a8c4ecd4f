/*
 * Gives cells that stay empty a few timed tries to get a piece. Bind supplies the board and fresh
 * state, and has to precede CellChanged, which indexes that state. Rearm starts timers for all
 * fillable empty cells, CellChanged for a single one. Observe compares the clock with the earliest
 * due time and, when the board isn't held up, lets RecoverVacancies trace each due cell back to
 * the piece or enter point that should feed it.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Cells of the played board that stay empty: each gets its fall or its refill started again, a few times.</summary>
internal sealed class EmptyCells(LevelManager manager)
{
    /// <summary>Three tries: soon, then about one and two seconds after the cell became empty.</summary>
    private const int MostAttempts = 3;
    /// <summary>
    /// Cells beyond this number stay due and are handled by the following calls of Observe, since
    /// their due time has already passed.
    /// </summary>
    private const int MostAttemptsAtOnce = 4;

    private struct Vacancy
    {
        public bool Pending;
        public int Attempts;
        public double Started, Due;
    }

    private FieldBoard? board;
    private Square[] cells = [];
    /// <summary>
    /// Holds one entry per cell, at the cell's index in cells.
    /// </summary>
    private Vacancy[] vacancies = [];
    private int cursor;
    /// <summary>
    /// Never later than the due time of a cell that was just armed. Infinity switches scanning off
    /// until Arm sets a time.
    /// </summary>
    private double nextScan = double.PositiveInfinity;

    /// <summary>How often a fall or a refill had really been lost: a sound board never comes to rest without it.</summary>
    public int Repairs { get; private set; }

    private static double Now => World.Current.Clock.Time;

    public void Bind(FieldBoard board)
    {
        this.board = board;
        cells = board.squaresArray;
        vacancies = new Vacancy[cells.Length];
        cursor = 0;
    }

    /// <summary>A new move: all tries are open again.</summary>
    public void Rearm()
    {
        // Drops the old schedule first; each Arm below then lowers the value again. If no cell is
        // vacant, it stays at infinity.
        nextScan = double.PositiveInfinity;
        for (var i = 0; i < cells.Length; i++)
        {
            vacancies[i].Pending = false;
            if (IsVacant(cells[i])) Arm(i);
        }
    }

    public void CellChanged(int index)
    {
        // A ref is needed here: Vacancy is a struct, so a plain local would change only a copy.
        ref var vacancy = ref vacancies[index];
        // A filled cell leaves the schedule. An empty one is armed only if it isn't waiting
        // already or has no tries left; otherwise each report would push its due time back.
        if (cells[index].Item != null) vacancy.Pending = false;
        else if (!vacancy.Pending || vacancy.Attempts >= MostAttempts) Arm(index);
    }

    /// <summary>Once in every frame.</summary>
    public void Observe()
    {
        if (Now < nextScan) return;
        // While the board is held up, looks again one interval later; no try is spent.
        if (manager.StopFall || manager.activeSwaps67 > 0 || manager.ActivatedBoost != null) nextScan = Now + SettledBoardWatch.Interval;
        else RecoverVacancies();
    }

    private void Arm(int index)
    {
        vacancies[index] = new Vacancy { Pending = true, Started = Now, Due = Now + SettledBoardWatch.Delay };
        nextScan = Math.Min(nextScan, Now + SettledBoardWatch.Delay);
    }

    /// <summary>
    /// Also false for null and for a cell of another board. Both the scan and Rearm use this test,
    /// so a cell that can't take a piece doesn't use up tries.
    /// </summary>
    private bool IsVacant(Square? cell) =>
        cell is { Item: null, Mechanic: null, IsActive: true } && cell.field == board && !cell.IsNone() && cell.CanGoInto();

    private void RecoverVacancies()
    {
        nextScan = double.PositiveInfinity;
        var attempts = 0;
        for (var visited = 0; visited < cells.Length; visited++)
        {
            var index = cursor;
            cursor = (cursor + 1) % cells.Length;
            if (!vacancies[index].Pending || vacancies[index].Attempts >= MostAttempts) continue;
            if (!IsVacant(cells[index]))
            {
                // Ends the tracking for good; only Rearm or CellChanged can start it again.
                vacancies[index].Pending = false;
                continue;
            }
            if (Now < vacancies[index].Due || attempts == MostAttemptsAtOnce) continue;
            attempts++;
            Postpone(ref vacancies[index]);
            ResumeFall(cells[index]);
        }
        foreach (ref var vacancy in vacancies.AsSpan())
        {
            if (vacancy.Pending && vacancy.Attempts < MostAttempts) nextScan = Math.Min(nextScan, vacancy.Due);
        }
    }

    private static void Postpone(ref Vacancy vacancy)
    {
        vacancy.Attempts++;
        // After the last try the time is infinite. Before that, the number of tries made gives the
        // seconds since the cell became empty, unless the delay is longer: after one try, Started
        // + 1; after two, Started + 2. If that moment is less than one interval away or already
        // past, the interval applies instead.
        vacancy.Due = vacancy.Attempts == MostAttempts
            ? double.PositiveInfinity
            : Math.Max(Now + SettledBoardWatch.Interval, vacancy.Started + Math.Max(SettledBoardWatch.Delay, vacancy.Attempts));
    }

    /// <summary>Upstream from the empty cell to the piece that should fall, or to the enter point that should bring one.</summary>
    private void ResumeFall(Square empty)
    {
        var cell = empty;
        // Each step moves one cell upstream, and more steps than there are cells would mean going
        // round in a circle.
        for (var steps = cells.Length; steps > 0; steps--)
        {
            if (cell is not { IsActive: true, Mechanic: null } || cell.field != board || cell.IsNone() || !cell.CanGoInto()) return;
            if (cell.Item is { } piece)
            {
                Nudge(cell, piece);
                return;
            }
            if (cell.isEnterPoint)
            {
                // EnsureRefill68 stands first so that it runs in every case; the flag only decides
                // whether its success counts as a repair.
                Count(cell.EnsureRefill68() && !manager.findMatchesStarted);
                return;
            }
            if (!cell.CanGoOut()) return;
            cell = cell.GetPreviousSquare();
        }
    }

    private void Nudge(Square cell, Item piece)
    {
        // A piece that isn't settled in this cell is left alone.
        if (!cell.CanGoOut() || !piece.IsSettledIn(cell, board)) return;
        var resting = !manager.findMatchesStarted;
        piece.TriggerSquareBelowCheck();
        // Counts only if the board was at rest before the call and the piece is now falling or
        // marked to fall.
        Count(resting && (piece.falling || piece.needFall));
    }

    private void Count(bool repaired)
    {
        if (repaired) Repairs++;
    }
}
