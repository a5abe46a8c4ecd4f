namespace Tarnvik.Board;

/// <summary>One layer as a cell can carry it.</summary>
public sealed record BlockTemplate(string Sprite)
{
    public bool CanMoveIn { get; init; }
    public bool CanMoveOut { get; init; }

    /// <inheritdoc cref="Square.cannotBeDestroy"/>
    public bool Resists { get; init; }

    /// <inheritdoc cref="Square.undestroyable"/>
    public bool Undestroyable { get; init; }

    /// <inheritdoc cref="Square.aboveItem"/>
    public bool AboveItem { get; init; }
    public GridPos Size { get; init; } = new(1, 1);
    public int Score { get; init; }

    internal Func<Square> Make { get; init; } = static () => new SubSquare();
}

/// <summary>The layers of each kind, by their number: the first lies lowest and is the last to go.</summary>
public static class BlockTemplates
{
    private static readonly BlockTemplate[] none = [];

    private static readonly Dictionary<SquareTypes, BlockTemplate[]> all = new()
    {
        [SquareTypes.SugarSquare] = [Floor("block_sugar_1"), Floor("block_sugar_2")],
        [SquareTypes.JellyBlock] = [Floor("block_jelly")],

        // Lies hidden below other layers and leaves by itself once nothing covers it.
        [SquareTypes.Marshmallow] = [Floor("block_marshmallow") with { Resists = true }],

        [SquareTypes.WireBlock] = [Bars("block_wire_1"), Bars("block_wire_2")],
        [SquareTypes.SolidBlock] = [new("block_solid_1"), new("block_solid_2"), new("block_solid_3")],
        [SquareTypes.BigBlock] = [new("block_big_1") { Size = (2, 2) }, new("block_big_2") { Size = (2, 2) }],
        [SquareTypes.UndestrBlock] = [new("block_undestr") { Undestroyable = true }],
        [SquareTypes.ThrivingBlock] = [new("block_thriving") { Make = static () => new ThrivingBlock() }],
        [SquareTypes.ChocoSpread] = [new("block_choco_spread") { Resists = true, Make = static () => new ChocoSpawner() }],
    };

    /// <summary>The first <paramref name="layer"/> + 1 layers of a kind, or all of them for -1.</summary>
    public static ReadOnlySpan<BlockTemplate> Get(SquareTypes type, int layer = -1)
    {
        var layers = all.GetValueOrDefault(type, none);
        return layer < 0 ? layers : layers.AsSpan(0, Math.Min(layer + 1, layers.Length));
    }

    private static BlockTemplate Floor(string sprite) => new(sprite) { CanMoveIn = true, CanMoveOut = true };

    private static BlockTemplate Bars(string sprite) => new(sprite) { CanMoveIn = true, AboveItem = true };
}
