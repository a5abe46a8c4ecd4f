namespace Tarnvik.Mechanics;

/// <summary>Draws a cloth that covers cells of the board. The cloth has one image for each layer, and all layers are drawn as one mesh.</summary>
internal sealed class CellCoverMeshView : CellCoverView
{
    private readonly MeshRenderer coverMeshRenderer;
    private readonly SpriteRenderer[] ornamentRenderers;
    private bool needsMeshRebuild;

    public CellCoverMeshView(MechanicInstance owner) : base(owner)
    {
        coverMeshRenderer = AddMesh(Skin!.paintedCoverStages[0].Sheet, CoverSortingOffset + 1, "Painted connected cover");
        ornamentRenderers = [.. owner.Cells.Select((_, cellIndex) =>
        {
            var ornament = AddSprite(RootObject, null, CoverSortingOffset + 2, "Cover detail");
            ornament.Object.Position = GetCellPosition(cellIndex) - CenterPosition;
            return ornament;
        })];
        owner.BoardMechanics.RegisterConnectedCover(owner);
    }

    /// <summary>Returns the sprite for one layer of the cover. Layer 1 is at the bottom, but the array of sprites starts with the top layer.</summary>
    private Sprite GetCoverLayerSprite(int layer) => Skin!.paintedCoverStages[CoverLayerCount - layer];

    private SpriteRegion MaterialWindow(int cellIndex) =>
        Skin!.fullMaterialCover ? MechanicMaterialCoverGeometry.CellWindow(Owner.Cells[cellIndex].col, Owner.Cells[cellIndex].row) : SpriteRegion.WholeSprite;

    public override void RefreshCoverOfCell(int cellIndex)
    {
        needsMeshRebuild = true;
        var remainingHits = Math.Min(State.CellRemaining(cellIndex), CoverLayerCount);
        var ornament = ornamentRenderers[cellIndex];
        ornament.Sprite = remainingHits > 0 ? Skin!.paintedCoverDetails.ElementAtOrDefault(CoverLayerCount - remainingHits) : null;
        ornament.Enabled = ornament.Sprite != null;
        if (ornament.Sprite != null) ornament.Object.Scale = CellSize / ornament.Sprite.WorldSize;
    }

    private void RebuildCoverMesh()
    {
        coverMeshRenderer.Mesh.Clear();
        for (var layer = 1; layer <= CoverLayerCount; layer++)
        {
            var sprite = GetCoverLayerSprite(layer);
            if (Skin!.fullMaterialCover)
            {
                ForEachCoveredCell(layer, (cellIndex, position, neighbourMask) =>
                    MechanicMaterialCoverGeometry.Add(coverMeshRenderer.Mesh, sprite, MaterialWindow(cellIndex), position, CellSize, neighbourMask));
                continue;
            }
            ForEachCoveredCell(layer,
                (_, position, neighbourMask) => MechanicPaintedGeometry.Add(coverMeshRenderer.Mesh, sprite, position, CellSize, neighbourMask));
            ForEachCoveredCell(layer,
                (_, position, neighbourMask) => MechanicPaintedGeometry.AddInnerCorners(coverMeshRenderer.Mesh, sprite, position, CellSize, neighbourMask));
        }
        needsMeshRebuild = false;
    }

    /// <summary>Calls <paramref name="addCell"/> with the index, position and connected neighbours of each cell that still has this layer.</summary>
    private void ForEachCoveredCell(int layer, Action<int, Vector2, int> addCell)
    {
        for (var cellIndex = 0; cellIndex < ornamentRenderers.Length; cellIndex++)
        {
            if (State.CellRemaining(cellIndex) >= layer)
                addCell(cellIndex, GetCellPosition(cellIndex) - CenterPosition, Owner.BoardMechanics.CoverSurfaceMask(Owner, cellIndex, layer));
        }
    }

    public override BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome)
    {
        var cellIndex = State.LastCell;
        // The number of remaining layers no longer includes the layer that this hit has broken, so add 1 to find the broken layer.
        var brokenSprite = GetCoverLayerSprite(Math.Clamp(State.CellRemaining(cellIndex) + 1, 1, CoverLayerCount));
        return new BreakEffectInfo(
            Skin, outcome.Hit.EventId, State.LastClearedCells > 0, brokenSprite, GetCellPosition(cellIndex),
            (1, 1))
        { VisibleSurfaceRegion = MaterialWindow(cellIndex) };
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (needsMeshRebuild) RebuildCoverMesh();
        return base.Animate(now, idleAllowed);
    }

    protected override void SetCoverOpacity(float opacity) => coverMeshRenderer.Tint = Color.White.WithAlpha(opacity);
}
