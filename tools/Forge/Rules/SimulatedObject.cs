/*
 * Connects a MechanicState, which decides what a hit does, with the cells of a simulated board.
 * The constructor puts the object on top of its cells and remembers what was there. ApplyHit
 * passes a hit to the state and, if it is accepted, reduces the goal, gives cells back and removes
 * the completed object. Objects that fall after their release stay until TryMoveDown has brought
 * them to an exit. Who owns a cell is recorded in board.TopObjects, which this class changes only
 * through SetTopObject, so that the access to the cell is updated too.
 */
namespace Tarnvik.Forge;

/// <summary>An object on a quick board. The state is the game's own; what is here gives cells back and counts.</summary>
internal sealed class SimulatedObject
{
    private readonly SimulatedBoard board;
    /// <summary>
    /// Has the same indexes as the cells at creation. An object sees only what was created before
    /// it, so covers must be created after the things that they cover.
    /// </summary>
    private readonly SimulatedObject?[] coveredObjects;
    private readonly MechanicDirectionalPieces? directionalPieces;
    private readonly string goalId;
    /// <summary>
    /// Sorted row by row from the top, with Size.X cells in each row. TryMoveDown relies on this
    /// order and replaces the array.
    /// </summary>
    private int[] cells;

    /// <summary>The event that uncovered it can't hit it as well.</summary>
    private long uncoveredByEvent;

    private bool isMovingDown;

    public SimulatedObject(SimulatedBoard board, MechanicPlacement placement, int colours, MechanicState? state = null)
    {
        this.board = board;
        Placement = placement;
        Definition = placement.definition!;
        State = state ?? new MechanicState(Definition.BuildRules(placement, colours));
        Size = placement.Size;
        cells = [.. placement.Cells.Select(board.Layout.IndexOf)];
        // Must be read before the loop below puts this object into the same cells.
        coveredObjects = Array.ConvertAll(cells, cell => board.TopObjects[cell]);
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
    /// <summary>A giant that is free and on its way down.</summary>
    public bool IsMovingDown => isMovingDown;

    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    public static void OpenFirstLanterns(List<SimulatedObject> objects)
    {
        // Each definition forms a chain of its own, in which the lantern with the lowest index is
        // lit first. OpenNextLantern continues the chain.
        foreach (var chain in objects.Where(static one => one.Definition.mode == MechanicMode.RelayLantern).GroupBy(static one => one.Definition))
            chain.MinBy(static lantern => lantern.RelayIndex)!.State.UnlockRelay(default);
    }

    /// <summary>
    /// Without an explicit order, lanterns are numbered in reading order from 1. With 9 columns,
    /// column 2 of row 3 gives 2 + 27 + 1 = 30.
    /// </summary>
    private int RelayIndex => Placement.relayOrder > 0 ? Placement.relayOrder : Placement.column + board.Layout.SourceData.maxCols * Placement.row + 1;

    private void SetTopObject(int cell, SimulatedObject? thing)
    {
        board.TopObjects[cell] = thing;
        board.UpdateCellAccess(cell);
    }

    // ---- what others ask

    private bool IsProtected => isMovingDown || (!IsCover && Array.Exists(cells, cell => board.TopObjects[cell] is { IsCover: true }));

    /// <summary>
    /// One cell that is still under a cover protects the whole object, because IsProtected checks
    /// all of its cells. Covers themselves are not protected by other covers.
    /// </summary>
    public bool CanBeHitByBear(int cell) =>
        !IsProtected && State.CanAccept(MechanicHitKind.PowerUp, -1, adjacent: false) && !State.IsShieldedInMove(board.MoveNumber) && Occupies(cell);

    /// <summary>The cell still belongs to it.</summary>
    public bool Occupies(int cell) =>
        board.TopObjects[cell] == this && (!State.UsesCells || State.CellRemaining(Array.IndexOf(cells, cell)) > 0);

    /// <summary>A hit here brings a goal nearer, its own or that of something below.</summary>
    public bool HelpsGoal(int cell)
    {
        if (board.Goals.IsNeeded(goalId)) return true;
        // The question passes down through nested covers until a needed goal is found. It stops at
        // an object that is complete or is not a cover.
        return IsCover && coveredObjects[Array.IndexOf(cells, cell)] is { } hidden && !hidden.State.IsComplete && hidden.HelpsGoal(cell);
    }

    /// <summary>A match beside the cell would count.</summary>
    public bool AcceptsMatch(int colour) => !IsProtected && State.CanAccept(MechanicHitKind.Match, colour, adjacent: true);

    // ---- hits

    public void ApplyHit(int cell, MechanicHit hit)
    {
        var index = Array.IndexOf(cells, cell);
        // If event 7 removes the cover above this object, further hits of event 7 are ignored
        // here, but event 8 counts. Without this, one blast would damage the cover and the object
        // below it. Event numbers of 0 or less are not compared, since 0 is also the initial value
        // of the field.
        if (index < 0 || IsProtected || (hit.EventId > 0 && hit.EventId == uncoveredByEvent)) return;
        hit = hit.AtCell(index);
        if (Definition.mode == MechanicMode.Segmented && !directionalPieces!.IsPresent(index)) return;
        // Apply changes these values, so they are saved first; ReduceGoal needs the differences.
        var (contents, progress) = (State.CollectedContents, State.Progress);
        var result = State.Apply(hit);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return;

        var piece = directionalPieces?.Consume(index) ?? -1;
        var completed = result == MechanicHitResult.Completed;
        // CompleteCluster reduces the goals and removes the objects for all members, including
        // this one, so the steps below must be skipped.
        if (completed && Definition.mode == MechanicMode.FocusCluster)
        {
            CompleteCluster(hit);
            return;
        }
        if (completed && Definition.mode == MechanicMode.RelayLantern) OpenNextLantern(hit);
        // A giant keeps its cells for now. Its goal is reduced only when TryMoveDown takes it off
        // the board.
        if (completed && Definition.fallsAfterRelease)
        {
            isMovingDown = true;
            return;
        }
        ReduceGoal(completed, contents, progress);
        // Must run before the removal. RemoveFromBoard empties the cells that still belong to this
        // object, and what lies under the last cell of a cover would be lost.
        FreeClearedCells(piece, hit);
        if (completed) RemoveFromBoard();
    }

    private void ReduceGoal(bool completed, int contentsBefore, int progressBefore)
    {
        if (Definition.mode == MechanicMode.CagedFalling) return;
        // Covers count the progress of this hit, whatever the goal unit is. For collected
        // contents, going from 2 to 5 takes 3 off the goal; by default only the completing hit
        // counts, as 1.
        board.Goals.ReduceObjectGoal(goalId, IsCover ? State.Progress - progressBefore : Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - contentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => completed ? 1 : 0,
        });
    }

