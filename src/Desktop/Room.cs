using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The part of the screen that windows may fill.</summary>
/// <param name="Scale">How much larger than usual everything on this screen is.</param>
/// <param name="Density">Pixels for each unit that windows are measured in.</param>
internal readonly record struct Room(int Width, int Height, float Scale, float Density)
{
    /// <summary>Title bars are only measured once a window is open.</summary>
    private const int TitleBar = 40;

    /// <summary>The height in pixels.</summary>
    public float Pixels => Height * Density;

    public static unsafe Room OnScreen()
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(display);
        var mode = SDL_GetCurrentDisplayMode(display);
        SDL_Rect area;
        if (!SDL_GetDisplayUsableBounds(display, &area)) area = new SDL_Rect { w = 1280, h = 720 };
        return new Room(area.w, area.h, scale > 0 ? scale : 1, mode != null && mode->pixel_density > 0 ? mode->pixel_density : 1);
    }

    /// <summary>The size of a window that looks this large, or as large as there is room for.</summary>
    public Point Fit(float width, float height)
    {
        var factor = MathF.Min(Scale, MathF.Min(Width / width, (Height - TitleBar) / height));
        return new Point(width, height) * factor;
    }
}
