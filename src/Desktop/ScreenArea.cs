using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The part of the screen that windows may fill.</summary>
/// <param name="Scale">How much larger than usual everything on this screen is.</param>
/// <param name="Density">Pixels for each unit that windows are measured in.</param>
internal readonly record struct ScreenArea(SDL_Rect Area, float Scale, float Density)
{
    /// <summary>The height in pixels.</summary>
    public float HeightInPixels => Area.h * Density;

    public static unsafe ScreenArea OfPrimaryDisplay()
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(display);
        var mode = SDL_GetCurrentDisplayMode(display);
        SDL_Rect area;
        if (!SDL_GetDisplayUsableBounds(display, &area)) area = new SDL_Rect { w = 1280, h = 720 };
        return new ScreenArea(area, scale > 0 ? scale : 1, mode != null && mode->pixel_density > 0 ? mode->pixel_density : 1);
    }

    /// <summary>The size of a picture that looks this large, or as large as there is room for within its frame.</summary>
    public Point Fit(float width, float height, WindowBorders frame)
    {
        var factor = MathF.Min(Scale, MathF.Min((Area.w - frame.Width) / width, (Area.h - frame.Height) / height));
        return new Point(width, height) * factor;
    }

    /// <summary>Where a picture of this size begins whose frame stands in the middle. If it is too large, its title is what stays in sight.</summary>
    public (int X, int Y) CenteredPosition(int width, int height, WindowBorders frame) => (
        Area.x + frame.Left + Math.Max(0, Area.w - frame.Width - width) / 2,
        Area.y + frame.Top + Math.Max(0, Area.h - frame.Height - height) / 2);
}
