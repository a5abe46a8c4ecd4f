/*
 * Checks that a picture kept up to date piece by piece matches one drawn in full, while a script
 * operates the game. Each round steps the world twelve times, copies the kept picture, and then
 * calls DrawWhole for the reference. DrawWhole leaves a complete picture on the shared surface, so
 * the next round starts from that image and a mismatch arises within its own twelve steps and
 * redraw.
 */
using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

/// <summary>Only what changes is drawn anew. Whatever that forgets would stay on the picture.</summary>
public class RedrawTests
{
    private static readonly SKImageInfo imageInfo = new(270, 480, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>Of 255: a soft edge that is cut by the border of a part may be rounded otherwise.</summary>
    private const int ColorTolerance = 16;

    private const string MainPageScript = "until btnStart; wait 1; tap tab_shop; wait 1; drag 130 400 130 150; key Escape; wait 1; key Escape; wait 1; "
        + "key Escape; tap btnStart; wait 1; tap MenuPlay/btn_close; drag 130 400 130 150; wait 1";

    private const string LevelScript = "until TopPanel; play 3; tap btn_setting_gamPlay; wait 1";

    private const string StadiumScript = "until btnStart; tap tab_options; tap btn_football; tap btn_clubA; tap btn_select_team; tap btn_bashe; "
        + "tap next_btn; wait 1; tap btn_tamrin; wait 4";

    [Theory]
    [InlineData(MainPageScript, null, false)]
    [InlineData(MainPageScript, null, true)]
    [InlineData(LevelScript, 45, false)]
    [InlineData(LevelScript, 160, true)]
    [InlineData(StadiumScript, null, true)]
    public void A_picture_that_was_kept_up_looks_like_one_drawn_whole(string steps, int? level, bool onCard)
    {
        // Null for the rows that don't use the card. It is declared before the surface and the
        // world, so it is disposed after them.
        using var card = onCard ? OffscreenOpenGL.TryCreate() : null;
        Assert.SkipWhen(onCard && card == null, "no OpenGL without a window on this machine");
        using var surface = card == null ? SKSurface.Create(imageInfo) : SKSurface.Create(card.Context, false, imageInfo);
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        var script = Script.Read(steps.Replace(';', '\n'), "redraw");
        TarnvikGame.Start(world, new LaunchOptions { WonLevels = 30, StartLevel = level, StoreValues = [new("Guest", "na"), new("Guest2", "na")] });
        DrawWhole();
        world.Do(() => world.Coroutines.Start(script.Run()));

        var (kept, whole) = (new byte[imageInfo.BytesSize], new byte[imageInfo.BytesSize]);
        while (!script.Ended)
        {
            // Drawing is on in frames 0, 4 and 8 only, so the changes of several steps must add up
            // in one redraw.
            for (var frame = 0; frame < 12; frame++)
            {
                // As in a window that can't keep up.
                world.Stage.IsDrawingEnabled = frame % 4 == 0;
                world.Step();
            }
            world.Stage.Redraw();
            ReadPixels(surface, kept);
            DrawWhole();
            ReadPixels(surface, whole);
            for (var i = kept.AsSpan().CommonPrefixLength(whole); i < kept.Length; i++)
            {
                // Bytes widen to int before the subtraction, so a darker kept value gives a
                // negative difference and not a wrapped one.
                if (Math.Abs(kept[i] - whole[i]) <= ColorTolerance) continue;
                Assert.Fail($"after {world.Clock.RealTime:0.0} s, at {i / 4 % imageInfo.Width} {i / 4 / imageInfo.Width}: {kept[i]} instead of {whole[i]}");
            }
        }
        // The loop only watches Ended, so a script that stopped on a failed step must be caught
        // here.
        Assert.Null(script.Failure);

        void DrawWhole()
        {
            world.Stage.SetTarget(surface, card?.Context, new Vector2(imageInfo.Width, imageInfo.Height));
            world.Stage.Redraw();
        }
    }

    private static unsafe void ReadPixels(SKSurface surface, byte[] pixels)
    {
        // Fails the test if Skia can't copy the pixels, because the old buffer contents would be
        // compared otherwise.
        fixed (byte* first = pixels) Assert.True(surface.ReadPixels(imageInfo, (nint)first, imageInfo.RowBytes, 0, 0));
    }
}
