namespace Tarnvik.Mechanics;

/// <summary>One object on a board: it claims its cells, takes hits for them and gives them back.</summary>
public sealed partial class MechanicInstance : Component
{
    /// <summary>Stands on the board from now on.</summary>
    public MechanicInstance(MechanicBoard driver, FieldBoard board, int fieldIndex, MechanicPlacement source) => throw new NotImplementedException();

    public MechanicState State { get; private set; }

    /// <summary>Its own copy: the row of a giant changes while it falls.</summary>
    public MechanicPlacement Placement { get; private set; }

    public bool IsComplete => State.IsComplete;
    public bool IsCover => Placement.definition!.mode == MechanicMode.CoverGrid;

    /// <summary>Nothing reaches it before the cover is gone.</summary>
    public bool ProtectedByCover => false;

    /// <summary>A free giant that still has to leave the board.</summary>
    public bool NeedsBottomExit => false;

    public bool GiantMoving => false;

    /// <summary>Aimed at through one of its cells only.</summary>
    public bool IsTargetCell(Square cell) => false;

    public bool CanReceivePowerUpAt(Square cell) => false;
    public bool CanJoinFocusCluster(MechanicInstance source, MechanicHit hit) => false;

    /// <summary>The end of a turn.</summary>
    public void EndTurn(int moveId) => throw new NotImplementedException();

    /// <summary>A free giant goes down by one row, or off the board, when there is room.</summary>
    public void TryReserveFall() => throw new NotImplementedException();

    public void CancelFall() => throw new NotImplementedException();

    /// <summary>Draws a lantern anew that has been opened.</summary>
    public void RefreshRelay() => throw new NotImplementedException();

    /// <summary>Draws one cell of a cover anew, because a neighbour has changed.</summary>
    public void RefreshConnectedCoverTile(int cell) => throw new NotImplementedException();

    /// <summary>Once in every frame, also for a while after it is complete.</summary>
    /// <returns>True when it moved idly, which only a few may do in one frame.</returns>
    public bool Animate(float now, bool idleAllowed) => throw new NotImplementedException();
}
