namespace Tarnvik.Mechanics;

/// <summary>Draws a cloth that covers cells of the board. With some skins, neighbouring cloths of the same kind look like a single cloth.</summary>
internal abstract class CellCoverView : BoardObjectView
{
    protected const int CoverLayerCount = MechanicSkin.SurfaceCount;

    private const int LowestCoverSortingOrder = 70;
    private const int SortingOrdersPerCover = 4;
    private const float CoverFadeOutSeconds = 0.24f;

    protected CellCoverView(MechanicInstance owner) : base(owner)
    {
    }

    public new static CellCoverView Create(MechanicInstance owner) =>
        owner.Skin is { UsePaintedCover: true } ? new CellCoverMeshView(owner) : new CellCoverTilesView(owner);

    /// <summary>The drawing order of the cover, relative to the objects below. If covers overlap, the cover with the higher layer number is in front.</summary>
    protected int CoverSortingOffset => LowestCoverSortingOrder - BodySortingOffset + SortingOrdersPerCover * Math.Clamp(Owner.Placement.coverLayer, 1, 5);

    protected bool CanConnectToNeighbours => Skin is { HasTiledCover: true } or { UsePaintedCover: true };

    public abstract void RefreshCoverOfCell(int cellIndex);

    public override void Refresh()
    {
        for (var cellIndex = 0; cellIndex < Owner.Cells.Count; cellIndex++) RefreshCoverOfCell(cellIndex);
        // The last hit has removed a layer of the cover on one cell. Redraw the neighbouring cells too, because they may no longer connect to this cell.
        if (CanConnectToNeighbours && State.LastCell >= 0) Owner.BoardMechanics.RefreshConnectedCoverNeighbours(Owner, State.LastCell);
    }

    public override void OnHitAccepted(in BoardObjectHitOutcome outcome, float now)
    {
    }

    protected abstract void SetCoverOpacity(float opacity);

    public override bool Animate(float now, bool idleAllowed)
    {
        if (RemovalTime is not { } leaveTime) return false;
        var fadeProgress = Math.Clamp((now - leaveTime) / CoverFadeOutSeconds, 0, 1);
        SetCoverOpacity(1 - fadeProgress);
        if (fadeProgress >= 1) RootObject.Destroy();
        return false;
    }
}
