/*
 * Checks how the camera fits a board between the panels, first by calculation and then in a
 * running level. The first two tests call TryFit with a phone screen and a free area and compare
 * size, offset and slack. The last one resizes the window of a real level and projects each cell
 * onto the screen.
 */
using Area = Tarnvik.Board.BoardCameraFit.Area;

namespace Tarnvik.Game.Tests.Level;

public class BoardCameraTests
{
    private static readonly Area phoneScreen = new(0, 0, 720, 1280);

    /// <summary>
    /// The camera shows twice its size in height and 720/1280 of that in width. In the first case
    /// 10.8 / 0.95 / 1.125 gives 10.105, the margin being taken off at both sides. The high board
    /// needs 20 units in 1000 of 1280 pixels, so 12.8. A margin of 0.9 counts as 0.2, and 10.8 /
    /// 0.6 / 1.125 gives 16.
    /// </summary>
    [Theory]
    [InlineData("as wide as allowed", 0.025f, 0.015f, 10.8f, 10.8f, 10.105f)]
    [InlineData("a high board decides by its height", 0, 0, 5, 20, 12.8f)]
    [InlineData("a margin above a fifth is a fifth", 0.9f, 0, 10.8f, 1, 16f)]
    [InlineData("nothing to show", 0, 0, 0, 10, null)]
    public void The_camera_size_fits_the_board_into_the_free_area(string caseName, float sideMargin, float gap, float width, float height, float? expectedSize)
    {
        var hasFit = BoardCameraFit.TryFit(width, height, 720f / 1280, phoneScreen, new Area(0, 200, 720, 1000), sideMargin, gap, out var fit);
        Assert.Equal((caseName, expectedSize != null), (caseName, hasFit));
        if (expectedSize is { } expected) Assert.Equal(expected, fit.Size, 0.001f);
    }

    [Fact]
    public void The_board_is_centred_in_the_free_area_of_the_screen()
    {
        Assert.True(BoardCameraFit.TryFit(10, 10, 720f / 1280, phoneScreen, new Area(0, 100, 720, 900), 0, 0, out var fit));
        // The centre of the area between the bars is 90 pixels below the screen's centre. To centre the board in this area, the camera must be 90 pixels above
        // the board's centre.
        Assert.Equal((0, 90 * 2 * fit.Size / 1280, 0), (fit.OffsetX, fit.OffsetY, fit.SlackX));
        // The width decides the size, 10 / 1.125 = 8.89. The free height then shows 12.5 units for
        // a board of 10, which leaves 1.25 on each side.
        Assert.Equal(1.25f, fit.SlackY, 0.001f);
    }

    [Theory]
    [InlineData(720, 1280)]
    [InlineData(360, 640)]
    [InlineData(1366, 700)]
    [InlineData(1366, 700, 3)]
    [InlineData(600, 1400)]
    public void Every_cell_is_visible_between_the_panels_and_side_borders_at_any_window_size(int width, int height, int rows = 9)
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells\n"
            + string.Concat(Enumerable.Repeat(".........\n", rows))).Start();
        // Resized after the start, so the level has to fit its camera again while it runs.
        game.RunInWorld(() => Screen.Current.SizeInPixels = (width, height));
        game.World.RunForSeconds(0.1f);
        game.RunInWorld(() =>
        {
            var top = ((Element)game.World.Scenes.FindObject("TopPanel")!).ScreenBounds.Bottom;
            var bottom = ((Element)game.World.Scenes.FindObject("BottomPanel")!).ScreenBounds.Top;
            // The side borders share what the window has beyond the width between the pillars; a
            // narrow window has none.
            var borderWidth = MathF.Max(0, (width - SideDecorations.WidthBetweenPillarsInLevel * Screen.Current.PixelsPerUnit) / 2);
            var (camera, board) = (Camera.Main!, game.Manager.field!);
            foreach (var cell in board.squaresArray)
            {
                var cellCenter = camera.WorldToScreen(cell.Object.WorldPosition);
                // Measured sideways but used for the height as well, since a cell is equally large
                // in both directions.
                var halfCell = camera.WorldToScreen(cell.Object.WorldPosition + new System.Numerics.Vector2(0.6f, 0)).X - cellCenter.X;
                Assert.InRange(cellCenter.X, borderWidth + halfCell, width - borderWidth - halfCell);
                Assert.InRange(cellCenter.Y, top + halfCell, bottom - halfCell);
            }
        });
    }
}
