/*
 * Tracks one object on the board while moves are simulated, linking its State, which judges hits,
 * to the board's top objects and to the goals. The constructor claims the object's cells and
 * remembers what lay there, so covered objects must be created before their covers. ApplyHit asks
 * State for a result, then reduces the goal, frees or uncovers cells, and removes a completed
 * object. Linked clusters and freed giants leave that path early, and giants then move through
 * repeated calls to TryMoveDown.
 */
namespace Tarnvik.Forge;

/// <summary>An object on a simulated board, such as a vase. The real game's code decides whether a hit affects the object.</summary>
internal sealed class SimulatedBoardObject
{
    private readonly SimulatedBoard board;
    /// <summary>
    /// Parallel to cells: the object that was on top of each cell when this one was created, or
    /// null. Following these links downwards gives the stack in a cell.
    /// </summary>
    private readonly SimulatedBoardObject?[] coveredObjects;
    private readonly MechanicDirectionalPieces? directionalPieces;
    private readonly string goalId;
    /// <summary>
    /// Ordered row by row, Size.X cells to a row. State uses the same indexes for its cells, so
    /// another order would send hits to the wrong part.
    /// </summary>
    private int[] cells;

    /// <summary>The ID of the hit that removed the cover over this object. The same hit can't also damage the object.</summary>
    private long uncoveredByHitId;

    private bool isMovingDown;

    public SimulatedBoardObject(SimulatedBoard board, MechanicPlacement placement, int colourCount, MechanicState? state = null)
    {
        this.board = board;
        Placement = placement;
        Definition = placement.definition!;
        State = state ?? new MechanicState(Definition.BuildRules(placement, colourCount));
        Size = placement.Size;
        cells = [.. placement.Cells.Select(board.Layout.GetCellIndex)];
        // Must run before the loop below puts this object on top, or each entry would point to
        // this object itself.
        coveredObjects = Array.ConvertAll(cells, cell => board.TopObjectByCell[cell]);
        goalId = placement.countsAsTarget ? MechanicGoals.IdFor(placement) : "";
        if (Definition.mode == MechanicMode.Segmented || (Definition.mode == MechanicMode.Layers && placement.Skin?.directionalPieceSprite != null))
            directionalPieces = new MechanicDirectionalPieces(cells.Length, State.TotalSteps, Size.X);
        foreach (var cell in cells) SetTopObject(cell, this);
    }

    public MechanicState State { get; }
    public MechanicPlacement Placement { get; }
    public MechanicDefinition Definition { get; }
    public GridPos Size { get; }
    public IReadOnlyList<int> Cells => cells;
    /// <summary>True while a large animal that the player has freed falls to an exit.</summary>
    public bool IsMovingDown => isMovingDown;

    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    /// <summary>
    /// Unlocks the lantern with the lowest order in each group that shares a definition.
    /// UnlockNextLantern continues the chain whenever one is completed.
    /// </summary>
    public static void UnlockInitialLanterns(List<SimulatedBoardObject> objects)
    {
        foreach (var lanterns in objects.Where(static boardObject => boardObject.Definition.mode == MechanicMode.RelayLantern)
            .GroupBy(static boardObject => boardObject.Definition))
            lanterns.MinBy(static lantern => lantern.LanternUnlockOrder)!.State.UnlockRelay(default);
    }

    /// <summary>
    /// A positive relayOrder wins. Otherwise the position counts, row by row from 1: with 9
    /// columns, column 2 of row 1 gives 2 + 9 * 1 + 1 = 12.
    /// </summary>
    private int LanternUnlockOrder =>
        Placement.relayOrder > 0 ? Placement.relayOrder : Placement.column + board.Layout.SourceBoard.maxCols * Placement.row + 1;

    /// <summary>
    /// Keeps the board's record of where pieces can enter or leave in step with the top object.
    /// Writing to TopObjectByCell directly would leave that record outdated.
    /// </summary>
    private void SetTopObject(int cell, SimulatedBoardObject? boardObject)
    {
        board.TopObjectByCell[cell] = boardObject;
        board.UpdateWhetherPiecesCanEnterOrLeave(cell);
    }

    // ---- the object's state

    private bool IsProtectedFromHits => isMovingDown || (!IsCover && Array.Exists(cells, cell => board.TopObjectByCell[cell] is { IsCover: true }));

    public bool CanBeHitByBear(int cell) =>
        !IsProtectedFromHits && State.CanAccept(MechanicHitKind.PowerUp, -1, isAdjacent: false) && !State.IsShieldedInMove(board.MoveNumber)
            && OccupiesCell(cell);

    /// <summary>True if the object still has a part in this cell, and nothing covers this part.</summary>
    public bool OccupiesCell(int cell) =>
        board.TopObjectByCell[cell] == this && (!State.UsesCells || State.CellRemaining(Array.IndexOf(cells, cell)) > 0);

