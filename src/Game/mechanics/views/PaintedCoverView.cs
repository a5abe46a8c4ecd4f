namespace Tarnvik.Mechanics;

/// <summary>
/// A cover cut from pictures of cloth, one for each layer. All its cells and layers are one mesh, which is cut anew
/// when something about them has changed.
/// </summary>
internal sealed class PaintedCoverView : CoverView
{
    private readonly MeshRenderer clothRenderer;
    private readonly SpriteRenderer[] detailRenderers;
    private bool needsMeshRebuild;

    public PaintedCoverView(MechanicInstance owner) : base(owner)
    {
        clothRenderer = AddMesh(Skin!.paintedCoverStages[0].Sheet, CoverSortingOffset + 1, "Painted connected cover");
        detailRenderers = [.. owner.Cells.Select((_, cell) =>
        {
            var detail = AddSprite(Object, null, CoverSortingOffset + 2, "Cover detail");
            detail.Object.Position = CellPosition(cell) - Centre;
            return detail;
        })];
        owner.Driver.RegisterConnectedCover(owner);
    }

    /// <summary>The picture of a layer, counted from 1 at the bottom.</summary>
    private Sprite SpriteOfSurface(int surface) => Skin!.paintedCoverStages[SurfaceCount - surface];

    private SpriteRegion MaterialWindow(int cell) =>
        Skin!.fullMaterialCover ? MechanicMaterialCoverGeometry.CellWindow(Owner.Cells[cell].col, Owner.Cells[cell].row) : SpriteRegion.WholeSprite;

    public override void RefreshCell(int cell)
    {
        needsMeshRebuild = true;
        var points = Math.Min(State.CellRemaining(cell), SurfaceCount);
        var detail = detailRenderers[cell];
        detail.Sprite = points > 0 ? Skin!.paintedCoverDetails.ElementAtOrDefault(SurfaceCount - points) : null;
        detail.Enabled = detail.Sprite != null;
        if (detail.Sprite != null) detail.Object.Scale = CellSize / detail.Sprite.WorldSize;
    }

    private void RebuildMesh()
    {
        clothRenderer.Mesh.Clear();
        for (var surface = 1; surface <= SurfaceCount; surface++)
        {
            var picture = SpriteOfSurface(surface);
            if (Skin!.fullMaterialCover)
            {
                ForEachCoveredCell(surface, (cell, place, joins) =>
                    MechanicMaterialCoverGeometry.Add(clothRenderer.Mesh, picture, MaterialWindow(cell), place, CellSize, joins));
                continue;
            }
            ForEachCoveredCell(surface, (_, place, joins) => MechanicPaintedGeometry.Add(clothRenderer.Mesh, picture, place, CellSize, joins));
            ForEachCoveredCell(surface, (_, place, joins) => MechanicPaintedGeometry.AddInnerCorners(clothRenderer.Mesh, picture, place, CellSize, joins));
        }
        needsMeshRebuild = false;
    }

    /// <summary>Hands over each cell that still has this layer, with its place and the neighbours that it joins.</summary>
    private void ForEachCoveredCell(int surface, Action<int, Vector2, int> add)
    {
        for (var cell = 0; cell < detailRenderers.Length; cell++)
        {
            if (State.CellRemaining(cell) >= surface) add(cell, CellPosition(cell) - Centre, Owner.Driver.CoverSurfaceMask(Owner, cell, surface));
        }
    }

    public override BreakInfo DescribeBreak(in HitOutcome change)
    {
        var cell = State.LastCell;
        // The hit has taken the layer above what is left.
        var torn = SpriteOfSurface(Math.Clamp(State.CellRemaining(cell) + 1, 1, SurfaceCount));
        return new BreakInfo(Skin, change.Hit.EventId, State.LastClearedCells > 0, torn, CellPosition(cell), (1, 1)) { SurfaceRegion = MaterialWindow(cell) };
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (needsMeshRebuild) RebuildMesh();
        return base.Animate(now, idleAllowed);
    }

    protected override void Fade(float alpha) => clothRenderer.Tint = Color.White.WithAlpha(alpha);
}
