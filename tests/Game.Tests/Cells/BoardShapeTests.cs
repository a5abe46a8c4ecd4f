/*
 * Checks the calculations on the shape of a board: its outline, its split into rectangles,
 * starting colours without matches and groups of cells that fall side by side. Most tests turn a
 * text into a cell test and a size with ParseBoardShape() and pass these to the code under test.
 * Only the test for groups builds a real board.
 */
namespace Tarnvik.Game.Tests.Cells;

public class BoardShapeTests
{
    /// <summary>
    /// Each number is the corner count of one closed loop. Two cells that touch only at a corner
    /// give two loops of 4, or one loop of 8 if joined. For holes it is the other way round:
    /// joining the cells between two diagonal holes splits their common loop of 8 into two loops of
    /// 4.
    /// </summary>
    [Theory]
    [InlineData("#", "", "")]
    [InlineData(".", "4", "4")]
    [InlineData("..", "4", "4")]
    [InlineData(".#/..", "6", "6")]
    [InlineData(".#/#.", "4 4", "8")]
    [InlineData("#./.#", "4 4", "8")]
    [InlineData(".../.#./...", "4 4", "4 4")]
    [InlineData("..../.#../..#./....", "4 8", "4 4 4")]
    [InlineData("..../..#./.#../....", "4 8", "4 4 4")]
    [InlineData("#.../.#../....", "10", "6 4")]
    public void The_board_outline_surrounds_every_group_of_cells_and_every_hole(string boardText, string expectedSeparateCorners, string joined)
    {
        var (isCell, cols, rows) = ParseBoardShape(boardText);
        string CountCorners(bool joined) => string.Join(' ', BoardOutline.TraceOutlines(isCell, cols, rows, joined).Select(loop => loop.Count));
        Assert.Equal((expectedSeparateCorners, joined), (CountCorners(joined: false), CountCorners(joined: true)));
    }

    [Fact]
    public void The_board_border_has_the_same_thickness_everywhere()
    {
        var (isCell, cols, rows) = ParseBoardShape(".../.#./..#");
        foreach (var loop in BoardOutline.TraceOutlines(isCell, cols, rows, joinAtCorners: true))
        {
            var inner = BoardOutline.RoundCorners(loop, 0.1f, 0.26f, 0.4f);
            var outer = BoardOutline.RoundCorners(loop, 0.2f, 0.26f, 0.4f);
            // Both outlines come from the same loop with offsets of 0.1 and 0.2, so points with
            // the same index must lie 0.1 apart, in the rounded corners too.
            Assert.All(inner.Zip(outer), pair => Assert.Equal(0.1f, Vector2.Distance(pair.First, pair.Second), 0.001f));
        }
    }

    [Theory]
    [InlineData("..../..../....", 1)]
    [InlineData(".##./..../.##.", 5)]
    [InlineData("####", 0)]
    public void The_board_is_split_into_rectangles_that_cover_each_cell_exactly_once(string boardText, int maxRectangles)
    {
        var (isCell, cols, rows) = ParseBoardShape(boardText);
        var rectangles = BoardOutline.SplitIntoRectangles(isCell, cols, rows);
        // The number is an upper limit, so a better split also passes. The second shape needs
        // five: the middle row and four single cells.
        Assert.True(rectangles.Count <= maxRectangles);
        for (var row = 0; row < rows; row++)
        {
            for (var col = 0; col < cols; col++)
            {
                var coveringRectangles = rectangles.Count(rectangle =>
                    col >= rectangle.From.X && col < rectangle.From.X + rectangle.Size.X && row >= rectangle.From.Y
                        && row < rectangle.From.Y + rectangle.Size.Y);
                // A hole must be covered by no rectangle, and a cell by exactly one, so overlaps
                // fail as well as gaps.
                Assert.Equal(isCell(col, row) ? 1 : 0, coveringRectangles);
            }
        }
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(6)]
    public void Generated_starting_colours_contain_no_match(int colors)
    {
        for (ulong seed = 0; seed < 50; seed++)
        {
            const int Cols = 9, Rows = 10;
            var generatedColors = ColouringWithoutMatches.Generate(Cols, Rows, colors, new RandomStream(seed));
            for (var index = 0; index < generatedColors.Length; index++)
            {
                var (row, col) = Math.DivRem(index, Cols);
                // The colours are stored row by row. Without the check of the column, the cell to
                // the right of index 8 would be index 9, the start of the next row.
                bool HasSameColor(int right, int down) =>
                    col + right < Cols && row + down < Rows && generatedColors[(row + down) * Cols + col + right] == generatedColors[index];
                // Each cell is tested as the first of three in a row or column and as the upper
                // left of a 2x2 square, so every match is found from one of its cells.
                Assert.False((HasSameColor(1, 0) && HasSameColor(2, 0)) || (HasSameColor(0, 1) && HasSameColor(0, 2))
                    || (HasSameColor(1, 0) && HasSameColor(0, 1) && HasSameColor(1, 1)));
            }
        }
    }

