using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Reads the lines of a level file that add details to certain cells of a board, such as walls.</summary>
internal static class CellDirectiveParser
{
    /// <summary>Applies one line of the level file to a cell of the board.</summary>
    /// <param name="explicitEntryCells">Collects the cells that have an "entry" property in the level file. This property sets whether new pieces enter the
    /// board there.</param>
    public static void Apply(FieldData board, GridPos cell, string directiveName, string[] arguments, HashSet<GridPos> explicitEntryCells)
    {
        var square = board[cell];
        switch (directiveName)
        {
            case "wall":
                AddWall(board, cell, arguments);
                break;
            case "big":
                AddMultiCellBlock(board, cell, arguments);
                break;
            case "piece":
                square.item ??= new ItemForEditor();
                foreach (var argument in arguments) LevelFileFormat.PiecePropertySerializer.ParseAndSetProperty(argument, square.item);
                break;
            case "spawner":
                var spawner = new SingleSpawn { position = cell };
                foreach (var argument in arguments) LevelFileFormat.SpawnerPropertySerializer.ParseAndSetProperty(argument, spawner);
                square.spawners.Add(spawner);
                break;
            case "mechanic":
                board.mechanics.Add(ParseBoardObject(cell, arguments));
                break;
            case "layers":
                square.blocks = [.. arguments.Select(ParseLayer)];
                break;
            case "cell":
                foreach (var argument in arguments)
                {
                    if (LevelFileFormat.CellPropertySerializer.ParseAndSetProperty(argument, square) == "entry") explicitEntryCells.Add(cell);
                }
                break;
            default:
                throw new FormatException($"\"{directiveName}\" is unknown. Possible: wall, big, piece, spawner, mechanic, layers, cell");
        }
    }

    /// <summary>
    /// Adds a wall on one side of a cell. If the wall is several cells long, a vertical wall extends downwards, and a horizontal wall to the right.
    /// </summary>
    private static void AddWall(FieldData board, GridPos cell, string[] arguments)
    {
        var side = arguments.Length > 0 ? Array.IndexOf(LevelFileFormat.CellSideNames, arguments[0]) : -1;
        if (side < 0) throw new FormatException("a wall needs its side of the cell: left, right, up or down");
        var length = arguments.Length > 1 ? LevelFilePropertySerializer.ParseNumberAt(arguments, 1) : 1;
        for (var i = 0; i < length; i++)
        {
            var position = cell + (side < 2 ? (0, i) : (i, 0));
            if (!board.Contains(position)) throw new FormatException($"the wall sticks out of the board at {position.X},{position.Y}");
            board[position].separatorIndexes[side] = true;
        }
    }

    /// <summary>Adds a block that covers several cells, from a line such as "big 2,3 BigBlock 2x2 turned".</summary>
    private static void AddMultiCellBlock(FieldData board, GridPos cell, string[] arguments)
    {
        if (arguments.Length < 2 || !Enum.TryParse<SquareTypes>(arguments[0], out var kind) || arguments[1].Split('x') is not [var width, var height])
            throw new FormatException("a big block must be written like this: big 2,3 BigBlock 2x2");
        var size = new GridPos(LevelFilePropertySerializer.ParseNumberAt([width], 0), LevelFilePropertySerializer.ParseNumberAt([height], 0));
        foreach (var (x, y) in Footprint(size))
        {
            var position = cell + (x, y);
            if (!board.Contains(position) || !board[position].Exists)
                throw new FormatException($"the big block covers a cell that doesn't exist: {position.X},{position.Y}");
            // Insert the block above the cell's empty bottom layer (index 0), but below all other layers that the cell already has.
            board[position].blocks.Insert(1, new SquareTypeLayer
            {
                squareType = kind, size = size, rotate = arguments.Contains("turned"), anotherSquare = position != cell, originalPos = cell,
            });
        }
    }

    public static IEnumerable<(int X, int Y)> Footprint(GridPos size)
    {
        for (var y = 0; y < size.Y; y++)
        {
            for (var x = 0; x < size.X; x++) yield return (x, y);
        }
    }

    private static MechanicPlacement ParseBoardObject(GridPos cell, string[] arguments)
    {
        var placement = new MechanicPlacement { column = cell.X, row = cell.Y };
        if (arguments.Length == 0) throw new FormatException("the name of the mechanic is missing");
        if (arguments[0] != "-")
        {
            placement.definition = BoardObjectRegistry.FindObjectDefinition(arguments[0]) ?? throw new FormatException($"unknown mechanic {arguments[0]}");
        }
        foreach (var argument in arguments[1..]) LevelFileFormat.BoardObjectPropertySerializer.ParseAndSetProperty(argument, placement);
        return placement;
    }

    /// <summary>Reads a layer from a text such as "SugarSquare", or with properties: "BigBlock:size=2,2:rotate".</summary>
    private static SquareTypeLayer ParseLayer(string text)
    {
        var parts = text.Split(':');
        if (!Enum.TryParse<SquareTypes>(parts[0], out var kind)) throw new FormatException($"unknown layer {parts[0]}");
        var layer = new SquareTypeLayer { squareType = kind };
        foreach (var part in parts[1..]) LevelFileFormat.LayerPropertySerializer.ParseAndSetProperty(part, layer);
        return layer;
    }
}
