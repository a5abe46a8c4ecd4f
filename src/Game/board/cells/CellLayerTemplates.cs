namespace Tarnvik.Board;

/// <summary>One layer as a cell can carry it.</summary>
public sealed record CellLayerTemplate(string SpriteName)
{
    public bool CanPiecesEnter { get; init; }
    public bool CanPiecesLeave { get; init; }

    /// <inheritdoc cref="Square.cannotBeDestroy"/>
    public bool ResistsHits { get; init; }

    /// <inheritdoc cref="Square.undestroyable"/>
    public bool IsIndestructible { get; init; }

    /// <inheritdoc cref="Square.aboveItem"/>
    public bool IsDrawnAbovePiece { get; init; }
    public GridPos Size { get; init; } = new(1, 1);
    public int Score { get; init; }

    internal Func<Square> CreateLayer { get; init; } = static () => new SubSquare();
}

/// <summary>The layers of each kind, by their number: the first lies lowest and is the last to go.</summary>
public static class CellLayerTemplates
{
    private static readonly CellLayerTemplate[] noTemplates = [];

    private static readonly Dictionary<SquareTypes, CellLayerTemplate[]> templatesByType = new()
    {
        [SquareTypes.SugarSquare] = [CreateFloorLayer("block_sugar_1"), CreateFloorLayer("block_sugar_2")],
        [SquareTypes.JellyBlock] = [CreateFloorLayer("block_jelly")],

        // Lies hidden below other layers and leaves by itself once nothing covers it.
        [SquareTypes.Marshmallow] = [CreateFloorLayer("block_marshmallow") with { ResistsHits = true }],

        [SquareTypes.WireBlock] = [CreateCageLayer("block_wire_1"), CreateCageLayer("block_wire_2")],
        [SquareTypes.SolidBlock] = [new("block_solid_1"), new("block_solid_2"), new("block_solid_3")],
        [SquareTypes.BigBlock] = [new("block_big_1") { Size = (2, 2) }, new("block_big_2") { Size = (2, 2) }],
        [SquareTypes.UndestrBlock] = [new("block_undestr") { IsIndestructible = true }],
        [SquareTypes.ThrivingBlock] = [new("block_thriving") { CreateLayer = static () => new ThrivingBlock() }],
        [SquareTypes.ChocoSpread] = [new("block_choco_spread") { ResistsHits = true, CreateLayer = static () => new ChocoSpawner() }],
    };

    /// <summary>The first <paramref name="highestIndex"/> + 1 layers of a kind, or all of them for -1.</summary>
    public static ReadOnlySpan<CellLayerTemplate> GetTemplates(SquareTypes type, int highestIndex = -1)
    {
        var templates = templatesByType.GetValueOrDefault(type, noTemplates);
        return highestIndex < 0 ? templates : templates.AsSpan(0, Math.Min(highestIndex + 1, templates.Length));
    }

    private static CellLayerTemplate CreateFloorLayer(string spriteName) => new(spriteName) { CanPiecesEnter = true, CanPiecesLeave = true };

    private static CellLayerTemplate CreateCageLayer(string spriteName) => new(spriteName) { CanPiecesEnter = true, IsDrawnAbovePiece = true };
}
