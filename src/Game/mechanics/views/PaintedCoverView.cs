namespace Tarnvik.Mechanics;

/// <summary>
/// A cover cut from pictures of cloth, one for each layer. All its cells and layers are one mesh, which is cut anew
/// when something about them has changed.
/// </summary>
internal sealed class PaintedCoverView : CoverView
{
    private readonly MeshRenderer cloth;
    private readonly SpriteRenderer[] details;
    private bool stale;

    public PaintedCoverView(MechanicInstance owner) : base(owner)
    {
        cloth = DrawMesh(Skin!.paintedCoverStages[0].Sheet, Above + 1, "Painted connected cover");
        details = [.. owner.Cells.Select((_, cell) =>
        {
            var detail = Draw(Object, null, Above + 2, "Cover detail");
            detail.Object.Position = PlaceOf(cell) - Middle;
            return detail;
        })];
        owner.Driver.RegisterConnectedCover(owner);
    }

    /// <summary>The picture of a layer, counted from 1 at the bottom.</summary>
    private Sprite Stage(int surface) => Skin!.paintedCoverStages[Surfaces - surface];

    private PictureWindow MaterialWindow(int cell) =>
        Skin!.fullMaterialCover ? MechanicMaterialCoverGeometry.CellWindow(Owner.Cells[cell].col, Owner.Cells[cell].row) : PictureWindow.Whole;

    public override void RefreshCell(int cell)
    {
        stale = true;
        var points = Math.Min(State.CellRemaining(cell), Surfaces);
        var detail = details[cell];
        detail.Sprite = points > 0 ? Skin!.paintedCoverDetails.ElementAtOrDefault(Surfaces - points) : null;
        detail.Enabled = detail.Sprite != null;
        if (detail.Sprite != null) detail.Object.Scale = CellSize / detail.Sprite.WorldSize;
    }

    private void Cut()
    {
        cloth.Mesh.Clear();
        for (var surface = 1; surface <= Surfaces; surface++)
        {
            var picture = Stage(surface);
            if (Skin!.fullMaterialCover)
            {
                ForEach(surface, (cell, place, joins) =>
                    MechanicMaterialCoverGeometry.Add(cloth.Mesh, picture, MaterialWindow(cell), place, CellSize, joins));
                continue;
            }
            ForEach(surface, (_, place, joins) => MechanicPaintedGeometry.Add(cloth.Mesh, picture, place, CellSize, joins));
            ForEach(surface, (_, place, joins) => MechanicPaintedGeometry.AddInnerCorners(cloth.Mesh, picture, place, CellSize, joins));
        }
        stale = false;
    }

    /// <summary>Hands over each cell that still has this layer, with its place and the neighbours that it joins.</summary>
    private void ForEach(int surface, Action<int, Vector2, int> add)
    {
        for (var cell = 0; cell < details.Length; cell++)
        {
            if (State.CellRemaining(cell) >= surface) add(cell, PlaceOf(cell) - Middle, Owner.Driver.CoverSurfaceMask(Owner, cell, surface));
        }
    }

    public override MechanicBreak Break(in MechanicChange change)
    {
        var cell = State.LastCell;
        // The hit has taken the layer above what is left.
        var torn = Stage(Math.Clamp(State.CellRemaining(cell) + 1, 1, Surfaces));
        return new MechanicBreak(Skin, change.Hit.EventId, State.LastClearedCells > 0, torn, PlaceOf(cell), (1, 1)) { Window = MaterialWindow(cell) };
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (stale) Cut();
        return base.Animate(now, idleAllowed);
    }

    protected override void Fade(float alpha) => cloth.Tint = Color.White.WithAlpha(alpha);
}
