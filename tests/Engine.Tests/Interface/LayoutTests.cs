/*
 * Checks that one tree of anchored elements is laid out afresh at four window sizes, comparing
 * edges in screen pixels with values computed from the window size and the canvas factor.
 */
namespace Tarnvik.Engine.Tests;

public class LayoutTests
{
    [Fact]
    public void Elements_hold_on_to_their_parents_at_any_window_size()
    {
        using var world = new World();
        using var _ = world.Enter();
        var corner = new Element("corner") { Anchor = Anchor.BottomRight, Size = (100, 50), Offset = (-10, -20) };
        var edge = new Element("edge") { Anchor = Anchor.TopEdge, Size = (Element.Auto, 80), Margin = new(32, 0, 32, 0) };
        var ground = new Element("ground") { Anchor = Anchor.Window };
        var box = new Element("box") { Size = (400, 300), Children = [corner, ground] };
        var canvas = new Canvas("canvas") { Children = [box, edge] };
        world.Scenes.Add(canvas);

        // The expected factor is the smaller of width / 720 and height / 1280, so 1920 x 1080
        // gives 0.84375. Its canvas is 900 units wide, not 1920 / 0.84375 = 2276.
        foreach (var (width, height, factor, canvasWidth) in new[]
        {
            (720, 1280, 1f, 720f),
            (1440, 2560, 2f, 720f),
            (1920, 1080, 0.84375f, 900f),
            (480, 1280, 480 / 720f, 720f),
        })
        {
            Screen.Current.Pixels = (width, height);
            Assert.Equal(factor, canvas.Factor, 4);
            Assert.Equal(canvasWidth, canvas.Width, 2);
            Assert.Equal(canvasWidth - 64, edge.Width, 2);

            // The box sits in the middle of the window, so at 1440 x 2560 the corner's right edge
            // is 720 + 190 * 2 = 1100.
            var at = corner.ScreenArea;
            Assert.Equal(width / 2f + (200 - 10) * factor, at.Right, 2);
            Assert.Equal(height / 2f + (150 - 20) * factor, at.Bottom, 2);
            Assert.Equal(100 * factor, at.Width, 2);

            // A window anchor fills the window even from inside the 400 x 300 box. Tuples compare
            // exactly, hence the rounding.
            var whole = ground.ScreenArea;
            Assert.Equal((0f, 0f, (float)width, (float)height), (MathF.Round(whole.Left, 2), MathF.Round(whole.Top, 2), MathF.Round(whole.Right, 2), MathF.Round(whole.Bottom, 2)));
        }
    }
}
