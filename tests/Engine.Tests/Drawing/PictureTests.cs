/*
 * Draws tiny scenes with the software renderer, mostly onto a 40 pixel square, and compares what
 * is seen with strings of letters. The constructor gives a test its own world, surface, camera and
 * root object; tests add objects under the root while the world is entered, through Enter or Do.
 * ReadScreen then steps the world once and reads the middle of each square. Where letters are too
 * coarse, tests look at single pixels, at HasNewFrame, at the log or at the bytes allocated.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

/// <summary>Small pictures, read as one letter for each square of ten pixels.</summary>
public sealed class PictureTests : IDisposable
{
    /// <summary>
    /// The camera's Size is half its height, so 2 shows 4 units on 40 pixels: one unit of the world
    /// is ten pixels and one letter.
    /// </summary>
    private const int SquaresPerSide = 4;
    /// <summary>
    /// Used both to paint the test images and to read the screen. Reading needs the exact colour,
    /// so green is Lime, (0, 255, 0); black stands for the empty background.
    /// </summary>
    private static readonly (char Letter, SKColor Color)[] colorLetters =
        [('r', SKColors.Red), ('g', SKColors.Lime), ('b', SKColors.Blue), ('y', SKColors.Yellow), ('.', SKColors.Black), ('w', SKColors.White)];

    private readonly World world = new();
    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo(SquaresPerSide * 10, SquaresPerSide * 10));
    private readonly SceneObject root;

    /// <summary>Red and green above blue and yellow, 20 pixels wide: 2 x 2 units of the world.</summary>
    private readonly Sprite fourColourSprite;

    public PictureTests()
    {
        using var _ = world.Enter();
        world.Stage.SetTarget(surface, null, new Vector2(SquaresPerSide * 10));
        root = world.Scenes.Add(new SceneObject("root"));
        root.Add(new SceneObject("eye") { Components = [new Camera { Size = SquaresPerSide / 2f }] });
        fourColourSprite = Sprite.Make("four", new(20), 10, sheet: Sheet.Of("four", DrawImage(20, "rg", "by")));
    }

    public void Dispose()
    {
        world.Dispose();
        surface.Dispose();
    }

    /// <summary>
    /// The unchanged sprite covers pixels 10 to 29 both ways, the four middle letters. The tint
    /// multiplies, so with pure red yellow becomes red while green and blue turn black. The two
    /// mask areas are the upper left and lower right quarters, and what lies in either stays
    /// visible. In the turned case only the sprite turns: its mask still ends at height 0, so the
    /// lower half is cut off straight.
    /// </summary>
    public static TheoryData<string, Action<SpriteRenderer>, string> PlacementCases => new()
    {
        { "as it is", one => { }, ".... .rg. .by. ...." },
        { "moved up right", one => one.Object.Position = new(1, 1), "..rg ..by .... ...." },
        { "mirrored", one => one.FlipX = true, ".... .gr. .yb. ...." },
        { "upside down", one => one.FlipY = true, ".... .by. .rg. ...." },
        { "turned left", one => one.Object.Rotation = 90, ".... .gy. .rb. ...." },
        { "twice as large", one => one.Object.Scale = new(2), "rrgg rrgg bbyy bbyy" },
        { "wider", one => one.Object.Scale = new(2, 1), ".... rrgg bbyy ...." },
        { "red only", one => one.Color = new(1, 0, 0), ".... .r.. ..r. ...." },
        { "through a mask", one => MaskBy(one, new(-2, 2, 0, 0), new(0, 0, 2, -2)), ".... .r.. ..y. ...." },
        { "turned through a mask", one => MaskBy(one, new SKRect(-2, 1, 2, 0)).Object.Rotation = 30, ".... .rg. .... ...." },
        { "outside", one => one.Object.Position = new(5, 0), ".... .... .... ...." },
    };

    [Theory, MemberData(nameof(PlacementCases))]
    public void A_sprite_stands_where_its_object_says(string what, Action<SpriteRenderer> change, string picture)
    {
        using (world.Enter())
        {
            var one = new SpriteRenderer { Sprite = fourColourSprite };
            root.Add(new SceneObject("piece") { Components = [one] });
            // Comes after the sprite has joined the scene, because the cases reach for its object
            // and that object's parent.
            change(one);
        }
        Assert.Equal((what, picture), (what, ReadScreen()));
    }

    [Fact]
    public void Layer_then_order_then_age_decides_who_is_in_front()
    {
        SpriteRenderer[] all;
        using (world.Enter())
        {
            // The array is filled first, so the sprites are made in the order r, g, b but enter
            // the scene as b, g, r.
            all = [.. "rgb".Select(ink => new SpriteRenderer { Sprite = CreatePlainSprite(ink) })];
            // Entering the scene in another order changes nothing.
            foreach (var one in all.Reverse()) root.Add(new SceneObject { Components = [one] });
        }
        Assert.Equal("b", Middle());
        all[0].Order = 1;
        Assert.Equal("r", Middle());
        all[1].Order = 1;
        Assert.Equal("g", Middle());
        (all[2].Layer, all[2].Order) = (1, -32768);
        // Layer 1 wins although the order is the lowest used here, so order counts only within a
        // layer.
        Assert.Equal("b", Middle());
        all[2].Layer = -1;
        Assert.Equal("g", Middle());
        using (world.Enter()) all[1].Object.Active = false;
        Assert.Equal("r", Middle());

        // Index 5 starts the second row, after four letters and a space, so 6 is pixel (15, 15),
        // which all three sprites cover.
        string Middle() => ReadScreen()[6..7];
    }

    public static TheoryData<string, Action<SceneObject, SpriteRenderer, Label>> ChangeCases => new()
    {
        { "a place", (thing, _, _) => thing.Position = new(0.5f, 0) },
        { "a colour", (_, sprite, _) => sprite.Color = new(1, 0, 0) },
        { "an order", (_, sprite, _) => sprite.Order = 5 },
        { "a text", (_, _, label) => label.Text = "2" },
        { "a figure", (_, _, label) => label.SetText($"{2}") },
        // It has the hash code of the style before.
        { "a style", (_, _, label) => label.Style = new TextStyle { Size = 400, Outline = 7.5f, ShadowDistance = 4.5f, OutlineColor = new(0, 0, 1) } },
        { "a fading", (_, _, label) => label.Alpha = 0.5f },
        { "what is shown", (thing, _, _) => thing.Active = false },
    };

    [Theory, MemberData(nameof(ChangeCases))]
    public void Only_what_changes_is_drawn_anew(string what, Action<SceneObject, SpriteRenderer, Label> change)
    {
        SceneObject thing;
        var (sprite, label) = (default(SpriteRenderer)!, default(Label)!);
        using (world.Enter())
        {
            thing = root.Add(new SceneObject("piece") { Components = [sprite = new SpriteRenderer { Sprite = fourColourSprite }] });
            // Overlaps the first sprite between (0, 0) and (1, 1) and lies in front with order 1,
            // so raising the first to 5 really changes the picture.
            root.Add(new SceneObject("other") { Components = [new SpriteRenderer { Sprite = CreatePlainSprite('g'), Order = 1 }], Position = new(1, 1) });
            root.Add(new Canvas("canvas") { Children = [label = new Label("1", new TextStyle { Size = 400 })] });
        }
        for (var i = 0; i < 5; i++) world.Step();
        Assert.False(world.Stage.HasNewFrame);
        using (world.Enter()) change(thing, sprite, label);
        // One step only: the change must not wait for a later frame.
        world.Step();
        Assert.Equal((what, true), (what, world.Stage.HasNewFrame));
        for (var i = 0; i < 5; i++) world.Step();
        Assert.False(world.Stage.HasNewFrame);
    }

    [Fact]
    public void A_window_that_opens_shows_its_own_words_whatever_opened_before()
    {
        using var _ = world.Enter();
        world.Assets.Warn = static _ => { };
        var label = new Label("", new TextStyle { Size = 200 });
        var window = new Window("window", new PanelStyle("plain")) { Active = false, Children = [label] };
        root.Add(new Canvas("canvas") { Children = [window] });
        // ToArray runs the lambda for 1, 8 and 1 in turn, with a second between closing the window
        // and opening it again. The pixels come as an array, so they outlast the bitmap.
        var seen = "181".Select(text =>
        {
            label.Text = $"{text}";
            window.Active = true;
            world.Run(0.1f);
            using var picture = SKBitmap.FromImage(surface.Snapshot());
            window.Active = false;
            world.Run(1);
            return picture.Pixels;
        }).ToArray();
        Assert.NotEqual(seen[0], seen[1]);
        Assert.Equal(seen[0], seen[2]);
    }

    [Fact]
    public void What_lies_beside_a_change_is_left_as_it_is()
    {
        using var large = SKSurface.Create(new SKImageInfo(400, 400));
        // The camera still sees 4 units, now on 400 pixels, so a unit is 100 pixels and the
        // sprite, 2 units scaled by 0.2, is 40 pixels wide around (200, 200).
        world.Stage.SetTarget(large, null, new Vector2(400));
        var moving = world.Do(() => root.Add(new SceneObject { Scale = new(0.2f), Components = [new SpriteRenderer { Sprite = CreatePlainSprite('r') }] }));
        world.Step();
        // Paints over the surface without the world's knowledge. Afterwards the old place must be
        // black again and the new one red, while white at (100, 100) proves that nothing was drawn
        // there.
        large.Canvas.Clear(SKColors.White);
        moving.Position = new(1, 0);
        world.Step();
        using var pixels = large.PeekPixels();
        SKColor[] found = [pixels.GetPixelColor(200, 200), pixels.GetPixelColor(300, 200), pixels.GetPixelColor(100, 100)];
        Assert.Equal([SKColors.Black, SKColors.Red, SKColors.White], found);
    }

    [Fact]
    public void What_lies_still_behind_a_busy_picture_may_change_after_all()
    {
        // The ground is 4 units wide, the other two 3. Later ones lie in front, so green covers
        // the right half of the row at x = 1.5 and the left half at -1.5.
        var (ground, front, flying) = world.Do(() => (Add(CreatePlainSprite('r'), 2), Add(CreatePlainSprite('b'), 1.5f), Add(CreatePlainSprite('g'), 1.5f)));
        Assert.Equal("bbgg ggbr bbgg ggbr", Fly());
        // Now the blue sprite spans heights 1.5 to 4.5, just above the 1.45 at which the top row
        // is read, so red shows in its stead.
        front.Position = new(0, 3);
        Assert.Equal("rrgg ggrr rrgg ggrr", Fly());
        world.Do(() => ground.Active = false);
        Assert.Equal("..gg gg.. ..gg gg..", Fly());

        // To and fro, the upper row of each picture.
        string Fly() => string.Join(' ', new[] { 1.5f, -1.5f, 1.5f, -1.5f }.Select(x =>
        {
            flying.Position = new(x, 0);
            return ReadScreen()[..SquaresPerSide];
        }));

        SceneObject Add(Sprite sprite, float size) =>
            root.Add(new SceneObject { Scale = new(size), Components = [new SpriteRenderer { Sprite = sprite }] });
    }

    [Fact]
    public void A_stretched_sprite_keeps_its_borders()
    {
        using (world.Enter())
        {
            var frame = Sprite.Make("frame", new(30), 10, border: new(10, 10, 10, 10), sheet: Sheet.Of("frame", DrawImage(30, "rgr", "bwb", "ygy")));
            // The borders are 10 pixels, one unit, and keep that size; only the middle grows from
            // 1 to 2 units, hence the doubled letters.
            root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = frame, SlicedSize = new(4, 4) }] });
        }
        Assert.Equal("rggr bwwb bwwb yggy", ReadScreen());
    }

    [Fact]
    public void No_line_shows_between_the_parts_of_a_stretched_sprite()
    {
        var frame = world.Do(() => Sprite.Make("frame", new(30), 10, border: new(10, 10, 10, 10), sheet: Sheet.Of("frame", DrawImage(30, "www", "www", "www"))));
        var one = world.Do(() => root.Add(new SceneObject { Scale = new(0.6f), Components = [new SpriteRenderer { Sprite = frame, SlicedSize = new(5, 4.5f) }] }));
        // 500 scales from 0.5 to 0.999 move the inner lines through many places. The sprite covers
        // pixels 10 to 29 at each of them, so with an all-white image any other colour there is a
        // gap.
        for (var step = 0; step < 500; step++)
        {
            // One of the lines between the parts runs through the middles of pixels.
            var scale = 0.5f + step * 0.001f;
            one.Scale = new(scale);
            one.Position = new(OntoMiddle(1.5f * scale), OntoMiddle(1.25f * scale));
            world.Step();
            using var pixels = surface.PeekPixels();
            var dark = Enumerable.Range(10, 20).SelectMany(y => Enumerable.Range(10, 20).Select(x => (x, y))).Where(at => pixels.GetPixelColor(at.x, at.y) != SKColors.White);
            Assert.Equal((scale, ""), (scale, string.Join(' ', dark)));
        }

        // Shifts the sprite so that its left or lower inner line falls on the middle of a pixel,
        // which is 0.1 units wide. A line at 0.63 gives a shift of 0.08, and -0.63 + 0.08 = -0.55
        // lies midway between -0.6 and -0.5.
        static float OntoMiddle(float line) => line - MathF.Round(line, 1) + 0.05f;
    }

    [Fact]
    public void A_strip_that_stretches_in_width_only_keeps_its_height()
    {
        using (world.Enter())
        {
            var strip = Sprite.Make("strip", new(30, 20), 10, border: new(10, 0, 10, 0), sheet: Sheet.Of("strip", DrawImage(30, "www", "www", "www")));
            // Both edges lie just before the middle of a pixel.
            root.Add(new SceneObject { Position = new(0, -0.048f), Components = [new SpriteRenderer { Sprite = strip, SlicedSize = new(3.5f, 2) }] });
        }
        world.Step();
        using var pixels = surface.PeekPixels();
        // The shift of 0.048 puts the edges at 10.48 and 30.48 pixels. Row 10 has its middle at
        // 10.5 and is in, row 30 at 30.5 is out, which leaves the same 20 rows.
        Assert.Equal(Enumerable.Range(10, 20), Enumerable.Range(0, 40).Where(y => pixels.GetPixelColor(20, y) != SKColors.Black));
    }

    [Fact]
    public void A_sheet_that_a_scene_dropped_and_another_wants_again_is_drawn()
    {
        var sheet = new Sheet("four", 20, 20, () => DrawImage(20, "rg", "by"));
        using (world.Enter()) root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = Sprite.Make("four", new(20), 10, sheet: sheet) }] });
        Assert.Equal(".... .rg. .by. ....", ReadScreen());
        sheet.Dispose();
        // Reading Image loads the sheet before the next draw; after the second Dispose the test
        // doesn't ask for it, and the picture must stand all the same.
        Assert.NotNull(sheet.Image);
        Assert.Equal(".... .rg. .by. ....", ReadScreen());
        sheet.Dispose();
        Assert.Equal(".... .rg. .by. ....", ReadScreen());
    }

    [Fact]
    public void A_sheet_that_cannot_be_read_leaves_a_gap_and_is_named_once()
    {
        var broken = new Sheet("broken", 20, 20, static () => throw new IOException("half a file"));
        SceneObject whole;
        using (world.Enter())
        {
            root.Add(new SceneObject { Position = new(1, 0), Components = [new SpriteRenderer { Sprite = Sprite.Make("broken", new(20), 10, sheet: broken) }] });
            whole = root.Add(new SceneObject { Position = new(-1, 0), Components = [new SpriteRenderer { Sprite = fourColourSprite }] });
        }
        Assert.Equal(".... rg.. by.. ....", ReadScreen());
        // Moving the other sprite makes the stage draw again, so the log check covers more than
        // one drawn frame.
        whole.Position = new(-1, 1);
        Assert.Equal("rg.. by.. .... ....", ReadScreen());
        Assert.Single(world.Log.Lines, static line => line.Text.Contains("half a file", StringComparison.Ordinal));
    }

    [Fact]
    public void What_lies_behind_a_curtain_is_not_even_read()
    {
        var reads = 0;
        // Only the first read gives red and green; a picture painted from a second one would have
        // a black upper row.
        var sheet = new Sheet("four", 20, 20, () => DrawImage(20, reads++ == 0 ? "rg" : "..", "by"));
        var curtain = world.Do(() => root.Add(new Canvas("canvas") { Children = [new Cover("cloth", new Color(1, 1, 1))] }));
        world.Do(() => root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = Sprite.Make("four", new(20), 10, sheet: sheet), Order = -1 }] }));
        // The tuple is filled from left to right, so reads is taken after the frame has been
        // drawn.
        Assert.Equal(("wwww wwww wwww wwww", 0), (ReadScreen(), reads));
        world.Do(() => curtain.Active = false);
        Assert.Equal((".... .rg. .by. ....", 1), (ReadScreen(), reads));
    }

    [Fact]
    public void What_fades_together_is_one_picture_also_within_another()
    {
        world.Do(() => root.Add(new Canvas("canvas")
        {
            Alpha = 0.5f,
            Children =
            [
                new Cover("behind", new Color(1, 0, 0)),
                new Cover("before", new Color(0, 0, 1)),
                new Image("part", CreatePlainSprite('w'))
                {
                    Anchor = Anchor.TopLeft, Size = (360, 640), Alpha = 0.5f, Clips = true, Children = [new Cover("over", new Color(0, 1, 0))],
                },
            ],
        }));
        world.Step();
        using var pixels = surface.PeekPixels();
        // At (35, 35) blue hides red before the canvas fades: half of 255 gives 127, with no red
        // shining through. At (15, 15) green hides the white image, is mixed half with blue to
        // about (0, 128, 128), and the canvas halves that to 64.
        Assert.Equal((new SKColor(0, 0, 127), new SKColor(0, 64, 64)), (pixels.GetPixelColor(35, 35), pixels.GetPixelColor(15, 15)));
    }

    [Fact]
    public void What_leaves_fades_as_it_was()
    {
        var leaving = world.Do(() => new Element("view") { Anchor = Anchor.Window, FreezesWhileFading = true, Children = [new Cover("red", new Color(1, 0, 0))] });
        var coming = world.Do(() => new Cover("white", new Color(1, 1, 1)) { Active = false });
        world.Do(() => root.Add(new Canvas("canvas") { Children = [coming, leaving] }));
        Assert.Equal(Half(SKColors.Red), Fade(0.5f));
        world.Do(() => leaving.Add(new Cover("blue", new Color(0, 0, 1))));
        world.Do(() => coming.Active = true);
        // A quarter of red over white leaves about 192 in green and blue. The blue cover added
        // meanwhile doesn't show, because the element keeps its picture while it fades.
        Assert.Equal(new SKColor(255, 192, 192), Fade(0.25f));
        world.Do(() => coming.Active = false);
        // Full alpha ends the fading, so the element is drawn anew, and the next fade starts from
        // blue.
        Assert.Equal(SKColors.Blue, Fade(1));
        Assert.Equal(Half(SKColors.Blue), Fade(0.5f));

        static SKColor Half(SKColor color) => new((byte)(color.Red / 2), 0, (byte)(color.Blue / 2));

        SKColor Fade(float alpha)
        {
            leaving.Alpha = alpha;
            world.Step();
            using var pixels = surface.PeekPixels();
            return pixels.GetPixelColor(20, 20);
        }
    }

    [Fact]
    public void Two_cameras_share_the_picture_and_screen_renderers_keep_to_pixels()
    {
        using (world.Enter())
        {
            world.Scenes.Find("eye")!.Get<Camera>()!.Viewport = new(0, 0, 0.5f, 1);
            // Sees group 3 only, so of the two sprites at x = 50 the green one shows and the blue
            // one doesn't.
            root.Add(new SceneObject("other")
            {
                Position = new(50, 0),
                Components = [new Camera { Size = 2, Order = -1, Viewport = new(0.5f, 0, 1, 1), VisibleGroups = 1 << 3 }],
            });
            root.Add(new SceneObject { Components = [new SpriteRenderer { Sprite = fourColourSprite }] });
            root.Add(new SceneObject { Position = new(50, 0), Components = [new SpriteRenderer { Sprite = CreatePlainSprite('g'), CameraGroup = 3 }] });
            root.Add(new SceneObject { Position = new(50, 0), Components = [new SpriteRenderer { Sprite = CreatePlainSprite('b') }] });
            // No points make it a screen renderer: its place (9, 9) doesn't count, and it fills
            // the first ten pixels each way, the w in the corner.
            root.Add(new SceneObject { Position = new(9, 9), Components = [new LineRenderer()] });
        }
        Assert.Equal("w... rggg bygg ....", ReadScreen());
    }

    [Fact]
    public void A_line_keeps_its_width_around_corners()
    {
        using (world.Enter()) root.Add(new SceneObject { Components = [new LineRenderer { LinePoints = [new(-2, 1.5f), new(1.5f, 1.5f), new(1.5f, -2)] }] });
        Assert.Equal("rrrr ...r ...r ...r", ReadScreen());
    }

    [Fact]
    public void Screen_and_world_places_lead_back_to_each_other()
    {
        using var _ = world.Enter();
        var camera = Camera.Main!;
        camera.Object.Position = new(3, 1);
        // The camera now fills the lower right quarter, 20 pixels for 4 units, so a unit is 5
        // pixels. Screen y grows downwards: (4, 0) goes to (35, 35) and back.
        camera.Viewport = new(0.5f, 0.5f, 1, 1);
        Assert.Equal(new Vector2(30, 30), camera.ToScreen(new(3, 1)));
        Assert.Equal(new Vector2(40, 20), camera.ToScreen(camera.View.High));
        Assert.Equal(new Vector2(4, 0), camera.ToWorld(camera.ToScreen(new(4, 0))));
    }

    [Fact]
    public void An_idle_frame_allocates_nothing()
    {
        using (world.Enter())
        {
            for (var i = 0; i < 50; i++)
            {
                var mesh = new MeshRenderer { Sheet = fourColourSprite.Sheet, Tint = new(1, 1, 1, 0.5f) };
                mesh.Mesh.Add(Vector2.Zero, fourColourSprite.Uv(Vector2.Zero), SKColors.White);
                mesh.Mesh.Add(Vector2.One, fourColourSprite.Uv(Vector2.One), SKColors.White);
                mesh.Mesh.Add(Vector2.UnitX, fourColourSprite.Uv(Vector2.UnitX), SKColors.White);
                mesh.Mesh.Triangle(0, 1, 2);
                root.Add(new SceneObject { Rotation = i, Components = [new SpriteRenderer { Sprite = fourColourSprite, SlicedSize = i % 2 == 0 ? null : new(3, 2) }, mesh] });
            }
        }
        // The first second lets caches fill and code be compiled; after that, with nothing
        // changing, this thread may not allocate a byte.
        world.Run(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Run(1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Theory]
    [InlineData(0.09f, ".... .... .... ..y.")]
    [InlineData(0.5f, "..gg ..gg ..yy ..yy")]
    [InlineData(0.84f, "rrgg rrgg b.yy ..yy")]
    public void A_round_fill_goes_from_the_bottom_against_the_clock(float fill, string expected)
    {
        // The image fills the window, so each colour takes 2 by 2 letters. A fill of 0.09 is 32
        // degrees from straight down towards the right: that takes in the middle of the third
        // square of the last row, at 20 degrees, but not the fourth, at 45.
        world.Do(() => root.Add(new Canvas("canvas")
        {
            Children = [new Image("ring", fourColourSprite) { Anchor = Anchor.Window, FillFrom = FillFrom.Round, Fill = fill }],
        }));
        Assert.Equal(expected, ReadScreen());
    }

    [Fact]
    public void An_element_that_cannot_be_drawn_takes_no_other_along_and_says_so_once()
    {
        world.Do(() => root.Add(new Canvas("canvas")
        {
            Children =
            [
                new FailingElement { Children = [new Cover("on it", new Color(0, 0, 1))] },
                new Image("beside it", CreatePlainSprite('r')) { Size = (640, 640) },
            ],
        }));
        // Several frames pass, and the element throws whenever it is painted, yet the log may hold
        // one error only.
        world.Run(0.2f);
        Assert.Equal("bbbb brrb brrb bbbb", ReadScreen());
        Assert.Single(world.Log.Lines, static line => line.Level == LogLevel.Error);
    }

    private sealed class FailingElement() : Element("torn")
    {
        protected override void Paint(Painter painter) => throw new InvalidOperationException();
    }

    private sealed class LineRenderer : Renderer
    {
        public Vector2[] LinePoints { get; init; } = [];
        public override bool IsScreenSpace => LinePoints.Length == 0;

        public override void Draw(Painter painter)
        {
            if (IsScreenSpace) painter.Rect(new(0, 0, 10, 10), Color.White);
            else painter.Line(LinePoints, closed: false, 0.9f, new Color(1, 0, 0));
        }
    }

    /// <summary>
    /// Puts renderer and masks on layer 2, so that the masks act on it. They hang on the parent,
    /// which must exist, and so don't turn or move with the renderer's own object.
    /// </summary>
    private static Renderer MaskBy(Renderer one, params SKRect[] areas)
    {
        one.Layer = 2;
        foreach (var area in areas) one.Object.Parent!.Add(new Mask { Layer = 2, Area = area });
        return one;
    }

    private static Sprite CreatePlainSprite(char ink) => Sprite.Make("plain", new(20), 10, sheet: Sheet.Of("plain", DrawImage(20, $"{ink}{ink}", $"{ink}{ink}")));

    /// <summary>
    /// Needs size / 10 rows with size / 10 letters each: in an image of 30, x = 25 takes letter 2.
    /// An unknown letter makes First throw.
    /// </summary>
    private static SKImage DrawImage(int size, params string[] rows)
    {
        using var bitmap = new SKBitmap(size, size);
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++) bitmap.SetPixel(x, y, colorLetters.First(ink => ink.Letter == rows[y / 10][x / 10]).Color);
        }
        return SKImage.FromBitmap(bitmap);
    }

    /// <summary>
    /// Each call moves the world on by one step, so changes made before it are shown. Reads pixels
    /// 5, 15, 25 and 35 of those rows only, away from the edges of the squares.
    /// </summary>
    private string ReadScreen()
    {
        world.Step();
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        return string.Join(' ', Enumerable.Range(0, SquaresPerSide).Select(y => string.Concat(Enumerable.Range(0, SquaresPerSide).Select(x => ColorLetter(pixels.GetPixel(x * 10 + 5, y * 10 + 5))))));
    }

    /// <summary>
    /// No match gives the question mark, so a blended colour fails the comparison instead of
    /// passing as its neighbour.
    /// </summary>
    private static char ColorLetter(SKColor color) => colorLetters.FirstOrDefault(ink => ink.Color == color, ('?', default)).Letter;
}
