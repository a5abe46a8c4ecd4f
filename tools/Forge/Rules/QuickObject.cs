/*
 * Ties an object of the level, whose hit points and progress MechanicState keeps, to the cells it
 * occupies on a QuickBoard. Receive is the way in for hits: it lets the state judge the hit, then
 * advances the goal, gives cells back and finally takes the finished object off the board. Covers
 * remember what stood on their cells before them and put it back when a cell is cleared. Clusters,
 * lanterns and giants leave this path: a cluster finishes its neighbours too, a lantern unlocks
 * the next, and a giant walks down row by row before it counts.
 */
namespace Tarnvik.Forge;

/// <summary>An object on a quick board. The state is the game's own; what is here gives cells back and counts.</summary>
internal sealed class QuickObject
{
    private readonly QuickBoard board;
    /// <summary>
    /// What stood on each cell when this object was laid, by the same index as cells.
    /// </summary>
    private readonly QuickObject?[] below;
    private readonly MechanicDirectionalPieces? pieces;
    private readonly string goal;
    /// <summary>
    /// Row by row from the top, Size.X cells to a row; Walk and the blinds rely on this order. Walk
    /// replaces the array.
    /// </summary>
    private int[] cells;

    /// <summary>The event that uncovered it can't hit it as well.</summary>
    private long exposedBy;

    /// <summary>
    /// The state is complete by then, but the object still holds its cells and takes no more hits.
    /// </summary>
    private bool walking;

    public QuickObject(QuickBoard board, MechanicPlacement placement, int colours, MechanicState? state = null)
    {
        this.board = board;
        Placement = placement;
        Definition = placement.definition!;
        // A state handed in is used as it is; otherwise the object starts afresh from its rules.
        State = state ?? new MechanicState(Definition.BuildRules(placement, colours));
        Size = placement.Size;
        cells = [.. placement.Cells.Select(board.Ground.At)];
        // Has to be read before Stand below puts this object on the same cells.
        below = Array.ConvertAll(cells, cell => board.Standing[cell]);
        goal = placement.countsAsTarget ? MechanicGoals.IdFor(placement) : "";
        if (Definition.mode == MechanicMode.Segmented || (Definition.mode == MechanicMode.Layers && placement.Skin?.directionalPieceSprite != null))
            pieces = new MechanicDirectionalPieces(cells.Length, State.TotalSteps, Size.X);
        foreach (var cell in cells) Stand(cell, this);
    }

    public MechanicState State { get; }
    public MechanicPlacement Placement { get; }
    public MechanicDefinition Definition { get; }
    public GridPos Size { get; }
    public IReadOnlyList<int> Cells => cells;
    /// <summary>A giant that is free and on its way down.</summary>
    public bool IsWalking => walking;

    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    public static void OpenFirstLanterns(List<QuickObject> objects)
    {
        // Lanterns with the same definition form a chain, and each chain begins with its lowest
        // index.
        foreach (var chain in objects.Where(static one => one.Definition.mode == MechanicMode.RelayLantern).GroupBy(static one => one.Definition))
            chain.MinBy(static lantern => lantern.RelayIndex)!.State.UnlockRelay(default);
    }

    /// <summary>
    /// Without an order of its own a lantern is ranked by reading order: column 2 in row 1 of a
    /// board with 9 columns gives 2 + 9 + 1 = 12.
    /// </summary>
    private int RelayIndex => Placement.relayOrder > 0 ? Placement.relayOrder : Placement.column + board.Ground.Data.maxCols * Placement.row + 1;

    /// <summary>
    /// Changes to Standing go through here, as In and Out of the cell must follow.
    /// </summary>
    private void Stand(int cell, QuickObject? thing)
    {
        board.Standing[cell] = thing;
        board.Refresh(cell);
    }

    // ---- what others ask

    private bool IsOutOfReach => walking || (!IsCover && Array.Exists(cells, cell => board.Standing[cell] is { IsCover: true }));

    /// <summary>
    /// A bear strikes as a power-up without a colour, directly on the cell, so the state is asked
    /// with -1 and not as a neighbour.
    /// </summary>
    public bool AcceptsBearAt(int cell) =>
        !IsOutOfReach && State.CanAccept(MechanicHitKind.PowerUp, -1, adjacent: false) && !State.IsSpentIn(board.Move) && Holds(cell);

    /// <summary>The cell still belongs to it.</summary>
    public bool Holds(int cell) =>
        board.Standing[cell] == this && (!State.UsesCells || State.CellRemaining(Array.IndexOf(cells, cell)) > 0);

