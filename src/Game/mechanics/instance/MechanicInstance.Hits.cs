using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Hits and what follows from them.</summary>
public sealed partial class MechanicInstance
{
    private int lastHitPiece = -1;

    /// <summary>Under the finger, though nothing can be moved here.</summary>
    public void StartHitPulse() => view.StartHitPulse(Now);

    /// <summary>A booster can do nothing here.</summary>
    public void StartRefusalShake() => view.StartRefusalShake(Now);

    /// <summary>Takes a hit on one of its cells.</summary>
    public void ReceiveAt(Square cell, MechanicHit hit)
    {
        var index = Array.IndexOf(cells, cell);
        if (index >= 0 && !MechanicBoard.SuppressRevealHit(cell, hit)) Receive(hit.AtCell(index));
    }

    private void Receive(MechanicHit hit)
    {
        if (ProtectedByCover && hit.EventId > 0) view.StartRefusalShake(Now);
        if (IsOutOfReach || (hit.EventId > 0 && hit.EventId == exposedByEvent)) return;
        if (Definition.mode == MechanicMode.Segmented && !Pieces!.IsPresent(hit.CellIndex)) return;

        var contents = State.CollectedContents;
        var progress = State.Progress;
        var hadCover = State.HasCover;
        var result = State.Apply(hit);
        if (result == MechanicHitResult.Rejected && !IsComplete && hit.EventId > 0) view.StartRefusalShake(Now);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return;

        lastHitPiece = Pieces?.Consume(hit.CellIndex) ?? -1;
        if (result == MechanicHitResult.Completed && Definition.mode == MechanicMode.FocusCluster)
        {
            Driver.CompleteFocusCluster(this, hit, progress);
            return;
        }
        if (result == MechanicHitResult.Completed && Definition.mode == MechanicMode.RelayLantern) Driver.AdvanceRelay(this, hit);
        PresentHit(hit, result, contents, progress, hadCover);
    }

    /// <summary>Shows what a hit has done, and does what follows from it: goals, flights, cells given back.</summary>
    public void PresentHit(MechanicHit hit, MechanicHitResult result, int contentsBefore, int progressBefore, bool hadCover)
    {
        var completed = result == MechanicHitResult.Completed;
        var change = new HitOutcome(hit, completed, progressBefore, contentsBefore, hadCover && !State.HasCover, lastHitPiece);
        Driver.Burst(view.DescribeBreak(change));
        MechanicCollectSound.Break(Skin?.breakMaterial ?? default);
        view.OnHit(change, Now);

        var commit = CreateGoalCommit(change);
        if (completed && Definition.fallsAfterRelease)
        {
            BeginReleasedFall(commit);
            return;
        }

        // What flies to a goal counts there when it lands; all else counts now.
        if (CreateGoalFlight(change) is not { } flight) commit();
        else Driver.FlySprite(flight.Sprite, flight.Position, flight.Scale, CountedGoal, FlightColumn, commit);

        var freed = ReleaseFreedCells(change);
        if (completed && !StaysWhenEmpty) LeaveBoard(takenAway: FliesToGoal(change));
        else view.Refresh();
        if (completed || freed) Driver.RequestMatches();
    }

