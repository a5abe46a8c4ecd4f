using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>What the system puts around a picture: the title and the borders.</summary>
internal readonly record struct WindowBorders(int Top, int Left, int Bottom, int Right)
{
    /// <summary>For a window that isn't open yet.</summary>
    public static readonly WindowBorders Default = new(40, 0, 0, 0);

    public int Width => Left + Right;
    public int Height => Top + Bottom;

    /// <summary>Null where the system doesn't tell.</summary>
    public static unsafe WindowBorders? Of(SDL_Window* window)
    {
        int top, left, bottom, right;
        return SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) ? new WindowBorders(top, left, bottom, right) : null;
    }
}
