using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Where pieces fall in more than one direction, they show their way while nothing happens.</summary>
internal sealed class FallDirectionHints(LevelManager manager)
{
    private Coroutine? hintCoroutine;

    /// <summary>Begins anew on the board that is played now.</summary>
    public void Start()
    {
        hintCoroutine?.Stop();
        hintCoroutine = manager.RunCoroutine(IdleItemsDirection());
    }

    private IEnumerator IdleItemsDirection()
    {
        while (manager.field is { } board && board.squaresArray.Select(static cell => cell.direction).Distinct().Count() > 1)
        {
            yield return Wait.Seconds(3);
            if (manager is { GameStatus: GameState.Playing, findMatchesStarted: false })
            {
                foreach (var group in GroupsInFallOrder(board))
                {
                    var shown = false;
                    var end = World.Current.Clock.Time + 1;
                    if (PlayDirectionAnimation(group, () => shown = true)) yield return Wait.Until(() => shown || World.Current.Clock.Time > end);
                }
            }
            yield return Wait.Seconds(1);
        }
    }

    private static IEnumerable<Item>[] GroupsInFallOrder(FieldBoard board) =>
    [
        .. board.GetItems().Where(static piece => piece.square != null)
            .GroupBy(static piece => piece.square!.squaresGroup)
            .OrderByDescending(static group => group.Max(static piece => piece.square!.orderInSequence)),
    ];

    /// <summary>False when none of the pieces is left to nod.</summary>
    private static bool PlayDirectionAnimation(IEnumerable<Item> pieces, Action seen)
    {
        var started = false;
        foreach (var piece in pieces)
        {
            if (piece.destroying || !piece.IsActive) continue;
            started = true;
            piece.DirectionAnimation(seen);
        }
        return started;
    }
}
