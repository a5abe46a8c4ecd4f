using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Hands input and time to a world, shows its picture and plays its sound.</summary>
internal sealed unsafe partial class Window(Arguments arguments, GameLog log)
{
    public const string Title = "ترنویک";
    private const int Width = 720, Height = 1280;
    private const int SecondsBetweenTidying = 2;

    private readonly long began = Stopwatch.GetTimestamp();
    private SDL_Window* window;
    private Picture picture = null!;
    private WindowInput input = null!;
    private SdlSound sound = null!;
    private World world = null!;
    private (int Width, int Height) size;
    private volatile bool closing;
    private bool stale;
    private int? rate;

    /// <summary>The root of the last scene that the player has seen a picture of.</summary>
    private SceneObject? seen;

    private double tidyAt;
    private Pace pace = null!;

    public int Run()
    {
        // The game begins beside its window, and waits only for the size of its pictures.
        var room = new TaskCompletionSource<Room>();
        var beginning = Task.Run(() => Begin(room.Task));
        // A desktop knows the game by the last name. It would else take that of the program, which is "dotnet" when "play" starts it.
        SDL_SetAppMetadata(Title, null, "Tarnvik");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new WindowException("No window can be opened");
        try
        {
            XLibrary.GoOnAfterErrors();
            room.SetResult(Room.OnScreen());
            Open(room.Task.Result);
            // The system or a terminal ends the game: it closes as if by its button, and saves.
            using var terminated = OnSignal(PosixSignal.SIGTERM);
            using var interrupted = OnSignal(PosixSignal.SIGINT);
            using var left = OnSignal(PosixSignal.SIGHUP);
            using var session = Await(beginning);
            if (session == null) return 1;
            Play(session);
            return Save(session.World) ? session.ExitCode() : 1;
        }
        finally
        {
            picture?.Dispose();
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
        using (sound = new SdlSound(world.Log))
        {
            world.Web.Immediate = arguments.Hurry != null;
            // Hurried sounds would pile up before the loudspeaker.
            if (arguments.Hurry == null) world.Sound.Device = sound;
            world.Stage.SheetsDropped.Add(LetGo);
            Resize();
            pace = new Pace();
            using var drag = new DragWatch(FollowDrag);
            var first = true;
            while (!closing)
            {
                // A script leaves the player's clipboard and browser alone.
                if (!session.IsScripted) world.Platform = platform;
                TakeEvents(session);
                NoticeSleep();
                if (!IsRunning)
                {
                    Rest();
                    pace.Restart();
                    continue;
                }
                RunFrames(arguments.Hurry ?? pace.FramesDue());
                if (first) AfterFirstPicture();
                first = false;
                if (world.Platform.WantsQuit) break;
                if (session.Script is { Ended: true } script && (arguments.Strict || !script.LeavesGameOpen)) break;
                if (arguments.Hurry == null) pace.WaitForNext(FramesForPicture());
            }
            if (arguments.Hurry != null) Console.WriteLine($"played {world.Clock.RealTime / 60:0} minutes");
            world.Stage.Target(null, null, default);
            size = default;
        }
    }

    /// <summary>The world may ask for fewer pictures than there are frames.</summary>
    private int FramesForPicture()
    {
        if (rate != world.Stage.Rate) picture.FollowScreen(world.Stage.Rate == null);
        rate = world.Stage.Rate;
        return rate is { } wanted ? Math.Max(1, (int)Math.Round(1 / (Clock.Frame * wanted))) : 1;
    }

    private PosixSignalRegistration OnSignal(PosixSignal signal) => PosixSignalRegistration.Create(signal, context =>
    {
        context.Cancel = true;
        closing = true;
    });

    private void RunFrames(int count)
    {
        if (count == 0) return;
        for (var i = 1; i <= count; i++)
        {
            world.Stage.Drawing = i == count;
            try { world.Step(); }
            catch (Exception error) when (arguments.Script == null && world.Scenes.Root == seen)
            {
                // A player would rather miss a frame than the game. But where a scene can't even begin, the window would stay black.
                world.Log.Write(LogLevel.Error, error.ToString());
            }
        }
        input.FollowFocus();
        sound.Advance();
        // While nothing changes, the screen keeps the picture it has.
        if (stale && !world.Stage.IsNew) world.Stage.Redraw();
        if (stale || world.Stage.IsNew) picture.Show();
        stale = false;
        seen = world.Scenes.Root;
        if (world.Clock.RealTime < tidyAt) return;
        picture.Tidy();
        CLibrary.Tidy();
        tidyAt = world.Clock.RealTime + SecondsBetweenTidying;
    }

    /// <summary>Sheets leave with their scene or window, which has left much else behind. To look for it takes half a frame, just when none is awaited.</summary>
    private void LetGo()
    {
        picture.LetGo();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    /// <summary>The game stands still. The window must still answer, and show its picture when it is uncovered.</summary>
    private void Rest()
    {
        if (stale && visible)
        {
            world.Stage.Redraw();
            picture.Show();
            stale = false;
        }
        if (world.Platform.Alarm <= world.Clock.LocalNow)
        {
            world.Platform.Alarm = null;
            SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
        }
        SDL_WaitEventTimeout(null, 250);
    }

    private void FollowDrag()
    {
        if (!IsRunning || world.IsStepping) return;
        Resize();
        RunFrames(pace.FramesDue());
    }

    private void Resize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        stale = true;
        // A new window tells its size once more.
        if (size == (width, height)) return;
        size = (width, height);
        picture.Resize(width, height);
        world.Stage.Target(picture.Surface, picture.Context, new Vector2(width, height));
    }
}
