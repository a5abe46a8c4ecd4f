using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Hits and what follows from them.</summary>
public sealed partial class MechanicInstance
{
    private int lastHitPiece = -1;

    /// <summary>Under the finger, though nothing can be moved here.</summary>
    public void StartHitPulseAnimation() => view.StartHitPulseAnimation(Now);

    /// <summary>A booster can do nothing here.</summary>
    public void StartRejectedHitShake() => view.StartRejectedHitShake(Now);

    /// <summary>Takes a hit on one of its cells.</summary>
    public void ReceiveAt(Square cell, MechanicHit hit)
    {
        var index = Array.IndexOf(cells, cell);
        if (index >= 0 && !MechanicBoard.SuppressRevealHit(cell, hit)) Receive(hit.AtCell(index));
    }

    private void Receive(MechanicHit hit)
    {
        if (ProtectedByCover && hit.EventId > 0) view.StartRejectedHitShake(Now);
        if (IsUnreachableForHits || (hit.EventId > 0 && hit.EventId == exposedByEvent)) return;
        if (Definition.mode == MechanicMode.Segmented && !RemovablePieces!.IsPresent(hit.CellIndex)) return;

        var contentsBefore = State.CollectedContents;
        var progressBefore = State.Progress;
        var hadCover = State.HasCover;
        var result = State.Apply(hit);
        if (result == MechanicHitResult.Rejected && !IsComplete && hit.EventId > 0) view.StartRejectedHitShake(Now);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return;

        lastHitPiece = RemovablePieces?.Consume(hit.CellIndex) ?? -1;
        if (result == MechanicHitResult.Completed && Definition.mode == MechanicMode.FocusCluster)
        {
            BoardMechanics.CompleteFocusCluster(this, hit, progressBefore);
            return;
        }
        if (result == MechanicHitResult.Completed && Definition.mode == MechanicMode.RelayLantern) BoardMechanics.AdvanceRelay(this, hit);
        PresentHit(hit, result, contentsBefore, progressBefore, hadCover);
    }

    /// <summary>Shows what a hit has done, and does what follows from it: goals, flights, cells given back.</summary>
    public void PresentHit(MechanicHit hit, MechanicHitResult result, int contentsBefore, int progressBefore, bool hadCover)
    {
        var completed = result == MechanicHitResult.Completed;
        var outcome = new MechanicHitOutcome(hit, completed, progressBefore, contentsBefore, hadCover && !State.HasCover, lastHitPiece);
        BoardMechanics.Burst(view.CreateBreakEffectInfo(outcome));
        MechanicCollectSound.Break(Skin?.breakMaterial ?? default);
        view.OnHitAccepted(outcome, Now);

        var countForGoal = CreateGoalCountAction(outcome);
        if (completed && Definition.fallsAfterRelease)
        {
            BeginReleasedFall(countForGoal);
            return;
        }

        // What flies to a goal counts there when it lands; all else counts now.
        if (CreateGoalFlight(outcome) is not { } flight) countForGoal();
        else BoardMechanics.FlySprite(flight.Sprite, flight.Position, flight.Scale, GoalIfCounted, GoalFlightColumn, countForGoal);

        var hasFreedCells = ReleaseFreedCells(outcome);
        if (completed && !ShouldStayWhenEmpty) RemoveFromBoard(fliesToGoal: ShouldFlyToGoal(outcome));
        else view.Refresh();
        if (completed || hasFreedCells) BoardMechanics.RequestMatches();
    }

