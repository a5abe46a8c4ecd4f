using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The sizes of the title bar and the borders that the system adds to the app window.</summary>
internal readonly record struct WindowBorders(int Top, int Left, int Bottom, int Right)
{
    /// <summary>An estimate for a window that isn't open yet.</summary>
    public static readonly WindowBorders Default = new(40, 0, 0, 0);

    public int Width => Left + Right;
    public int Height => Top + Bottom;

    public static unsafe WindowBorders? GetFor(SDL_Window* window)
    {
        int top, left, bottom, right;
        return SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) ? new WindowBorders(top, left, bottom, right) : null;
    }
}
