using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Hands input and time to a world, shows its picture and plays its sound.</summary>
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

    /// <summary>The root of the last scene that the player has seen a picture of.</summary>
    private SceneObject? lastShownRoot;

    private double nextCleanupAt;
    private FramePacer pacer = null!;

    public int Run()
    {
        // The game begins beside its window, and waits only for the size of its pictures.
        var room = new TaskCompletionSource<ScreenArea>();
        var beginning = Task.Run(() => StartSession(room.Task));
        // A desktop knows the game by the last name. It would else take that of the program, which is "dotnet" when "play" starts it.
        SDL_SetAppMetadata(Title, null, "Tarnvik");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new WindowException("No window can be opened");
        try
        {
            X11Library.IgnoreErrors();
            room.SetResult(ScreenArea.OfPrimaryDisplay());
            CreateWindow(room.Task.Result);
            // The system or a terminal ends the game: it closes as if by its button, and saves.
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
            // Not of the sound: its server may hang.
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
            // Hurried sounds would pile up before the loudspeaker.
            if (arguments.FramesPerRefresh == null) world.Sound.Device = sound;
            world.Stage.SheetsDropped.Add(ReleaseDroppedSheets);
            Resize();
            pacer = new FramePacer();
            using var drag = new WindowDragWatcher(RunFramesDuringDrag);
            var first = true;
            while (!isClosing)
            {
                // A script leaves the player's clipboard and browser alone.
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

    /// <summary>The world may ask for fewer pictures than there are frames.</summary>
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
                // A player would rather miss a frame than the game. But where a scene can't even begin, the window would stay black.
                world.Log.Write(LogLevel.Error, error.ToString());
            }
        }
        input.UpdateTextInput();
        sound.Advance();
        // While nothing changes, the screen keeps the picture it has.
        if (needsRedraw && !world.Stage.HasNewFrame) world.Stage.Redraw();
        if (needsRedraw || world.Stage.HasNewFrame) surface.Present();
        needsRedraw = false;
        lastShownRoot = world.Scenes.Root;
        if (world.Clock.RealTime < nextCleanupAt) return;
        surface.PurgeUnusedResources();
        CLibrary.ReleaseFreeMemory();
        nextCleanupAt = world.Clock.RealTime + CleanupIntervalSeconds;
    }

    /// <summary>Sheets leave with their scene or window, which has left much else behind. To look for it takes half a frame, just when none is awaited.</summary>
    private void ReleaseDroppedSheets()
    {
        surface.ReleaseTextures();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    /// <summary>The game stands still. The window must still answer, and show its picture when it is uncovered.</summary>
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
        // A new window tells its size once more.
        if (size == (width, height)) return;
        size = (width, height);
        surface.Resize(width, height);
        world.Stage.SetTarget(surface.Surface, surface.Context, new Vector2(width, height));
    }
}
