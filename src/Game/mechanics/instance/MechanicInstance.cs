using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>One object on a board, such as a vase. It blocks its cells until they are cleared.</summary>
public sealed partial class MechanicInstance : Component
{
    private readonly int fieldIndex;
    private readonly TargetCounter? goal;
    private BoardObjectView view;

    /// <summary>A solid layer that is added to each of the object's cells, so that no piece can enter them.</summary>
    private readonly Square proxy;

    /// <summary>For each cell, the object that lies under this object, or null if there is none.</summary>
    private readonly MechanicInstance?[] underlying;

    private Square[] cells;

    /// <summary>The ID of the event (such as an explosion) that removed the cover from this object. The same event can't hit the object as well.</summary>
    private long exposedByEvent;

    /// <summary>Creates the object and immediately blocks its cells, so that no piece can enter them.</summary>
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
        view = BoardObjectView.Create(this);
        view.Refresh();
    }

    public MechanicState State { get; }

    /// <summary>
    /// The object's position and settings, copied from the level's data. The object can move during the game, but the level's data must stay unchanged.
    /// </summary>
    public MechanicPlacement Placement { get; }

    internal MechanicDefinition Definition { get; }
    internal MechanicSkin? Skin => Placement.Skin;
    internal MechanicBoard BoardMechanics { get; }
    internal FieldBoard Board { get; }

    /// <summary>The cells that the object stands on, row by row.</summary>
    internal IReadOnlyList<Square> Cells => cells;

    /// <summary>The size of the object in cells: columns and rows.</summary>
    internal GridPos Size { get; }

    /// <summary>The parts of the object that are removed one by one, such as cream puffs in a box. Null if it has none.</summary>
    internal MechanicDirectionalPieces? RemovablePieces { get; }

    private bool HasRemovablePieces =>
        Definition.mode == MechanicMode.Segmented || (Definition.mode == MechanicMode.Layers && Skin?.directionalPieceSprite != null);

    private static float Now => (float)World.Current.Clock.GameTime;

    // ---- state

    public bool IsComplete => State.IsComplete;
    public bool IsCover => Definition.mode == MechanicMode.CoverGrid;

    /// <summary>True while a cover lies on any cell of this object, so that nothing can hit the object. Always false if the object itself is a cover.</summary>
    public bool ProtectedByCover => !IsCover && Array.Exists(cells, cell => cell.Mechanic is { IsCover: true } cover && cover != this);

    private bool IsUnreachableForHits => ProtectedByCover || fallingGiantAnimal != null;

    /// <summary>Returns whether bears usually aim at this cell of the object. Bears are special pieces that fly to a target.</summary>
    public bool IsTargetCell(Square cell) => !ProtectedByCover && Array.Find(cells, IsTopmostInCell) == cell;

    public bool CanReceivePowerUpAt(Square cell) =>
        !IsUnreachableForHits && State.CanAccept(MechanicHitKind.PowerUp, -1, isAdjacent: false) && !State.IsShieldedInMove(LevelManager.THIS.moveID)
            && IsTopmostInCell(cell);

    /// <summary>
    /// Returns whether the event that caused this hit, such as an explosion, has already hit or uncovered the object. On covers and shelves, only hits on this
    /// cell count.
    /// </summary>
    public bool HasProcessedHit(Square cell, MechanicHit hit) =>
        exposedByEvent == hit.EventId || State.HasProcessedHit(hit.AtCell(Array.IndexOf(cells, cell)));

    /// <summary>Returns whether the object is still present on the cell, even if a cover lies on top.</summary>
    public bool IsStandingOnCell(Square cell) =>
        Array.IndexOf(cells, cell) is >= 0 and var index && (!State.UsesCells || State.CellRemaining(index) > 0);

    private bool IsTopmostInCell(Square cell) => cell.Mechanic == this && IsStandingOnCell(cell);

    public bool CanJoinFocusCluster(MechanicInstance clusterStart, MechanicHit hit) =>
        !IsUnreachableForHits && exposedByEvent != hit.EventId && Definition.mode == MechanicMode.FocusCluster
        && Definition.targetId == clusterStart.Definition.targetId && State.CanCompleteLinkedCluster(hit);

    // ---- turns and animation

    public void EndTurn(int moveId)
    {
        if (!State.EndTurn(moveId)) return;
        view.OnTurnEnded(Now);
    }

    /// <summary>Draws the object once when its board is created. Until the player reaches this board, the object is visible but not animated.</summary>
    public void DrawInitialState()
    {
        view.RefreshDarkOverlay();
        if (World.Current.Assets.HasImages) view.Animate(Now, idleAllowed: false);
    }

    /// <summary>Redraws a lantern that has just been unlocked. Lanterns are lit in order: each one stays locked until the previous one is lit.</summary>
    public void RefreshRelay() => view.Refresh();

    /// <summary>Redraws one cell of a cover after a cover next to it has changed.</summary>
    public void RefreshConnectedCoverTile(int cellIndex) => (view as CellCoverView)?.RefreshCoverOfCell(cellIndex);

    /// <summary>Draws the next frame of the object's animation. Called in each frame, even after the object is cleared, so that it can fade out.</summary>
    /// <returns>True if the object is playing its idle animation. The board limits how many objects do so in each frame.</returns>
    public bool Animate(float now, bool idleAllowed)
    {
        if (fallingGiantAnimal != null) return AnimateReleasedFall(fallingGiantAnimal, now, idleAllowed);
        return World.Current.WorldRenderer.CanShowVisualEffects && view.RootObject.Exists() && view.Animate(now, idleAllowed);
    }
}
