/*
 * Checks where interface elements end up on the screen: anchors and canvas scaling, the sizes that
 * rows, columns and grids take from their children, and a move to another parent. Each test builds
 * a small canvas in a world of its own and reads sizes and screen bounds directly. No test here
 * runs a frame, so the layout must be up to date whenever a value is read.
 */
namespace Tarnvik.Engine.Tests;

public class ElementLayoutTests
{
    [Fact]
    public void Anchored_elements_follow_their_parent_at_any_window_size()
    {
        using var world = new World();
        using var _ = world.Enter();
        var corner = new Element("corner") { Anchor = Anchor.BottomRight, Size = (100, 50), Offset = (-10, -20) };
        var edge = new Element("edge") { Anchor = Anchor.StretchAlongTop, Size = (Element.AutoSize, 80), Margin = new(32, 0, 32, 0) };
        var background = new Element("ground") { Anchor = Anchor.StretchToAppWindow };
        var box = new Element("box") { Size = (400, 300), Children = [corner, background] };
        var canvas = new Canvas("canvas") { Children = [box, edge] };
        world.Scenes.Add(canvas);

        // The factor is the smaller of width / 720 and height / 1280. For 1920 x 1080 that is 1080
        // / 1280 = 0.84375, and the canvas stays 900 units wide although about 2276 would fit. So
        // the background must follow the window, not the canvas.
        foreach (var (width, height, factor, canvasWidth) in new[]
        {
            (720, 1280, 1f, 720f),
            (1440, 2560, 2f, 720f),
            (1920, 1080, 0.84375f, 900f),
            (480, 1280, 480 / 720f, 720f),
        })
        {
            Screen.Current.SizeInPixels = (width, height);
            Assert.Equal(factor, canvas.PixelsPerUnit, 4);
            Assert.Equal(canvasWidth, canvas.Width, 2);
            Assert.Equal(canvasWidth - 64, edge.Width, 2);

            var at = corner.ScreenBounds;
            // The centered box ends 200 units right of the middle. At factor 2, the corner ends at
            // 720 + 190 * 2 = 1100 pixels.
            Assert.Equal(width / 2f + (200 - 10) * factor, at.Right, 2);
            Assert.Equal(height / 2f + (150 - 20) * factor, at.Bottom, 2);
            Assert.Equal(100 * factor, at.Width, 2);

            var backgroundBounds = background.ScreenBounds;
            Assert.Equal((0f, 0f, (float)width, (float)height),
                (MathF.Round(backgroundBounds.Left, 2), MathF.Round(backgroundBounds.Top, 2), MathF.Round(backgroundBounds.Right, 2),
                    MathF.Round(backgroundBounds.Bottom, 2)));
        }
    }

    [Fact]
    public void Rows_columns_and_grids_fit_their_visible_children()
    {
        using var world = new World();
        using var _ = world.Enter();
        static Element Box(float width, float height) => new() { Size = (width, height) };
        var row = new Row { ChildSpacing = 10, IsRightToLeft = true, Children = [Box(40, 20), Box(60, 50), Box(30, 30)] };
        var grid = new Grid { ColumnCount = 2, CellSize = (50, 40), ChildSpacing = 10, IsRightToLeft = true, Children = [Box(1, 1), Box(1, 1), Box(1, 1)] };
        var column = new Column { ChildSpacing = 5, Padding = new(7, 7, 7, 7), Children = [row, grid] };
        world.Scenes.Add(new Canvas("canvas") { Children = [column] });

        // The row needs 40 + 60 + 30 + 2 * 10 = 150 by 50. The grid's three children fill two
        // lines, 2 * 40 + 10 = 90 high.
        Assert.Equal(new Point(150 + 14, 50 + 5 + 90 + 14), column.Size);
        Assert.Equal(row.ScreenBounds.Right, ((Element)row.Children[0]).ScreenBounds.Right, 2);
        Assert.Equal(grid.ScreenBounds.Right, ((Element)grid.Children[2]).ScreenBounds.Right, 2);
        Assert.Equal(grid.ScreenBounds.Bottom, ((Element)grid.Children[2]).ScreenBounds.Bottom, 2);

        row.Children[1].Active = false;
        // The hidden child takes one gap with it: 40 + 10 + 30 = 80.
        Assert.Equal(80, row.Width);
        ((Element)row.Children[0]).Size = (100, 90);
        Assert.Equal(new Point(140 + 14, 90 + 5 + 90 + 14), column.Size);
        grid.Children[2].Destroy();
        Assert.Equal(90 + 5 + 40 + 14, column.Height);
    }

    [Fact]
    public void Element_keeps_its_screen_position_under_a_new_parent()
    {
        using var world = new World();
        using var _ = world.Enter();
        var coin = new Element("coin") { Anchor = Anchor.TopRight, Size = (50, 50), Offset = (-20, 30) };
        var small = new Element("small") { Anchor = Anchor.BottomLeft, Size = (300, 200), Scale = new(0.5f) };
        world.Scenes.Add(new Canvas("canvas") { Children = [new Element("page") { Children = [coin] }, small] });
        var boundsBefore = coin.ScreenBounds;
        // The new parent has another anchor and half the scale, so the coin's placement and its
        // size on the screen must both be compensated.
        coin.SetParent(small);
        var boundsAfter = coin.ScreenBounds;
        Assert.Equal((boundsBefore.Left, boundsBefore.Top, boundsBefore.Right),
            (MathF.Round(boundsAfter.Left, 2), MathF.Round(boundsAfter.Top, 2), MathF.Round(boundsAfter.Right, 2)));
    }
}
