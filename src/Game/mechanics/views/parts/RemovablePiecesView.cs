namespace Tarnvik.Mechanics;

/// <summary>Draws the removable pieces of an object, such as the cream puffs in a box, with one piece on each cell.</summary>
internal sealed class RemovablePiecesView : BoardObjectPartView
{
    private readonly SpriteRenderer[] pieces;

    public RemovablePiecesView(MultiPartObjectView objectView, Sprite pieceSprite) : base(objectView) =>
        pieces = [.. objectView.Owner.Cells.Select((_, i) => AddSpriteToObject($"Directional content {i}", 1, pieceSprite))];

    public override void Refresh()
    {
        var offset = new Vector2(0, ObjectView.BodySize.Y * Skin!.directionalPieceYOffset);
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].Enabled = ObjectView.Owner.RemovablePieces!.IsPresent(i);
            var size = pieces[i].Sprite!.WorldSize;
            pieces[i].Object.Position = ObjectView.GetCellOffsetFromCenter(i) + offset;
            pieces[i].Object.Scale = new Vector2(MathF.Min(0.82f * ObjectView.CellSize.X / size.X, 0.64f * ObjectView.CellSize.Y / size.Y));
        }
    }
}