    /// <summary>True if a hit on this cell helps to meet a goal. The goal may require this object, or an object that this one covers.</summary>
    public bool IsHitUsefulForGoal(int cell)
    {
        if (board.Goals.HasUnmetGoal(goalId)) return true;
        // For a cover, the question passes down to the unfinished object beneath, through stacked
        // covers if necessary.
        return IsCover && coveredObjects[Array.IndexOf(cells, cell)] is { } coveredObject && !coveredObject.State.IsComplete
            && coveredObject.IsHitUsefulForGoal(cell);
    }

    public bool CanBeHitByMatch(int colour) => !IsProtectedFromHits && State.CanAccept(MechanicHitKind.Match, colour, isAdjacent: true);

    // ---- hits

    public void ApplyHit(int cell, MechanicHit hit)
    {
        var index = Array.IndexOf(cells, cell);
        // Only positive event IDs are compared, so a hit with ID 0 is never refused for having
        // uncovered this object.
        if (index < 0 || IsProtectedFromHits || (hit.EventId > 0 && hit.EventId == uncoveredByHitId)) return;
        hit = hit.AtCell(index);
        if (Definition.mode == MechanicMode.Segmented && !directionalPieces!.IsPresent(index)) return;
        // Saved before State.Apply changes them, because some goals are reduced by the difference.
        var (contents, progress) = (State.CollectedContents, State.Progress);
        var result = State.Apply(hit);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return;

        var destroyedSegmentIndex = directionalPieces?.Consume(index) ?? -1;
        var completed = result == MechanicHitResult.Completed;
        if (completed && Definition.mode == MechanicMode.FocusCluster)
        {
            // This call reduces the goal and removes this object too, so going on would count it
            // twice.
            DestroyConnectedObjects(hit);
            return;
        }
        if (completed && Definition.mode == MechanicMode.RelayLantern) UnlockNextLantern(hit);
        if (completed && Definition.fallsAfterRelease)
        {
            // The giant keeps its cells, and its goal stays open until TryMoveDown brings it to
            // the exits. Further hits are refused from now on.
            isMovingDown = true;
            return;
        }
        ReduceRemainingGoal(completed, contents, progress);
        // Must come before RemoveFromBoard. In the opposite order, UncoverCell would find the
        // cover already gone and wouldn't put the object beneath it back on top.
        RemoveDestroyedParts(destroyedSegmentIndex, hit);
        if (completed) RemoveFromBoard();
    }

