/*
 * Runs the match search on colour grids alone, without a world or a level. Parse turns the text
 * into a grid, and FindMatches returns matches with their cells and the special piece they earn.
 * FindMatchesAfterSwap answers the same question for a swap that is only considered. The last test
 * sets the search against HasLineOfThreeOrSquare, which knows nothing of shapes and only says
 * whether a match exists.
 */
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>
/// Tests the search for matches on small boards. The boards are written row by row, separated by slashes. Digits are the colours of pieces, and dots are cells
/// without a piece.
/// </summary>
public class MatchSearchTests
{
    /// <summary>
    /// A match needs a line of three or a square of four, and NONE means that it earns no special
    /// piece. In 111/..1 the lower 1 is left out, giving 3 cells, while in 111/11. the third cell
    /// of the line joins the square, giving 5.
    /// </summary>
    [Theory]
    [InlineData("11..", "")]
    [InlineData("11./.1.", "")]
    [InlineData("111", "NONE 3")]
    [InlineData("111/..1", "NONE 3")]
    [InlineData("11/11", "MARMALADE 4")]
    [InlineData("111/11.", "MARMALADE 5")]
    [InlineData("1111", "HORIZONTAL_STRIPED 4")]
    [InlineData("1/1/1/1", "VERTICAL_STRIPED 4")]
    [InlineData("11111", "MULTICOLOR 5")]
    [InlineData("1/1/1/1/1", "MULTICOLOR 5")]
    [InlineData("111111", "MULTICOLOR 6")]
    [InlineData("111/1../1..", "PACKAGE 5")]
    [InlineData("..1/..1/111", "PACKAGE 5")]
    [InlineData("111/.1./.1.", "PACKAGE 5")]
    [InlineData("1../111/1..", "PACKAGE 5")]
    [InlineData(".1./111/.1.", "PACKAGE 5")]
    [InlineData("1111/1.../1...", "PACKAGE 6")]
    [InlineData("11111/..1../..1..", "MULTICOLOR 7")]
    [InlineData("111.222", "NONE 3, NONE 3")]
    [InlineData("111../..111", "NONE 3, NONE 3")]
    public void The_search_finds_all_cells_of_a_match_and_the_special_piece_for_its_shape(string boardText, string expectedMatches)
    {
        var matches = PieceColorGrid.Parse(boardText).FindMatches().Select(match => $"{match.EarnedSpecialType} {match.Cells.Length}");
        Assert.Equal(expectedMatches, string.Join(", ", matches));
    }

    [Fact]
    public void A_match_excludes_a_piece_of_the_same_colour_outside_its_line()
    {
        var match = Assert.Single(PieceColorGrid.Parse("1../111").FindMatches());
        // The cells are sorted by column because the test does not depend on the order in which
        // the search lists them.
        Assert.Equal([(0, 1), (1, 1), (2, 1)], match.Cells.Order(Comparer<GridPos>.Create((a, b) => a.X - b.X)));
    }

    [Fact]
    public void A_wall_between_two_cells_prevents_a_match()
    {
        var grid = PieceColorGrid.Parse("111");
        // The wall leaves a run of two and a single cell, neither long enough.
        grid.AddWall((1, 0), (2, 0));
        Assert.Empty(grid.FindMatches());
    }

    /// <summary>
    /// In 11211/33133 the swap lifts the 1 from row 1 into the gap above, so row 0 becomes 11111
    /// and earns MULTICOLOR. In 121/344 the swap gives 112/344, which has no match, and NONE stands
    /// for the empty list.
    /// </summary>
    [Theory]
    [InlineData("11211/33133", 2, 0, 2, 1, MULTICOLOR)]
    [InlineData("1121/3313", 2, 0, 2, 1, HORIZONTAL_STRIPED)]
    [InlineData("12/13/41/12", 0, 2, 1, 2, VERTICAL_STRIPED)]
    [InlineData("121/114", 1, 0, 2, 0, MARMALADE)]
    [InlineData("121/344", 1, 0, 2, 0, NONE)]
    public void The_match_of_a_possible_swap_is_found_without_changing_the_board(
        string boardText, int fromCol, int fromRow, int toCol, int toRow, Tarnvik.Pieces.ItemsTypes expectedSpecialPiece)
    {
        var grid = PieceColorGrid.Parse(boardText);
        var matches = grid.FindMatchesAfterSwap((fromCol, fromRow), (toCol, toRow));
        Assert.Equal(expectedSpecialPiece, matches.Count == 0 ? NONE : matches[0].EarnedSpecialType);
        Assert.Equal(PieceColorGrid.Parse(boardText)[(fromCol, fromRow)], grid[(fromCol, fromRow)]);
    }

    /// <summary>Compares the game's search for matches with a simpler check, on random boards after a swap.</summary>
    [Fact]
    public void A_match_is_found_exactly_when_there_is_a_line_of_three_or_a_square()
    {
        // The fixed seed gives the same boards in every run, so a failure can be repeated.
        var random = new Random(7);
        for (var round = 0; round < 2000; round++)
        {
            var grid = new PieceColorGrid(4, 4);
            for (var i = 0; i < 16; i++) grid[(i % 4, i / 4)] = random.Next(4);
            // Boards that already hold a match are skipped, so a match found after the swap must
            // come from the swap.
            if (grid.FindMatches().Count > 0) continue;
            grid.Swap((1, 1), (2, 1));
            Assert.Equal(HasLineOfThreeOrSquare(grid), grid.FindMatches().Count > 0);
        }
    }

    /// <summary>
    /// Takes each cell as the left or upper end of a line, or the upper left corner of a square.
    /// Looking right and down is enough, since every line and square has such a cell.
    /// </summary>
    private static bool HasLineOfThreeOrSquare(PieceColorGrid grid)
    {
        for (var i = 0; i < 16; i++)
        {
            GridPos cell = (i % 4, i / 4);
            // Near the edge this asks for places outside the grid, such as (4, 0) from (3, 0). The
            // grid must accept them and return something that equals no colour.
            bool HasSameColor(int x, int y) => grid[cell + (x, y)] == grid[cell];
            if (HasSameColor(1, 0) && HasSameColor(2, 0) || HasSameColor(0, 1) && HasSameColor(0, 2)
                || HasSameColor(1, 0) && HasSameColor(0, 1) && HasSameColor(1, 1)) return true;
        }
        return false;
    }
}
