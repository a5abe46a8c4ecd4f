/*
 * Checks that the engine draws the same through OpenGL as with the software renderer, and how soon
 * new or changed texts reach an OpenGL surface. The image comparisons hand a scene-building
 * callback to a helper that runs it in a fresh world for each of the two surfaces, draws one frame
 * and boils the pixels down to tile averages. The text tests keep one world over several frames
 * and measure them against a forced redraw. A test is skipped when no offscreen context can be
 * made.
 */
using System.Numerics;
using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Engine.Tests;

public class OpenGLDrawingTests
{
    private const int ImageSizePixels = 320;
    /// <summary>
    /// The image size must be a multiple of this, as the tile index is worked out by whole
    /// division: 320 / 8 gives 40 tiles across and 1600 in all.
    /// </summary>
    private const int TileSizePixels = 8;

    [Fact]
    public void OpenGL_draws_the_same_image_as_the_software_renderer()
    {
        using var openGL = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(openGL == null, "this machine can't use OpenGL without an app window");
        var (memory, drawn) = DrawWithSoftwareAndOpenGL(openGL, AddTestObjects);

        // Two blank images would agree as well, so the software image must first show more than
        // 100 different tile colours.
        Assert.True(memory.Distinct().Count() > 100, "the image is empty");
        AssertSimilarColors(memory, drawn);
    }

    [Fact]
    public void Rotated_sprites_that_reach_far_outside_the_frame_are_not_distorted()
    {
        using var openGL = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(openGL == null, "this machine can't use OpenGL without an app window");
        var ball = CreateBallSprite();
        for (var angle = 0; angle < 360; angle += 20)
        {
            var (memory, drawn) = DrawWithSoftwareAndOpenGL(openGL, root =>
            {
                root.Add(new Camera());
                root.Add(new SceneObject { Position = new(1, 2), Scale = new(40), Rotation = angle, Components = [new SpriteRenderer { Sprite = ball }] });
            });
            AssertSimilarColors(memory, drawn);
        }
    }

