/*
 * Builds a LevelData from the lines of one text, and turns a FormatException into a LevelException
 * that names the place. ReadLine sorts the lines into level values, grid rows and directives. Grid
 * rows and directives are only collected; FinishBoard makes the board from them at the next
 * "board" line or at the end of the text. The fields carry this state from line to line, and Read
 * fills one level object, so an instance serves for a single text.
 */
using System.Globalization;

namespace Tarnvik.Board;

/// <summary>Reads one level's file.</summary>
internal sealed class LevelReader(int number)
{
    private readonly LevelData level = new() { levelNum = number };

    /// <summary>What stands below the pictures of a board waits until the board is made.</summary>
    private readonly List<(int Line, string[] Words)> cellDirectives = [];

    private readonly List<(string Heading, List<string> Rows)> grids = [];
    private string[] boardOptions = [];
    /// <summary>
    /// Once isInBoard is set, it stays set, so level values must stand before the first board.
    /// </summary>
    private bool isInBoard, isReadingGrids;
    private int lineNumber, gridStartLine;

    /// <summary>The board and cell that are being read, as a message names them.</summary>
    private string locationText = "";

    public LevelData Read(string text)
    {
        try
        {
            foreach (var content in text.Split('\n'))
            {
                lineNumber++;
                ReadLine(content);
            }
            // No further "board" line follows the last board, so it is finished here.
            FinishBoard();
            return level;
        }
        catch (FormatException error)
        {
            throw new LevelException($"Level {number}, {ErrorPosition}{error.Message}", error);
        }
    }

    private string ErrorPosition => $"{locationText}line {lineNumber}: ";

    private void ReadLine(string content)
    {
        // Everything after the first semicolon is a remark. Splitting at white space also removes
        // the carriage return that Windows line ends leave behind.
        var words = content.Split(';', 2)[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
        {
            // A line that is only a remark doesn't end a picture.
            if (!content.Contains(';')) isReadingGrids = false;
            return;
        }
        if (isReadingGrids)
        {
            // Each row of a grid is one word without spaces. A blank line must follow the grids,
            // or the first directive would be taken for a row.
            if (words.Length != grids.Count) throw new FormatException($"{grids.Count} pictures stand side by side here, not {words.Length}");
            for (var i = 0; i < words.Length; i++) grids[i].Rows.Add(words[i]);
            return;
        }
        if (words[0] == "board")
        {
            // The previous board still needs the collected grids and directives, so it is finished
            // before they are cleared.
            FinishBoard();
            isInBoard = true;
            boardOptions = words[1..];
            grids.Clear();
            cellDirectives.Clear();
            gridStartLine = lineNumber;
            return;
        }
        if (!isInBoard) ReadLevelLine(words);
        else if (words.All(word => word is "cells" or "layer" or "pieces") && grids.Count == 0)
        {
            grids.AddRange(words.Select(word => (word, new List<string>())));
            isReadingGrids = true;
            gridStartLine = lineNumber;
        }
        else cellDirectives.Add((lineNumber, words));
    }

    private void ReadLevelLine(string[] words)
    {
        switch (words[0])
        {
            case "moves":
            case "seconds":
                level.limitType = words[0] == "moves" ? LIMIT.MOVES : LIMIT.TIME;
                level.limit = PropertySerializer.ParseNumber(words, 1);
                break;
            case "colours":
                level.colorLimit = PropertySerializer.ParseNumber(words, 1);
                break;
            case "stars":
                level.star1 = PropertySerializer.ParseNumber(words, 1);
                level.star2 = PropertySerializer.ParseNumber(words, 2);
                level.star3 = PropertySerializer.ParseNumber(words, 3);
                break;
            case "goal":
                level.targets.Add(ParseGoal(words));
                break;
            default:
                foreach (var word in words) LevelText.LevelProperties.SetProperty(word, level);
                break;
        }
    }

    private static TargetObject ParseGoal(string[] words)
    {
        var goal = new TargetObject { targetType = words.Length > 1 ? words[1] : throw new FormatException("a goal needs its kind") };
        var rest = 2;
        // The count is optional and consists of digits only. In "goal x 12 p" it is 12 and
        // properties start at word 3; in "goal x p" they start at word 2. A number too large for
        // int is treated as a property.
        if (words.Length > 2 && int.TryParse(words[2], NumberStyles.None, CultureInfo.InvariantCulture, out var count))
        {
            goal.count = count;
            rest = 3;
        }
        foreach (var word in words[rest..]) LevelText.GoalProperties.SetProperty(word, goal);
        return goal;
    }

    // ---- boards

    private void FinishBoard()
    {
        if (!isInBoard) return;
        var name = $"board {level.fields.Count + 1}";
        // lineNumber is borrowed to point error messages at the lines of this board, and gets its
        // value back at the end. After an error it keeps the position for the message.
        var last = lineNumber;
        lineNumber = gridStartLine;
        if (grids.Count == 0 || grids[0].Rows.Count == 0) throw new FormatException("the board has no picture");

        FieldData board;
        try
        {
            board = BoardTextGrids.Parse([.. grids.Select(picture => (picture.Heading, picture.Rows.ToArray()))]);
        }
        catch (BoardTextGrids.InvalidSignException error)
        {
            locationText = $"{name}, cell {error.Cell.X},{error.Cell.Y}, ";
            lineNumber += error.Cell.Y + 1;
            throw;
        }
        foreach (var word in boardOptions) LevelText.BoardProperties.SetProperty(word, board);

        var mouths = new HashSet<GridPos>();
        foreach (var (at, words) in cellDirectives)
        {
            // The position is set before the cell is parsed, so that an error in the cell itself
            // already names the right line and board.
            lineNumber = at;
            locationText = $"{name}, ";
            var cell = words.Length > 1 ? PropertySerializer.ParseCell(words[1]) : throw new FormatException($"\"{words[0]}\" needs a cell");
            if (!board.Contains(cell)) throw new FormatException($"there is no cell {words[1]}");
            locationText = $"{name}, cell {words[1]}, ";
            CellDirectives.Apply(board, cell, words[0], words[2..], mouths);
        }
        BoardTextGrids.MarkEntryCells(board, mouths);
        var layersAreGiven = boardOptions.Any(word => word.StartsWith("layers=", StringComparison.Ordinal));
        // This comes after the directives, because they can change the stacks. A layers option on
        // the board line takes precedence over the tallest stack.
        if (!layersAreGiven) board.layers = board.levelSquares.Max(square => square.blocks.Count);
        level.fields.Add(board);
        lineNumber = last;
        locationText = "";
    }
}
