using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Runs the game in an app window: passes input to the game, shows its frames and plays its sound.</summary>
internal sealed unsafe partial class AppWindow(CommandLineArguments arguments, GameLog log)
{
    public const string Title = "ترنویک";
    private const int Width = 720, Height = 1280;
    private const int MemoryCleanupIntervalSeconds = 2;

    private readonly long startedAt = Stopwatch.GetTimestamp();
    private SDL_Window* window;
    private WindowSurface surface = null!;
    private WindowInput input = null!;
    private SdlSoundDevice sound = null!;
    private World world = null!;
    private (int Width, int Height) size;
    private volatile bool isClosing;
    private bool needsWindowRedraw;
    private int? currentFrameRate;

    private SceneObject? lastDrawnSceneRoot;

    private double nextMemoryCleanupTime;
    private FramePacer framePacer = null!;

    public int Run()
    {
        // The game loads while the window opens. Loading waits only for the screen's height, which decides the resolution of the images.
        var screenArea = new TaskCompletionSource<UsableScreenArea>();
        var gameLoadingTask = Task.Run(() => LoadGame(screenArea.Task));
        // The last argument is the name by which the desktop recognises the game. By default, SDL uses the process name, which may be "dotnet".
        SDL_SetAppMetadata(Title, null, "Tarnvik");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new AppWindowException("Can't open an app window");
        try
        {
            X11Library.IgnoreFailedRequests();
            screenArea.SetResult(UsableScreenArea.GetForPrimaryDisplay());
            CreateWindow(screenArea.Task.Result);
            // If the system or a terminal ends the program, save the game and close it normally.
            using var terminationHandler = CloseGameOnSignal(PosixSignal.SIGTERM);
            using var interruptionHandler = CloseGameOnSignal(PosixSignal.SIGINT);
            using var hangUpHandler = CloseGameOnSignal(PosixSignal.SIGHUP);
            using var runningGame = WaitForLoadedGame(gameLoadingTask);
            if (runningGame == null) return 1;
            Play(runningGame);
            return Save(runningGame.World) ? runningGame.PrintErrorsAndGetExitCode() : 1;
        }
        finally
        {
            surface?.Dispose();
            if (window != null) SDL_DestroyWindow(window);
            // Shut down only the video part of SDL. Shutting down the sound could block, as the sound server may hang.
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        }
    }

    private void Play(RunningGame runningGame)
    {
        world = runningGame.World;
        input = new WindowInput(window, world.Input);
        using var platform = new SdlPlatform();
        using (sound = new SdlSoundDevice(world.Log))
        {
            world.WebRequests.WaitsForResponsesInEachFrame = arguments.UpdatesPerDrawnFrame != null;
            // With the option --hurry, the game runs too fast for its sounds, so they aren't played.
            if (arguments.UpdatesPerDrawnFrame == null) world.SoundPlayer.Device = sound;
            world.WorldRenderer.UnusedTexturesFreed.Add(FreeMemoryOfUnloadedImages);
            UpdateSurfaceSize();
            framePacer = new FramePacer();
            using var dragWatcher = new WindowDragWatcher(RunFramesDuringWindowDrag);
            var isFirstFrame = true;
            while (!isClosing)
            {
                // A script must not use the player's clipboard and browser.
                if (!runningGame.IsAutomationScriptRunning) world.Platform = platform;
                HandleWindowEvents(runningGame);
                DetectComputerSleep();
                if (!IsGameRunning)
                {
                    UpdateWindowWhilePaused();
                    framePacer.SkipElapsedTime();
                    continue;
                }
                RunFrames(arguments.UpdatesPerDrawnFrame ?? framePacer.CountDueFrames());
                if (isFirstFrame) LogStartupDurationAndSetIcon();
                isFirstFrame = false;
                if (world.Platform.IsQuitRequested) break;
                if (runningGame.Script is { HasEnded: true } script && (arguments.FailsOnLoggedErrors || !script.ShouldKeepGameOpen)) break;
                if (arguments.UpdatesPerDrawnFrame == null) framePacer.WaitUntilFramesAreDue(GetUpdatesPerDrawnFrame());
            }
            if (arguments.UpdatesPerDrawnFrame != null) Console.WriteLine($"played {world.Clock.RealTime / 60:0} minutes");
            world.WorldRenderer.SetSurface(null, null, default);
            size = default;
        }
    }

