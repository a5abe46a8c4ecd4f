using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>Boards are written row by row; dots are cells without a piece.</summary>
public class MatchSearchTests
{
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
    public void Shapes_earn_their_piece_and_burn_whole_lines(string board, string expected)
    {
        var found = ColorGrid.Parse(board).FindMatches().Select(match => $"{match.SpecialType} {match.Cells.Length}");
        Assert.Equal(expected, string.Join(", ", found));
    }

    [Fact]
    public void A_line_burns_alone_beside_a_piece_of_its_colour()
    {
        var match = Assert.Single(ColorGrid.Parse("1../111").FindMatches());
        Assert.Equal([(0, 1), (1, 1), (2, 1)], match.Cells.Order(Comparer<GridPos>.Create((a, b) => a.X - b.X)));
    }

    [Fact]
    public void A_wall_parts_a_line()
    {
        var grid = ColorGrid.Parse("111");
        grid.AddWall((1, 0), (2, 0));
        Assert.Empty(grid.FindMatches());
    }

    [Theory]
    [InlineData("11211/33133", 2, 0, 2, 1, MULTICOLOR)]
    [InlineData("1121/3313", 2, 0, 2, 1, HORIZONTAL_STRIPED)]
    [InlineData("12/13/41/12", 0, 2, 1, 2, VERTICAL_STRIPED)]
    [InlineData("121/114", 1, 0, 2, 0, MARMALADE)]
    [InlineData("121/344", 1, 0, 2, 0, NONE)]
    public void A_swap_is_tried_without_making_it(string board, int x1, int y1, int x2, int y2, Tarnvik.Pieces.ItemsTypes expected)
    {
        var grid = ColorGrid.Parse(board);
        var found = grid.FindMatchesAfterSwap((x1, y1), (x2, y2));
        Assert.Equal(expected, found.Count == 0 ? NONE : found[0].SpecialType);
        Assert.Equal(ColorGrid.Parse(board)[(x1, y1)], grid[(x1, y1)]);
    }

    /// <summary>What the hints promise: on a board without matches a swap makes one exactly when its two cells' neighbours say so.</summary>
    [Fact]
    public void Every_swap_that_lines_up_three_or_a_square_is_a_match()
    {
        var random = new Random(7);
        for (var round = 0; round < 2000; round++)
        {
            var grid = new ColorGrid(4, 4);
            for (var i = 0; i < 16; i++) grid[(i % 4, i / 4)] = random.Next(4);
            if (grid.FindMatches().Count > 0) continue;
            grid.Swap((1, 1), (2, 1));
            Assert.Equal(HasLineOrSquare(grid), grid.FindMatches().Count > 0);
        }
    }

    private static bool HasLineOrSquare(ColorGrid grid)
    {
        for (var i = 0; i < 16; i++)
        {
            GridPos at = (i % 4, i / 4);
            bool Same(int x, int y) => grid[at + (x, y)] == grid[at];
            if (Same(1, 0) && Same(2, 0) || Same(0, 1) && Same(0, 2) || Same(1, 0) && Same(0, 1) && Same(1, 1)) return true;
        }
        return false;
    }
}
