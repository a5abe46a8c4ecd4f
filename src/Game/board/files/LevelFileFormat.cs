using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Thrown if a level can't be read or played. The message says what is wrong and, if possible, where.</summary>
public sealed class InvalidLevelException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>
/// The format of level files, which are texts that designers edit by hand. A board consists of grids side by side, each with a heading.
/// Lines below the grids contain what can't be written in a grid. Comments begin with ";".
/// <code>
/// moves 24
/// colours 5
/// stars 2000 4000 6000
/// goal SugarSquare
///
/// board bomb-turns=12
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
    /// <summary>
    /// The characters for the direction in which pieces fall from a cell. Other letters, such as "A" and "a", stand for the two ends of a teleport.
    /// </summary>
    internal static readonly (char Symbol, Vector2 Direction)[] FallDirectionSymbols =
        [('.', Directions.Down), ('v', Directions.Down), ('^', Directions.Up), ('<', Directions.Left), ('>', Directions.Right)];

    /// <summary>The characters for layers of a cell. A lowercase letter stands for one layer, a capital letter for two.</summary>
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

    /// <summary>The characters for special pieces. Plain pieces are written as digits, which are their colours.</summary>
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

    internal static readonly LevelFilePropertySerializer LevelPropertySerializer = LevelFilePropertySerializer.CreateFor<LevelData>(
        nameof(LevelData.levelNum), nameof(LevelData.fields), nameof(LevelData.limit), nameof(LevelData.limitType), nameof(LevelData.colorLimit),
        nameof(LevelData.star1), nameof(LevelData.star2), nameof(LevelData.star3), nameof(LevelData.targets), nameof(LevelData.TargetCounters));

    internal static readonly LevelFilePropertySerializer GoalPropertySerializer = LevelFilePropertySerializer.CreateFor<TargetObject>(
        nameof(TargetObject.targetType), nameof(TargetObject.count));
    internal static readonly LevelFilePropertySerializer BoardPropertySerializer = LevelFilePropertySerializer.CreateFor<FieldData>(
        nameof(FieldData.maxRows), nameof(FieldData.maxCols), nameof(FieldData.levelSquares), nameof(FieldData.mechanics));

    internal static readonly LevelFilePropertySerializer CellPropertySerializer = LevelFilePropertySerializer.CreateFor<SquareBlocks>(
        nameof(SquareBlocks.blocks), nameof(SquareBlocks.spawners), nameof(SquareBlocks.item), nameof(SquareBlocks.separatorIndexes));

    internal static readonly LevelFilePropertySerializer LayerPropertySerializer = LevelFilePropertySerializer.CreateFor<SquareTypeLayer>(
        nameof(SquareTypeLayer.squareType));
    internal static readonly LevelFilePropertySerializer PiecePropertySerializer = LevelFilePropertySerializer.CreateFor<ItemForEditor>();
    internal static readonly LevelFilePropertySerializer SpawnerPropertySerializer = LevelFilePropertySerializer.CreateFor<SingleSpawn>();
    internal static readonly LevelFilePropertySerializer BoardObjectPropertySerializer = LevelFilePropertySerializer.CreateFor<MechanicPlacement>(
        nameof(MechanicPlacement.column), nameof(MechanicPlacement.row), nameof(MechanicPlacement.definition));

    internal static readonly string[] CellSideNames = ["left", "right", "up", "down"];

    public static LevelData Parse(string text, int levelNumber) => new LevelFileReader(levelNumber).Read(text);

    public static string Write(LevelData level) => LevelFileWriter.Write(level);

    /// <summary>Creates a board from short texts in which "/" separates the rows.</summary>
    /// <param name="pieces">Digits are colours, "#" is a hole and "." is a random piece.</param>
    public static FieldData ParseBoard(string pieces, string? cells = null, params string[] layers)
    {
        var grids = new List<(string, string[])> { ("pieces", pieces.Split('/')) };
        if (cells != null) grids.Add(("cells", cells.Split('/')));
        grids.AddRange(layers.Select(layer => ("layer", layer.Split('/'))));
        return BoardGridParser.Parse(grids);
    }
}