    /// <summary>Returns the number of game frames per drawn frame, for example 2 if the game asks for 30 frames per second.</summary>
    private int GetUpdatesPerDrawnFrame()
    {
        if (currentFrameRate != world.WorldRenderer.MaxFrameRate) surface.SetVSync(world.WorldRenderer.MaxFrameRate == null);
        currentFrameRate = world.WorldRenderer.MaxFrameRate;
        return currentFrameRate is { } framesPerSecond ? Math.Max(1, (int)Math.Round(1 / (Clock.FrameSeconds * framesPerSecond))) : 1;
    }

    private PosixSignalRegistration CloseGameOnSignal(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        isClosing = true;
    });

    private void RunFrames(int count)
    {
        if (count == 0) return;
        for (var i = 1; i <= count; i++)
        {
            world.WorldRenderer.IsDrawingEnabled = i == count;
            try { world.RunFrame(); }
            catch (Exception error) when (arguments.ScriptFile == null && world.Scenes.Root == lastDrawnSceneRoot)
            {
                // Log the error and continue with the next frame. Errors in a scene's first frame aren't caught, because the game would continue with a black
                // window.
                world.Log.Write(LogLevel.Error, error.ToString());
            }
        }
        input.StartOrStopTextInput();
        sound.UpdateSounds();
        // Show a frame only if something has changed, or if the window has lost its content. Otherwise the screen keeps the last frame.
        if (needsWindowRedraw && !world.WorldRenderer.HasNewFrame) world.WorldRenderer.Redraw();
        if (needsWindowRedraw || world.WorldRenderer.HasNewFrame) surface.ShowFrameInWindow();
        needsWindowRedraw = false;
        lastDrawnSceneRoot = world.Scenes.Root;
        if (world.Clock.RealTime < nextMemoryCleanupTime) return;
        surface.FreeTemporaryEffectMemory();
        CLibrary.ReturnFreeMemoryToSystem();
        nextMemoryCleanupTime = world.Clock.RealTime + MemoryCleanupIntervalSeconds;
    }

    /// <summary>Called after images were unloaded, usually because a scene or a window of the game has closed.</summary>
    private void FreeMemoryOfUnloadedImages()
    {
        surface.FreeTexturesOfUnloadedImages();
        // The garbage collection takes half a frame's time, which isn't noticeable right after a scene or a window has closed.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    /// <summary>While the game is paused, the app window must still respond, and redraw its content when it is uncovered.</summary>
    private void UpdateWindowWhilePaused()
    {
        if (needsWindowRedraw && visible)
        {
            world.WorldRenderer.Redraw();
            surface.ShowFrameInWindow();
            needsWindowRedraw = false;
        }
        if (world.Platform.AppWindowFlashTime <= world.Clock.LocalTime)
        {
            world.Platform.AppWindowFlashTime = null;
            SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        }
        SDL_WaitEventTimeout(null, 250);
    }

    private void RunFramesDuringWindowDrag()
    {
        if (!IsGameRunning || world.IsRunningFrame) return;
        UpdateSurfaceSize();
        RunFrames(framePacer.CountDueFrames());
    }

    private void UpdateSurfaceSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        needsWindowRedraw = true;
        // The system reports the size of a new window twice, so ignore a size that hasn't changed.
        if (size == (width, height)) return;
        size = (width, height);
        surface.Resize(width, height);
        world.WorldRenderer.SetSurface(surface.Surface, surface.Context, new Vector2(width, height));
    }
}