    /// <summary>
    /// Flights from neighbouring columns bend to different sides, but all that one object holds takes one way.
    /// The cells of a shelf stand alone.
    /// </summary>
    private int GoalFlightColumn =>
        Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } ? cells[State.LastCell].col : Placement.column;

    // ---- goals

    /// <summary>Null when the level doesn't count this one.</summary>
    private TargetCounter? GoalIfCounted => Placement.countsAsTarget ? goal : null;

    private int GetGoalAmount(in MechanicHitOutcome outcome)
    {
        if (IsCover) return State.Progress - outcome.ProgressBefore;
        // The animal counts when it leaves the board.
        if (Definition.mode == MechanicMode.CagedFalling) return 0;
        return Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - outcome.CollectedContentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => outcome.IsCompleted ? 1 : 0,
        };
    }

    /// <summary>What the hit adds to its goal and to the big challenge, once somebody says that it counts.</summary>
    private Action CreateGoalCountAction(in MechanicHitOutcome outcome)
    {
        var amount = GetGoalAmount(outcome);
        var progress = new MechanicProgress(
            MechanicGoals.IdFor(Placement), fieldIndex, Placement.column, Placement.row, State.Progress,
            State.TotalSteps, outcome.IsCompleted, outcome.Hit,
            State.CollectedContents, Placement.countsAsTarget ? amount : 0, outcome.IsCoverRemoved);

        var manager = LevelManager.THIS;
        var generation = manager.CashChallengeGeneration;
        var step = CashChallengeRules.StepFor(Definition.targetId);
        var units = CashChallengeRules.Units(
            Definition.targetId, outcome.IsCompleted, State.CollectedContents - outcome.CollectedContentsBefore,
            State.LastClearedCells, State.Progress - outcome.ProgressBefore);
        return () =>
        {
            if (manager.Exists() && LevelManager.THIS == manager && manager.field == Board) manager.AddCashChallengeUnits(step, units, generation);
            if (amount > 0) GoalIfCounted?.AdvanceMechanic(fieldIndex, amount);
            BoardMechanics.Publish(progress);
        };
    }

    // ---- flights

    /// <summary>The object itself leaves for its goal when it is complete.</summary>
    private bool ShouldFlyToGoal(in MechanicHitOutcome outcome) => outcome.IsCompleted
        && (Definition.mode is MechanicMode.SquirrelNest or MechanicMode.ColorRescue
            || (Skin is { flyToTargetOnComplete: true } && GoalIfCounted != null));

    /// <summary>At most one picture leaves for the goal at each hit.</summary>
    private GoalFlightStart? CreateGoalFlight(in MechanicHitOutcome outcome)
    {
        if (State.CollectedContents > outcome.CollectedContentsBefore && view.DetachContentForFlight(outcome.CollectedContentsBefore) is { } content) return content;
        if (Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } && State.LastClearedCells > 0)
            return view.CreateGoalIconFlight(cells[State.LastCell].Object.WorldPosition, 0.86f);
        if (ShouldFlyToGoal(outcome)) return view.CreateWholeObjectFlight();
        return Definition.mode == MechanicMode.Mailbox ? view.CreateGoalIconFlight(view.ViewObject.WorldPosition, 0.76f) : null;
    }

    // ---- cells

    private bool ShouldStayWhenEmpty =>
        Definition.mode == MechanicMode.Mailbox && !Placement.removeWhenEmpty && !Definition.leavesWhenEmpty;

    /// <summary>Gives back the cells that this hit has freed, while the object itself may go on; true when there were any.</summary>
    private bool ReleaseFreedCells(in MechanicHitOutcome outcome)
    {
        var removedPieceCell = outcome.RemovedPieceCellIndex;
        switch (Definition.mode)
        {
            case MechanicMode.CoverGrid when State.LastClearedCells > 0:
                RevealCell(cells[State.LastCell], outcome.Hit);
                return true;
            case MechanicMode.JarShelf when Definition.releaseClearedCells && State.LastClearedCells > 0:
                RevealAndReleaseCells([cells[State.LastCell]], outcome.Hit);
                return true;
            case MechanicMode.Blinds:
                var blindLayout = Definition.GetBlindLayout(Placement);
                RevealAndReleaseCells(cells.Where((cell, index) =>
                    cell.Mechanic == this && blindLayout.IsReleased(index % Size.X, index / Size.X, State.Progress)), outcome.Hit);
                return true;
            case MechanicMode.Segmented when removedPieceCell >= 0:
                ReleaseCells([cells[removedPieceCell]]);
                return true;
            default:
                return false;
        }
    }

    /// <summary>The event that frees cells must not hit what comes to light there.</summary>
    private void RevealAndReleaseCells(IEnumerable<Square> freedCells, MechanicHit hit)
    {
        Square[] revealedCells = [.. freedCells];
        foreach (var cell in revealedCells) BoardMechanics.MarkRevealed(cell, hit.EventId);
        ReleaseCells(revealedCells);
    }

    private void RemoveFromBoard(bool fliesToGoal)
    {
        // The animal of a cage takes its cell before anything can fall there.
        Action? spawnReleasedAnimal = Definition.mode == MechanicMode.CagedFalling ? () => BoardMechanics.SpawnReleased(fieldIndex, Placement) : null;
        ReleaseCells(cells.Where(cell => cell.Mechanic == this), spawnReleasedAnimal);
        view.OnLeftBoard(Now, fliesToGoal);
        Object.Destroy();
    }
}
