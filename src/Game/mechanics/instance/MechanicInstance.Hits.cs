using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Handles hits on an object on the board, such as a vase. A hit can add progress to the level's goal and free the object's cells.</summary>
public sealed partial class MechanicInstance
{
    private int lastHitPiece = -1;

    /// <summary>Plays a short animation when the player touches the object, to show that the game has noticed the touch.</summary>
    public void StartHitPulseAnimation() => view.StartHitPulseAnimation(Now);

    /// <summary>Shakes the object to show that the player's booster can't hit it.</summary>
    public void StartRejectedHitShake() => view.StartRejectedHitShake(Now);

    /// <summary>Handles a hit on one of the object's cells. Ignores the hit if the same event, such as an explosion, has just uncovered the object.</summary>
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

    /// <summary>Shows the effects of a successful hit, counts it towards the goal, and frees the cells that it has cleared.</summary>
    public void PresentHit(MechanicHit hit, MechanicHitResult result, int contentsBefore, int progressBefore, bool hadCover)
    {
        var completed = result == MechanicHitResult.Completed;
        var outcome = new BoardObjectHitOutcome(hit, completed, progressBefore, contentsBefore, hadCover && !State.HasCover, lastHitPiece);
        BoardMechanics.Burst(view.CreateBreakEffectInfo(outcome));
        MechanicCollectSound.Break(Skin?.breakMaterial ?? default);
        view.OnHitAccepted(outcome, Now);

        var countForGoal = CreateGoalCountAction(outcome);
        if (completed && Definition.fallsAfterRelease)
        {
            BeginReleasedFall(countForGoal);
            return;
        }

        // An item that flies to its goal is counted when it arrives. Everything else is counted immediately.
        if (CreateGoalFlight(outcome) is not { } flight) countForGoal();
        else BoardMechanics.FlySprite(flight.Sprite, flight.Position, flight.Scale, GoalIfCounted, GoalFlightColumn, countForGoal);

        var hasFreedCells = ReleaseFreedCells(outcome);
        if (completed && !ShouldStayWhenEmpty) RemoveFromBoard(fliesToGoal: ShouldFlyToGoal(outcome));
        else view.Refresh();
        if (completed || hasFreedCells) BoardMechanics.RequestMatches();
    }

    /// <summary>The column of a collected item, which decides whether the item's flight curves to the left or to the right.</summary>
    private int GoalFlightColumn =>
        Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } ? cells[State.LastCell].col : Placement.column;

    // ---- goals

    /// <summary>The level's goal that this object counts towards. Null if the object doesn't count towards any goal.</summary>
    private TargetCounter? GoalIfCounted => Placement.countsAsTarget ? goal : null;

    private int GetGoalAmount(in BoardObjectHitOutcome outcome)
    {
        if (IsCover) return State.Progress - outcome.ProgressBefore;
        // A caged bird counts towards the goal only when it has flown to the goal's icon, so hits on its cage add nothing.
        if (Definition.mode == MechanicMode.CagedFalling) return 0;
        return Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - outcome.CollectedContentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => outcome.IsCompleted ? 1 : 0,
        };
    }

    /// <summary>Returns an action that adds this hit's progress to the level's goal and to the ten-step challenge.</summary>
    private Action CreateGoalCountAction(in BoardObjectHitOutcome outcome)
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

    private bool ShouldFlyToGoal(in BoardObjectHitOutcome outcome) => outcome.IsCompleted
        && (Definition.mode is MechanicMode.SquirrelNest or MechanicMode.ColorRescue
            || (Skin is { flyToTargetOnComplete: true } && GoalIfCounted != null));

    /// <summary>Returns the sprite that flies to the goal after this hit, such as a collected item. Null if there is none.</summary>
    private SpriteFlyingToGoal? CreateGoalFlight(in BoardObjectHitOutcome outcome)
    {
        if (State.CollectedContents > outcome.CollectedContentsBefore && view.CreateItemFlightToGoal(outcome.CollectedContentsBefore) is { } content)
            return content;
        if (Definition is { mode: MechanicMode.JarShelf, releaseClearedCells: true } && State.LastClearedCells > 0)
            return view.CreateIconFlightToGoal(cells[State.LastCell].Object.WorldPosition, 0.86f);
        if (ShouldFlyToGoal(outcome)) return view.CreateObjectFlightToGoal();
        return Definition.mode == MechanicMode.Mailbox ? view.CreateIconFlightToGoal(view.RootObject.WorldPosition, 0.76f) : null;
    }

    // ---- cells

    private bool ShouldStayWhenEmpty =>
        Definition.mode == MechanicMode.Mailbox && !Placement.removeWhenEmpty && !Definition.leavesWhenEmpty;

    /// <summary>Frees the cells that this hit has cleared, even if other parts of the object remain. Returns true if any cells were freed.</summary>
    private bool ReleaseFreedCells(in BoardObjectHitOutcome outcome)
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

    /// <summary>Frees the cells that a hit has cleared, and protects what appears on them from further hits by the same event.</summary>
    private void RevealAndReleaseCells(IEnumerable<Square> freedCells, MechanicHit hit)
    {
        Square[] revealedCells = [.. freedCells];
        foreach (var cell in revealedCells) BoardMechanics.MarkRevealed(cell, hit.EventId);
        ReleaseCells(revealedCells);
    }

    private void RemoveFromBoard(bool fliesToGoal)
    {
        // The bird that was in the cage must take the free cell immediately, before a piece can fall there.
        Action? spawnReleasedAnimal = Definition.mode == MechanicMode.CagedFalling ? () => BoardMechanics.SpawnReleased(fieldIndex, Placement) : null;
        ReleaseCells(cells.Where(cell => cell.Mechanic == this), spawnReleasedAnimal);
        view.OnRemovedFromBoard(Now, fliesToGoal);
        Object.Destroy();
    }
}