    /// <summary>
    /// Flights from neighbouring columns bend to different sides, but all that one object holds takes one way.
    /// The cells of a shelf stand alone.
    /// </summary>
    private int FlightColumn =>
        Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } ? cells[State.LastCell].col : Placement.column;

    // ---- goals

    /// <summary>Null when the level doesn't count this one.</summary>
    private TargetCounter? CountedGoal => Placement.countsAsTarget ? goal : null;

    private int GoalAmountOf(in HitOutcome change)
    {
        if (IsCover) return State.Progress - change.ProgressBefore;
        // The animal counts when it leaves the board.
        if (Definition.mode == MechanicMode.CagedFalling) return 0;
        return Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - change.ContentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => change.IsCompleted ? 1 : 0,
        };
    }

    /// <summary>What the hit adds to its goal and to the big challenge, once somebody says that it counts.</summary>
    private Action CreateGoalCommit(in HitOutcome change)
    {
        var amount = GoalAmountOf(change);
        var progress = new MechanicProgress(
            MechanicGoals.IdFor(Placement), fieldIndex, Placement.column, Placement.row, State.Progress,
            State.TotalSteps, change.IsCompleted, change.Hit,
            State.CollectedContents, Placement.countsAsTarget ? amount : 0, change.IsCoverRemoved);

        var manager = LevelManager.THIS;
        var generation = manager.CashChallengeGeneration;
        var step = CashChallengeRules.StepFor(Definition.targetId);
        var units = CashChallengeRules.Units(
            Definition.targetId, change.IsCompleted, State.CollectedContents - change.ContentsBefore,
            State.LastClearedCells, State.Progress - change.ProgressBefore);
        return () =>
        {
            if (manager.Exists() && LevelManager.THIS == manager && manager.field == Board) manager.AddCashChallengeUnits(step, units, generation);
            if (amount > 0) CountedGoal?.AdvanceMechanic(fieldIndex, amount);
            Driver.Publish(progress);
        };
    }

    // ---- flights

    /// <summary>The object itself leaves for its goal when it is complete.</summary>
    private bool FliesToGoal(in HitOutcome change) => change.IsCompleted
        && (Definition.mode is MechanicMode.SquirrelNest or MechanicMode.ColorRescue
            || (Skin is { flyToTargetOnComplete: true } && CountedGoal != null));

    /// <summary>At most one picture leaves for the goal at each hit.</summary>
    private GoalFlight? CreateGoalFlight(in HitOutcome change)
    {
        if (State.CollectedContents > change.ContentsBefore && view.DetachContent(change.ContentsBefore) is { } content) return content;
        if (Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } && State.LastClearedCells > 0)
            return view.CreateIconFlight(cells[State.LastCell].Object.WorldPosition, 0.86f);
        if (FliesToGoal(change)) return view.CreateObjectFlight();
        return Definition.mode == MechanicMode.Mailbox ? view.CreateIconFlight(view.Object.WorldPosition, 0.76f) : null;
    }

    // ---- cells

    private bool StaysWhenEmpty =>
        Definition.mode == MechanicMode.Mailbox && !Placement.removeWhenEmpty && !Definition.leavesWhenEmpty;

    /// <summary>Gives back the cells that this hit has freed, while the object itself may go on; true when there were any.</summary>
    private bool ReleaseFreedCells(in HitOutcome change)
    {
        var piece = change.RemovedPieceCell;
        switch (Definition.mode)
        {
            case MechanicMode.CoverGrid when State.LastClearedCells > 0:
                RevealCell(cells[State.LastCell], change.Hit);
                return true;
            case MechanicMode.JarShelf when Definition.releaseClearedCells && State.LastClearedCells > 0:
                RevealAndReleaseCells([cells[State.LastCell]], change.Hit);
                return true;
            case MechanicMode.Blinds:
                var blind = Definition.GetBlindLayout(Placement);
                RevealAndReleaseCells(cells.Where((cell, index) =>
                    cell.Mechanic == this && blind.IsReleased(index % Size.X, index / Size.X, State.Progress)), change.Hit);
                return true;
            case MechanicMode.Segmented when piece >= 0:
                ReleaseCells([cells[piece]]);
                return true;
            default:
                return false;
        }
    }

    /// <summary>The event that frees cells must not hit what comes to light there.</summary>
    private void RevealAndReleaseCells(IEnumerable<Square> freed, MechanicHit hit)
    {
        Square[] open = [.. freed];
        foreach (var cell in open) Driver.MarkRevealed(cell, hit.EventId);
        ReleaseCells(open);
    }

    private void LeaveBoard(bool takenAway)
    {
        // The animal of a cage takes its cell before anything can fall there.
        Action? free = Definition.mode == MechanicMode.CagedFalling ? () => Driver.SpawnReleased(fieldIndex, Placement) : null;
        ReleaseCells(cells.Where(cell => cell.Mechanic == this), free);
        view.OnLeftBoard(Now, takenAway);
        Object.Destroy();
    }
}
