namespace Tarnvik.Mechanics;

/// <summary>A cloth over cells, some layers thick. Cloths of the same kind become one where they touch.</summary>
internal abstract class CoverView : MechanicView
{
    protected const int SurfaceCount = MechanicSkin.SurfaceCount;

    private const int CoverSortingOrder = 70;
    private const int SortingOrdersPerLayer = 4;
    private const float FadeSeconds = 0.24f;

    protected CoverView(MechanicInstance owner) : base(owner)
    {
    }

    public new static CoverView Create(MechanicInstance owner) =>
        owner.Skin is { UsePaintedCover: true } ? new PaintedCoverView(owner) : new TiledCoverView(owner);

    /// <summary>In front of the body, so that the cover lies on everything below it.</summary>
    protected int CoverSortingOffset => CoverSortingOrder - BodySortingOffset + SortingOrdersPerLayer * Math.Clamp(Owner.Placement.coverLayer, 1, 5);

    protected bool JoinsNeighbours => Skin is { HasTiledCover: true } or { UsePaintedCover: true };

    public abstract void RefreshCell(int cell);

    public override void Refresh()
    {
        for (var cell = 0; cell < Owner.Cells.Count; cell++) RefreshCell(cell);
        // What has become thinner, or is gone, lets go of its neighbours.
        if (JoinsNeighbours && State.LastCell >= 0) Owner.Driver.RefreshConnectedCoverNeighbours(Owner, State.LastCell);
    }

    public override void OnHit(in HitOutcome change, float now)
    {
    }

    protected abstract void Fade(float alpha);

    public override bool Animate(float now, bool idleAllowed)
    {
        if (LeftBoardAt is not { } left) return false;
        var t = Math.Clamp((now - left) / FadeSeconds, 0, 1);
        Fade(1 - t);
        if (t >= 1) Object.Destroy();
        return false;
    }
}
