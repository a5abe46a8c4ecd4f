/*
 * Checks drawing by rendering tiny scenes into memory and reading the pixels back. The constructor
 * sets up a world with a root object, a camera and a 40 × 40 pixel surface; tests add renderers or
 * canvases below the root, run frames, and mostly compare the letters from
 * ReadFrameColorsAsLetters. Objects are created while the world is current, through Enter or
 * RunAsCurrentWorld. Besides the look of single frames, the tests check what is redrawn, cached,
 * loaded and logged. DrawImageFromLetters makes test images from the same letters that the results
 * are read in.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

/// <summary>
/// Draws small images and compares them as text. Each letter stands for the colour of a square of 10 × 10 pixels, such as "r" for red.
/// </summary>
public sealed class DrawingTests : IDisposable
{
    /// <summary>
    /// The camera sees 4 units in height and a square is 10 pixels, so one world unit is exactly
    /// one square.
    /// </summary>
    private const int ImageSizeInSquares = 4;
    /// <summary>
    /// The colours must match exactly when they are read back. Green is Lime, because that is the
    /// pure (0, 255, 0). The dot is the black that remains where nothing is drawn.
    /// </summary>
    private static readonly (char Letter, SKColor Color)[] colorLetters =
        [('r', SKColors.Red), ('g', SKColors.Lime), ('b', SKColors.Blue), ('y', SKColors.Yellow), ('.', SKColors.Black), ('w', SKColors.White)];

    private readonly World world = new();
    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo(ImageSizeInSquares * 10, ImageSizeInSquares * 10));
    private readonly SceneObject root;

    /// <summary>A sprite with four colours: red and green above blue and yellow. It is 20 pixels wide, which is 2 units in the world.</summary>
    private readonly Sprite fourColourSprite;

    /// <summary>
    /// The world is current only until the constructor ends, so each test has to enter it again
    /// before it creates objects.
    /// </summary>
    public DrawingTests()
    {
        using var _ = world.Enter();
        // Without a graphics context, the world draws in memory.
        world.WorldRenderer.SetSurface(surface, null, new Vector2(ImageSizeInSquares * 10));
        root = world.Scenes.Add(new SceneObject("root"));
        root.Add(new SceneObject("eye") { Components = [new Camera { HalfHeight = ImageSizeInSquares / 2f }] });
        fourColourSprite = Sprite.Create("four", new(20), 10, sheet: SpriteSheet.CreateFromImage("four", DrawImageFromLetters(20, "rg", "by")));
    }

    /// <summary>
    /// The world draws on the surface, so it is disposed first.
    /// </summary>
    public void Dispose()
    {
        world.Dispose();
        surface.Dispose();
    }

    /// <summary>
    /// The expected text lists the rows from top to bottom, and the sprite fills the middle 2 × 2
    /// squares. The y axis points up and positive angles turn to the left. A colour multiplies the
    /// image: with pure red, yellow also becomes red, while green and blue become black. Two masks
    /// in one layer add up: each shows its own quarter.
    /// </summary>
    public static TheoryData<string, Action<SpriteRenderer>, string> SpritePlacementCases => new()
    {
        { "as it is", renderer => { }, ".... .rg. .by. ...." },
        { "moved up right", renderer => renderer.Object.Position = new(1, 1), "..rg ..by .... ...." },
        { "mirrored", renderer => renderer.IsFlippedHorizontally = true, ".... .gr. .yb. ...." },
        { "upside down", renderer => renderer.IsFlippedVertically = true, ".... .by. .rg. ...." },
        { "turned left", renderer => renderer.Object.Rotation = 90, ".... .gy. .rb. ...." },
        { "twice as large", renderer => renderer.Object.Scale = new(2), "rrgg rrgg bbyy bbyy" },
        { "wider", renderer => renderer.Object.Scale = new(2, 1), ".... rrgg bbyy ...." },
        { "red only", renderer => renderer.Color = new(1, 0, 0), ".... .r.. ..r. ...." },
        { "through a mask", renderer => AddMasks(renderer, new(-2, 2, 0, 0), new(0, 0, 2, -2)), ".... .r.. ..y. ...." },
        { "turned through a mask", renderer => AddMasks(renderer, new SKRect(-2, 1, 2, 0)).Object.Rotation = 30, ".... .rg. .... ...." },
        { "outside", renderer => renderer.Object.Position = new(5, 0), ".... .... .... ...." },
    };

    [Theory, MemberData(nameof(SpritePlacementCases))]
    public void Sprite_is_drawn_with_the_position_rotation_and_scale_of_its_object(string caseName, Action<SpriteRenderer> change, string expectedImage)
    {
        using (world.Enter())
        {
            // The renderer must be part of the scene before the change runs, because the changes
            // use its object and, for masks, the object's parent.
            var renderer = new SpriteRenderer { Sprite = fourColourSprite };
            root.Add(new SceneObject("piece") { Components = [renderer] });
            change(renderer);
        }
        // The case name stands on both sides only to appear in the message if the images differ.
        Assert.Equal((caseName, expectedImage), (caseName, ReadFrameColorsAsLetters()));
    }

    /// <summary>
    /// All three sprites lie on the same spot, so the letter in the middle tells which one is on
    /// top. They are created in the order red, green, blue, and with equal layer and order the
    /// youngest wins.
    /// </summary>
    [Fact]
    public void Renderers_are_sorted_by_layer_then_order_then_age()
    {
        SpriteRenderer[] all;
        using (world.Enter())
        {
            all = [.. "rgb".Select(colorLetter => new SpriteRenderer { Sprite = CreateSingleColorSprite(colorLetter) })];
            // Add the objects in reverse order: the drawing order must depend on when the renderers were created, not on when they were added.
            foreach (var renderer in all.Reverse()) root.Add(new SceneObject { Components = [renderer] });
        }
        Assert.Equal("b", Middle());
        all[0].OrderInLayer = 1;
        Assert.Equal("r", Middle());
        // Red and green now share order 1, so green wins because it is younger.
        all[1].OrderInLayer = 1;
        Assert.Equal("g", Middle());
        (all[2].Layer, all[2].OrderInLayer) = (1, -32768);
        Assert.Equal("b", Middle());
        all[2].Layer = -1;
        Assert.Equal("g", Middle());
        using (world.Enter()) all[1].Object.Active = false;
        Assert.Equal("r", Middle());

        // Index 6 is the second square of the second row: four letters and a space come before
        // that row.
        string Middle() => ReadFrameColorsAsLetters()[6..7];
    }

    public static TheoryData<string, Action<SceneObject, SpriteRenderer, Label>> VisibleChangeCases => new()
    {
        { "a place", (sceneObject, _, _) => sceneObject.Position = new(0.5f, 0) },
        { "a colour", (_, sprite, _) => sprite.Color = new(1, 0, 0) },
        { "an order", (_, sprite, _) => sprite.OrderInLayer = 5 },
        { "a text", (_, _, label) => label.Text = "2" },
        { "a figure", (_, _, label) => label.SetText($"{2}") },
        // This style looks different from the label's old style, but both have the same hash code. The change must be noticed anyway.
        { "a style", (_, _, label) => label.Style = new TextStyle { FontSize = 400, OutlineWidth = 7.5f, ShadowDistance = 4.5f, OutlineColor = new(0, 0, 1) } },
        { "a fading", (_, _, label) => label.Alpha = 0.5f },
        { "what is shown", (sceneObject, _, _) => sceneObject.Active = false },
    };

    /// <summary>
    /// HasNewFrame must be false for a still scene, true in the first frame after the change, and
    /// false again once the scene has come to rest.
    /// </summary>
    [Theory, MemberData(nameof(VisibleChangeCases))]
    public void New_frame_is_drawn_only_after_a_visible_change(string caseName, Action<SceneObject, SpriteRenderer, Label> change)
    {
        SceneObject sceneObject;
        var (sprite, label) = (default(SpriteRenderer)!, default(Label)!);
        using (world.Enter())
        {
            sceneObject = root.Add(new SceneObject("piece") { Components = [sprite = new SpriteRenderer { Sprite = fourColourSprite }] });
            // This green sprite covers the upper right quarter of the other one and lies above it.
            // Without the overlap, the change of order would not alter any pixel.
            root.Add(new SceneObject(
                "other")
            { Components = [new SpriteRenderer { Sprite = CreateSingleColorSprite('g'), OrderInLayer = 1 }], Position = new(1, 1) });
            root.Add(new Canvas("canvas") { Children = [label = new Label("1", new TextStyle { FontSize = 400 })] });
        }
        // The first frames draw the new scene; after them nothing may be left to do.
        for (var i = 0; i < 5; i++) world.RunFrame();
        Assert.False(world.WorldRenderer.HasNewFrame);
        using (world.Enter()) change(sceneObject, sprite, label);
        world.RunFrame();
        Assert.Equal((caseName, true), (caseName, world.WorldRenderer.HasNewFrame));
        for (var i = 0; i < 5; i++) world.RunFrame();
        Assert.False(world.WorldRenderer.HasNewFrame);
    }

    [Fact]
    public void Opening_window_shows_its_new_text_and_not_a_cached_one()
    {
        using var _ = world.Enter();
        world.Assets.OnMissingAsset = static _ => { };
        var label = new Label("", new TextStyle { FontSize = 200 });
        var window = new Window("window", new PanelStyle("plain")) { Active = false, Children = [label] };
        root.Add(new Canvas("canvas") { Children = [window] });
        // The text changes while the window is closed, first to 1, then to 8, then to 1 again. An
        // outdated image would make the second picture equal to the first.
        var screenshots = "181".Select(text =>
        {
            label.Text = $"{text}";
            window.Active = true;
            world.RunForSeconds(0.1f);
            using var screenshot = SKBitmap.FromImage(surface.Snapshot());
            window.Active = false;
            // Gives the window time to close before the next text is set.
            world.RunForSeconds(1);
            return screenshot.Pixels;
        }).ToArray();
        Assert.NotEqual(screenshots[0], screenshots[1]);
        Assert.Equal(screenshots[0], screenshots[2]);
    }

    /// <summary>
    /// The surface has 400 pixels for 4 units, so a unit is 100 pixels. The sprite is 2 × 0.2 = 0.4
    /// units or 40 pixels wide and moves from pixel 200 to pixel 300.
    /// </summary>
    [Fact]
    public void Pixels_outside_the_changed_area_are_not_redrawn()
    {
        using var large = SKSurface.Create(new SKImageInfo(400, 400));
        world.WorldRenderer.SetSurface(large, null, new Vector2(400));
        var moving = world.RunAsCurrentWorld(
            () => root.Add(new SceneObject { Scale = new(0.2f), Components = [new SpriteRenderer { Sprite = CreateSingleColorSprite('r') }] }));
        world.RunFrame();
        // Paints over the frame without the world's knowledge, so pixels that are not drawn again
        // stay white.
        large.Canvas.Clear(SKColors.White);
        moving.Position = new(1, 0);
        world.RunFrame();
        using var pixels = large.PeekPixels();
        // The old place must be cleared to black, the new one must be red, and a place far from
        // both must be untouched.
        SKColor[] found = [pixels.GetPixelColor(200, 200), pixels.GetPixelColor(300, 200), pixels.GetPixelColor(100, 100)];
        Assert.Equal([SKColors.Black, SKColors.Red, SKColors.White], found);
    }

    /// <summary>
    /// Red fills the frame, blue covers pixels 5 to 35, and green flies above both. While only
    /// green moves, the other two may come from a cache, which must be renewed when one of them
    /// changes.
    /// </summary>
    [Fact]
    public void Cached_background_is_redrawn_after_it_has_changed()
    {
        var (background, front, flying) = world.RunAsCurrentWorld(
            () => (Add(CreateSingleColorSprite('r'), 2), Add(CreateSingleColorSprite('b'), 1.5f), Add(CreateSingleColorSprite('g'), 1.5f)));
        // Green is 3 units wide. At 1.5 it covers the right half and leaves "bb"; at -1.5 it
        // covers the left half and leaves blue and, in the last square, red.
        Assert.Equal("bbgg ggbr bbgg ggbr", Fly());
        // Blue now ends just above the row that is read, so red shows in its place.
        front.Position = new(0, 3);
        Assert.Equal("rrgg ggrr rrgg ggrr", Fly());
        world.RunAsCurrentWorld(() => background.Active = false);
        Assert.Equal("..gg gg.. ..gg gg..", Fly());

        // Moves the green sprite to the right and left twice. Returns the top row of each frame as letters, which stand for colours.
        string Fly() => string.Join(' ', new[] { 1.5f, -1.5f, 1.5f, -1.5f }.Select(x =>
        {
            flying.Position = new(x, 0);
            return ReadFrameColorsAsLetters()[..ImageSizeInSquares];
        }));

        SceneObject Add(Sprite sprite, float size) =>
            root.Add(new SceneObject { Scale = new(size), Components = [new SpriteRenderer { Sprite = sprite }] });
    }

    /// <summary>
    /// The sprite is 30 pixels wide and is stretched to 40. The corners keep their 10 pixels, so
    /// each middle part grows from 10 to 20 pixels and its letter appears twice.
    /// </summary>
    [Fact]
    public void Nine_slice_sprite_keeps_its_border_sizes_when_stretched()
    {
        using (world.Enter())
        {
            var frame = Sprite.Create(
                "frame", new(30), 10, border: new(10, 10, 10, 10), sheet: SpriteSheet.CreateFromImage("frame", DrawImageFromLetters(30, "rgr", "bwb", "ygy")));
            root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = frame, NineSliceSize = new(4, 4) }] });
        }
        Assert.Equal("rggr bwwb bwwb yggy", ReadFrameColorsAsLetters());
    }

    [Fact]
    public void Stretched_nine_slice_sprite_has_no_gaps_between_its_parts()
    {
        var frame = world.RunAsCurrentWorld(
            () => Sprite.Create("frame", new(30), 10, border: new(10, 10, 10, 10),
                sheet: SpriteSheet.CreateFromImage("frame", DrawImageFromLetters(30, "www", "www", "www"))));
        var sceneObject = world.RunAsCurrentWorld(
            () => root.Add(new SceneObject { Scale = new(0.6f), Components = [new SpriteRenderer { Sprite = frame, NineSliceSize = new(5, 4.5f) }] }));
        for (var step = 0; step < 500; step++)
        {
            // Place the sprite so that a seam between its nine parts runs through pixel centres, where a gap would be visible.
            var scale = 0.5f + step * 0.001f;
            // The sprite is 5 × 4.5 units with borders of 1, so its seams are 1.5 and 1.25 units
            // from its centre before scaling.
            sceneObject.Scale = new(scale);
            sceneObject.Position = new(OntoMiddle(1.5f * scale), OntoMiddle(1.25f * scale));
            world.RunFrame();
            using var pixels = surface.PeekPixels();
            // Rows and columns 10 to 29 lie inside the sprite at every scale in the loop, so any
            // pixel there that is not white is a gap.
            var dark = Enumerable.Range(10, 20).SelectMany(y => Enumerable.Range(10, 20).Select(x => (x, y)))
                .Where(at => pixels.GetPixelColor(at.x, at.y) != SKColors.White);
            Assert.Equal((scale, ""), (scale, string.Join(' ', dark)));
        }

        // Returns a position that puts the left or lower seam on a pixel centre, which is a
        // multiple of 0.1 plus 0.05. At scale 0.5 the line is 0.75: the position is 0.75 - 0.8 +
        // 0.05 = 0, and the seam at -0.75 is the centre of pixel 12.
        static float OntoMiddle(float line) => line - MathF.Round(line, 1) + 0.05f;
    }

    [Fact]
    public void Nine_slice_sprite_stretched_only_in_width_keeps_its_height()
    {
        using (world.Enter())
        {
            var strip = Sprite.Create(
                "strip", new(30, 20), 10, border: new(10, 0, 10, 0),
                sheet: SpriteSheet.CreateFromImage("strip", DrawImageFromLetters(30, "www", "www", "www")));
            // The sprite's edges are only 0.002 units away from pixel centres. So a rounding error would add or remove a row of pixels.
            root.Add(new SceneObject { Position = new(0, -0.048f), Components = [new SpriteRenderer { Sprite = strip, NineSliceSize = new(3.5f, 2) }] });
        }
        world.RunFrame();
        using var pixels = surface.PeekPixels();
        // The edges are at 10.48 and 30.48 pixels from the top. The centre of row 10 is at 10.5
        // and just inside, that of row 30 is at 30.5 and just outside, so rows 10 to 29 are lit.
        Assert.Equal(Enumerable.Range(10, 20), Enumerable.Range(0, 40).Where(y => pixels.GetPixelColor(20, y) != SKColors.Black));
    }

    /// <summary>
    /// The sheet gets a function instead of an image, so it can create its image again. After the
    /// first disposal the test reads Image itself; after the second, drawing alone has to bring the
    /// image back.
    /// </summary>
    [Fact]
    public void Disposed_sprite_sheet_is_loaded_again_when_it_is_drawn()
    {
        var sheet = new SpriteSheet("four", 20, 20, () => DrawImageFromLetters(20, "rg", "by"));
        using (world.Enter()) root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = Sprite.Create("four", new(20), 10, sheet: sheet) }] });
        Assert.Equal(".... .rg. .by. ....", ReadFrameColorsAsLetters());
        sheet.Dispose();
        Assert.NotNull(sheet.Image);
        Assert.Equal(".... .rg. .by. ....", ReadFrameColorsAsLetters());
        sheet.Dispose();
        Assert.Equal(".... .rg. .by. ....", ReadFrameColorsAsLetters());
    }

    /// <summary>
    /// The sheet's load function throws, but the frame must still be completed with the other
    /// sprite.
    /// </summary>
    [Fact]
    public void Unreadable_sprite_sheet_is_invisible_and_logged_once()
    {
        var broken = new SpriteSheet("broken", 20, 20, static () => throw new IOException("half a file"));
        SceneObject whole;
        using (world.Enter())
        {
            root.Add(new SceneObject
            {
                Position = new(1, 0), Components = [new SpriteRenderer { Sprite = Sprite.Create("broken", new(20), 10, sheet: broken) }]
            });
            whole = root.Add(new SceneObject { Position = new(-1, 0), Components = [new SpriteRenderer { Sprite = fourColourSprite }] });
        }
        Assert.Equal(".... rg.. by.. ....", ReadFrameColorsAsLetters());
        // The move causes another frame to be drawn, in which the broken sheet could be reported a
        // second time.
        whole.Position = new(-1, 1);
        Assert.Equal("rg.. by.. .... ....", ReadFrameColorsAsLetters());
        Assert.Single(world.Log.Lines, static line => line.Text.Contains("half a file", StringComparison.Ordinal));
    }

    [Fact]
    public void Sprite_sheet_behind_an_opaque_cover_is_not_loaded()
    {
        var reads = 0;
        // A second load would give a different image with a black upper half, so it would show in
        // the picture as well as in the counter.
        var sheet = new SpriteSheet("four", 20, 20, () => DrawImageFromLetters(20, reads++ == 0 ? "rg" : "..", "by"));
        var curtain = world.RunAsCurrentWorld(() => root.Add(new Canvas("canvas") { Children = [new FullScreenCover("cloth", new Color(1, 1, 1))] }));
        world.RunAsCurrentWorld(() => root.Add(
            new SceneObject { Components = [new SpriteRenderer { Sprite = Sprite.Create("four", new(20), 10, sheet: sheet), OrderInLayer = -1 }] }));
        // The parts of a tuple are evaluated from left to right, so the counter is read after the
        // frame has been drawn.
        Assert.Equal(("wwww wwww wwww wwww", 0), (ReadFrameColorsAsLetters(), reads));
        world.RunAsCurrentWorld(() => curtain.Active = false);
        Assert.Equal((".... .rg. .by. ....", 1), (ReadFrameColorsAsLetters(), reads));
    }

    /// <summary>
    /// The elements are first combined and then faded together. Blue hides red completely, and half
    /// of it gives 127. If each element faded alone, red would shine through. In the image, green
    /// hides white; half green over blue is (0, 128, 128), and the canvas halves this again to 64.
    /// </summary>
    [Fact]
    public void Transparent_elements_with_children_fade_as_a_single_layer()
    {
        world.RunAsCurrentWorld(() => root.Add(new Canvas("canvas")
        {
            Alpha = 0.5f,
            Children =
            [
                new FullScreenCover("behind", new Color(1, 0, 0)),
                new FullScreenCover("before", new Color(0, 0, 1)),
                new Image("part", CreateSingleColorSprite('w'))
                {
                    Anchor = Anchor.TopLeft, Size = (360, 640), Alpha = 0.5f, ClipsContent = true, Children = [new FullScreenCover("over", new Color(0, 1, 0))],
                },
            ],
        }));
        world.RunFrame();
        using var pixels = surface.PeekPixels();
        Assert.Equal((new SKColor(0, 0, 127), new SKColor(0, 64, 64)), (pixels.GetPixelColor(35, 35), pixels.GetPixelColor(15, 15)));
    }

    /// <summary>
    /// The view keeps the picture it had when its fading began. The white cover beneath it comes
    /// into play later, as the background it fades over.
    /// </summary>
    [Fact]
    public void Element_that_fades_out_as_a_snapshot_does_not_show_later_changes()
    {
        var leaving = world.RunAsCurrentWorld(
            () => new Element("view")
            {
                Anchor = Anchor.StretchToAppWindow, UsesSnapshotWhileFading = true, Children = [new FullScreenCover("red", new Color(1, 0, 0))]
            });
        var coming = world.RunAsCurrentWorld(() => new FullScreenCover("white", new Color(1, 1, 1)) { Active = false });
        world.RunAsCurrentWorld(() => root.Add(new Canvas("canvas") { Children = [coming, leaving] }));
        Assert.Equal(Half(SKColors.Red), Fade(0.5f));
        world.RunAsCurrentWorld(() => leaving.Add(new FullScreenCover("blue", new Color(0, 0, 1))));
        world.RunAsCurrentWorld(() => coming.Active = true);
        // A quarter of the red snapshot over white gives 255 for red and about 192 for the rest.
        // The blue cover was added during the fading, so it must not show yet.
        Assert.Equal(new SKColor(255, 192, 192), Fade(0.25f));
        world.RunAsCurrentWorld(() => coming.Active = false);
        // At full alpha the view is drawn live again, so blue appears, and the next fading starts
        // from a new snapshot.
        Assert.Equal(SKColors.Blue, Fade(1));
        Assert.Equal(Half(SKColors.Blue), Fade(0.5f));

        static SKColor Half(SKColor color) => new((byte)(color.Red / 2), 0, (byte)(color.Blue / 2));

        // Sets the alpha, draws one frame and returns the colour in the middle of the surface.
        SKColor Fade(float alpha)
        {
            leaving.Alpha = alpha;
            world.RunFrame();
            using var pixels = surface.PeekPixels();
            return pixels.GetPixelColor(20, 20);
        }
    }

    /// <summary>
    /// The first camera gets the left half and shows the four colours there. The second stands at x
    /// = 50, gets the right half, and its mask 1 &lt;&lt; 3 admits only group 3: the green sprite,
    /// but not the blue one at the same place.
    /// </summary>
    [Fact]
    public void Two_cameras_draw_into_their_own_parts_of_the_frame()
    {
        using (world.Enter())
        {
            world.Scenes.FindObject("eye")!.Get<Camera>()!.Viewport = new(0, 0, 0.5f, 1);
            root.Add(new SceneObject("other")
            {
                Position = new(50, 0),
                Components = [new Camera { HalfHeight = 2, DrawOrder = -1, Viewport = new(0.5f, 0, 1, 1), VisibleGroupMask = 1 << 3 }],
            });
            root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = fourColourSprite }] });
            root.Add(new SceneObject { Position = new(50, 0), Components = [new SpriteRenderer { Sprite = CreateSingleColorSprite('g'), CameraGroup = 3 }] });
            root.Add(new SceneObject { Position = new(50, 0), Components = [new SpriteRenderer { Sprite = CreateSingleColorSprite('b') }] });
            // Without points, this renderer draws in screen space: a white square in the top left
            // corner, regardless of its object's position.
            root.Add(new SceneObject { Position = new(9, 9), Components = [new LineRenderer()] });
        }
        Assert.Equal("w... rggg bygg ....", ReadFrameColorsAsLetters());
    }

    /// <summary>
    /// The line runs through the centres of the top row and of the right column. With a width of
    /// 0.9 it stays inside them, and the corner square must be filled too.
    /// </summary>
    [Fact]
    public void Line_keeps_its_width_around_corners()
    {
        using (world.Enter()) root.Add(new SceneObject { Components = [new LineRenderer { LinePoints = [new(-2, 1.5f), new(1.5f, 1.5f), new(1.5f, -2)] }] });
        Assert.Equal("rrrr ...r ...r ...r", ReadFrameColorsAsLetters());
    }

    /// <summary>
    /// The viewport is the lower right quarter of the screen, with its centre at (30, 30). Its 20
    /// pixels show 4 units, so a unit is 5 pixels. The highest visible corner is (5, 3) in the
    /// world and (40, 20) on the screen, where y points down.
    /// </summary>
    [Fact]
    public void Screen_and_world_positions_can_be_converted_both_ways()
    {
        using var _ = world.Enter();
        var camera = Camera.Main!;
        camera.Object.Position = new(3, 1);
        camera.Viewport = new(0.5f, 0.5f, 1, 1);
        Assert.Equal(new Vector2(30, 30), camera.WorldToScreen(new(3, 1)));
        Assert.Equal(new Vector2(40, 20), camera.WorldToScreen(camera.VisibleWorldArea.High));
        Assert.Equal(new Vector2(4, 0), camera.ScreenToWorld(camera.WorldToScreen(new(4, 0))));
    }

    [Fact]
    public void Frame_without_changes_allocates_no_memory()
    {
        using (world.Enter())
        {
            // Mixes plain and nine-slice sprites with tinted meshes at different angles, so that
            // several ways of drawing are covered.
            for (var i = 0; i < 50; i++)
            {
                var mesh = new MeshRenderer { Sheet = fourColourSprite.Sheet, Tint = new(1, 1, 1, 0.5f) };
                mesh.Mesh.AddVertex(Vector2.Zero, fourColourSprite.GetTextureCoordinates(Vector2.Zero), SKColors.White);
                mesh.Mesh.AddVertex(Vector2.One, fourColourSprite.GetTextureCoordinates(Vector2.One), SKColors.White);
                mesh.Mesh.AddVertex(Vector2.UnitX, fourColourSprite.GetTextureCoordinates(Vector2.UnitX), SKColors.White);
                mesh.Mesh.AddTriangle(0, 1, 2);
                root.Add(new SceneObject
                {
                    Rotation = i, Components = [new SpriteRenderer { Sprite = fourColourSprite, NineSliceSize = i % 2 == 0 ? null : new(3, 2) }, mesh]
                });
            }
        }
        // The first second lets the world create what it keeps for later frames. Only the second
        // one is measured, and the counter covers just the current thread.
        world.RunForSeconds(1);
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        world.RunForSeconds(1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
    }

    /// <summary>
    /// The visible part grows from the bottom over the right side, the top and the left side. At
    /// 0.09 it spans 32 degrees and reaches only the square right of the bottom centre. At 0.84 it
    /// spans 302 degrees, which still includes the left square of the third row, at 291 degrees,
    /// but not its neighbour at 321.
    /// </summary>
    [Theory]
    [InlineData(0.09f, ".... .... .... ..y.")]
    [InlineData(0.5f, "..gg ..gg ..yy ..yy")]
    [InlineData(0.84f, "rrgg rrgg b.yy ..yy")]
    public void Radial_fill_starts_at_the_bottom_and_runs_counter_clockwise(float fill, string expected)
    {
        world.RunAsCurrentWorld(() => root.Add(new Canvas("canvas")
        {
            Children = [new Image("ring", fourColourSprite) { Anchor = Anchor.StretchToAppWindow, FillOrigin = FillOrigin.Radial, VisibleFraction = fill }],
        }));
        Assert.Equal(expected, ReadFrameColorsAsLetters());
    }

    /// <summary>
    /// An exception in Paint must stop neither the element's own children nor its siblings. The run
    /// takes several frames, but only one error may be logged.
    /// </summary>
    [Fact]
    public void Element_that_fails_to_draw_is_logged_once_and_others_are_still_drawn()
    {
        world.RunAsCurrentWorld(() => root.Add(new Canvas("canvas")
        {
            Children =
            [
                new FailingElement { Children = [new FullScreenCover("on it", new Color(0, 0, 1))] },
                new Image("beside it", CreateSingleColorSprite('r')) { Size = (640, 640) },
            ],
        }));
        world.RunForSeconds(0.2f);
        Assert.Equal("bbbb brrb brrb bbbb", ReadFrameColorsAsLetters());
        Assert.Single(world.Log.Lines, static line => line.Level == LogLevel.Error);
    }

    private sealed class FailingElement() : Element("torn")
    {
        protected override void Paint(Painter painter) => throw new InvalidOperationException();
    }

    /// <summary>
    /// Has two modes, chosen by its points: a red open line in the world, or, without points, a
    /// white square of 10 × 10 pixels on the screen.
    /// </summary>
    private sealed class LineRenderer : Renderer
    {
        public Vector2[] LinePoints { get; init; } = [];
        public override bool IsScreenSpace => LinePoints.Length == 0;

        public override void Draw(Painter painter)
        {
            if (IsScreenSpace) painter.DrawRect(new(0, 0, 10, 10), Color.White);
            else painter.DrawLine(LinePoints, isClosed: false, 0.9f, new Color(1, 0, 0));
        }
    }

    /// <summary>
    /// Puts the renderer and the masks into layer 2, where nothing else is drawn. The masks are
    /// added to the parent of the renderer's object, so they do not turn or move with it; the
    /// object must therefore already be in the scene. Returns the renderer, so that a case can go
    /// on to change it.
    /// </summary>
    private static Renderer AddMasks(Renderer renderer, params SKRect[] areas)
    {
        renderer.Layer = 2;
        foreach (var area in areas) renderer.Object.Parent!.Add(new Mask { Layer = 2, Area = area });
        return renderer;
    }

    private static Sprite CreateSingleColorSprite(char colorLetter) =>
        Sprite.Create("plain", new(20), 10,
            sheet: SpriteSheet.CreateFromImage("plain", DrawImageFromLetters(20, $"{colorLetter}{colorLetter}", $"{colorLetter}{colorLetter}")));

    /// <summary>
    /// Each letter fills 10 × 10 pixels, so at least size / 10 rows with as many letters are
    /// needed; further ones are ignored. An unknown letter throws an exception.
    /// </summary>
    private static SKImage DrawImageFromLetters(int size, params string[] rows)
    {
        using var bitmap = new SKBitmap(size, size);
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++) bitmap.SetPixel(x, y, colorLetters.First(colorLetter => colorLetter.Letter == rows[y / 10][x / 10]).Color);
        }
        return SKImage.FromBitmap(bitmap);
    }

    /// <summary>
    /// Runs one frame before it reads, so each call also moves the world's time on. It samples one
    /// pixel in the middle of each square, at 5, 15, 25 and 35, away from the edges where colours
    /// could mix.
    /// </summary>
    private string ReadFrameColorsAsLetters()
    {
        world.RunFrame();
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        return string.Join(' ', Enumerable.Range(0, ImageSizeInSquares)
            .Select(y => string.Concat(Enumerable.Range(0, ImageSizeInSquares).Select(x => GetColorLetter(pixels.GetPixel(x * 10 + 5, y * 10 + 5))))));
    }

    /// <summary>
    /// Returns "?" for a mixed or unexpected colour, so the comparison fails with a readable image
    /// instead of an exception.
    /// </summary>
    private static char GetColorLetter(SKColor color) => colorLetters.FirstOrDefault(colorLetter => colorLetter.Color == color, ('?', default)).Letter;
}
