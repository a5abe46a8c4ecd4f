using System.Globalization;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>Reads one level's file.</summary>
internal sealed class LevelReader(int number)
{
    private readonly LevelData level = new() { levelNum = number };

    /// <summary>What stands below the pictures of a board waits until the board is made.</summary>
    private readonly List<(int Line, string[] Words)> notes = [];

    private readonly List<(string Heading, List<string> Rows)> pictures = [];
    private string[] boardWords = [];
    private bool inBoard, drawing;
    private int line, pictureLine;

    /// <summary>The board and cell that are being read, as a message names them.</summary>
    private string place = "";

    public LevelData Read(string text)
    {
        try
        {
            foreach (var content in text.Split('\n'))
            {
                line++;
                Take(content);
            }
            EndBoard();
            return level;
        }
        catch (FormatException error)
        {
            throw new LevelException($"Level {number}, {Where}{error.Message}", error);
        }
    }

    private string Where => $"{place}line {line}: ";

    private void Take(string content)
    {
        var words = content.Split(';', 2)[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
        {
            // A line that is only a remark doesn't end a picture.
            if (!content.Contains(';')) drawing = false;
            return;
        }
        if (drawing)
        {
            if (words.Length != pictures.Count) throw new FormatException($"{pictures.Count} pictures stand side by side here, not {words.Length}");
            for (var i = 0; i < words.Length; i++) pictures[i].Rows.Add(words[i]);
            return;
        }
        if (words[0] == "board")
        {
            EndBoard();
            inBoard = true;
            boardWords = words[1..];
            pictures.Clear();
            notes.Clear();
            pictureLine = line;
            return;
        }
        if (!inBoard) TakeLevel(words);
        else if (words.All(word => word is "cells" or "layer" or "pieces") && pictures.Count == 0)
        {
            pictures.AddRange(words.Select(word => (word, new List<string>())));
            drawing = true;
            pictureLine = line;
        }
        else notes.Add((line, words));
    }

    private void TakeLevel(string[] words)
    {
        switch (words[0])
        {
            case "moves":
            case "seconds":
                level.limitType = words[0] == "moves" ? LIMIT.MOVES : LIMIT.TIME;
                level.limit = Number(words, 1);
                break;
            case "colours":
                level.colorLimit = Number(words, 1);
                break;
            case "stars":
                level.star1 = Number(words, 1);
                level.star2 = Number(words, 2);
                level.star3 = Number(words, 3);
                break;
            case "goal":
                level.targets.Add(Goal(words));
                break;
            default:
                foreach (var word in words) LevelText.LevelRest.Read(word, level);
                break;
        }
    }

    public static TargetObject Goal(string[] words)
    {
        var goal = new TargetObject { targetType = words.Length > 1 ? words[1] : throw new FormatException("a goal needs its kind") };
        var rest = 2;
        if (words.Length > 2 && int.TryParse(words[2], NumberStyles.None, CultureInfo.InvariantCulture, out var count))
        {
            goal.count = count;
            rest = 3;
        }
        foreach (var word in words[rest..]) LevelText.Goal.Read(word, goal);
        return goal;
    }

    // ---- boards

    private void EndBoard()
    {
        if (!inBoard) return;
        var name = $"board {level.fields.Count + 1}";
        var last = line;
        line = pictureLine;
        if (pictures.Count == 0 || pictures[0].Rows.Count == 0) throw new FormatException("the board has no picture");

        FieldData board;
        try
        {
            board = LevelPictures.Read([.. pictures.Select(picture => (picture.Heading, picture.Rows.ToArray()))]);
        }
        catch (LevelPictures.SignException error)
        {
            place = $"{name}, cell {error.Cell.X},{error.Cell.Y}, ";
            line += error.Cell.Y + 1;
            throw;
        }
        foreach (var word in boardWords) LevelText.Board.Read(word, board);

        var mouths = new HashSet<GridPos>();
        foreach (var (at, words) in notes)
        {
            line = at;
            place = $"{name}, ";
            var cell = words.Length > 1 ? LevelWords.Place(words[1]) : throw new FormatException($"\"{words[0]}\" needs a cell");
            if (!board.Contains(cell)) throw new FormatException($"there is no cell {words[1]}");
            place = $"{name}, cell {words[1]}, ";
            Note(board, cell, words[0], words[2..], mouths);
        }
        LevelPictures.OpenMouths(board, mouths);
        var layersAreGiven = boardWords.Any(word => word.StartsWith("layers=", StringComparison.Ordinal));
        if (!layersAreGiven) board.layers = board.levelSquares.Max(square => square.blocks.Count);
        level.fields.Add(board);
        line = last;
        place = "";
    }

    private static void Note(FieldData board, GridPos cell, string kind, string[] words, HashSet<GridPos> mouths)
    {
        var square = board[cell];
        switch (kind)
        {
            case "wall":
                Wall(board, cell, words);
                break;
            case "big":
                Big(board, cell, words);
                break;
            case "piece":
                square.item ??= new ItemForEditor();
                foreach (var word in words) LevelText.Piece.Read(word, square.item);
                break;
            case "spawner":
                var spawner = new SingleSpawn { position = cell };
                foreach (var word in words) LevelText.Spawner.Read(word, spawner);
                square.spawners.Add(spawner);
                break;
            case "mechanic":
                board.mechanics.Add(Mechanic(cell, words));
                break;
            case "layers":
                square.blocks = [.. words.Select(Layer)];
                break;
            case "cell":
                foreach (var word in words)
                {
                    if (LevelText.Cell.Read(word, square) == "entry") mouths.Add(cell);
                }
                break;
            default:
                throw new FormatException($"\"{kind}\" is none of wall, big, piece, spawner, mechanic, layers, cell");
        }
    }

    /// <summary>Walls at the sides run on downwards, walls above and below run on to the right.</summary>
    private static void Wall(FieldData board, GridPos cell, string[] words)
    {
        var side = words.Length > 0 ? Array.IndexOf(LevelText.Sides, words[0]) : -1;
        if (side < 0) throw new FormatException("a wall stands left, right, up or down of its cell");
        var length = words.Length > 1 ? Number(words, 1) : 1;
        for (var i = 0; i < length; i++)
        {
            var at = cell + (side < 2 ? (0, i) : (i, 0));
            if (!board.Contains(at)) throw new FormatException($"the wall leaves the board at {at.X},{at.Y}");
            board[at].separatorIndexes[side] = true;
        }
    }

    /// <summary>"big 2,3 BigBlock 2x2 turned": one layer on top of all the cells that it covers.</summary>
    private static void Big(FieldData board, GridPos cell, string[] words)
    {
        if (words.Length < 2 || !Enum.TryParse<SquareTypes>(words[0], out var kind) || words[1].Split('x') is not [var width, var height])
            throw new FormatException("a big block is written like: big 2,3 BigBlock 2x2");
        var size = new GridPos(Number([width], 0), Number([height], 0));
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

    public static IEnumerable<(int X, int Y)> Footprint(GridPos size)
    {
        for (var y = 0; y < size.Y; y++)
        {
            for (var x = 0; x < size.X; x++) yield return (x, y);
        }
    }

    private static MechanicPlacement Mechanic(GridPos cell, string[] words)
    {
        var placement = new MechanicPlacement { column = cell.X, row = cell.Y };
        if (words.Length == 0) throw new FormatException("a mechanic needs its name");
        if (words[0] != "-")
        {
            placement.definition = MechanicAssets.Definition(words[0]) ?? throw new FormatException($"there is no mechanic {words[0]}");
        }
        foreach (var word in words[1..]) LevelText.Mechanic.Read(word, placement);
        return placement;
    }

    /// <summary>"SugarSquare", or with what is special about the layer: "BigBlock:size=2,2:rotate".</summary>
    private static SquareTypeLayer Layer(string text)
    {
        var parts = text.Split(':');
        if (!Enum.TryParse<SquareTypes>(parts[0], out var kind)) throw new FormatException($"there is no layer {parts[0]}");
        var layer = new SquareTypeLayer { squareType = kind };
        foreach (var part in parts[1..]) LevelText.Layer.Read(part, layer);
        return layer;
    }

    private static int Number(string[] words, int at) =>
        at < words.Length && int.TryParse(words[at], NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number : throw new FormatException($"\"{string.Join(' ', words)}\" lacks a whole number");
}
