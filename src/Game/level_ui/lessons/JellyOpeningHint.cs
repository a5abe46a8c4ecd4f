using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>The lesson of level 11: before the first move, a hand shows a swap that spreads jelly.</summary>
public sealed class JellyOpeningHint : SwipeLesson
{
    public const int Level = 11;

    private const int BoardColumns = 7, BoardRows = 6;

    private protected override string Caption => "اگه یکی از مهرههای ترکیب روی ژله باشه،\nژله پخش میشه.";

    /// <summary>True in the level of this lesson, if its board still has the size for which the lesson was designed.</summary>
    public static bool ShouldShowFor(LevelManager manager) =>
        manager is { currentLevel: Level, field.fieldData: { maxCols: BoardColumns, maxRows: BoardRows } };

    private protected override (Square, Square)? FindSwap(FieldBoard board)
    {
        if (board.GetSquare(6, 1) is not { } from || board.GetSquare(6, 0) is not { } to) return null;
        if (board.GetSquare(4, 0) is not { } left || board.GetSquare(5, 0) is not { } right) return null;
        var isExpectedBoard = Candy(from, 1) && Candy(to, 0) && Candy(left, 1) && Candy(right, 1) && HasJelly(left) && HasJelly(right) && !HasJelly(to);
        return isExpectedBoard ? (from, to) : null;
    }

    /// <summary>True if the cell holds a plain piece of this colour.</summary>
    public static bool Candy(Square cell, int color) => cell.Item is { currentType: ItemsTypes.NONE } piece && piece.color == color;

    public static bool HasJelly(Square cell) => cell.type == SquareTypes.JellyBlock || cell.IsTypeExist(SquareTypes.JellyBlock);
}
