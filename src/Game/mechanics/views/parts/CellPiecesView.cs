namespace Tarnvik.Mechanics;

/// <summary>Draws one removable piece on each cell of an object, such as the cream puffs in a box. A hit removes the nearest piece.</summary>
internal sealed class CellPiecesView : MechanicBodyPartView
{
    private readonly SpriteRenderer[] pieces;

    public CellPiecesView(MechanicBodyView body, Sprite pieceSprite) : base(body) =>
        pieces = [.. body.Owner.Cells.Select((_, i) => AddSpriteToBody($"Directional content {i}", 1, pieceSprite))];

    public override void Refresh()
    {
        var offset = new Vector2(0, BodyView.BodySize.Y * Skin!.directionalPieceYOffset);
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].Enabled = BodyView.Owner.RemovablePieces!.IsPresent(i);
            var size = pieces[i].Sprite!.WorldSize;
            pieces[i].Object.Position = BodyView.GetCellOffsetFromCenter(i) + offset;
            pieces[i].Object.Scale = new Vector2(MathF.Min(0.82f * BodyView.CellSize.X / size.X, 0.64f * BodyView.CellSize.Y / size.Y));
        }
    }
}