    private void FreeClearedCells(int piece, MechanicHit hit)
    {
        switch (Definition.mode)
        {
            case MechanicMode.CoverGrid when State.LastClearedCells > 0:
                UncoverCell(cells[State.LastCell], hit);
                break;
            case MechanicMode.JarShelf when Definition.releaseClearedCells && State.LastClearedCells > 0:
                FreeCell(cells[State.LastCell], hit);
                break;
            case MechanicMode.Blinds:
                var blind = Definition.GetBlindLayout(Placement);
                // Each hit tests all cells again and frees those that the current progress
                // releases. Cells freed earlier no longer belong to the object and are skipped. At
                // a width of 3, index 4 is column 1 of row 1.
                for (var i = 0; i < cells.Length; i++)
                {
                    if (board.TopObjects[cells[i]] == this && blind.IsReleased(i % Size.X, i / Size.X, State.Progress)) FreeCell(cells[i], hit);
                }
                break;
            case MechanicMode.Segmented when piece >= 0:
                SetTopObject(cells[piece], null);
                break;
        }
    }

    private void FreeCell(int cell, MechanicHit hit)
    {
        board.MarkRevealed(cell, hit.EventId);
        SetTopObject(cell, null);
    }

    /// <summary>What lies under a cover comes to light.</summary>
    private void UncoverCell(int cell, MechanicHit hit)
    {
        if (board.TopObjects[cell] != this) return;
        var under = coveredObjects[Array.IndexOf(cells, cell)];
        // Skips things that are already finished at this cell, so that they don't reappear. If a
        // used-up cover lies between this cover and a jar, the jar comes to the top. Each object
        // has its own cell order, so the index is looked up anew at each step.
        while (under != null && (under.State.IsComplete || under.IsCover && !under.HasHitsLeft(cell)))
        {
            under = under.coveredObjects[Array.IndexOf(under.cells, cell)];
        }
        SetTopObject(cell, under);
        // Only objects that aren't covers are marked, so the same event can still hit another
        // cover that has just come to the top.
        if (under is { IsCover: false }) under.uncoveredByEvent = hit.EventId;
        board.MarkRevealed(cell, hit.EventId);
        if (under == null) board.RevealPresetPiece(cell);
    }

