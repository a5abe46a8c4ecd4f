using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A level that can't be read or can't be played; the message names the level and the cell.</summary>
public sealed class InvalidLevelException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>
/// The file of a level: a text that is drawn and changed by hand. A board is a few pictures side by side, each with its
/// heading, and below them what no picture can say. Remarks begin with ";".
/// <code>
/// moves 24
/// colours 5
/// stars 2000 4000 6000
/// goal Sugar
///
/// board bomb-turns=9
/// cells    layer    pieces
/// #.....#  #.....#  #.....#
/// .......  ..sSs..  ..1.1..
/// ..A.a..  .......  .......
///
/// wall 2,0 right 2
/// spawner 3,0 drops=MARMALADE chance=0.05
/// </code>
/// </summary>
public static class LevelFileFormat
{
    /// <summary>Flows of the cells, the usual one first. Letters are teleports: from the capital to the small one.</summary>
    internal static readonly (char Symbol, Vector2 Direction)[] FallDirectionSymbols =
        [('.', Directions.Down), ('v', Directions.Down), ('^', Directions.Up), ('<', Directions.Left), ('>', Directions.Right)];

    /// <summary>Small letters are one layer of a kind, capitals two.</summary>
    internal static readonly Dictionary<char, SquareTypes> LayerSymbols = new()
    {
        ['s'] = SquareTypes.SugarSquare,
        ['w'] = SquareTypes.WireBlock,
        ['b'] = SquareTypes.SolidBlock,
        ['c'] = SquareTypes.ThrivingBlock,
        ['j'] = SquareTypes.JellyBlock,
        ['l'] = SquareTypes.SpiralBlock,
        ['i'] = SquareTypes.UndestrBlock,
        ['g'] = SquareTypes.BigBlock,
        ['m'] = SquareTypes.Marshmallow,
        ['p'] = SquareTypes.ChocoSpread,
    };

    /// <summary>Digits are plain pieces by colour.</summary>
    internal static readonly Dictionary<char, (ItemsTypes Kind, string TemplateName)> PieceSymbols = new()
    {
        ['*'] = (ItemsTypes.MULTICOLOR, ""),
        ['b'] = (ItemsTypes.MARMALADE, ""),
        ['w'] = (ItemsTypes.PACKAGE, ""),
        ['|'] = (ItemsTypes.VERTICAL_STRIPED, ""),
        ['-'] = (ItemsTypes.HORIZONTAL_STRIPED, ""),
        ['l'] = (ItemsTypes.SPIRAL, ""),
        ['t'] = (ItemsTypes.TimeBomb, ""),
        ['c'] = (ItemsTypes.INGREDIENT, "Ingredient1"),
        ['p'] = (ItemsTypes.INGREDIENT, "Ingredient2"),
    };

    internal static readonly PropertySerializer LevelPropertySerializer = PropertySerializer.CreateFor<LevelData>(
        nameof(LevelData.levelNum), nameof(LevelData.fields), nameof(LevelData.limit), nameof(LevelData.limitType), nameof(LevelData.colorLimit),
        nameof(LevelData.star1), nameof(LevelData.star2), nameof(LevelData.star3), nameof(LevelData.targets), nameof(LevelData.TargetCounters));

    internal static readonly PropertySerializer GoalPropertySerializer = PropertySerializer.CreateFor<TargetObject>(nameof(TargetObject.targetType), nameof(TargetObject.count));
    internal static readonly PropertySerializer BoardPropertySerializer = PropertySerializer.CreateFor<FieldData>(
        nameof(FieldData.maxRows), nameof(FieldData.maxCols), nameof(FieldData.levelSquares), nameof(FieldData.mechanics));

    internal static readonly PropertySerializer CellPropertySerializer = PropertySerializer.CreateFor<SquareBlocks>(
        nameof(SquareBlocks.blocks), nameof(SquareBlocks.spawners), nameof(SquareBlocks.item), nameof(SquareBlocks.separatorIndexes));

    internal static readonly PropertySerializer LayerPropertySerializer = PropertySerializer.CreateFor<SquareTypeLayer>(nameof(SquareTypeLayer.squareType));
    internal static readonly PropertySerializer PiecePropertySerializer = PropertySerializer.CreateFor<ItemForEditor>();
    internal static readonly PropertySerializer SpawnerPropertySerializer = PropertySerializer.CreateFor<SingleSpawn>();
    internal static readonly PropertySerializer MechanicPropertySerializer = PropertySerializer.CreateFor<MechanicPlacement>(
        nameof(MechanicPlacement.column), nameof(MechanicPlacement.row), nameof(MechanicPlacement.definition));

    internal static readonly string[] CellSideNames = ["left", "right", "up", "down"];

    public static LevelData Parse(string text, int levelNumber) => new LevelReader(levelNumber).Read(text);

    public static string Write(LevelData level) => LevelWriter.Write(level);

    /// <summary>
    /// A board from its pictures, with rows parted by "/": pieces as digits, "#" for holes, "." for whatever comes.
    /// </summary>
    public static FieldData ParseBoard(string pieces, string? cells = null, params string[] layers)
    {
        var grids = new List<(string, string[])> { ("pieces", pieces.Split('/')) };
        if (cells != null) grids.Add(("cells", cells.Split('/')));
        grids.AddRange(layers.Select(layer => ("layer", layer.Split('/'))));
        return BoardGridParser.Parse(grids);
    }
}
