/*
 * Returns the first mistake found in a level as part of a sentence, or null if the checks find
 * none. The public method checks the level's own values, then hands each board to the private one
 * and puts the board's number before its answer. LoadingManager.LoadForPlay adds the level number
 * and throws.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds mistakes that would make a level impossible to create or play.</summary>
public static class LevelValidator
{
    public const int MinColours = 3;
    public const int MaxColours = 6;

    public static string? FindError(LevelData level)
    {
        if (level.fields.Count == 0) return "it has no board";
        if (level.limit < 1) return "it has neither moves nor time";
        // With too few colours, falling pieces would make new matches without end.
        if (level.colorLimit is < MinColours or > MaxColours)
        {
            return $"{MinColours} to {MaxColours} colours are allowed, not {level.colorLimit}";
        }
        for (var i = 0; i < level.fields.Count; i++)
        {
            if (FindError(level.fields[i], level.colorLimit) is { } error) return $"board {i + 1}, {error}";
        }
        return null;
    }

    private static string? FindError(FieldData board, int colourCount)
    {
        // Later checks run only if the earlier ones pass, so the search for matches gets a board
        // that has cells and no endless fall loop.
        if (!FallPaths.GetCellsExceptHoles(board).Any()) return "it has no cells";
        if (FallPaths.FindEndlessFallLoop(board) is { } loopCell) return $"cell {loopCell.X},{loopCell.Y}: pieces would fall in an endless loop";
        foreach (var square in board.levelSquares)
        {
            // With 4 colours, 0 to 3 are allowed and 4 is refused. Items of other types aren't
            // checked for their colour.
            if (square.item is { ItemType: ItemsTypes.NONE } piece && piece.Color >= colourCount)
                return $"cell {square.position.X},{square.position.Y}: colour {piece.Color} is too high, because the level has {colourCount} colours, counted from 0";
        }
        return ColouringWithoutMatches.FindUnavoidableMatch(board, colourCount) is { } cell
            ? $"cell {cell.X},{cell.Y}: all possible colours would create a match here"
            : null;
    }
}
