/*
 * Covers each cell with a stack of sprites in one of three ways: rounded surfaces, a single tile
 * joined to its neighbours, or a backing with a stage picture on it. The constructor fixes the way
 * and the number of tiles, and RefreshCell must follow the same choice when it indexes them.
 */
namespace Tarnvik.Mechanics;

/// <summary>A cover of tiles: plain ones, or some that are drawn for every way to join their neighbours.</summary>
internal sealed class TiledCoverView : CoverView
{
    private static readonly Color backingColor = new(0.055f, 0.3f, 0.32f);

    /// <summary>The surfaces of each cell from the lowest up; plain tiles lie on a backing.</summary>
    private readonly SpriteRenderer[][] tiles;

    private readonly bool isRounded, isPlain;

    public TiledCoverView(MechanicInstance owner) : base(owner)
    {
        isRounded = Skin is { HasRoundedCover: true };
        isPlain = !JoinsNeighbours;
        tiles = [.. Enumerable.Range(0, owner.Cells.Count).Select(cell => Enumerable.Range(0, isRounded ? SurfaceCount : isPlain ? 2 : 1).Select(surface =>
        {
            var tile = AddSprite(Object, null, CoverSortingOffset + surface + (isPlain ? 0 : 1), "Cover tile");
            tile.Object.Position = CellPosition(cell) - Centre;
            return tile;
        }).ToArray())];
        if (JoinsNeighbours) owner.Driver.RegisterConnectedCover(owner);
    }

    public override void RefreshCell(int cell)
    {
        var points = State.CellRemaining(cell);
        var own = tiles[cell];
        if (isRounded)
        {
            // Surfaces count from 1 but the array from 0. With 2 points left, surfaces 1 and 2
            // show and higher ones are hidden.
            for (var surface = 1; surface <= SurfaceCount; surface++)
            {
                UpdateTile(own[surface - 1], points >= surface,
                    Skin!.GetRoundedCover(surface, Owner.Driver.CoverSurfaceMask(Owner, cell, surface)), MechanicCoverTopology.SpriteToCell);
            }
            return;
        }
        if (!isPlain)
        {
            UpdateTile(own[0], points > 0, Skin!.GetConnectedCover(points, Owner.Driver.RoundedCoverMask(Owner, cell)), 1);
            return;
        }
        // Slightly more than a cell, so that neighbouring tiles overlap and leave no gap.
        const float overlap = 1.005f;
        UpdateTile(own[0], points > 0, White, overlap);
        own[0].Color = backingColor;
        var stages = Skin is { coverStages: { Length: > 0 } cover } ? cover : Skin?.progressSprites ?? [];
        // With 3 stages, 3 points give index 0 and 1 point gives index 2; more points stay at 0.
        // Without stages only the backing shows.
        var stage = stages.Length == 0 ? null : stages[Math.Clamp(stages.Length - points, 0, stages.Length - 1)];
        UpdateTile(own[1], points > 0 && stages.Length > 0, stage, overlap);
    }

    private void UpdateTile(SpriteRenderer tile, bool seen, Sprite? sprite, float cells)
    {
        tile.Enabled = seen;
        tile.Sprite = sprite;
        tile.Object.Scale = CellSize * cells / Vector2.Max(sprite?.WorldSize ?? Vector2.One, new Vector2(0.01f));
    }

    public override BreakInfo DescribeBreak(in HitOutcome change) =>
        new(Skin, change.Hit.EventId, State.LastClearedCells > 0, null, CellPosition(State.LastCell), (1, 1));

    protected override void Fade(float alpha)
    {
        // Replaces the opacity but keeps the colour, so the backing stays tinted.
        foreach (var tile in tiles.SelectMany(static own => own)) tile.Color = tile.Color.WithAlpha(alpha);
    }
}
