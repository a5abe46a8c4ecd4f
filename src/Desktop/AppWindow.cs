using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Runs a game in a window of the system: passes input to it, shows its frames and plays its sound.</summary>
internal sealed unsafe partial class AppWindow(Arguments arguments, GameLog log)
{
    public const string Title = "ترنویک";
    private const int Width = 720, Height = 1280;
    private const int CleanupIntervalSeconds = 2;

    private readonly long startedAt = Stopwatch.GetTimestamp();
    private SDL_Window* window;
    private WindowSurface surface = null!;
    private WindowInput input = null!;
    private SdlSoundDevice sound = null!;
    private World world = null!;
    private (int Width, int Height) size;
    private volatile bool isClosing;
    private bool needsRedraw;
    private int? frameRate;

    /// <summary>The root of the last scene of which the player has seen a frame.</summary>
    private SceneObject? lastShownRoot;

    private double nextCleanupAt;
    private FramePacer pacer = null!;

    public int Run()
    {
        // The game loads while the window opens. It only waits for the screen's height, which decides the resolution of its images.
        var room = new TaskCompletionSource<ScreenArea>();
        var beginning = Task.Run(() => StartSession(room.Task));
        // The desktop identifies the game by the last argument. Without it, the name would be that of the process, which may be "dotnet".
        SDL_SetAppMetadata(Title, null, "Tarnvik");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new WindowException("No window can be opened");
        try
        {
            X11Library.IgnoreErrors();
            room.SetResult(ScreenArea.OfPrimaryDisplay());
            CreateWindow(room.Task.Result);
            // If the system or a terminal ends the game, it saves and closes as with the close button.
            using var terminated = OnSignal(PosixSignal.SIGTERM);
            using var interrupted = OnSignal(PosixSignal.SIGINT);
            using var left = OnSignal(PosixSignal.SIGHUP);
            using var session = WaitForSession(beginning);
            if (session == null) return 1;
            Play(session);
            return Save(session.World) ? session.ExitCode() : 1;
        }
        finally
        {
            surface?.Dispose();
            if (window != null) SDL_DestroyWindow(window);
            // Don't shut down the sound as well: the sound server may hang.
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        }
    }

    private void Play(Session session)
    {
        world = session.World;
        input = new WindowInput(window, world.Input);
        using var platform = new SdlPlatform();
        using (sound = new SdlSoundDevice(world.Log))
        {
            world.Web.WaitsForAnswers = arguments.FramesPerRefresh != null;
            // With --hurry, the game runs faster than its sounds can be played.
            if (arguments.FramesPerRefresh == null) world.Sound.Device = sound;
            world.Stage.SheetsDropped.Add(ReleaseDroppedSheets);
            Resize();
            pacer = new FramePacer();
            using var drag = new WindowDragWatcher(RunFramesDuringDrag);
            var first = true;
            while (!isClosing)
            {
                // A script must not use the player's clipboard and browser.
                if (!session.IsScripted) world.Platform = platform;
                HandleEvents(session);
                DetectSleep();
                if (!IsRunning)
                {
                    IdleWhilePaused();
                    pacer.Restart();
                    continue;
                }
                RunFrames(arguments.FramesPerRefresh ?? pacer.FramesDue());
                if (first) AfterFirstFrame();
                first = false;
                if (world.Platform.WantsQuit) break;
                if (session.Script is { Ended: true } script && (arguments.Strict || !script.LeavesGameOpen)) break;
                if (arguments.FramesPerRefresh == null) pacer.WaitForNext(FramesPerRefresh());
            }
            if (arguments.FramesPerRefresh != null) Console.WriteLine($"played {world.Clock.RealTime / 60:0} minutes");
            world.Stage.SetTarget(null, null, default);
            size = default;
        }
    }

    /// <summary>The number of game frames per refresh of the screen. More than 1 if the game asks for a lower frame rate.</summary>
    private int FramesPerRefresh()
    {
        if (frameRate != world.Stage.FrameRate) surface.SetVSync(world.Stage.FrameRate == null);
        frameRate = world.Stage.FrameRate;
        return frameRate is { } wanted ? Math.Max(1, (int)Math.Round(1 / (Clock.FrameSeconds * wanted))) : 1;
    }

    private PosixSignalRegistration OnSignal(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        isClosing = true;
    });

    private void RunFrames(int count)
    {
        if (count == 0) return;
        for (var i = 1; i <= count; i++)
        {
            world.Stage.IsDrawingEnabled = i == count;
            try { world.Step(); }
            catch (Exception error) when (arguments.ScriptFile == null && world.Scenes.Root == lastShownRoot)
            {
                // Skip the faulty frame and let the game go on. But if a new scene fails in its first frame, end the game, as its window
                // would stay black.
                world.Log.Write(LogLevel.Error, error.ToString());
            }
        }
        input.UpdateTextInput();
        sound.Advance();
        // If nothing has changed, the screen keeps the last frame.
        if (needsRedraw && !world.Stage.HasNewFrame) world.Stage.Redraw();
        if (needsRedraw || world.Stage.HasNewFrame) surface.Present();
        needsRedraw = false;
        lastShownRoot = world.Scenes.Root;
        if (world.Clock.RealTime < nextCleanupAt) return;
        surface.PurgeUnusedResources();
        CLibrary.ReleaseFreeMemory();
        nextCleanupAt = world.Clock.RealTime + CleanupIntervalSeconds;
    }

    /// <summary>
    /// Frees memory when a scene or a dialog has closed and its sprite sheets were unloaded. This takes half a frame, which nobody notices
    /// then.
    /// </summary>
    private void ReleaseDroppedSheets()
    {
        surface.ReleaseTextures();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    /// <summary>While the game is paused, the app window must still respond, and redraw its content when it is uncovered.</summary>
    private void IdleWhilePaused()
    {
        if (needsRedraw && visible)
        {
            world.Stage.Redraw();
            surface.Present();
            needsRedraw = false;
        }
        if (world.Platform.ReminderTime <= world.Clock.LocalNow)
        {
            world.Platform.ReminderTime = null;
            SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        }
        SDL_WaitEventTimeout(null, 250);
    }

    private void RunFramesDuringDrag()
    {
        if (!IsRunning || world.IsStepping) return;
        Resize();
        RunFrames(pacer.FramesDue());
    }

    private void Resize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        needsRedraw = true;
        // A new window reports its size twice.
        if (size == (width, height)) return;
        size = (width, height);
        surface.Resize(width, height);
        world.Stage.SetTarget(surface.Surface, surface.Context, new Vector2(width, height));
    }
}
