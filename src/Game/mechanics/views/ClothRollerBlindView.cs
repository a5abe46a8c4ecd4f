namespace Tarnvik.Mechanics;

/// <summary>Draws a roller blind of cloth with a rail and a hem. It can have any size and direction.</summary>
internal sealed class ClothRollerBlindView : RollerBlindView
{
    private const int PleatsPerCell = 4;

    private const float MinVisibleClothSize = 0.001f;

    private readonly SpriteRenderer[] clothRenderers;
    private readonly SpriteRenderer railRenderer, hemRenderer;

    public ClothRollerBlindView(MechanicInstance owner) : base(owner)
    {
        var hasSimpleCloth = Skin!.simpleBlindCloth;
        var count = !hasSimpleCloth ? BlindLayout.Steps * PleatsPerCell : BlindLayout.Horizontal ? BlindLayout.Height : BlindLayout.Width;
        clothRenderers = [.. Enumerable.Range(0, count).Select(i => AddSprite(RootObject, Skin.blindPanel, 1, $"Blind pleat {i}"))];
        railRenderer = AddSprite(RootObject, Skin.blindRail, 2, "Fixed blind rail");
        hemRenderer = AddSprite(RootObject, Skin.blindHem, 3, "Moving blind hem");
        // A blind that opens sideways is drawn like one that opens upwards or downwards, and then rotated.
        RootObject.Rotation = BlindLayout.Horizontal ? 90 : 0;
    }

    public override void Refresh()
    {
        var isHorizontal = BlindLayout.Horizontal;
        var size = new Vector2(BlindLayout.Width, BlindLayout.Height);
        var coveredSize = isHorizontal ? size with { X = CoveredLengthInCells } : size with { Y = CoveredLengthInCells };
        // The blind rolls up towards its fixed side, so draw the remaining cloth next to this side.
        var fixedSide = BlindLayout.Direction is MechanicBlindDirection.Up or MechanicBlindDirection.Right ? 1 : -1;
        var offset = (size - coveredSize) / 2 * CellSize * fixedSide;
        RootObject.WorldPosition = CenterPosition + offset;

        var extent = coveredSize * CellSize;
        var (blindLength, blindWidth) = isHorizontal ? (extent.X, extent.Y) : (extent.Y, extent.X);
        if (Skin!.simpleBlindCloth) PlaceClothStrips(blindLength, blindWidth);
        else PlaceClothPleats(blindLength, blindWidth);

        // Place the rail at the blind's fixed side. A horizontal blind is rotated by 90°, so its Y axis points to the left instead of up.
        var top = isHorizontal ? -fixedSide : fixedSide;
        PlaceRailOrHem(railRenderer, new Vector2(0, top * blindLength / 2), blindWidth, 0.17f);
        PlaceRailOrHem(hemRenderer, new Vector2(0, -top * blindLength / 2), blindWidth, 0.18f);
    }

    private void PlaceClothStrips(float blindLength, float blindWidth)
    {
        var stripWidth = blindWidth / clothRenderers.Length;
        for (var i = 0; i < clothRenderers.Length; i++)
            PlaceCloth(clothRenderers[i], new Vector2((i + 0.5f) * stripWidth - blindWidth / 2, 0), new Vector2(stripWidth, blindLength));
    }

    private void PlaceClothPleats(float blindLength, float blindWidth)
    {
        var pleatHeight = (BlindLayout.Horizontal ? CellSize.X : CellSize.Y) / PleatsPerCell;
        for (var i = 0; i < clothRenderers.Length; i++)
        {
            var start = i * pleatHeight;
            var thickness = MathF.Min(pleatHeight, blindLength - start);
            PlaceCloth(clothRenderers[i], new Vector2(0, blindLength / 2 - start - thickness / 2), new Vector2(blindWidth, thickness));
        }
    }

    private static void PlaceCloth(SpriteRenderer clothRenderer, Vector2 position, Vector2 size)
    {
        clothRenderer.Enabled = size.Y > MinVisibleClothSize;
        clothRenderer.NineSliceSize = size;
        clothRenderer.Object.Position = position;
    }

    /// <summary>Stretches the rail or the hem to the width of the blind without distorting its ends.</summary>
    private void PlaceRailOrHem(SpriteRenderer renderer, Vector2 position, float blindWidth, float thickness)
    {
        renderer.Enabled = CoveredLengthInCells > MinVisibleClothSize;
        var scale = thickness * CellSize.Y / MathF.Max(renderer.Sprite?.WorldSize.Y ?? 1, 0.001f);
        renderer.NineSliceSize = new Vector2(blindWidth, thickness * CellSize.Y) / scale;
        renderer.Object.Scale = new Vector2(scale);
        renderer.Object.Position = position;
    }
}
