using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks after a board at rest. A cell that stays empty gets its fall or its refill started again, a few times;
/// a board that has been still for a while has its last matches burnt, or else is asked whether it is won or lost.
/// </summary>
internal sealed class SettledBoardWatch(LevelManager manager)
{
    /// <summary>Three tries: soon, then about one and two seconds after the cell became empty.</summary>
    private const int MostAttempts = 3;
    private const int MostAttemptsAtOnce = 4;
    private const int MostSamples = 12;
    private const float Interval = 0.25f;

    /// <summary>So long must a board lie still.</summary>
    private const float Delay = 0.5f;

    private struct Vacancy
    {
        public bool Pending;
        public int Attempts;
        public double Started, Due;
    }

    private readonly record struct Sample(PieceStamp Piece, int Color, ItemsTypes Type, int X, int Y, SquareTypes Layer);

    // What the watch is bound to.
    private BoardStamp bound;
    private Square[] cells = [];
    private int move;
    private bool wasPlaying;

    private Vacancy[] vacancies = [];
    private int cursor;
    private double nextScan = double.PositiveInfinity;

    private Sample[] samples = [];
    private bool auditPending, hasSample;
    private int samplesTaken;
    private double nextSample, stableSince;

    /// <summary>How often a fall or a refill had really been lost: a sound board never comes to rest without it.</summary>
    public int Repairs { get; private set; }

    private static double Now => World.Current.Clock.Time;

    /// <summary>Once in every frame.</summary>
    public void Observe()
    {
        if (manager is not { GameStatus: GameState.Playing, levelData: not null }
            || manager.field is not { IsActive: true, squaresArray.Length: > 0 } current)
        {
            wasPlaying = false;
            return;
        }

        if (!IsBound(current)) Bind(current);
        else if (!wasPlaying || move != manager.moveID) Rearm();
        wasPlaying = true;
        if (World.Current.Clock.TimeScale <= 0) return;

        if (Now >= nextScan)
        {
            if (manager.StopFall || manager.activeSwaps67 > 0 || IsBoosterArmed) nextScan = Now + Interval;
            else RecoverVacancies();
        }
        if (auditPending && Now >= nextSample) TakeSample();
    }

    public void CellChanged(Square cell)
    {
        if (manager.field is not { } current || cell.field != current || !IsBound(current)) return;
        var index = cell.row * current.fieldData.maxCols + cell.col;
        if (index >= cells.Length || cells[index] != cell) return;
        ref var vacancy = ref vacancies[index];
        if (cell.Item != null) vacancy.Pending = false;
        else if (!vacancy.Pending || vacancy.Attempts >= MostAttempts) Arm(index);
        RequestAudit();
    }

    public void RequestAudit()
    {
        auditPending = true;
        hasSample = false;
        samplesTaken = 0;
        nextSample = Now + Delay;
    }

    private bool IsBound(FieldBoard current) => bound == manager.Stamp && cells == current.squaresArray;

    private void Bind(FieldBoard current)
    {
        bound = manager.Stamp;
        cells = current.squaresArray;
        vacancies = new Vacancy[cells.Length];
        samples = new Sample[cells.Length];
        cursor = 0;
        Rearm();
    }

    private void Rearm()
    {
        nextScan = double.PositiveInfinity;
        for (var i = 0; i < cells.Length; i++)
        {
            vacancies[i].Pending = false;
            if (IsVacant(cells[i])) Arm(i);
        }
        move = manager.moveID;
        RequestAudit();
    }

    private bool IsBoosterArmed => manager.ActivatedBoost != null;

    // ---- cells that stay empty

    private void Arm(int index)
    {
        vacancies[index] = new Vacancy { Pending = true, Started = Now, Due = Now + Delay };
        nextScan = Math.Min(nextScan, Now + Delay);
    }

    private bool IsVacant(Square? cell) =>
        cell is { Item: null, Mechanic: null, IsActive: true } && cell.field == bound.Board && !cell.IsNone() && cell.CanGoInto();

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

    private void Postpone(ref Vacancy vacancy)
    {
        vacancy.Attempts++;
        vacancy.Due = vacancy.Attempts == MostAttempts
            ? double.PositiveInfinity
            : Math.Max(Now + Interval, vacancy.Started + Math.Max(Delay, vacancy.Attempts));
    }

    /// <summary>Upstream from the empty cell to the piece that should fall, or to the enter point that should bring one.</summary>
    private void ResumeFall(Square empty)
    {
        var cell = empty;
        for (var steps = cells.Length; steps > 0; steps--)
        {
            if (cell is not { IsActive: true, Mechanic: null } || cell.field != bound.Board || cell.IsNone() || !cell.CanGoInto()) return;
            if (cell.Item is { } piece)
            {
                Nudge(cell, piece);
                return;
            }
            if (cell.isEnterPoint)
            {
                Count(cell.EnsureRefill68() && !manager.findMatchesStarted);
                return;
            }
            if (!cell.CanGoOut()) return;
            cell = cell.GetPreviousSquare();
        }
    }

    private void Nudge(Square cell, Item piece)
    {
        if (!cell.CanGoOut() || !IsSettled(cell, piece) || piece.dragThis) return;
        var resting = !manager.findMatchesStarted;
        piece.TriggerSquareBelowCheck();
        Count(resting && (piece.falling || piece.needFall));
    }

    private void Count(bool repaired)
    {
        if (repaired) Repairs++;
    }

    private bool IsSettled(Square cell, Item piece) =>
        piece is { IsActive: true, IsBusy: false } && piece.square == cell && piece.field == bound.Board;

    // ---- a board that lies still

    private void TakeSample()
    {
        nextSample = Now + Interval;
        if (manager.IsResolving || manager.IsCollecting || IsBoosterArmed)
        {
            hasSample = false;
            return;
        }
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
            if (cell.Item is { } piece && (!IsSettled(cell, piece) || piece.dragThis))
            {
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
        if (cell.Item is not { } piece) return new Sample(default, 0, ItemsTypes.NONE, 0, 0, cell.type);
        var place = piece.Object.WorldPosition * 1000;
        return new Sample(
            piece.Stamp, piece.color, piece.currentType, (int)MathF.Round(place.X), (int)MathF.Round(place.Y), cell.type);
    }

    private void Settle()
    {
        auditPending = false;
        if (manager.CollectBottomTargets69()) return;
        if (manager.TryDestroySettledMatches()) manager.FindMatches();
        else manager.CheckWinLose();
    }
}
