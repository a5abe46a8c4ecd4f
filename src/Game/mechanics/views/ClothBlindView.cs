namespace Tarnvik.Mechanics;

/// <summary>A blind of cloth on a rail, with a hem at its free edge. It can have any size and open in any direction.</summary>
internal sealed class ClothBlindView : RollingBlindView
{
    /// <summary>So many pleats lie on one cell.</summary>
    private const int PleatsPerCell = 4;

    private const float MinVisibleSize = 0.001f;

    private readonly SpriteRenderer[] clothPieces;
    private readonly SpriteRenderer rail, hem;

    public ClothBlindView(MechanicInstance owner) : base(owner)
    {
        var simple = Skin!.simpleBlindCloth;
        var count = !simple ? BlindLayout.Steps * PleatsPerCell : BlindLayout.Horizontal ? BlindLayout.Height : BlindLayout.Width;
        clothPieces = [.. Enumerable.Range(0, count).Select(i => AddSprite(Object, Skin.blindPanel, 1, $"Blind pleat {i}"))];
        rail = AddSprite(Object, Skin.blindRail, 2, "Fixed blind rail");
        hem = AddSprite(Object, Skin.blindHem, 3, "Moving blind hem");
        // What opens sideways is drawn as if it opened upwards, and turned.
        Object.Rotation = BlindLayout.Horizontal ? 90 : 0;
    }

    public override void Refresh()
    {
        var across = BlindLayout.Horizontal;
        var size = new Vector2(BlindLayout.Width, BlindLayout.Height);
        var left = across ? size with { X = CoveredSteps } : size with { Y = CoveredSteps };
        // The covered part stays at the side the blind hangs from.
        var side = BlindLayout.Direction is MechanicBlindDirection.Up or MechanicBlindDirection.Right ? 1 : -1;
        var shift = (size - left) / 2 * CellSize * side;
        Object.WorldPosition = Centre + shift;

        var extent = left * CellSize;
        var (length, width) = across ? (extent.X, extent.Y) : (extent.Y, extent.X);
        if (Skin!.simpleBlindCloth) LayOutStrips(length, width);
        else LayOutPleats(length, width);

        // Turned by 90 degrees, up becomes left.
        var top = across ? -side : side;
        PlaceBeam(rail, new Vector2(0, top * length / 2), width, 0.17f);
        PlaceBeam(hem, new Vector2(0, -top * length / 2), width, 0.18f);
    }

    private void LayOutStrips(float length, float width)
    {
        var breadth = width / clothPieces.Length;
        for (var i = 0; i < clothPieces.Length; i++) PlaceCloth(clothPieces[i], new Vector2((i + 0.5f) * breadth - width / 2, 0), new Vector2(breadth, length));
    }

    private void LayOutPleats(float length, float width)
    {
        var pleat = (BlindLayout.Horizontal ? CellSize.X : CellSize.Y) / PleatsPerCell;
        for (var i = 0; i < clothPieces.Length; i++)
        {
            var start = i * pleat;
            var thickness = MathF.Min(pleat, length - start);
            PlaceCloth(clothPieces[i], new Vector2(0, length / 2 - start - thickness / 2), new Vector2(width, thickness));
        }
    }

    private static void PlaceCloth(SpriteRenderer piece, Vector2 place, Vector2 size)
    {
        piece.Enabled = size.Y > MinVisibleSize;
        piece.SlicedSize = size;
        piece.Object.Position = place;
    }

    /// <summary>A beam keeps the shape of its ends.</summary>
    private void PlaceBeam(SpriteRenderer beam, Vector2 place, float length, float thickness)
    {
        beam.Enabled = CoveredSteps > MinVisibleSize;
        var scale = thickness * CellSize.Y / MathF.Max(beam.Sprite?.WorldSize.Y ?? 1, 0.001f);
        beam.SlicedSize = new Vector2(length, thickness * CellSize.Y) / scale;
        beam.Object.Scale = new Vector2(scale);
        beam.Object.Position = place;
    }
}
