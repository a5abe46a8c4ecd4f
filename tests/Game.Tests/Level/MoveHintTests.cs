/*
 * Tests the search for possible moves and the hints built on it. The first two tests call
 * PossibleMoveSearch directly on a TestBoard, once against a brute-force check and once on
 * hand-made boards. The other two start a TestLevel and watch the hint through AI.THIS while the
 * world's time runs.
 */
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Level;

public class MoveHintTests
{
    [Fact]
    public void The_move_search_finds_a_move_exactly_when_some_swap_makes_a_match()
    {
        const int Side = 4, Colours = 4, BoardCount = 4000;
        using var board = new TestBoard("0123/1230/2301/3012");
        // The fixed seed gives the same boards in each run, so a failure can be repeated.
        var (search, random) = (new PossibleMoveSearch(), new RandomStream(7));
        var boardsWithoutMove = 0;
        board.RunInWorld(() =>
        {
            for (var i = 0; i < BoardCount; i++)
            {
                var colors = ColouringWithoutMatches.Generate(Side, Side, Colours, random);
                // The colours are stored row by row: column 2 in row 1 takes index 1 * 4 + 2 = 6.
                foreach (var cell in board.Field.squaresArray) cell.Item!.color = colors[cell.row * Side + cell.col];
                var grid = CombineManager.ReadPieceColors(board.Field);
                // Steps in two directions are enough, since each neighbouring pair is then tried
                // once from one of its ends. Contains drops steps that leave the board.
                var hasMove = board.Field.squaresArray.Any(cell => new GridPos[] { (1, 0), (0, 1) }.Any(step =>
                    grid.Contains(cell.GridPosition + step) && grid.FindMatchesAfterSwap(cell.GridPosition, cell.GridPosition + step).Count > 0));
                var move = search.Find(board.Field);
                Assert.True(hasMove == move.HasValue, board.ToString());
                if (move is not { } foundMove)
                {
                    boardsWithoutMove++;
                    continue;
                }
                // The first piece is the one to be swiped. Swapping it in the given direction must
                // really make a match, not merely some other swap.
                var from = foundMove.Pieces[0].square!.GridPosition;
                Assert.NotEmpty(grid.FindMatchesAfterSwap(from, from + Directions.ToGridOffset(foundMove.Swipe)));
            }
            return 0;
        });
        // Makes sure that both outcomes occurred. Otherwise the comparison above could pass
        // without having tested one of them.
        Assert.InRange(boardsWithoutMove, 1, BoardCount - 1);
    }

    /// <summary>
    /// In 1012/2130/0321 the 1 in the second row moves up between two others and completes 111. The
    /// last case puts a cage on just that piece, and no move is left.
    /// </summary>
    [Theory]
    [InlineData("a colour bomb beside a sweet", "0*12/2301/0123", null, "MULTICOLOR NONE")]
    [InlineData("a colour bomb among cherries", "c*cc/2c01/0123", null, "")]
    [InlineData("two special pieces", "0123/2b|1/0123", null, "MARMALADE VERTICAL_STRIPED")]
    [InlineData("they lie before a line", "b|1012/302130/230321", null, "MARMALADE VERTICAL_STRIPED")]
    [InlineData("a special piece and a time bomb", "0123/2tb1/0123", null, "")]
    [InlineData("a line that needs one more", "1012/2130/0321", null, "NONE NONE NONE")]
    [InlineData("the one is in a cage", "1012/2130/0321", "..../.w../....", "")]
    public void The_hint_prefers_special_pieces_and_skips_impossible_moves(string caseName, string pieces, string? layer, string expectedTypes)
    {
        using var board = new TestBoard(pieces, blockLayer: layer);
        var move = board.RunInWorld(() => new PossibleMoveSearch().Find(board.Field));
        // No move gives an empty string. The case name is compared with itself only so that a
        // failure shows it.
        Assert.Equal((caseName, expectedTypes), (caseName, string.Join(' ', move?.Pieces.Select(piece => piece.currentType) ?? [])));
    }

    [Fact]
    public void A_hint_is_repeated_until_the_player_makes_a_move()
    {
        using var game = new TestLevel(
            "moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells   pieces\n......  101234\n......  012340\n......  123401\n......  234012\n")
            .Start();
        var hints = game.RunInWorld(() => AI.THIS!);
        // A tip counts only while its piece plays the hint animation, so the loop below can see
        // each hint begin and end.
        Item? GetHintedPiece() => game.RunInWorld(() => hints.TipItem is { anim.CurrentClipName: PieceAnimations.HintAnimationName } piece ? piece : null);
        for (var i = 0; i < 3; i++)
        {
            Assert.True(game.World.RunUntil(() => GetHintedPiece() != null, 5));
            Assert.True(game.World.RunUntil(() => GetHintedPiece() == null, 5));
        }

        // This swap makes no match, so it is undone and doesn't count as a move. The hints must continue.
        game.Swap(5, 3, new Vector2(-1, 0));
        game.World.RunForSeconds(1);
        // The counter still at 0 proves that the swap was not taken as a move.
        Assert.Equal(0, game.Manager.moveID);
        Assert.True(game.World.RunUntil(() => GetHintedPiece() != null, 8));

        // Moves the 1 up into 101234, which makes 111: a real move, after which the tip must be
        // gone within 0.3 seconds.
        game.Swap(1, 1, new Vector2(0, 1));
        game.World.RunForSeconds(0.3f);
        Assert.Null(GetHintedPiece());
        Assert.Null(game.RunInWorld(() => hints.TipItem));
    }

    [Theory]
    [InlineData(3, 0, false)]
    [InlineData(3, 5, true)]
    [InlineData(9, 0, true)]
    public void A_level_with_very_few_moves_gives_no_hints_until_moves_are_added(int moves, int addedMoves, bool isHintExpected)
    {
        using var game = new TestLevel(TestLevel.DefaultBoardLayout.Insert(0, $"moves {moves}\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n")).Start();
        game.RunInWorld(() => game.Manager.AddMovesOrSeconds(addedMoves));
        // RunUntil returns whether a hint came within 6 seconds. With 3 moves none may come, with
        // 3 + 5 = 8 one must.
        Assert.Equal(isHintExpected,
            game.World.RunUntil(() => game.RunInWorld(static () => AI.THIS!.TipItem is { anim.CurrentClipName: PieceAnimations.HintAnimationName }), 6));
    }
}