    [Fact]
    public void OpenGL_draws_new_button_texts_at_once_and_other_new_texts_within_a_few_frames()
    {
        const int Frames = 12;
        using var openGL = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(openGL == null, "this machine can't use OpenGL without an app window");
        using var surface = SKSurface.Create(
            openGL.Context, false, new SKImageInfo(ImageSizePixels, ImageSizePixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World();
        world.WorldRenderer.SetSurface(surface, openGL.Context, new(ImageSizePixels));
        // These labels come before the cover among the children, so the white ground lies over
        // them: 60 texts that exist on the page without darkening a tile.
        var hidden = world.RunAsCurrentWorld(
            () => Enumerable.Range(0, 60).Select(static i => new Label($"hidden {i}", new TextStyle { FontSize = 80 })).ToArray());
        var page = world.RunAsCurrentWorld(
            () => world.Scenes.Add(new SceneObject()).Add(new Canvas("page") { Children = [.. hidden, new FullScreenCover("ground", Color.White)] }));
        world.RunForSeconds(0.1f);
        world.RunAsCurrentWorld(() =>
        {
            for (var i = 0; i < 40; i++)
            {
                var label = new Label($"word {i}", new TextStyle { FontSize = 33, Color = Color.Black }) { Offset = (i % 4 * 160 - 240, i / 4 * 100 - 450) };
                page.Add(label);
            }
            world.Assets.OnMissingAsset = _ => { };
            page.Add(new Button("button", new PanelStyle("none") { TextStyle = new TextStyle { FontSize = 25, Color = Color.Black } },
                "press")
            { Color = Color.Transparent, Offset = (0, 570) });
        });
        var (dark, pressed) = (new int[Frames], new int[Frames]);
        for (var i = 0; i < Frames; i++)
        {
            world.RunFrame();
            var tiles = AverageTileColors(surface);
            // The ground is white and the texts are black, so red alone tells them apart. One
            // black pixel among the 64 of a tile gives 251 and doesn't count; two give 247 and do.
            dark[i] = tiles.Count(static tile => tile.X < 250);
            // The last 4 * 40 entries are the four lowest rows of tiles, where the button stands.
            pressed[i] = tiles[^(4 * ImageSizePixels / TileSizePixels)..].Count(static tile => tile.X < 250);
        }
        world.WorldRenderer.SetSurface(surface, openGL.Context, new(ImageSizePixels));
        world.WorldRenderer.Redraw();
        var darkTilesWithAllTexts = AverageTileColors(surface).Count(static tile => tile.X < 250);

        Assert.InRange(dark[0], 1, darkTilesWithAllTexts / 2);
        // A sorted copy equals the list only if no count falls: a text that has appeared must not
        // vanish again.
        Assert.Equal(dark.Order(), dark);
        // Index ^4 is the ninth of 12 frames. As the counts never fall, equal values there and at
        // the end hold for the frames between too.
        Assert.Equal((darkTilesWithAllTexts, darkTilesWithAllTexts), (dark[^4], dark[^1]));
        Assert.InRange(pressed[0], 1, 10);
        // The button's text is there in the first frame, so its count must not change in the other
        // eleven.
        Assert.Single(pressed.Distinct());
    }

    [Fact]
    public void Changed_texts_of_visible_labels_appear_without_delay()
    {
        using var openGL = OffscreenOpenGL.TryCreate();
        Assert.SkipWhen(openGL == null, "this machine can't use OpenGL without an app window");
        using var surface = SKSurface.Create(
            openGL.Context, false, new SKImageInfo(ImageSizePixels, ImageSizePixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World();
        using var _ = world.Enter();
        world.WorldRenderer.SetSurface(surface, openGL.Context, new(ImageSizePixels));
        Label[] counters = [.. Enumerable.Range(0, 6)
            .Select(static i => new Label("0 coins", new TextStyle { FontSize = 33 }) { Offset = (0, 180 * i - 450) })];
        world.Scenes.Add(new Canvas("page") { Children = [.. counters] });
        world.RunForSeconds(0.1f);
        for (var coins = 1; coins < 8; coins++)
        {
            // Offsets lie 180 apart and coins stays below 8, so no two texts of the whole run are
            // alike: none can be taken over from another label or an earlier frame.
            foreach (var counter in counters) counter.Text = $"{counter.Offset.Y + coins} coins";
            world.RunFrame();
            var shown = AverageTileColors(surface);
            // The redraw repaints the same state, so an exact match proves that the frame before
            // it already showed the new texts.
            world.WorldRenderer.Redraw();
            Assert.Equal(AverageTileColors(surface), shown);
        }
    }

    /// <summary>Compares the average colours of small tiles, because OpenGL and the software renderer smooth edges a little differently.</summary>
    private static void AssertSimilarColors(Vector3[] expected, Vector3[] actual)
    {
        const double tolerance = 8;
        // Takes the worst channel of the worst tile, so that one wrong spot isn't averaged away:
        // (200, 100, 50) against (203, 100, 41) gives 9 and fails.
        var largestDifference = expected.Zip(actual, (a, b) => Vector3.Abs(a - b))
            .Max(difference => MathF.Max(difference.X, MathF.Max(difference.Y, difference.Z)));
        Assert.True(largestDifference < tolerance, $"{largestDifference} grey levels between the two images");
    }

    /// <summary>
    /// Runs addObjects twice, once in each world, so the callback must make new scene objects at
    /// each call. Both surfaces have the same size and colour format, which lets tiles be compared
    /// index by index.
    /// </summary>
    private static (Vector3[] Memory, Vector3[] Card) DrawWithSoftwareAndOpenGL(OffscreenOpenGL openGL, Action<SceneObject> addObjects)
    {
        var info = new SKImageInfo(ImageSizePixels, ImageSizePixels, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var memorySurface = SKSurface.Create(info);
        using var openGLSurface = SKSurface.Create(openGL.Context, false, info, 0, GRSurfaceOrigin.TopLeft);
        return (DrawAndReadTileColors(memorySurface, null, addObjects), DrawAndReadTileColors(openGLSurface, openGL.Context, addObjects));
    }

    private static Vector3[] DrawAndReadTileColors(SKSurface surface, GRContext? context, Action<SceneObject> addObjects)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.WorldRenderer.SetSurface(surface, context, new(ImageSizePixels));
        addObjects(world.Scenes.Add(new SceneObject()));
        world.RunFrame();
        return AverageTileColors(surface);
    }

    private static void AddTestObjects(SceneObject root)
    {
        var ball = CreateBallSprite();
        var mesh = new MeshRenderer { Sheet = ball.Sheet, Tint = new(1, 0.6f, 0.8f, 0.7f) };
        mesh.Mesh.AddVertex(new(0, 0), ball.GetTextureCoordinates(new(0, 0)), SKColors.White);
        mesh.Mesh.AddVertex(new(3, 0), ball.GetTextureCoordinates(new(1, 0)), SKColors.White);
        mesh.Mesh.AddVertex(new(0, 3), ball.GetTextureCoordinates(new(0, 1)), SKColors.Aqua);
        mesh.Mesh.AddTriangle(0, 1, 2);
        root.Add(new Camera());
        root.Add(new Mask { Layer = 1, Area = new(-4, -1, 0, -3) });
        Put(-4, 4, new SpriteRenderer { Sprite = ball });
        Put(-1.5f, 4, new SpriteRenderer { Sprite = ball, Color = new(1, 0.5f, 0.5f, 0.6f) }).Rotation = 30;
        Put(1.5f, 4, new SpriteRenderer { Sprite = ball }).Scale = new(1.4f, 0.7f);
        Put(3, 1, new SpriteRenderer { Sprite = ball, NineSliceSize = new(3, 2) });
        Put(-4, -1, mesh);
        Put(-1, -2, new SpriteRenderer { Sprite = ball, Layer = 1 }).Rotation = 45;
        // Added last, but its order of -1 puts it behind the rest of its layer, so blending over a
        // half-transparent ball is compared too.
        Put(0, 0, new SpriteRenderer { Sprite = ball, OrderInLayer = -1, Color = new(1, 1, 1, 0.5f) }).Scale = new(5);

        SceneObject Put(float x, float y, Renderer renderer) => root.Add(new SceneObject { Position = new(x, y), Components = [renderer] });
    }

    private static Sprite CreateBallSprite() =>
        Sprite.Create("ball", new(64), 32, border: new(20, 20, 20, 20), sheet: SpriteSheet.CreateFromImage("ball", DrawBallImage()));

    /// <summary>
    /// The light spot lies off the centre, at (24, 20), so a ball turned the wrong way differs in
    /// colour though its outline is the same.
    /// </summary>
    private static SKImage DrawBallImage()
    {
        using var surface = SKSurface.Create(new SKImageInfo(64, 64));
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(new(24, 20), 44, [SKColors.LightYellow, SKColors.RoyalBlue], SKShaderTileMode.Clamp);
        surface.Canvas.DrawCircle(32, 32, 30, paint);
        return surface.Snapshot();
    }

    /// <summary>
    /// Adds a 64th of each pixel to its tile, row by row. Pixel 3209 is x 9, y 10, which falls into
    /// tile 1 * 40 + 1 = 41. Dividing by 64 is exact in binary, so equal pixels give exactly equal
    /// averages.
    /// </summary>
    private static Vector3[] AverageTileColors(SKSurface surface)
    {
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        const int across = ImageSizePixels / TileSizePixels;
        var tiles = new Vector3[across * across];
        for (var i = 0; i < ImageSizePixels * ImageSizePixels; i++)
        {
            var color = pixels.GetPixel(i % ImageSizePixels, i / ImageSizePixels);
            tiles[i / ImageSizePixels / TileSizePixels * across + i % ImageSizePixels / TileSizePixels] += new Vector3(color.Red, color.Green, color.Blue)
                / (TileSizePixels * TileSizePixels);
        }
        return tiles;
    }
}
