/*
 * Checks that a piece taken from the pool again behaves like a new one. The broad test plays one
 * level twice with the same random seed, once without reuse, and compares the two stories that
 * SwipeAndDescribe writes. The other two tests force one reuse within a single Do and check that
 * what was begun for the old use neither loses its aim nor touches the new one.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>Pieces come back from their pool within a frame, while others may still think of them as what they were.</summary>
public class UsedPieceTests
{
    private const int SwipeCount = 200;

    private static readonly Vector2[] swipeDirections = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    [Theory]
    [InlineData(19)]
    [InlineData(25)]
    [InlineData(97)]
    [InlineData(401)]
    public void Used_pieces_play_like_new_ones(int level) => Assert.Equal(SwipeAndDescribe(level, allNew: true), SwipeAndDescribe(level, allNew: false));

    /// <summary>A hand that hardly waits for the board. Writes down the board after each swipe.</summary>
    private static string SwipeAndDescribe(int level, bool allNew)
    {
        using var game = new TestLevel(Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{level}")!, level);
        // Set before Start, so that the pieces of the first board follow the same rule as later
        // ones.
        game.Do(() => ObjectPooler.Instance.NeverReusesPieces = allNew);
        game.Start();
        // Both runs of a level get the same seed. They draw the same swipes as long as their
        // boards agree, and one difference shows in the story from there on.
        var dice = new RandomStream((ulong)level);
        var search = new MoveSearch();
        var story = "";
        for (var swipe = 0; swipe < SwipeCount; swipe++)
        {
            // The level never ends.
            game.Data.limit = 20;
            foreach (var goal in game.Data.TargetCounters) goal.count = Math.Max(goal.count, 30);
            // Three swipes of four take a possible move. Swipes 0, 4, 8 and so on, and those with
            // no move to be found, go from a random cell in a random direction and may well match
            // nothing.
            if (swipe % 4 > 0 && game.Do(() => search.FindAll(game.Manager.field!)) is { Count: > 0 } moves) game.Do(() => AI.Drag(dice.Pick(moves)));
            else
            {
                var cell = dice.Pick(game.Manager.field!.squaresArray);
                game.Swap(cell.col, cell.row, dice.Pick(swipeDirections));
            }
            // Sweets that have just landed look for their matches only a moment later: that is when most goes on at once.
            game.World.Run(dice.Range(0.02f, 0.3f));
            // Waits at most one second and ignores the result, so the next swipe may fall into
            // work that is still going on.
            game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 1);
            story += $"{swipe}: {game.Do(() => string.Concat(game.Manager.field!.squaresArray.Select(DescribeCell)))}\n";
        }
        return story;
    }

    /// <summary>
    /// Three characters for a piece: first letter of its type, colour or 0 if it cannot be
    /// combined, and ~ while busy. An idle horizontal stripe of colour 2 gives "H2 ", an empty cell
    /// a dot.
    /// </summary>
    private static string DescribeCell(Square cell) => cell.Item is not { } piece ? "."
        : $"{piece.currentType.ToString()[0]}{(piece.Combinable ? piece.color : 0)}{(piece.IsBusy ? '~' : ' ')}";

    [Fact]
    public void A_colour_bomb_clears_the_colour_that_has_struck_it()
    {
        using var game = SpecialPieceBoard.Open();
        var bomb = game.SetPiece(5, 4, ItemsTypes.MULTICOLOR, 0);
        var stripe = game.SetPiece(1, 1, ItemsTypes.HORIZONTAL_STRIPED, 2);
        var struck = game.Do(() =>
        {
            // Handles are kept instead of pieces, because a piece object can be back in use by the
            // time of the check. The stripe is left out, as it is reused on purpose.
            var color = game.Field.GetItemsByColor(2).Where(piece => piece != stripe).Select(static piece => piece.Handle).ToArray();
            bomb.DestroyItem(explodedItem: stripe);
            // The stripe goes back and returns as colour 4 before the bomb has done its work. A
            // bomb that read the colour from the stripe later would clear 4 instead of 2.
            stripe.DestroyBehaviour();
            Assert.Same(stripe, game.Field.GetSquare(1, 1)!.GenItem(falling: false, ItemsTypes.HORIZONTAL_STRIPED, color: 4));
            return color;
        });
        game.World.Run(0.5f);
        Assert.All(struck, static piece => Assert.False(piece.IsValid));
    }

    [Fact]
    public void A_piece_does_not_grow_up_in_the_place_of_another()
    {
        using var game = new TestLevel(SpecialPieceBoard.LevelFileText).Start();
        Assert.True(game.WaitForState(GameState.RegenLevel, 5) && game.WaitForState(GameState.Playing, 5), game.StateDescription);
        var piece = game.Do(() =>
        {
            var cell = game.Manager.field!.GetSquare(4, 4)!;
            var shuffled = cell.Item!;
            shuffled.DestroyBehaviour();
            // Without this the cell might hold another object, and the test would pass without any
            // reuse.
            Assert.Same(shuffled, cell.GenItem(falling: false));
            return shuffled;
        });
        game.World.Step();
        // After one step the piece must have its full size. Growth left over from its former use
        // would show here as another scale.
        Assert.Equal(PieceTemplates.PieceScale, piece.Object.Scale.X, 0.001f);
    }
}
