/*
 * Runs a coroutine that loops as long as the cells of the current board have at least two
 * different directions. Each round takes a snapshot of the pieces, grouped by the squares group of
 * their cell, and animates one group after another. Once the loop has ended, only another call of
 * Start brings it back.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>On boards whose pieces fall in different directions, animates the pieces every few seconds to show these directions.</summary>
internal sealed class FallDirectionHints(LevelManager manager)
{
    private Coroutine? fallHintCoroutine;

    /// <summary>
    /// Stops the previous loop first, so that repeated calls don't leave two loops animating the
    /// same pieces.
    /// </summary>
    public void Start()
    {
        fallHintCoroutine?.Stop();
        fallHintCoroutine = manager.RunCoroutine(IdleItemsDirection());
    }

    private IEnumerator IdleItemsDirection()
    {
        while (manager.field is { } board && board.squaresArray.Select(static cell => cell.direction).Distinct().Count() > 1)
        {
            yield return Wait.Seconds(3);
            if (manager is { GameStatus: GameState.Playing, findMatchesStarted: false })
            {
                foreach (var group in GetPieceGroupsInFallOrder(board))
                {
                    // Declared per group, so a late callback from one group can't end the wait for
                    // the next.
                    var isPlayed = false;
                    var timeoutTime = World.Current.Clock.GameTime + 1;
                    // The first piece to report back ends the wait; the timeout ends it after one
                    // second of game time if none does.
                    if (PlayFallDirectionAnimation(group, () => isPlayed = true))
                        yield return Wait.Until(() => isPlayed || World.Current.Clock.GameTime > timeoutTime);
                }
            }
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>
    /// Groups are sorted by their highest orderInSequence: one that reaches 8 plays before one that
    /// reaches 5.
    /// </summary>
    private static IEnumerable<Item>[] GetPieceGroupsInFallOrder(FieldBoard board) =>
    [
        .. board.GetItems().Where(static piece => piece.square != null)
            .GroupBy(static piece => piece.square!.squaresGroup)
            .OrderByDescending(static group => group.Max(static piece => piece.square!.orderInSequence)),
    ];

    /// <summary>Animates pieces to show in which direction they fall. Returns false if no piece is left to animate.</summary>
    private static bool PlayFallDirectionAnimation(IEnumerable<Item> pieces, Action onPlayed)
    {
        var hasStarted = false;
        foreach (var piece in pieces)
        {
            // The snapshot can be seconds old by now, so pieces may have gone since.
            if (piece.destroying || !piece.IsActive) continue;
            hasStarted = true;
            piece.DirectionAnimation(onPlayed);
        }
        return hasStarted;
    }
}
