/*
 * Opens the app window and loads the game at the same time, so that the first frame appears
 * sooner. Run starts LoadGame on another thread, then publishes the screen area and calls
 * CreateWindow, which sets the window and surface fields that Play draws with. Play calls
 * LogStartupDurationAndSetIcon once, after its first round of frames.
 */
using System.Diagnostics;
using System.Numerics;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

internal sealed unsafe partial class AppWindow
{
    /// <summary>Loads everything that the first frame needs, while another thread opens the app window.</summary>
    private RunningGame LoadGame(Task<UsableScreenArea> screenArea)
    {
        // Reading Result blocks this thread until Run has published the screen area, so Run must
        // do that before it waits for the game.
        var runningGame = RunningGame.StartGame(arguments, log, () => RunningGame.ChooseImageResolution(screenArea.Result.HeightInPixels));
        runningGame.World.WorldRenderer.LayOutAllTexts();
        return runningGame;
    }

    private void CreateWindow(UsableScreenArea screenArea)
    {
        // The real borders are known only once the window exists, so this first size relies on
        // default ones.
        Vector2 size = arguments.WindowSize ?? screenArea.FitWindowSize(Width, Height, WindowBorders.Default);

        OpenGLWindowSurface.Prepare();
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(Title, (int)size.X, (int)size.Y, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        surface = (window == null ? null : OpenGLWindowSurface.Open(window))!;
        if (surface == null)
        {
            // The window was created for OpenGL, so it is replaced by a plain one that is drawn
            // from memory.
            if (window != null) SDL_DestroyWindow(window);
            window = SDL_CreateWindow(Title, (int)size.X, (int)size.Y, flags);
            if (window == null) throw new AppWindowException("Can't open an app window");
            surface = new MemoryWindowSurface(window);
        }
        // Integer division gives a minimum of 240 x 426.
        SDL_SetWindowMinimumSize(window, Width / 3, Height / 3);
        if (WindowBorders.GetFor(window) is { } borders) CentreWindowOnScreen(screenArea, borders);
    }

    /// <summary>Centres the window including its title bar. SDL centres only the content, which can push the title bar off the screen.</summary>
    private void CentreWindowOnScreen(UsableScreenArea screenArea, WindowBorders borders)
    {
        // Fits the size again, now with the measured borders. A size from the command line still
        // wins.
        Vector2 size = arguments.WindowSize ?? screenArea.FitWindowSize(Width, Height, borders);
        var (width, height) = ((int)size.X, (int)size.Y);
        var (x, y) = screenArea.GetCentredWindowPosition(width, height, borders);
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(window, x, y);
    }

    private void LogStartupDurationAndSetIcon()
    {
        // Only script runs print this. Shifting by 20 bits turns bytes into MB.
        if (arguments.ScriptFile != null)
        {
            Console.WriteLine($"first frame {Stopwatch.GetElapsedTime(startedAt).TotalMilliseconds:0} ms after the start, {Environment.WorkingSet >> 20} MB of memory");
        }
        // On Windows, the window already has the icon of the program file, which contains an image for each size.
        if (!OperatingSystem.IsWindows()) SetWindowIcon();
    }

    private void SetWindowIcon()
    {
        if (world.Assets.FindSprite("app_icon") is not { Sheet.Image: { } sheetImage } icon) return;
        using var iconImage = sheetImage.Subset(icon.SheetArea);
        using var bitmap = new SKBitmap(iconImage.Width, iconImage.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        iconImage.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        // The surface borrows the bitmap's pixels instead of copying them, so it must be destroyed
        // before the bitmap is disposed at the end of the method.
        var iconSurface = SDL_CreateSurfaceFrom(iconImage.Width, iconImage.Height, SDL_PIXELFORMAT_RGBA32, bitmap.GetPixels(), bitmap.RowBytes);
        SDL_SetWindowIcon(window, iconSurface);
        SDL_DestroySurface(iconSurface);
    }
}