    /// <summary>
    /// With one colour, any three cells in a line or any 2x2 square must match. The steps in the
    /// third shape contain neither, and two colours are enough to fill a 3x3 board.
    /// </summary>
    [Theory]
    [InlineData("../..", 1, "(0,0)")]
    [InlineData("#.#/#../#.#", 1, "(1,0)")]
    [InlineData("..#/#../##.", 1, null)]
    [InlineData(".../.../...", 2, null)]
    public void A_board_with_an_unavoidable_match_is_reported_with_the_cell_of_that_match(string boardText, int colorCount, string? expectedCell)
    {
        var (isCell, cols, rows) = ParseBoardShape(boardText);
        var squares = Enumerable.Range(0, cols * rows)
            .Select(index => new SquareBlocks
            {
                position = (index % cols, index / cols),
                block = isCell(index % cols, index / cols) ? SquareTypes.EmptySquare : SquareTypes.NONE,
            });
        var board = new FieldData { maxCols = cols, maxRows = rows, levelSquares = [.. squares] };
        Assert.Equal(expectedCell, ColouringWithoutMatches.FindUnavoidableMatch(board, colorCount)?.ToString());
    }

    /// <summary>
    /// In the first text, ">" is a cell whose pieces fall to the right, and "#" is a hole. In the second text, cells with the same letter form a group.
    /// </summary>
    [Theory]
    [InlineData(">>>/>>>/>>>", "abc/abc/abc")]
    [InlineData("##>##/#>>>#/>>>>>/#>>>#/##>##", "##b##/#abb#/aabbb/#abb#/##b##")]
    public void Neighbouring_cells_whose_pieces_fall_side_by_side_form_a_group(string cells, string expectedGroups)
    {
        const string Colours = "12121/34343/12121/34343/12121";
        var rows = cells.Split('/');
        // A row of Colours takes six characters with its slash, hence y * 6 + x.
        var pieces = string.Join('/', rows.Select((row, y) => string.Concat(row.Select((cell, x) => cell == '#' ? '#' : Colours[y * 6 + x]))));
        using var board = new Pieces.TestBoard(pieces, cells, hasRefill: true);
        // Sorting by column before Distinct() gives the letters from left to right, so "a" is the
        // group that reaches furthest left.
        var groups = board.Field.squaresArray.Where(static cell => !cell.IsNone())
            .OrderBy(static cell => cell.col).Select(static cell => cell.squaresGroup).Distinct().ToList();
        Assert.Equal(expectedGroups, string.Join('/', board.Field.squaresArray.Chunk(rows[0].Length)
            .Select(row => string.Concat(row.Select(cell => cell.IsNone() ? '#' : (char)('a' + groups.IndexOf(cell.squaresGroup)))))));
    }

    /// <summary>
    /// The function returns false outside the text, so callers may ask for cells beyond the edge.
    /// The first line sets the width, so the other lines must be as long.
    /// </summary>
    private static (Func<int, int, bool> IsCell, int Cols, int Rows) ParseBoardShape(string boardText)
    {
        var lines = boardText.Split('/');
        return ((col, row) =>
            col >= 0 && row >= 0 && row < lines.Length && col < lines[0].Length && lines[row][col] == '.', lines[0].Length, lines.Length);
    }
}
