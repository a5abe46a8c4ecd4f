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
    public MechanicInstance(MechanicBoard boardMechanics, FieldBoard board, int fieldIndex, MechanicPlacement sourcePlacement)
    {
        var level = LevelManager.THIS.levelData!;
        BoardMechanics = boardMechanics;
        Board = board;
        this.fieldIndex = fieldIndex;
        Placement = sourcePlacement.Copy();
        Definition = sourcePlacement.definition!;
        Size = sourcePlacement.Size;
        State = new MechanicState(Definition.BuildRules(Placement, level.colorLimit));
        var goalId = MechanicGoals.IdFor(Placement);
        goal = level.TargetCounters.Find(counter => counter.MechanicGoal?.Id == goalId);

        cells = [.. Placement.Cells.Select(position => board.GetSquare(position.X, position.Y)!)];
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

        RemovablePieces = HasRemovablePieces ? new MechanicDirectionalPieces(cells.Length, State.TotalSteps, Size.X) : null;
        view = MechanicView.Create(this);
        view.Refresh();
    }

    public MechanicState State { get; }

    /// <summary>Its own copy: the row of a giant changes while it falls.</summary>
    public MechanicPlacement Placement { get; }

    internal MechanicDefinition Definition { get; }
    internal MechanicSkin? Skin => Placement.Skin;
    internal MechanicBoard BoardMechanics { get; }
    internal FieldBoard Board { get; }

    /// <summary>The cells that it stands on, row by row.</summary>
    internal IReadOnlyList<Square> Cells => cells;

    /// <summary>Columns and rows.</summary>
    internal GridPos Size { get; }

    /// <summary>What lies on the cells and is taken away where it is hit.</summary>
    internal MechanicDirectionalPieces? RemovablePieces { get; }

    private bool HasRemovablePieces =>
        Definition.mode == MechanicMode.Segmented || (Definition.mode == MechanicMode.Layers && Skin?.directionalPieceSprite != null);

    private static float Now => (float)World.Current.Clock.GameTime;

    // ---- what others ask

    public bool IsComplete => State.IsComplete;
    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    /// <summary>Nothing reaches it before the cover is gone.</summary>
    public bool ProtectedByCover => !IsCover && Array.Exists(cells, cell => cell.Mechanic is { IsCover: true } cover && cover != this);

    private bool IsUnreachableForHits => ProtectedByCover || releasedGiant != null;

    /// <summary>Aimed at through one of its cells only.</summary>
    public bool IsTargetCell(Square cell) => !ProtectedByCover && Array.Find(cells, IsTopmostInCell) == cell;

    public bool CanReceivePowerUpAt(Square cell) =>
        !IsUnreachableForHits && State.CanAccept(MechanicHitKind.PowerUp, -1, isAdjacent: false) && !State.IsShieldedInMove(LevelManager.THIS.moveID) && IsTopmostInCell(cell);

    /// <summary>The event has uncovered the object, or has reached this cell before, perhaps from beside it: it won't count again.</summary>
    public bool HasProcessedHit(Square cell, MechanicHit hit) =>
        exposedByEvent == hit.EventId || State.HasProcessedHit(hit.AtCell(Array.IndexOf(cells, cell)));

    /// <summary>It stands on the cell, perhaps below a cover.</summary>
    public bool IsStandingOnCell(Square cell) =>
        Array.IndexOf(cells, cell) is >= 0 and var index && (!State.UsesCells || State.CellRemaining(index) > 0);

    private bool IsTopmostInCell(Square cell) => cell.Mechanic == this && IsStandingOnCell(cell);

    public bool CanJoinFocusCluster(MechanicInstance clusterStart, MechanicHit hit) =>
        !IsUnreachableForHits && exposedByEvent != hit.EventId && Definition.mode == MechanicMode.FocusCluster
        && Definition.targetId == clusterStart.Definition.targetId && State.CanCompleteLinkedCluster(hit);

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
        view.RefreshCoverShade();
        if (World.Current.Assets.HasImages) view.Animate(Now, idleAllowed: false);
    }

    /// <summary>Draws a lantern anew that has been opened.</summary>
    public void RefreshRelay() => view.Refresh();

    /// <summary>Draws one cell of a cover anew, because a neighbour has changed.</summary>
    public void RefreshConnectedCoverTile(int cellIndex) => (view as CellCoverView)?.RefreshCoverOfCell(cellIndex);

    /// <summary>Once in every frame, also for a while after it is complete.</summary>
    /// <returns>True when it moved idly, which only a few may do in one frame.</returns>
    public bool Animate(float now, bool idleAllowed)
    {
        if (releasedGiant != null) return AnimateReleasedFall(releasedGiant, now, idleAllowed);
        return World.Current.WorldRenderer.CanDraw && view.ViewObject.Exists() && view.Animate(now, idleAllowed);
    }
}
