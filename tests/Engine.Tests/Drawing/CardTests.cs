/*
 * Draws the same scenes in memory and through OpenGL and checks that both look alike, and that
 * text appears in time when it is drawn on the graphics card. Pictures are not compared pixel by
 * pixel: AverageTileColors reduces a surface to the mean colours of small tiles, and the tests
 * compare or count those. DrawInMemoryAndOnOpenGL runs a scene in two separate worlds, one for
 * each surface. A test is skipped if no OpenGL context can be created.
 */
using System.Numerics;
using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Engine.Tests;

public class CardTests
{
    private const int ImageSide = 320;
    /// <summary>
    /// A tile of 8 × 8 pixels divides the image into 40 × 40 tiles. ImageSide must stay a multiple
    /// of it, or the index in AverageTileColors would run into the next row.
    /// </summary>
    private const int TileSize = 8;

    [Fact]
    public void The_graphics_card_draws_what_memory_draws()
    {
        using var card = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(card == null, "no OpenGL without a window on this machine");
        var (memory, drawn) = DrawInMemoryAndOnOpenGL(card, AddTestObjects);

        // Two empty pictures would also be alike, so the scene must first prove that it shows many
        // colours.
        Assert.True(memory.Distinct().Count() > 100, "the picture is empty");
        AssertAlike(memory, drawn);
    }

    [Fact]
    public void Turned_pictures_that_reach_far_beyond_the_window_keep_their_shape()
    {
        using var card = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(card == null, "no OpenGL without a window on this machine");
        var ball = CreateBallSprite();
        // 18 angles from 0 to 340 degrees. The ball is scaled by 40, so the frame shows only a
        // part of it.
        for (var angle = 0; angle < 360; angle += 20)
        {
            var (memory, drawn) = DrawInMemoryAndOnOpenGL(card, root =>
            {
                root.Add(new Camera());
                root.Add(new SceneObject { Position = new(1, 2), Scale = new(40), Rotation = angle, Components = [new SpriteRenderer { Sprite = ball }] });
            });
            AssertAlike(memory, drawn);
        }
    }

