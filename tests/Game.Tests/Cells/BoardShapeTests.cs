namespace Tarnvik.Game.Tests.Cells;

public class BoardShapeTests
{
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
    public void A_line_runs_round_every_group_of_cells_and_every_hole(string picture, string apart, string joined)
    {
        var (isCell, cols, rows) = ParseShape(picture);
        string Corners(bool joined) => string.Join(' ', BoardOutline.TraceOutlines(isCell, cols, rows, joined).Select(loop => loop.Count));
        Assert.Equal((apart, joined), (Corners(joined: false), Corners(joined: true)));
    }

    [Fact]
    public void The_frame_keeps_its_distance_from_the_cells()
    {
        var (isCell, cols, rows) = ParseShape(".../.#./..#");
        foreach (var loop in BoardOutline.TraceOutlines(isCell, cols, rows, joined: true))
        {
            var inner = BoardOutline.RoundCorners(loop, 0.1f, 0.26f, 0.4f);
            var outer = BoardOutline.RoundCorners(loop, 0.2f, 0.26f, 0.4f);
            Assert.All(inner.Zip(outer), pair => Assert.Equal(0.1f, Vector2.Distance(pair.First, pair.Second), 0.001f));
        }
    }

    [Theory]
    [InlineData("..../..../....", 1)]
    [InlineData(".##./..../.##.", 5)]
    [InlineData("####", 0)]
    public void Rectangles_cover_each_cell_once(string picture, int most)
    {
        var (isCell, cols, rows) = ParseShape(picture);
        var found = BoardOutline.SplitIntoRectangles(isCell, cols, rows);
        Assert.True(found.Count <= most);
        for (var row = 0; row < rows; row++)
        {
            for (var col = 0; col < cols; col++)
            {
                var over = found.Count(one =>
                    col >= one.From.X && col < one.From.X + one.Size.X && row >= one.From.Y && row < one.From.Y + one.Size.Y);
                Assert.Equal(isCell(col, row) ? 1 : 0, over);
            }
        }
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(6)]
    public void A_planned_colouring_holds_no_match(int colors)
    {
        for (ulong seed = 0; seed < 50; seed++)
        {
            const int Cols = 9, Rows = 10;
            var plan = MatchFreeColours.Generate(Cols, Rows, colors, new RandomStream(seed));
            for (var at = 0; at < plan.Length; at++)
            {
                var (row, col) = Math.DivRem(at, Cols);
                bool Same(int right, int down) => col + right < Cols && row + down < Rows && plan[(row + down) * Cols + col + right] == plan[at];
                Assert.False((Same(1, 0) && Same(2, 0)) || (Same(0, 1) && Same(0, 2)) || (Same(1, 0) && Same(0, 1) && Same(1, 1)));
            }
        }
    }

    [Theory]
    [InlineData("../..", 1, "(0,0)")]
    [InlineData("#.#/#../#.#", 1, "(1,0)")]
    [InlineData("..#/#../##.", 1, null)]
    [InlineData(".../.../...", 2, null)]
    public void One_colour_only_fits_boards_without_room_for_a_match(string picture, int colors, string? cell)
    {
        var (isCell, cols, rows) = ParseShape(picture);
        var squares = Enumerable.Range(0, cols * rows)
            .Select(at => new SquareBlocks
            {
                position = (at % cols, at / cols),
                block = isCell(at % cols, at / cols) ? SquareTypes.EmptySquare : SquareTypes.NONE,
            });
        var board = new FieldData { maxCols = cols, maxRows = rows, levelSquares = [.. squares] };
        Assert.Equal(cell, MatchFreeColours.FindUnavoidableMatch(board, colors)?.ToString());
    }

    /// <summary>Lines across the way of the fall nod together. Those with fewer cells than the board has entries join their neighbours.</summary>
    [Theory]
    [InlineData(">>>/>>>/>>>", "abc/abc/abc")]
    [InlineData("##>##/#>>>#/>>>>>/#>>>#/##>##", "##b##/#abb#/aabbb/#abb#/##b##")]
    public void Pieces_nod_in_groups(string cells, string expected)
    {
        const string Colours = "12121/34343/12121/34343/12121";
        var rows = cells.Split('/');
        var pieces = string.Join('/', rows.Select((row, y) => string.Concat(row.Select((cell, x) => cell == '#' ? '#' : Colours[y * 6 + x]))));
        using var board = new Pieces.TestBoard(pieces, cells, refill: true);
        var seen = board.Field.squaresArray.Where(static cell => !cell.IsNone())
            .OrderBy(static cell => cell.col).Select(static cell => cell.squaresGroup).Distinct().ToList();
        Assert.Equal(expected, string.Join('/', board.Field.squaresArray.Chunk(rows[0].Length)
            .Select(row => string.Concat(row.Select(cell => cell.IsNone() ? '#' : (char)('a' + seen.IndexOf(cell.squaresGroup)))))));
    }

    private static (Func<int, int, bool> IsCell, int Cols, int Rows) ParseShape(string picture)
    {
        var lines = picture.Split('/');
        return ((col, row) =>
            col >= 0 && row >= 0 && row < lines.Length && col < lines[0].Length && lines[row][col] == '.', lines[0].Length, lines.Length);
    }
}
