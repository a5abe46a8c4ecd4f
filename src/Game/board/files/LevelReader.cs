using System.Globalization;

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
                level.limit = LevelWords.Number(words, 1);
                break;
            case "colours":
                level.colorLimit = LevelWords.Number(words, 1);
                break;
            case "stars":
                level.star1 = LevelWords.Number(words, 1);
                level.star2 = LevelWords.Number(words, 2);
                level.star3 = LevelWords.Number(words, 3);
                break;
            case "goal":
                level.targets.Add(Goal(words));
                break;
            default:
                foreach (var word in words) LevelText.LevelRest.Read(word, level);
                break;
        }
    }

    private static TargetObject Goal(string[] words)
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
            LevelNotes.Take(board, cell, words[0], words[2..], mouths);
        }
        LevelPictures.OpenMouths(board, mouths);
        var layersAreGiven = boardWords.Any(word => word.StartsWith("layers=", StringComparison.Ordinal));
        if (!layersAreGiven) board.layers = board.levelSquares.Max(square => square.blocks.Count);
        level.fields.Add(board);
        line = last;
        place = "";
    }
}