    private void ReduceRemainingGoal(bool isCompleted, int collectedContentsBefore, int progressBefore)
    {
        // This goal is reduced later, when the bird that RemoveFromBoard puts on the board reaches
        // an exit.
        if (Definition.mode == MechanicMode.CagedFalling) return;
        // A cover counts the progress of this hit: going from 3 to 5 reduces the goal by 2.
        board.Goals.ReduceObjectGoal(goalId, IsCover ? State.Progress - progressBefore : Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - collectedContentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => isCompleted ? 1 : 0,
        });
    }

    private void RemoveDestroyedParts(int destroyedSegmentIndex, MechanicHit hit)
    {
        switch (Definition.mode)
        {
            case MechanicMode.CoverGrid when State.LastClearedCells > 0:
                UncoverCell(cells[State.LastCell], hit);
                break;
            case MechanicMode.JarShelf when Definition.releaseClearedCells && State.LastClearedCells > 0:
                RemovePartInCell(cells[State.LastCell], hit);
                break;
            case MechanicMode.Blinds:
                var blind = Definition.GetBlindLayout(Placement);
                for (var i = 0; i < cells.Length; i++)
                {
                    // With a width of 3, index 7 is column 1 of row 2. Cells released earlier no
                    // longer have this object on top, so they aren't revealed again.
                    if (board.TopObjectByCell[cells[i]] == this && blind.IsReleased(i % Size.X, i / Size.X, State.Progress)) RemovePartInCell(cells[i], hit);
                }
                break;
            case MechanicMode.Segmented when destroyedSegmentIndex >= 0:
                SetTopObject(cells[destroyedSegmentIndex], null);
                break;
        }
    }

    private void RemovePartInCell(int cell, MechanicHit hit)
    {
        board.MarkRevealed(cell, hit.EventId);
        SetTopObject(cell, null);
    }

    /// <summary>Removes this cover from a cell, so that later hits can reach the object or the piece under the cover.</summary>
    private void UncoverCell(int cell, MechanicHit hit)
    {
        if (board.TopObjectByCell[cell] != this) return;
        var uncoveredObject = coveredObjects[Array.IndexOf(cells, cell)];
        // Skips finished objects, and covers with no layers left in this cell. Otherwise they
        // would return to the board after being cleared.
        while (uncoveredObject != null && (uncoveredObject.State.IsComplete || uncoveredObject.IsCover && !uncoveredObject.NeedsMoreHits(cell)))
        {
            uncoveredObject = uncoveredObject.coveredObjects[Array.IndexOf(uncoveredObject.cells, cell)];
        }
        SetTopObject(cell, uncoveredObject);
        if (uncoveredObject is { IsCover: false }) uncoveredObject.uncoveredByHitId = hit.EventId;
        board.MarkRevealed(cell, hit.EventId);
        if (uncoveredObject == null) board.RevealPresetPiece(cell);
    }

    private bool NeedsMoreHits(int cell) => State.CellRemaining(Array.IndexOf(cells, cell)) > 0;

    private void RemoveFromBoard()
    {
        foreach (var cell in cells)
        {
            if (board.TopObjectByCell[cell] == this) SetTopObject(cell, null);
        }
        if (Definition.mode == MechanicMode.CagedFalling) board.PutPiece(cells[0], PieceKind.Bird, -1);
        board.BoardObjects.Remove(this);
    }

    private void DestroyConnectedObjects(MechanicHit hit)
    {
        // The list grows while the loop runs, so the search spreads from each new member. It
        // starts from a member's first cell only, and walls don't stop it, because it uses plain
        // index offsets instead of NeighbourCells.
        var cluster = new List<SimulatedBoardObject> { this };
        for (var i = 0; i < cluster.Count; i++)
        {
            foreach (var offset in board.Layout.NeighbourIndexOffsets)
            {
                if (board.TopObjectByCell[cluster[i].cells[0] + offset] is not { } neighbour || cluster.Contains(neighbour) || neighbour.IsProtectedFromHits)
                    continue;
                if (neighbour.uncoveredByHitId == hit.EventId || neighbour.Definition != Definition) continue;
                if (neighbour.State.CanCompleteLinkedCluster(hit)) cluster.Add(neighbour);
            }
        }
        // Removal waits until the search has ended, because it clears the top objects through
        // which the search finds neighbours.
        foreach (var member in cluster)
        {
            // State.Apply has already completed this object in ApplyHit.
            if (member != this) member.State.CompleteLinkedCluster(hit);
            board.Goals.ReduceObjectGoal(member.goalId, 1);
            member.RemoveFromBoard();
        }
    }

    private void UnlockNextLantern(MechanicHit hit)
    {
        var unlitLanterns = board.BoardObjects.Where(boardObject => boardObject.Definition == Definition && !boardObject.State.IsComplete);
        unlitLanterns.MinBy(static lantern => lantern.LanternUnlockOrder)?.State.UnlockRelay(hit);
    }

    // ---- giants (large animals)

    /// <summary>Lets a freed giant (a large animal) fall by one row, or leave the board if it stands on exits. Returns true if it has moved.</summary>
    public bool TryMoveDown()
    {
        if (!isMovingDown) return false;
        var bottomRow = cells[^Size.X..];
        // The whole bottom row must stand on exits. If only some of its cells do, the giant stays
        // on the board.
        if (Array.TrueForAll(bottomRow, cell => board.Layout.IsExitCell[cell]))
        {
            board.Goals.ReduceObjectGoal(goalId, 1);
            RemoveFromBoard();
            return true;
        }
        if (!Array.TrueForAll(bottomRow, CanMoveDownFrom)) return false;
        var topRow = cells[..Size.X];
        // Drops the top row and adds one below, which keeps the row order. With a width of 2 and a
        // stride of 11, cells 12, 13, 23, 24 become 23, 24, 34, 35.
        cells = [.. cells[Size.X..], .. Array.ConvertAll(bottomRow, cell => cell + board.Layout.RowStride)];
        foreach (var cell in topRow) SetTopObject(cell, null);
        foreach (var cell in cells) SetTopObject(cell, this);
        return true;
    }

    private bool CanMoveDownFrom(int cell)
    {
        var cellBelow = cell + board.Layout.RowStride;
        // The fall path must lead straight down, so a giant doesn't follow turns or teleports as
        // single pieces can.
        return board.Layout.NextCellInFallPath[cell] == cellBelow && board.TopObjectByCell[cellBelow] == null && board.Pieces[cellBelow] == PieceKind.None
            && board.CanPieceEnter[cellBelow];
    }

    // Called after an object was copied from a running game, in which it may already have lost some of its cells.
    public void KeepOnlyOccupiedCells(Predicate<int> isOccupiedInRealGame)
    {
        foreach (var cell in cells)
        {
            // A lost cell goes back to the object that this one covered there, or to null.
            if (board.TopObjectByCell[cell] == this && !isOccupiedInRealGame(cell)) SetTopObject(cell, coveredObjects[Array.IndexOf(cells, cell)]);
        }
    }

    public void StartMovingDown() => isMovingDown = true;
}