    /// <summary>A hit here brings a goal nearer, its own or that of something below.</summary>
    public bool HelpsGoal(int cell)
    {
        // A cover that is no goal itself can hide one. The question goes down through further
        // covers until something is wanted, or a finished thing, an empty place or an object that
        // is no cover ends it.
        if (board.Goals.Wants(goal)) return true;
        return IsCover && below[Array.IndexOf(cells, cell)] is { } hidden && !hidden.State.IsComplete && hidden.HelpsGoal(cell);
    }

    /// <summary>A match beside the cell would count.</summary>
    public bool WantsMatch(int colour) => !IsOutOfReach && State.CanAccept(MechanicHitKind.Match, colour, adjacent: true);

    // ---- hits

    public void Receive(int cell, MechanicHit hit)
    {
        var index = Array.IndexOf(cells, cell);
        // exposedBy starts at 0, so the test for a positive event keeps hits without an event from
        // being refused.
        if (index < 0 || IsOutOfReach || (hit.EventId > 0 && hit.EventId == exposedBy)) return;
        hit = hit.AtCell(index);
        if (Definition.mode == MechanicMode.Segmented && !pieces!.IsPresent(index)) return;
        // Count needs the difference that the hit makes, so both are noted before Apply changes
        // them.
        var (contents, progress) = (State.CollectedContents, State.Progress);
        var result = State.Apply(hit);
        if (result is not (MechanicHitResult.Progressed or MechanicHitResult.Completed)) return;

        var piece = pieces?.Consume(index) ?? -1;
        var completed = result == MechanicHitResult.Completed;
        // CompleteCluster counts and removes this object together with the others, so the steps
        // below must not do it again.
        if (completed && Definition.mode == MechanicMode.FocusCluster)
        {
            CompleteCluster(hit);
            return;
        }
        if (completed && Definition.mode == MechanicMode.RelayLantern) OpenNextLantern(hit);
        // Neither goal nor cells are settled yet; Walk does both when the giant reaches the exit.
        if (completed && Definition.fallsAfterRelease)
        {
            walking = true;
            return;
        }
        Count(completed, contents, progress);
        // Before Leave, because a cover first has to put back what lies under its last cell. Leave
        // then passes over that cell, as it is no longer this object's.
        GiveBack(piece, hit);
        if (completed) Leave();
    }

    private void Count(bool completed, int contentsBefore, int progressBefore)
    {
        // Freeing the bird is not enough: it counts in QuickGoals.Left, when it stands at an exit.
        if (Definition.mode == MechanicMode.CagedFalling) return;
        // A cover counts each step of progress. Others go by their unit: contents that rise from 3
        // to 5 bring the goal 2 nearer.
        board.Goals.Advance(goal, IsCover ? State.Progress - progressBefore : Definition.goalUnit switch
        {
            MechanicGoalUnit.CollectedContent => State.CollectedContents - contentsBefore,
            MechanicGoalUnit.AcceptedStep => 1,
            MechanicGoalUnit.ClearedCell => State.LastClearedCells,
            _ => completed ? 1 : 0,
        });
    }

    private void GiveBack(int piece, MechanicHit hit)
    {
        switch (Definition.mode)
        {
            case MechanicMode.CoverGrid when State.LastClearedCells > 0:
                Reveal(cells[State.LastCell], hit);
                break;
            case MechanicMode.JarShelf when Definition.releaseClearedCells && State.LastClearedCells > 0:
                Release(cells[State.LastCell], hit);
                break;
            case MechanicMode.Blinds:
                var blind = Definition.GetBlindLayout(Placement);
                // One step can open several cells, so all are checked against the progress. With a
                // width of 3, index 4 is column 1 in row 1. Cells given back earlier are passed
                // over.
                for (var i = 0; i < cells.Length; i++)
                {
                    if (board.Standing[cells[i]] == this && blind.IsReleased(i % Size.X, i / Size.X, State.Progress)) Release(cells[i], hit);
                }
                break;
            case MechanicMode.Segmented when piece >= 0:
                Stand(cells[piece], null);
                break;
        }
    }

    private void Release(int cell, MechanicHit hit)
    {
        board.MarkRevealed(cell, hit.EventId);
        Stand(cell, null);
    }

