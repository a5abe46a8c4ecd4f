/*
 * Turns the flags of the level manager and the busy pieces of a board into one line of text, with
 * the manager's reasons first and the pieces after them.
 */
namespace Tarnvik.Game.Tests;

/// <summary>Lists what the board is still doing. If a board doesn't settle in time, the test's error message contains this list.</summary>
internal static class BoardActivity
{
    /// <summary>
    /// Without a pipeline, the comparison with true gives false, so no waiting pieces are reported.
    /// A board at rest gives an empty string.
    /// </summary>
    public static string DescribeUnfinishedActions(LevelManager manager, FieldBoard board)
    {
        (bool Holds, string Name)[] reasons =
        [
            (manager.activeSwaps67 > 0, "a swap"), (manager.findMatchesStarted, "a pass"), (manager.checkMatchesAgain, "another pass"),
            (manager.StopFall, "held falls"), (manager.DragBlocked, "blocked touches"), (manager.animateItems.Count > 0, "a flight"),
            (manager.checkTarget, "a check"), (manager.waitForIngredients, "a fruit"),
            (DestroyingPipeline.THIS?.HasPendingFor67(board) == true, "pieces that wait to burst"),
        ];
        return string.Join(", ",
        [
            .. reasons.Where(static reason => reason.Holds).Select(static reason => reason.Name),
            .. board.GetItems().Where(static piece => piece.IsBusy).Select(DescribeBusyPiece),
        ]);
    }

    /// <summary>
    /// A piece can be busy without any of these three flags. Then only its type and position
    /// appear.
    /// </summary>
    private static string DescribeBusyPiece(Item piece) => $"{piece.currentType} {piece.square?.GridPosition}"
        + (piece.destroying ? " burns" : "") + (piece.falling ? " falls" : "") + (piece.needFall ? " should fall" : "");
}