    [Fact]
    public void Words_that_come_in_a_crowd_are_all_there_soon_and_those_of_a_button_at_once()
    {
        const int Frames = 12;
        using var card = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(card == null, "no OpenGL without a window on this machine");
        using var surface = SKSurface.Create(card.Context, false, new SKImageInfo(ImageSide, ImageSide, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World();
        world.Stage.SetTarget(surface, card.Context, new(ImageSide));
        // These labels lie beneath the white cover, which comes later among the children. They
        // must not hold back the words that can be seen.
        var hidden = world.Do(() => Enumerable.Range(0, 60).Select(static i => new Label($"hidden {i}", new TextStyle { Size = 80 })).ToArray());
        var page = world.Do(() => world.Scenes.Add(new SceneObject()).Add(new Canvas("page") { Children = [.. hidden, new Cover("ground", Color.White)] }));
        world.Run(0.1f);
        world.Do(() =>
        {
            for (var i = 0; i < 40; i++)
            {
                // A grid of 4 columns and 10 rows: word 0 is at (-240, -450) and word 39 at (240,
                // 450). The button at 570 lies below the last row.
                var words = new Label($"word {i}", new TextStyle { Size = 33, Color = Color.Black }) { Offset = (i % 4 * 160 - 240, i / 4 * 100 - 450) };
                page.Add(words);
            }
            world.Assets.Warn = _ => { };
            page.Add(new Button("button", new PanelStyle("none") { TextStyle = new TextStyle { Size = 25, Color = Color.Black } }, "press") { Color = Color.Clear, Offset = (0, 570) });
        });
        var (dark, pressed) = (new int[Frames], new int[Frames]);
        for (var i = 0; i < Frames; i++)
        {
            world.Step();
            var tiles = AverageTileColors(surface);
            // The ground is white, so a tile whose red average is below 250 contains a part of a
            // word.
            dark[i] = tiles.Count(static tile => tile.X < 250);
            // The last 4 × 40 tiles are the bottom four rows, 32 pixels high, where the button is.
            pressed[i] = tiles[^(4 * ImageSide / TileSize)..].Count(static tile => tile.X < 250);
        }
        // The count to reach is measured from a complete redraw, so it does not depend on the
        // font.
        world.Stage.SetTarget(surface, card.Context, new(ImageSide));
        world.Stage.Redraw();
        var whole = AverageTileColors(surface).Count(static tile => tile.X < 250);

        // The first frame shows something, but at most half. The counts must not fall from frame
        // to frame, and from the ninth of the twelve frames on, all words are there. The button's
        // word is complete in the first frame and stays the same.
        Assert.InRange(dark[0], 1, whole / 2);
        Assert.Equal(dark.Order(), dark);
        Assert.Equal((whole, whole), (dark[^4], dark[^1]));
        Assert.InRange(pressed[0], 1, 10);
        Assert.Single(pressed.Distinct());
    }

    [Fact]
    public void Words_that_take_the_place_of_others_are_there_at_once()
    {
        using var card = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(card == null, "no OpenGL without a window on this machine");
        using var surface = SKSurface.Create(card.Context, false, new SKImageInfo(ImageSide, ImageSide, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World();
        using var _ = world.Enter();
        world.Stage.SetTarget(surface, card.Context, new(ImageSide));
        Label[] counters = [.. Enumerable.Range(0, 6).Select(static i => new Label("0 coins", new TextStyle { Size = 33 }) { Offset = (0, 180 * i - 450) })];
        world.Scenes.Add(new Canvas("page") { Children = [.. counters] });
        world.Run(0.1f);
        for (var coins = 1; coins < 8; coins++)
        {
            // The offset makes each text new: the first counter shows -449 to -443, the second
            // -269 to -263. So no text can come from an earlier frame or from another counter.
            foreach (var counter in counters) counter.Text = $"{counter.Offset.Y + coins} coins";
            world.Step();
            var shown = AverageTileColors(surface);
            world.Stage.Redraw();
            // The frame after the change must equal a complete redraw, so no counter may be
            // missing or still show its old text.
            Assert.Equal(AverageTileColors(surface), shown);
        }
    }

    /// <summary>Edges of shapes may differ between the two; what they show together may not.</summary>
    private static void AssertAlike(Vector3[] memory, Vector3[] drawn)
    {
        // A tile averages 64 pixels, so one pixel that is wrong by 255 moves it by about 4. Two
        // such pixels in a tile still pass with 7.97, but three fail with 11.95.
        const double tolerance = 8;
        var worst = memory.Zip(drawn, (a, b) => Vector3.Abs(a - b)).Max(apart => MathF.Max(apart.X, MathF.Max(apart.Y, apart.Z)));
        Assert.True(worst < tolerance, $"{worst} grey levels apart");
    }

    /// <summary>
    /// The compose action is called twice, once in each world, so it must create new scene objects
    /// on every call.
    /// </summary>
    private static (Vector3[] Memory, Vector3[] Card) DrawInMemoryAndOnOpenGL(OffscreenOpenGL card, Action<SceneObject> compose)
    {
        var info = new SKImageInfo(ImageSide, ImageSide, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var near = SKSurface.Create(info);
        using var far = SKSurface.Create(card.Context, false, info, 0, GRSurfaceOrigin.TopLeft);
        return (DrawAndReadTiles(near, null, compose), DrawAndReadTiles(far, card.Context, compose));
    }

    private static Vector3[] DrawAndReadTiles(SKSurface surface, GRContext? context, Action<SceneObject> compose)
    {
        using var world = new World();
        // The world must be current while the objects are created. This is disposed before the
        // world itself, because using declarations end in reverse order.
        using var _ = world.Enter();
        world.Stage.SetTarget(surface, context, new(ImageSide));
        compose(world.Scenes.Add(new SceneObject()));
        world.Step();
        return AverageTileColors(surface);
    }

    /// <summary>
    /// Brings together what could differ between the two ways of drawing: tints, transparency,
    /// rotation, uneven scale, a sliced sprite, a mesh and a mask.
    /// </summary>
    private static void AddTestObjects(SceneObject root)
    {
        var ball = CreateBallSprite();
        var mesh = new MeshRenderer { Sheet = ball.Sheet, Tint = new(1, 0.6f, 0.8f, 0.7f) };
        // Uv turns a place in the sprite, from 0 to 1, into a place on its sheet. The triangle
        // then refers to the three corners by index.
        mesh.Mesh.Add(new(0, 0), ball.Uv(new(0, 0)), SKColors.White);
        mesh.Mesh.Add(new(3, 0), ball.Uv(new(1, 0)), SKColors.White);
        mesh.Mesh.Add(new(0, 3), ball.Uv(new(0, 1)), SKColors.Aqua);
        mesh.Mesh.Triangle(0, 1, 2);
        root.Add(new Camera());
        // The world's y axis points up, so the top, -1, is greater than the bottom, -3. Only the
        // ball in layer 1 belongs to this mask.
        root.Add(new Mask { Layer = 1, Area = new(-4, -1, 0, -3) });
        Put(-4, 4, new SpriteRenderer { Sprite = ball });
        Put(-1.5f, 4, new SpriteRenderer { Sprite = ball, Color = new(1, 0.5f, 0.5f, 0.6f) }).Rotation = 30;
        Put(1.5f, 4, new SpriteRenderer { Sprite = ball }).Scale = new(1.4f, 0.7f);
        Put(3, 1, new SpriteRenderer { Sprite = ball, SlicedSize = new(3, 2) });
        Put(-4, -1, mesh);
        Put(-1, -2, new SpriteRenderer { Sprite = ball, Layer = 1 }).Rotation = 45;
        // Added last, but its order of -1 puts this large, half transparent ball behind the
        // others.
        Put(0, 0, new SpriteRenderer { Sprite = ball, Order = -1, Color = new(1, 1, 1, 0.5f) }).Scale = new(5);

        SceneObject Put(float x, float y, Renderer renderer) => root.Add(new SceneObject { Position = new(x, y), Components = [renderer] });
    }

    /// <summary>
    /// A border of 20 on each side leaves 24 of the 64 pixels as the part that stretches in the
    /// sliced sprite.
    /// </summary>
    private static Sprite CreateBallSprite() => Sprite.Make("ball", new(64), 32, border: new(20, 20, 20, 20), sheet: Sheet.Of("ball", DrawBallImage()));

    private static SKImage DrawBallImage()
    {
        using var surface = SKSurface.Create(new SKImageInfo(64, 64));
        using var paint = new SKPaint { IsAntialias = true };
        // The centre of the gradient is not the centre of the circle, so a wrong rotation changes
        // the picture. An even disc would hide it.
        paint.Shader = SKShader.CreateRadialGradient(new(24, 20), 44, [SKColors.LightYellow, SKColors.RoyalBlue], SKShaderTileMode.Clamp);
        surface.Canvas.DrawCircle(32, 32, 30, paint);
        return surface.Snapshot();
    }

    private static Vector3[] AverageTileColors(SKSurface surface)
    {
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        const int across = ImageSide / TileSize;
        var tiles = new Vector3[across * across];
        for (var i = 0; i < ImageSide * ImageSide; i++)
        {
            var color = pixels.GetPixel(i % ImageSide, i / ImageSide);
            // For example, pixel 3219 is at x 19 and y 10. It belongs to row 1 and column 2 of the
            // tiles, which is index 1 × 40 + 2 = 42. Each pixel adds a 64th of its colour.
            tiles[i / ImageSide / TileSize * across + i % ImageSide / TileSize] += new Vector3(color.Red, color.Green, color.Blue) / (TileSize * TileSize);
        }
        return tiles;
    }
}
