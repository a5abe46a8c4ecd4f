/*
 * Checks the search for possible moves and the hints that are made from it. MoveSearch is tested
 * alone on small boards, first against a plain trial of the swaps and then with boards whose best
 * move is known. The later tests run whole levels and watch AI.THIS, where a hint counts as shown
 * while TipItem plays the Hint animation.
 */
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Level;

public class HintTests
{
    [Fact]
    public void A_move_is_found_exactly_when_a_swap_makes_a_match()
    {
        const int Side = 4, Colours = 4, Fillings = 4000;
        using var board = new TestBoard("0123/1230/2301/3012");
        // The fixed seed gives the same fillings in every run, so a failure can be repeated.
        var (search, chance) = (new MoveSearch(), new RandomStream(7));
        var none = 0;
        board.Do(() =>
        {
            for (var i = 0; i < Fillings; i++)
            {
                var plan = MatchFreeColours.Generate(Side, Side, Colours, chance);
                // The plan is a flat list, row after row: the cell in column 2 of row 1 gets entry
                // 1 * 4 + 2 = 6.
                foreach (var cell in board.Field.squaresArray) cell.Item!.color = plan[cell.row * Side + cell.col];
                var grid = CombineManager.ReadColors(board.Field);
                // Steps to the right and down are enough, because a swap of two neighbours is the
                // same from either side. Contains drops the steps that lead off the board.
                var possible = board.Field.squaresArray.Any(cell => new GridPos[] { (1, 0), (0, 1) }.Any(step =>
                    grid.Contains(cell.GridPosition + step) && grid.FindMatchesAfterSwap(cell.GridPosition, cell.GridPosition + step).Count > 0));
                var move = search.Find(board.Field);
                Assert.True(possible == move.HasValue, board.ToString());
                if (move is not { } found)
                {
                    none++;
                    continue;
                }
                var from = found.Items[0].square!.GridPosition;
                // It isn't enough that some move exists; the very swap that was returned must make
                // a match.
                Assert.NotEmpty(grid.FindMatchesAfterSwap(from, from + Directions.ToGridStep(found.Swipe)));
            }
            return 0;
        });
        // Both outcomes must have occurred, otherwise the comparison above would have tested only
        // one of them.
        Assert.InRange(none, 1, Fillings - 1);
    }

    [Theory]
    [InlineData("a colour bomb beside a sweet", "0*12/2301/0123", null, "MULTICOLOR NONE")]
    [InlineData("a colour bomb among cherries", "c*cc/2c01/0123", null, "")]
    [InlineData("two special pieces", "0123/2b|1/0123", null, "MARMALADE VERTICAL_STRIPED")]
    [InlineData("they lie before a line", "b|1012/302130/230321", null, "MARMALADE VERTICAL_STRIPED")]
    [InlineData("a special piece and a time bomb", "0123/2tb1/0123", null, "")]
    [InlineData("a line that needs one more", "1012/2130/0321", null, "NONE NONE NONE")]
    [InlineData("the one is in a cage", "1012/2130/0321", "..../.w../....", "")]
    public void What_is_hinted(string what, string pieces, string? layer, string kinds)
    {
        using var board = new TestBoard(pieces, layer: layer);
        var move = board.Do(() => new MoveSearch().Find(board.Field));
        // An empty text stands for no move. The description is compared along with the result so
        // that a failure names its case.
        Assert.Equal((what, kinds), (what, string.Join(' ', move?.Items.Select(piece => piece.currentType) ?? [])));
    }

    [Fact]
    public void A_hint_comes_again_and_again_until_the_player_acts()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells   pieces\n......  101234\n......  012340\n......  123401\n......  234012\n").Start();
        var shown = game.Do(() => AI.THIS!);
        Item? Hinted() => game.Do(() => shown.TipItem is { anim.CurrentClipName: PieceAnimations.Hint } piece ? piece : null);
        for (var i = 0; i < 3; i++)
        {
            Assert.True(game.World.RunUntil(() => Hinted() != null, 5));
            Assert.True(game.World.RunUntil(() => Hinted() == null, 5));
        }

        // A drag that leads nowhere is no reason to stop helping.
        game.Swap(5, 3, new Vector2(-1, 0));
        game.World.Run(1);
        // The swap makes no line, so it isn't counted as a move, and the hints have to go on.
        Assert.Equal(0, game.Manager.moveID);
        Assert.True(game.World.RunUntil(() => Hinted() != null, 8));

        game.Swap(1, 1, new Vector2(0, 1));
        game.World.Run(0.3f);
        Assert.Null(Hinted());
        Assert.Null(game.Do(() => shown.TipItem));
    }

    [Theory]
    [InlineData(3, 0, false)]
    [InlineData(3, 5, true)]
    [InlineData(9, 0, true)]
    public void A_riddle_is_left_to_the_player_until_more_moves_are_taken(int moves, int taken, bool hints)
    {
        using var game = new TestLevel(TestLevel.BoardText.Insert(0, $"moves {moves}\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n")).Start();
        // The moves are added before the wait: 3 + 5 = 8 moves bring a hint within six seconds,
        // while 3 alone bring none.
        game.Do(() => game.Manager.AddMovesOrSeconds(taken));
        Assert.Equal(hints, game.World.RunUntil(() => game.Do(static () => AI.THIS!.TipItem is { anim.CurrentClipName: PieceAnimations.Hint }), 6));
    }
}
