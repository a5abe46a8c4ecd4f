using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// Keeps the game running while the player drags the app window's title bar or an edge. On Windows and macOS, polling for events blocks
/// until the drag ends, but event watchers are still called.
/// </summary>
internal sealed unsafe class WindowDragWatcher : IDisposable
{
    private readonly Action onDrag;
    private readonly GCHandle self;

    /// <param name="follow">Called about 60 times a second during a drag, on the window's thread.</param>
    public WindowDragWatcher(Action follow)
    {
        this.onDrag = follow;
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&OnEvent, GCHandle.ToIntPtr(self));
    }

    public void Dispose()
    {
        SDL_RemoveEventWatch(&OnEvent, GCHandle.ToIntPtr(self));
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool OnEvent(nint self, SDL_Event* e)
    {
        const int dragged = 1;
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == dragged) ((WindowDragWatcher)GCHandle.FromIntPtr(self).Target!).onDrag();
        return true;
    }
}
