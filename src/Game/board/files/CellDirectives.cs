/*
 * Applies one line of a level file to one cell, on a board whose cells already exist. Apply
 * chooses by the line's kind: walls and big blocks may reach into neighbouring cells, the rest
 * stays with the given cell or adds to the board's mechanics. Words of the form of a property go
 * to the serializers in LevelText. Lines build on each other, so their order can matter, and
 * malformed ones end in a FormatException.
 */
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>The lines below the pictures of a board, which say of one cell what no picture can.</summary>
internal static class CellDirectives
{
    /// <param name="cell">Which the note is about.</param>
    /// <param name="mouths">Gets the cells of which the file itself says whether pieces enter there.</param>
    public static void Apply(FieldData board, GridPos cell, string kind, string[] words, HashSet<GridPos> mouths)
    {
        // The cell must lie on the board. The indexer only computes a position in the array: with
        // 5 columns, 5,0 would give the cell 0,1.
        var square = board[cell];
        switch (kind)
        {
            case "wall":
                AddWall(board, cell, words);
                break;
            case "big":
                AddBigBlock(board, cell, words);
                break;
            case "piece":
                // Keeps a piece that is already there and only changes its properties. A new one
                // starts with the random colour, -1.
                square.item ??= new ItemForEditor();
                foreach (var word in words) LevelText.PieceProperties.SetProperty(word, square.item);
                break;
            case "spawner":
                var spawner = new SingleSpawn { position = cell };
                foreach (var word in words) LevelText.SpawnerProperties.SetProperty(word, spawner);
                square.spawners.Add(spawner);
                break;
            case "mechanic":
                board.mechanics.Add(ParseMechanic(cell, words));
                break;
            case "layers":
                // Replaces the whole list, ground included, so this also drops the layer of an
                // earlier "big" line from this cell.
                square.blocks = [.. words.Select(ParseLayer)];
                break;
            case "cell":
                foreach (var word in words)
                {
                    // Remembers the cell, so that MarkEntryCells can be told to leave its value
                    // alone.
                    if (LevelText.CellProperties.SetProperty(word, square) == "entry") mouths.Add(cell);
                }
                break;
            default:
                throw new FormatException($"\"{kind}\" is none of wall, big, piece, spawner, mechanic, layers, cell");
        }
    }

    /// <summary>Walls at the sides run on downwards, walls above and below run on to the right.</summary>
    private static void AddWall(FieldData board, GridPos cell, string[] words)
    {
        // The index found here is also used for separatorIndexes, so SideNames must keep the same
        // order: left, right, up, down.
        var side = words.Length > 0 ? Array.IndexOf(LevelText.SideNames, words[0]) : -1;
        if (side < 0) throw new FormatException("a wall stands left, right, up or down of its cell");
        var length = words.Length > 1 ? PropertySerializer.ParseNumber(words, 1) : 1;
        for (var i = 0; i < length; i++)
        {
            // "right 3" at 2,1 marks 2,1, 2,2 and 2,3, while "up 3" marks 2,1, 3,1 and 4,1.
            var at = cell + (side < 2 ? (0, i) : (i, 0));
            if (!board.Contains(at)) throw new FormatException($"the wall leaves the board at {at.X},{at.Y}");
            board[at].separatorIndexes[side] = true;
        }
    }

    /// <summary>"big 2,3 BigBlock 2x2 turned": one layer on top of all the cells that it covers.</summary>
    private static void AddBigBlock(FieldData board, GridPos cell, string[] words)
    {
        if (words.Length < 2 || !Enum.TryParse<SquareTypes>(words[0], out var kind) || words[1].Split('x') is not [var width, var height])
            throw new FormatException("a big block is written like: big 2,3 BigBlock 2x2");
        var size = new GridPos(PropertySerializer.ParseNumber([width], 0), PropertySerializer.ParseNumber([height], 0));
        // Each covered cell gets a layer object of its own. For 2x2 at 2,3 these are 2,3, 3,3, 2,4
        // and 3,4; all name 2,3 as originalPos, and only there is anotherSquare false. A second
        // big block on the same cell slides in beneath the first.
        foreach (var (x, y) in Footprint(size))
        {
            var at = cell + (x, y);
            if (!board.Contains(at) || !board[at].Exists) throw new FormatException($"the big block has no ground at {at.X},{at.Y}");
            // Right on the ground: what the pictures draw covers it.
            board[at].blocks.Insert(1, new SquareTypeLayer
            {
                squareType = kind, size = size, rotate = words.Contains("turned"), anotherSquare = at != cell, originalPos = cell,
            });
        }
    }

    /// <summary>
    /// Yields offsets from the first cell, row by row, and none if a side is zero.
    /// </summary>
    public static IEnumerable<(int X, int Y)> Footprint(GridPos size)
    {
        for (var y = 0; y < size.Y; y++)
        {
            for (var x = 0; x < size.X; x++) yield return (x, y);
        }
    }

    private static MechanicPlacement ParseMechanic(GridPos cell, string[] words)
    {
        var placement = new MechanicPlacement { column = cell.X, row = cell.Y };
        if (words.Length == 0) throw new FormatException("a mechanic needs its name");
        // A "-" leaves the definition unset, and only the properties that follow are applied.
        if (words[0] != "-")
        {
            placement.definition = MechanicAssets.FindDefinition(words[0]) ?? throw new FormatException($"there is no mechanic {words[0]}");
        }
        foreach (var word in words[1..]) LevelText.MechanicProperties.SetProperty(word, placement);
        return placement;
    }

    /// <summary>"SugarSquare", or with what is special about the layer: "BigBlock:size=2,2:rotate".</summary>
    private static SquareTypeLayer ParseLayer(string text)
    {
        // The colon separates the properties, so a value can contain a comma, as in "size=2,2",
        // but no colon.
        var parts = text.Split(':');
        if (!Enum.TryParse<SquareTypes>(parts[0], out var kind)) throw new FormatException($"there is no layer {parts[0]}");
        var layer = new SquareTypeLayer { squareType = kind };
        foreach (var part in parts[1..]) LevelText.LayerProperties.SetProperty(part, layer);
        return layer;
    }
}
