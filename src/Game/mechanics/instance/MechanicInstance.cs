using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// One object on a board: it claims its cells, takes hits for them and gives them back. What is seen of it is its view's business,
/// which stays for a moment after the object has left the board.
/// </summary>
public sealed partial class MechanicInstance : Component
{
    private readonly int fieldIndex;
    private readonly TargetCounter? goal;
    private MechanicView view;

    /// <summary>Lies as the top layer on each cell that the object stands on, so that nothing moves there.</summary>
    private readonly Square proxy;

    /// <summary>What stood on each cell before: a cover gives it back.</summary>
    private readonly MechanicInstance?[] underlying;

    private Square[] cells;

    /// <summary>The event that uncovered the object can't hit it as well.</summary>
    private long exposedByEvent;

    /// <summary>Stands on the board from now on.</summary>
    public MechanicInstance(MechanicBoard driver, FieldBoard board, int fieldIndex, MechanicPlacement source)
    {
        var level = LevelManager.THIS.levelData!;
        Driver = driver;
        Board = board;
        this.fieldIndex = fieldIndex;
        Placement = source.Copy();
        Definition = source.definition!;
        Size = source.Size;
        State = new MechanicState(Definition.BuildRules(Placement, level.colorLimit));
        var goalId = MechanicGoals.IdFor(Placement);
        goal = level.TargetCounters.Find(counter => counter.MechanicGoal?.Id == goalId);

        cells = [.. Placement.Cells.Select(place => board.GetSquare(place.X, place.Y)!)];
        underlying = Array.ConvertAll(cells, static cell => cell.Mechanic);
        var anchor = cells[Definition.mode == MechanicMode.Blinds ? Definition.GetBlindLayout(Placement).AnchorIndex : 0];
        proxy = new Square
        {
            Enabled = false,
            canMoveIn = false,
            canMoveOut = false,
            type = SquareTypes.SolidBlock,
            field = board,
            mainSquare = anchor,
        };
        anchor.Object.Add(new SceneObject("Mechanic: " + Definition.displayName) { Components = [proxy, this] });
        Array.ForEach(cells, Claim);

        Pieces = HasPieces ? new MechanicDirectionalPieces(cells.Length, State.TotalSteps, Size.X) : null;
        view = MechanicView.Create(this);
        view.Refresh();
    }

    public MechanicState State { get; }

    /// <summary>Its own copy: the row of a giant changes while it falls.</summary>
    public MechanicPlacement Placement { get; }

    internal MechanicDefinition Definition { get; }
    internal MechanicSkin? Skin => Placement.Skin;
    internal MechanicBoard Driver { get; }
    internal FieldBoard Board { get; }

    /// <summary>The cells that it stands on, row by row.</summary>
    internal IReadOnlyList<Square> Cells => cells;

    /// <summary>Columns and rows.</summary>
    internal GridPos Size { get; }

    /// <summary>What lies on the cells and is taken away where it is hit.</summary>
    internal MechanicDirectionalPieces? Pieces { get; }

    private bool HasPieces =>
        Definition.mode == MechanicMode.Segmented || (Definition.mode == MechanicMode.Layers && Skin?.directionalPieceSprite != null);

    private static float Now => (float)World.Current.Clock.Time;

    // ---- what others ask

    public bool IsComplete => State.IsComplete;
    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    /// <summary>Nothing reaches it before the cover is gone.</summary>
    public bool ProtectedByCover => !IsCover && Array.Exists(cells, cell => cell.Mechanic is { IsCover: true } cover && cover != this);

    private bool IsOutOfReach => ProtectedByCover || giant != null;

    /// <summary>Aimed at through one of its cells only.</summary>
    public bool IsTargetCell(Square cell) => !ProtectedByCover && Array.Find(cells, IsTopmostOn) == cell;

    public bool CanReceivePowerUpAt(Square cell) =>
        !IsOutOfReach && State.CanAccept(MechanicHitKind.PowerUp, -1, adjacent: false) && !State.IsShieldedInMove(LevelManager.THIS.moveID) && IsTopmostOn(cell);

    /// <summary>The event has uncovered the object, or has reached this cell before, perhaps from beside it: it won't count again.</summary>
    public bool HasProcessed(Square cell, MechanicHit hit) =>
        exposedByEvent == hit.EventId || State.HasProcessed(hit.AtCell(Array.IndexOf(cells, cell)));

    /// <summary>It stands on the cell, perhaps below a cover.</summary>
    public bool StandsOn(Square cell) =>
        Array.IndexOf(cells, cell) is >= 0 and var index && (!State.UsesCells || State.CellRemaining(index) > 0);

    private bool IsTopmostOn(Square cell) => cell.Mechanic == this && StandsOn(cell);

    public bool CanJoinFocusCluster(MechanicInstance source, MechanicHit hit) =>
        !IsOutOfReach && exposedByEvent != hit.EventId && Definition.mode == MechanicMode.FocusCluster
        && Definition.targetId == source.Definition.targetId && State.CanCompleteLinkedCluster(hit);

    // ---- time

    /// <summary>The end of a turn.</summary>
    public void EndTurn(int moveId)
    {
        if (!State.EndTurn(moveId)) return;
        view.OnTurnEnded(Now);
    }

    /// <summary>Boards are seen before they are played, and only the played one is animated.</summary>
    public void DrawInitialState()
    {
        view.RefreshShade();
        if (World.Current.Assets.HasPictures) view.Animate(Now, idleAllowed: false);
    }

    /// <summary>Draws a lantern anew that has been opened.</summary>
    public void RefreshRelay() => view.Refresh();

    /// <summary>Draws one cell of a cover anew, because a neighbour has changed.</summary>
    public void RefreshConnectedCoverTile(int cell) => (view as CoverView)?.RefreshCell(cell);

    /// <summary>Once in every frame, also for a while after it is complete.</summary>
    /// <returns>True when it moved idly, which only a few may do in one frame.</returns>
    public bool Animate(float now, bool idleAllowed)
    {
        if (giant != null) return AnimateReleasedFall(giant, now, idleAllowed);
        return World.Current.Stage.HasGraphics && view.Object.Exists() && view.Animate(now, idleAllowed);
    }
}
