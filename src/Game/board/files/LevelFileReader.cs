/*
 * Reads the text line by line and sorts each line by the state reached so far: settings of the
 * level come before the first "board" line, and after it come grids and lines about single cells.
 * The parts of a board are only collected at first. AddBoardToLevel builds the board from them
 * when the next "board" line or the end of the text is reached. The fields lineNumber and
 * errorLocation follow the work, so that Read can turn a FormatException into a message with its
 * place. The state isn't reset, so an instance reads one text.
 */
using System.Globalization;

namespace Tarnvik.Board;

/// <summary>Reads a level file. <see cref="LevelFileFormat"/> describes the format.</summary>
internal sealed class LevelFileReader(int levelNumber)
{
    private readonly LevelData level = new() { levelNum = levelNumber };

    /// <summary>Lines of the level file that add a detail to a cell, for example "wall 2,0 right". They are applied after the grids of the board.</summary>
    private readonly List<(int Line, string[] Words)> cellDirectives = [];

    /// <summary>
    /// One entry for each heading, from left to right. A line of the grids adds one row to each
    /// entry, so they all have the same number of rows.
    /// </summary>
    private readonly List<(string Heading, List<string> Rows)> boardGrids = [];
    private string[] boardOptions = [];
    /// <summary>
    /// The first stays true from the first "board" line on. The second is true from the line of
    /// headings until the next empty line.
    /// </summary>
    private bool isInBoardSection, isReadingBoardGrids;
    private int lineNumber, boardGridsStartLine;

    /// <summary>The board and the cell that are being read, for error messages.</summary>
    private string errorLocation = "";

    public LevelData Read(string text)
    {
        try
        {
            foreach (var line in text.Split('\n'))
            {
                lineNumber++;
                ReadLine(line);
            }
            // No "board" line follows the last board, so it must be added here.
            AddBoardToLevel();
            return level;
        }
        catch (FormatException error)
        {
            throw new InvalidLevelException($"Level {levelNumber}, {ErrorMessagePrefix}{error.Message}", error);
        }
    }

    private string ErrorMessagePrefix => $"{errorLocation}line {lineNumber}: ";

