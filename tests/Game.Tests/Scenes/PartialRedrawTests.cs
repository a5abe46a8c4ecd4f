/*
 * Plays a scripted session in a simulated world and, after every twelve frames, checks the image
 * built up by partial redraws against the same moment drawn from scratch. Each test row picks a
 * script, a start level and a CPU or OpenGL surface. Both images come from that one surface, so
 * the partial result must be copied out before RedrawEverything draws over it. The script is a
 * coroutine of the world, so it advances only while the loop runs frames.
 */
using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

/// <summary>The game redraws only the parts of the image that have changed. These tests compare the result with a complete redraw.</summary>
public class PartialRedrawTests
{
    /// <summary>
    /// Each pixel has four bytes, so one image takes 270 × 480 × 4 = 518,400 bytes. The surface,
    /// both buffers and the position in the failure message rely on this layout.
    /// </summary>
    private static readonly SKImageInfo imageInfo = new(270, 480, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>The largest accepted difference per colour channel (0 to 255). Antialiased edges differ slightly at the border of a redrawn area.</summary>
    private const int ColorTolerance = 16;

    private const string MainPageInputScript = "until btnStart; wait 1; tap tab_shop; wait 1; drag 130 400 130 150; key Escape; wait 1; key Escape; wait 1; "
        + "key Escape; tap btnStart; wait 1; tap MenuPlay/btn_close; drag 130 400 130 150; wait 1";

    private const string LevelInputScript = "until TopPanel; play 3; tap btn_setting_gamPlay; wait 1";

    private const string StadiumInputScript = "until btnStart; tap tab_options; tap btn_football; tap btn_clubA; tap btn_select_team; tap btn_bashe; "
        + "tap next_btn; wait 1; tap btn_tamrin; wait 4";

    [Theory]
    [InlineData(MainPageInputScript, null, false)]
    [InlineData(MainPageInputScript, null, true)]
    [InlineData(LevelInputScript, 45, false)]
    [InlineData(LevelInputScript, 160, true)]
    [InlineData(StadiumInputScript, null, true)]
    public void Redrawing_only_changed_parts_gives_the_same_image_as_a_full_redraw(string scriptText, int? startLevel, bool usesOpenGL)
    {
        using var openGL = usesOpenGL ? OffscreenOpenGL.TryCreate() : null;
        // Without the skip, a failed TryCreate would fall through to the CPU surface below, and an
        // OpenGL row would pass without testing OpenGL.
        Assert.SkipWhen(usesOpenGL && openGL == null, "this machine can't use OpenGL without an app window");
        using var surface = openGL == null ? SKSurface.Create(imageInfo) : SKSurface.Create(openGL.Context, false, imageInfo);
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        var script = AutomationScript.Parse(scriptText.Replace(';', '\n'), "redraw");
        GameLauncher.Start(world,
            new LaunchOptions { HighestWonLevel = 30, StartLevel = startLevel, SavedGameOverrides = [new("Guest", "na"), new("Guest2", "na")] });
        RedrawEverything();
        world.RunAsCurrentWorld(() => world.Coroutines.Start(script.RunSteps()));

        var (partialRedrawPixels, fullRedrawPixels) = (new byte[imageInfo.BytesSize], new byte[imageInfo.BytesSize]);
        while (!script.HasEnded)
        {
            for (var frame = 0; frame < 12; frame++)
            {
                // Draw only every fourth frame, as on a slow computer.
                world.WorldRenderer.IsDrawingEnabled = frame % 4 == 0;
                world.RunFrame();
            }
            // Frames 9 to 11 ran with drawing off, so their changes must be drawn before the
            // pixels are read.
            world.WorldRenderer.Redraw();
            ReadPixels(surface, partialRedrawPixels);
            RedrawEverything();
            ReadPixels(surface, fullRedrawPixels);
            // Equal images have a common prefix of the full length, so the loop body doesn't run
            // for them.
            for (var i = partialRedrawPixels.AsSpan().CommonPrefixLength(fullRedrawPixels); i < partialRedrawPixels.Length; i++)
            {
                if (Math.Abs(partialRedrawPixels[i] - fullRedrawPixels[i]) <= ColorTolerance) continue;
                // For example, byte 2170 belongs to pixel 542, which is x 2, y 2 in rows of 270.
                Assert.Fail($"after {world.Clock.RealTime:0.0} s, at {i / 4 % imageInfo.Width} {i / 4 / imageInfo.Width}: {partialRedrawPixels[i]} instead of {fullRedrawPixels[i]}");
            }
        }
        Assert.Null(script.FailureReason);

        void RedrawEverything()
        {
            world.WorldRenderer.SetSurface(surface, openGL?.Context, new Vector2(imageInfo.Width, imageInfo.Height));
            world.WorldRenderer.Redraw();
        }
    }

    private static unsafe void ReadPixels(SKSurface surface, byte[] pixels)
    {
        // The array must stay pinned while native code writes to it.
        fixed (byte* first = pixels) Assert.True(surface.ReadPixels(imageInfo, (nint)first, imageInfo.RowBytes, 0, 0));
    }
}
