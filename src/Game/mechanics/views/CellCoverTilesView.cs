/*
 * Draws a cloth cover with separate sprites for each covered cell, in one of three styles: a stack
 * of rounded layers, one connected sprite, or a plain tile on a coloured background. The
 * constructor fixes the style and creates the sprites. The inherited Refresh then calls
 * RefreshCoverOfCell, which turns the cell's remaining hits into visible sprites through
 * UpdateTile. After removal, the inherited Animate fades the tiles through SetCoverOpacity.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws a cloth cover cell by cell. With some skins, neighbouring cells look like one continuous cloth.</summary>
internal sealed class CellCoverTilesView : CellCoverView
{
    private static readonly Color tileBackgroundColor = new(0.055f, 0.3f, 0.32f);

    /// <summary>
    /// The sprites of each cell, in drawing order. Cells with plain tiles have two sprites: a coloured background and the tile's image in front.
    /// </summary>
    private readonly SpriteRenderer[][] tileRenderersByCell;

    /// <summary>
    /// Rounded tiles are tested first in the constructor and in RefreshCoverOfCell, and both must
    /// keep the same order, because the number of sprites per cell depends on it.
    /// </summary>
    private readonly bool hasRoundedTiles, hasPlainTiles;

    public CellCoverTilesView(MechanicInstance owner) : base(owner)
    {
        hasRoundedTiles = Skin is { HasRoundedCover: true };
        hasPlainTiles = !CanConnectToNeighbours;
        tileRenderersByCell = [.. Enumerable.Range(0, owner.Cells.Count)
            .Select(cellIndex => Enumerable.Range(0, hasRoundedTiles ? CoverLayerCount : hasPlainTiles ? 2 : 1).Select(clothLayer =>
        {
            var tile = AddSprite(RootObject, null, CoverSortingOffset + clothLayer + (hasPlainTiles ? 0 : 1), "Cover tile");
            tile.Object.Position = GetCellPosition(cellIndex) - CenterPosition;
            return tile;
        }).ToArray())];
        if (CanConnectToNeighbours) owner.BoardMechanics.RegisterConnectedCover(owner);
    }

    public override void RefreshCoverOfCell(int cellIndex)
    {
        var remainingHits = State.CellRemaining(cellIndex);
        var cellTiles = tileRenderersByCell[cellIndex];
        if (hasRoundedTiles)
        {
            // Layer 1 is the rearmost sprite, at index 0. With 2 hits remaining, layers 1 and 2
            // show and higher ones are hidden.
            for (var layer = 1; layer <= CoverLayerCount; layer++)
            {
                UpdateTile(cellTiles[layer - 1], remainingHits >= layer,
                    Skin!.GetRoundedCover(layer, Owner.BoardMechanics.CoverSurfaceMask(Owner, cellIndex, layer)), MechanicCoverTopology.SpriteToCell);
            }
            return;
        }
        if (!hasPlainTiles)
        {
            UpdateTile(cellTiles[0], remainingHits > 0, Skin!.GetConnectedCover(remainingHits, Owner.BoardMechanics.RoundedCoverMask(Owner, cellIndex)), 1);
            return;
        }
        const float tileSizeInCells = 1.005f;
        UpdateTile(cellTiles[0], remainingHits > 0, WhiteSprite, tileSizeInCells);
        cellTiles[0].Color = tileBackgroundColor;
        var stages = Skin is { coverStages: { Length: > 0 } cover } ? cover : Skin?.progressSprites ?? [];
        // Counts from the end, so the last stage goes with the last hit. With 3 stages, 3 hits
        // give index 0 and 1 hit gives index 2; 5 hits are clamped to 0.
        var stage = stages.Length == 0 ? null : stages[Math.Clamp(stages.Length - remainingHits, 0, stages.Length - 1)];
        UpdateTile(cellTiles[1], remainingHits > 0 && stages.Length > 0, stage, tileSizeInCells);
    }

    private void UpdateTile(SpriteRenderer tile, bool isVisible, Sprite? sprite, float sizeInCells)
    {
        tile.Enabled = isVisible;
        tile.Sprite = sprite;
        // A missing sprite counts as 1 by 1, and the lower bound avoids a division by zero.
        tile.Object.Scale = CellSize * sizeInCells / Vector2.Max(sprite?.WorldSize ?? Vector2.One, new Vector2(0.01f));
    }

    public override BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome) =>
        new(Skin, outcome.Hit.EventId, State.LastClearedCells > 0, null, GetCellPosition(State.LastCell), (1, 1));

    protected override void SetCoverOpacity(float opacity)
    {
        // Replaces only the alpha, so the background keeps its colour.
        foreach (var tile in tileRenderersByCell.SelectMany(static cellTiles => cellTiles)) tile.Color = tile.Color.WithAlpha(opacity);
    }
}
