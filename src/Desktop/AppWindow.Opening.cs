using System.Diagnostics;
using System.Numerics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

internal sealed unsafe partial class AppWindow
{
    /// <summary>Loads everything that the first frame needs, while another thread opens the app window.</summary>
    private Session StartSession(Task<ScreenArea> room)
    {
        var session = Session.Begin(arguments, log, () => Session.AssetModeFor(room.Result.HeightInPixels));
        session.World.Stage.LayOutTexts();
        return session;
    }

    private void CreateWindow(ScreenArea room)
    {
        Vector2 size = arguments.Size ?? room.Fit(Width, Height, WindowBorders.Default);

        OpenGLWindowSurface.Prepare();
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(Title, (int)size.X, (int)size.Y, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        surface = (window == null ? null : OpenGLWindowSurface.Open(window))!;
        if (surface == null)
        {
            if (window != null) SDL_DestroyWindow(window);
            window = SDL_CreateWindow(Title, (int)size.X, (int)size.Y, flags);
            if (window == null) throw new WindowException("No window can be opened");
            surface = new MemoryWindowSurface(window);
        }
        SDL_SetWindowMinimumSize(window, Width / 3, Height / 3);
        if (WindowBorders.Of(window) is { } frame) PlaceOnScreen(room, frame);
    }

    /// <summary>Centres the window with its title bar. SDL centres only the content, so that the title bar may be partly above the screen.</summary>
    private void PlaceOnScreen(ScreenArea room, WindowBorders frame)
    {
        Vector2 size = arguments.Size ?? room.Fit(Width, Height, frame);
        var (width, height) = ((int)size.X, (int)size.Y);
        var (x, y) = room.CenteredPosition(width, height, frame);
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(window, x, y);
    }

    private void AfterFirstFrame()
    {
        if (arguments.ScriptFile != null)
        {
            Console.WriteLine($"first picture {Stopwatch.GetElapsedTime(startedAt).TotalMilliseconds:0} ms after the start, {Environment.WorkingSet >> 20} MB of memory");
        }
        // Windows uses the icon of the program file, which has an image for each size.
        if (!OperatingSystem.IsWindows()) SetIcon();
    }

    private void SetIcon()
    {
        if (world.Assets.FindSprite("app_icon") is not { Sheet.Image: { } sheet } icon) return;
        using var cut = sheet.Subset(icon.Source);
        using var bitmap = new SKBitmap(cut.Width, cut.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        cut.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        var surface = SDL_CreateSurfaceFrom(cut.Width, cut.Height, SDL_PIXELFORMAT_RGBA32, bitmap.GetPixels(), bitmap.RowBytes);
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }
}