    private bool HasHitsLeft(int cell) => State.CellRemaining(Array.IndexOf(cells, cell)) > 0;

    private void RemoveFromBoard()
    {
        foreach (var cell in cells)
        {
            // Some cells may already belong to what was uncovered there, and those must stay as
            // they are.
            if (board.TopObjects[cell] == this) SetTopObject(cell, null);
        }
        if (Definition.mode == MechanicMode.CagedFalling) board.PutPiece(cells[0], PieceKind.Bird, -1);
        board.BoardObjects.Remove(this);
    }

    private void CompleteCluster(MechanicHit hit)
    {
        var cluster = new List<SimulatedObject> { this };
        // The list grows while the loop runs, so neighbours of neighbours are found too: if A
        // touches B and B touches C, a hit on A reaches C.
        for (var i = 0; i < cluster.Count; i++)
        {
            foreach (var step in board.Layout.SideOffsets)
            {
                // Only the first cell of each member is used to look for neighbours. There is no
                // range check, so every side offset from it must lead to a valid index.
                if (board.TopObjects[cluster[i].cells[0] + step] is not { } beside || cluster.Contains(beside) || beside.IsProtected) continue;
                if (beside.uncoveredByEvent == hit.EventId || beside.Definition != Definition) continue;
                if (beside.State.CanCompleteLinkedCluster(hit)) cluster.Add(beside);
            }
        }
        foreach (var member in cluster)
        {
            // The state of the object that was hit has already been completed by Apply.
            if (member != this) member.State.CompleteLinkedCluster(hit);
            board.Goals.ReduceObjectGoal(member.goalId, 1);
            member.RemoveFromBoard();
        }
    }

    private void OpenNextLantern(MechanicHit hit)
    {
        // The lantern that was just completed is left out because its state is complete. After the
        // last lantern of the chain MinBy returns null, and nothing is unlocked.
        var dark = board.BoardObjects.Where(one => one.Definition == Definition && !one.State.IsComplete);
        dark.MinBy(static lantern => lantern.RelayIndex)?.State.UnlockRelay(hit);
    }

    // ---- giants

    /// <summary>A giant that is free goes down by one row, or off the board; true when it did.</summary>
    public bool TryMoveDown()
    {
        if (!isMovingDown) return false;
        var bottom = cells[^Size.X..];
        // A giant leaves the board only when its whole bottom row stands on exits.
        if (Array.TrueForAll(bottom, cell => board.Layout.IsExit[cell]))
        {
            board.Goals.ReduceObjectGoal(goalId, 1);
            RemoveFromBoard();
            return true;
        }
        if (!Array.TrueForAll(bottom, CanMoveDownFrom)) return false;
        var top = cells[..Size.X];
        // Drops the top row and adds one below. With a row stride of 10, a giant of two by two on
        // 11, 12, 21, 22 moves to 21, 22, 31, 32, and 11 and 12 become free.
        cells = [.. cells[Size.X..], .. Array.ConvertAll(bottom, cell => cell + board.Layout.RowStride)];
        foreach (var cell in top) SetTopObject(cell, null);
        foreach (var cell in cells) SetTopObject(cell, this);
        return true;
    }

    private bool CanMoveDownFrom(int cell)
    {
        var next = cell + board.Layout.RowStride;
        // The cell below must also be the next one in the stream, so a giant doesn't move down
        // where the stream leads elsewhere.
        return board.Layout.NextInStream[cell] == next && board.TopObjects[next] == null && board.Pieces[next] == PieceKind.None && board.AcceptsPiece[next];
    }

    // For boards that are read from the game: cells that it has given back, and a giant that is on its way.
    public void FreeCellsExcept(Predicate<int> isIts)
    {
        foreach (var cell in cells)
        {
            // Unlike UncoverCell, this restores exactly what was covered, without skipping
            // finished objects or marking the cell as revealed.
            if (board.TopObjects[cell] == this && !isIts(cell)) SetTopObject(cell, coveredObjects[Array.IndexOf(cells, cell)]);
        }
    }

    public void StartMovingDown() => isMovingDown = true;
}
