/*
 * Creates one sprite per cell of the owner and, on refresh, shows those the owner still reports as
 * present.
 */
namespace Tarnvik.Mechanics;

/// <summary>One piece on each cell; the nearest one goes first.</summary>
internal sealed class CellPieces : MechanicBodyPart
{
    private readonly SpriteRenderer[] pieces;

    public CellPieces(MechanicBodyView body, Sprite piece) : base(body) =>
        pieces = [.. body.Owner.Cells.Select((_, i) => AddSprite($"Directional content {i}", 1, piece))];

    public override void Refresh()
    {
        var lift = new Vector2(0, Body.BodySize.Y * Skin!.directionalPieceYOffset);
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].Enabled = Body.Owner.Pieces!.IsPresent(i);
            var size = pieces[i].Sprite!.WorldSize;
            pieces[i].Object.Position = Body.OffsetOfCell(i) + lift;
            // The smaller ratio keeps the sprite's proportions: a 2 by 1 sprite in a 1 by 1 cell
            // gets min(0.41, 0.64) = 0.41.
            pieces[i].Object.Scale = new Vector2(MathF.Min(0.82f * Body.CellSize.X / size.X, 0.64f * Body.CellSize.Y / size.Y));
        }
    }
}
