namespace Tarnvik.Board;

/// <summary>The properties of a cell layer, such as sugar or wire. Layers on the board are created from these templates.</summary>
public sealed record CellLayerTemplate(string SpriteName)
{
    public bool CanPiecesEnter { get; init; }
    public bool CanPiecesLeave { get; init; }

    /// <summary>If true, hits can't remove the layer. An example is marshmallow, which the player collects by removing everything on top of it.</summary>
    public bool ResistsHits { get; init; }

    /// <summary>If true, the layer can never be removed, and no piece can pass it.</summary>
    public bool IsIndestructible { get; init; }

    public bool IsDrawnAbovePiece { get; init; }
    public GridPos Size { get; init; } = new(1, 1);
    public int Score { get; init; }

    internal Func<Square> CreateLayer { get; init; } = static () => new SubSquare();
}

/// <summary>The templates for the layers of a cell, grouped by type. The first template of a type is for the lowest layer, which is removed last.</summary>
public static class CellLayerTemplates
{
    private static readonly CellLayerTemplate[] noTemplates = [];

    private static readonly Dictionary<SquareTypes, CellLayerTemplate[]> templatesByType = new()
    {
        [SquareTypes.SugarSquare] = [CreateFloorTemplate("block_sugar_1"), CreateFloorTemplate("block_sugar_2")],
        [SquareTypes.JellyBlock] = [CreateFloorTemplate("block_jelly")],

        // Marshmallow lies under other layers. It is removed automatically when nothing covers it any more.
        [SquareTypes.Marshmallow] = [CreateFloorTemplate("block_marshmallow") with { ResistsHits = true }],

        [SquareTypes.WireBlock] = [CreateCageTemplate("block_wire_1"), CreateCageTemplate("block_wire_2")],
        [SquareTypes.SolidBlock] = [new("block_solid_1"), new("block_solid_2"), new("block_solid_3")],
        [SquareTypes.BigBlock] = [new("block_big_1") { Size = (2, 2) }, new("block_big_2") { Size = (2, 2) }],
        [SquareTypes.UndestrBlock] = [new("block_undestr") { IsIndestructible = true }],
        [SquareTypes.ThrivingBlock] = [new("block_thriving") { CreateLayer = static () => new ThrivingBlock() }],
        [SquareTypes.ChocoSpread] = [new("block_choco_spread") { ResistsHits = true, CreateLayer = static () => new ChocoSpawner() }],
    };

    /// <summary>Returns the templates of a type from the lowest layer up to and including <paramref name="highestIndex"/>. -1 returns all of them.</summary>
    public static ReadOnlySpan<CellLayerTemplate> GetTemplates(SquareTypes type, int highestIndex = -1)
    {
        var templates = templatesByType.GetValueOrDefault(type, noTemplates);
        return highestIndex < 0 ? templates : templates.AsSpan(0, Math.Min(highestIndex + 1, templates.Length));
    }

    private static CellLayerTemplate CreateFloorTemplate(string spriteName) => new(spriteName) { CanPiecesEnter = true, CanPiecesLeave = true };

    private static CellLayerTemplate CreateCageTemplate(string spriteName) => new(spriteName) { CanPiecesEnter = true, IsDrawnAbovePiece = true };
}
