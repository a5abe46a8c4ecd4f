using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds what would keep a level from being built or played.</summary>
public static class LevelValidator
{
    public const int MinColours = 3;
    public const int MaxColours = 6;

    /// <summary>The first fault with its place; null for a sound level.</summary>
    public static string? FindError(LevelData level)
    {
        if (level.fields.Count == 0) return "it has no board";
        if (level.limit < 1) return "it has neither moves nor time";
        // With fewer colours new pieces match for ever.
        if (level.colorLimit is < MinColours or > MaxColours)
        {
            return $"{MinColours} to {MaxColours} colours are possible, not {level.colorLimit}";
        }
        for (var i = 0; i < level.fields.Count; i++)
        {
            if (FindError(level.fields[i], level.colorLimit) is { } fault) return $"board {i + 1}, {fault}";
        }
        return null;
    }

    private static string? FindError(FieldData board, int colours)
    {
        if (!FallPaths.ExistingCells(board).Any()) return "it has no cell";
        if (FallPaths.FindLoop(board) is { } loop) return $"cell {loop.X},{loop.Y}: pieces would fall in a circle";
        foreach (var square in board.levelSquares)
        {
            if (square.item is { ItemType: ItemsTypes.NONE } piece && piece.Color >= colours)
                return $"cell {square.position.X},{square.position.Y}: colour {piece.Color} is not among the {colours} of the level";
        }
        return MatchFreeColours.FindUnavoidableMatch(board, colours) is { } cell ? $"cell {cell.X},{cell.Y}: every filling would match here" : null;
    }
}
