using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The part of the screen that windows can use, without the taskbar.</summary>
/// <param name="SystemScale">The magnification in the system's display settings, such as 1.5.</param>
/// <param name="PixelsPerWindowUnit">More than 1 on some high-resolution screens, where the system doesn't measure windows in pixels.</param>
internal readonly record struct UsableScreenArea(SDL_Rect Area, float SystemScale, float PixelsPerWindowUnit)
{
    public float HeightInPixels => Area.h * PixelsPerWindowUnit;

    public static unsafe UsableScreenArea GetForPrimaryDisplay()
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(display);
        var mode = SDL_GetCurrentDisplayMode(display);
        SDL_Rect area;
        if (!SDL_GetDisplayUsableBounds(display, &area)) area = new SDL_Rect { w = 1280, h = 720 };
        return new UsableScreenArea(area, scale > 0 ? scale : 1, mode != null && mode->pixel_density > 0 ? mode->pixel_density : 1);
    }

    /// <summary>
    /// Returns the given window size multiplied by the screen's scale, or a smaller size if the window with its borders wouldn't fit on the screen.
    /// </summary>
    public Point FitWindowSize(float width, float height, WindowBorders borders)
    {
        var factor = MathF.Min(SystemScale, MathF.Min((Area.w - borders.Width) / width, (Area.h - borders.Height) / height));
        return new Point(width, height) * factor;
    }

    /// <summary>Returns the position at which the window with its borders is centred. If the window is too large, its title bar stays visible.</summary>
    public (int X, int Y) GetCentredWindowPosition(int width, int height, WindowBorders borders) => (
        Area.x + borders.Left + Math.Max(0, Area.w - borders.Width - width) / 2,
        Area.y + borders.Top + Math.Max(0, Area.h - borders.Height - height) / 2);
}