    /// <summary>What lies under a cover comes to light.</summary>
    private void Reveal(int cell, MechanicHit hit)
    {
        if (board.Standing[cell] != this) return;
        var under = below[Array.IndexOf(cells, cell)];
        // Finished things and lower covers with no points left on this cell are skipped. Each
        // object has its own numbering, so the index is looked up anew at every level.
        while (under != null && (under.State.IsComplete || under.IsCover && !under.HasPoints(cell)))
        {
            under = under.below[Array.IndexOf(under.cells, cell)];
        }
        Stand(cell, under);
        // Keeps the event that opened the cover from striking the object below in the same go. A
        // lower cover gets no such mark.
        if (under is { IsCover: false }) under.exposedBy = hit.EventId;
        board.MarkRevealed(cell, hit.EventId);
        // After Stand, since ShowPreset asks In, which is false as long as something stands on the
        // cell.
        if (under == null) board.ShowPreset(cell);
    }

    private bool HasPoints(int cell) => State.CellRemaining(Array.IndexOf(cells, cell)) > 0;

    private void Leave()
    {
        foreach (var cell in cells)
        {
            // Cells that were given back may belong to something else by now and must stay as they
            // are.
            if (board.Standing[cell] == this) Stand(cell, null);
        }
        // The cage has to be off its cells before the bird takes the first of them.
        if (Definition.mode == MechanicMode.CagedFalling) board.Put(cells[0], Piece.Bird, -1);
        board.Objects.Remove(this);
    }

    private void CompleteCluster(MechanicHit hit)
    {
        var cluster = new List<QuickObject> { this };
        // The list grows while it is walked, which a foreach would not allow. If B lies beside
        // this one and C beside B, the first round adds B and the second C.
        for (var i = 0; i < cluster.Count; i++)
        {
            foreach (var step in board.Ground.Steps)
            {
                if (board.Standing[cluster[i].cells[0] + step] is not { } beside || cluster.Contains(beside) || beside.IsOutOfReach) continue;
                // Only the same kind joins, and not what this very event has just uncovered.
                if (beside.exposedBy == hit.EventId || beside.Definition != Definition) continue;
                if (beside.State.CanCompleteLinkedCluster(hit)) cluster.Add(beside);
            }
        }
        foreach (var member in cluster)
        {
            // This one was completed by Apply already; the others still have to be. Each member
            // counts one.
            if (member != this) member.State.CompleteLinkedCluster(hit);
            board.Goals.Advance(member.goal, 1);
            member.Leave();
        }
    }

    private void OpenNextLantern(MechanicHit hit)
    {
        // This lantern is still among the objects, since it leaves only later, and is kept out by
        // being complete. After the last of the chain nothing is found and nothing happens.
        var dark = board.Objects.Where(one => one.Definition == Definition && !one.State.IsComplete);
        dark.MinBy(static lantern => lantern.RelayIndex)?.State.UnlockRelay(hit);
    }

    // ---- giants

    /// <summary>A giant that is free goes down by one row, or off the board; true when it did.</summary>
    public bool Walk()
    {
        if (!walking) return false;
        var bottom = cells[^Size.X..];
        // The whole bottom row must stand on exits. Only here does a giant count for its goal.
        if (Array.TrueForAll(bottom, cell => board.Ground.Exit[cell]))
        {
            board.Goals.Advance(goal, 1);
            Leave();
            return true;
        }
        if (!Array.TrueForAll(bottom, IsFreeBelow)) return false;
        var top = cells[..Size.X];
        // The top row is dropped and the row under the bottom added: with a stride of 10, cells
        // 10, 11, 20, 21 become 20, 21, 30, 31.
        cells = [.. cells[Size.X..], .. Array.ConvertAll(bottom, cell => cell + board.Ground.Stride)];
        foreach (var cell in top) Stand(cell, null);
        foreach (var cell in cells) Stand(cell, this);
        return true;
    }

    private bool IsFreeBelow(int cell)
    {
        var next = cell + board.Ground.Stride;
        // The way down must lead straight to the cell below, and that cell must be empty and let
        // things in. One blocked column holds up the whole giant.
        return board.Ground.Next[cell] == next && board.Standing[next] == null && board.Pieces[next] == Piece.None && board.In[next];
    }

    // For boards that are read from the game: cells that it has given back, and a giant that is on its way.
    public void KeepOnly(Predicate<int> isIts)
    {
        foreach (var cell in cells)
        {
            // What lay beneath comes back, not simply an empty cell.
            if (board.Standing[cell] == this && !isIts(cell)) Stand(cell, below[Array.IndexOf(cells, cell)]);
        }
    }

    public void SetWalking() => walking = true;
}
