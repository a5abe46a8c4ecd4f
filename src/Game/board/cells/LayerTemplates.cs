namespace Tarnvik.Board;

/// <summary>One layer as a cell can carry it.</summary>
public sealed record LayerTemplate(string SpriteName)
{
    public bool CanMoveIn { get; init; }
    public bool CanMoveOut { get; init; }

    /// <inheritdoc cref="Square.cannotBeDestroy"/>
    public bool ResistsHits { get; init; }

    /// <inheritdoc cref="Square.undestroyable"/>
    public bool Undestroyable { get; init; }

    /// <inheritdoc cref="Square.aboveItem"/>
    public bool AboveItem { get; init; }
    public GridPos Size { get; init; } = new(1, 1);
    public int Score { get; init; }

    internal Func<Square> CreateLayer { get; init; } = static () => new SubSquare();
}

/// <summary>The layers of each kind, by their number: the first lies lowest and is the last to go.</summary>
public static class LayerTemplates
{
    private static readonly LayerTemplate[] noTemplates = [];

    private static readonly Dictionary<SquareTypes, LayerTemplate[]> templatesByType = new()
    {
        [SquareTypes.SugarSquare] = [FloorLayer("block_sugar_1"), FloorLayer("block_sugar_2")],
        [SquareTypes.JellyBlock] = [FloorLayer("block_jelly")],

        // Lies hidden below other layers and leaves by itself once nothing covers it.
        [SquareTypes.Marshmallow] = [FloorLayer("block_marshmallow") with { ResistsHits = true }],

        [SquareTypes.WireBlock] = [CageLayer("block_wire_1"), CageLayer("block_wire_2")],
        [SquareTypes.SolidBlock] = [new("block_solid_1"), new("block_solid_2"), new("block_solid_3")],
        [SquareTypes.BigBlock] = [new("block_big_1") { Size = (2, 2) }, new("block_big_2") { Size = (2, 2) }],
        [SquareTypes.UndestrBlock] = [new("block_undestr") { Undestroyable = true }],
        [SquareTypes.ThrivingBlock] = [new("block_thriving") { CreateLayer = static () => new ThrivingBlock() }],
        [SquareTypes.ChocoSpread] = [new("block_choco_spread") { ResistsHits = true, CreateLayer = static () => new ChocoSpawner() }],
    };

    /// <summary>The first <paramref name="layer"/> + 1 layers of a kind, or all of them for -1.</summary>
    public static ReadOnlySpan<LayerTemplate> GetLayers(SquareTypes type, int layer = -1)
    {
        var layers = templatesByType.GetValueOrDefault(type, noTemplates);
        return layer < 0 ? layers : layers.AsSpan(0, Math.Min(layer + 1, layers.Length));
    }

    private static LayerTemplate FloorLayer(string sprite) => new(sprite) { CanMoveIn = true, CanMoveOut = true };

    private static LayerTemplate CageLayer(string sprite) => new(sprite) { CanMoveIn = true, AboveItem = true };
}