    private void ReadLine(string line)
    {
        // Splitting at any white space also removes the carriage return of Windows line endings.
        // Since the text is cut at the first ";", even inside quotation marks, values must have it
        // escaped.
        var words = line.Split(';', 2)[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
        {
            // An empty line ends the grids, but a line that contains only a comment doesn't.
            if (!line.Contains(';')) isReadingBoardGrids = false;
            return;
        }
        // Tested before the other kinds of lines, so an empty line must separate the grids from
        // what follows. Otherwise "wall 2,0 right" would be taken as a row of three grids.
        if (isReadingBoardGrids)
        {
            if (words.Length != boardGrids.Count) throw new FormatException($"{boardGrids.Count} grids must be side by side here, not {words.Length}");
            for (var i = 0; i < words.Length; i++) boardGrids[i].Rows.Add(words[i]);
            return;
        }
        if (words[0] == "board")
        {
            // Must run before the lists are cleared, because they still hold the previous board.
            // For the first board it does nothing, as isInBoardSection is set only afterwards.
            AddBoardToLevel();
            isInBoardSection = true;
            boardOptions = words[1..];
            boardGrids.Clear();
            cellDirectives.Clear();
            boardGridsStartLine = lineNumber;
            return;
        }
        if (!isInBoardSection) ReadLevelSettings(words);
        else if (words.All(word => word is "cells" or "layer" or "pieces") && boardGrids.Count == 0)
        {
            boardGrids.AddRange(words.Select(word => (word, new List<string>())));
            isReadingBoardGrids = true;
            boardGridsStartLine = lineNumber;
        }
        else cellDirectives.Add((lineNumber, words));
    }

    private void ReadLevelSettings(string[] words)
    {
        switch (words[0])
        {
            case "moves":
            case "seconds":
                level.limitType = words[0] == "moves" ? LIMIT.MOVES : LIMIT.TIME;
                level.limit = LevelFilePropertySerializer.ParseNumberAt(words, 1);
                break;
            case "colours":
                level.colorLimit = LevelFilePropertySerializer.ParseNumberAt(words, 1);
                break;
            case "stars":
                level.star1 = LevelFilePropertySerializer.ParseNumberAt(words, 1);
                level.star2 = LevelFilePropertySerializer.ParseNumberAt(words, 2);
                level.star3 = LevelFilePropertySerializer.ParseNumberAt(words, 3);
                break;
            case "goal":
                level.targets.Add(ParseGoal(words));
                break;
            default:
                // One line can hold several assignments. The names passed at the end only extend
                // the list of possible names in the error message.
                foreach (var assignment in words)
                {
                    LevelFileFormat.LevelPropertySerializer.ParseAndSetProperty(assignment, level, "moves", "seconds", "colours", "stars", "goal", "board");
                }
                break;
        }
    }

    private static TargetObject ParseGoal(string[] words)
    {
        var goal = new TargetObject { targetType = words.Length > 1 ? words[1] : throw new FormatException("the name of the goal is missing") };
        var firstPropertyIndex = 2;
        // The count is optional: in "goal SugarSquare 20 as-score" the properties start at index
        // 3, without the number at index 2. A word that isn't made of digits is read as a
        // property.
        if (words.Length > 2 && int.TryParse(words[2], NumberStyles.None, CultureInfo.InvariantCulture, out var count))
        {
            goal.count = count;
            firstPropertyIndex = 3;
        }
        foreach (var assignment in words[firstPropertyIndex..]) LevelFileFormat.GoalPropertySerializer.ParseAndSetProperty(assignment, goal);
        return goal;
    }

    // ---- reading boards

    private void AddBoardToLevel()
    {
        if (!isInBoardSection) return;
        var boardName = $"board {level.fields.Count + 1}";
        // The current line is already the next "board" line or the end of the text. While this
        // board is built, lineNumber points back to its own lines. An exception leaves it there
        // for the message.
        var lastLineNumber = lineNumber;
        lineNumber = boardGridsStartLine;
        if (boardGrids.Count == 0 || boardGrids[0].Rows.Count == 0) throw new FormatException("the board has no grid");

        FieldData board;
        try
        {
            board = BoardGridParser.Parse([.. boardGrids.Select(grid => (grid.Heading, grid.Rows.ToArray()))]);
        }
        catch (BoardGridParser.InvalidSymbolException error)
        {
            errorLocation = $"{boardName}, cell {error.Cell.X},{error.Cell.Y}, ";
            lineNumber += error.Cell.Y + 1;
            throw;
        }
        foreach (var option in boardOptions) LevelFileFormat.BoardPropertySerializer.ParseAndSetProperty(option, board);

        // Shared by all directives of this board and then handed to MarkPieceEntryCells, which
        // therefore has to run after the loop.
        var explicitEntryCells = new HashSet<GridPos>();
        foreach (var (directiveLine, words) in cellDirectives)
        {
            lineNumber = directiveLine;
            errorLocation = $"{boardName}, ";
            var cell = words.Length > 1 ? LevelFilePropertySerializer.ParseCellPosition(words[1]) : throw new FormatException($"\"{words[0]}\" needs a cell");
            // ParseCellPosition accepts negative and arbitrarily large numbers, so the position
            // must be checked before it is used.
            if (!board.Contains(cell)) throw new FormatException($"the board has no cell {words[1]}");
            errorLocation = $"{boardName}, cell {words[1]}, ";
            CellDirectiveParser.Apply(board, cell, words[0], words[2..], explicitEntryCells);
        }
        BoardGridParser.MarkPieceEntryCells(board, explicitEntryCells);
        var layersAreGiven = boardOptions.Any(option => option.StartsWith("layers=", StringComparison.Ordinal));
        // Without a "layers=" option, the cell with the most blocks decides: cells with 1, 3 and 2
        // blocks give 3. This comes after the directives, so it counts the blocks of the finished
        // cells.
        if (!layersAreGiven) board.layers = board.levelSquares.Max(square => square.blocks.Count);
        level.fields.Add(board);
        // ReadLine goes on counting from here, so without this the lines of the next board would
        // be numbered wrongly.
        lineNumber = lastLineNumber;
        errorLocation = "";
    }
}
