using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>
/// While the title or an edge of a window is dragged, Windows and macOS keep the whole program waiting for its events. Only who watches
/// them can go on drawing meanwhile.
/// </summary>
internal sealed unsafe class WindowDragWatcher : IDisposable
{
    private readonly Action onDrag;
    private readonly GCHandle self;

    /// <param name="follow">Called some sixty times a second, on the window's own thread.</param>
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
