using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Keeps the game running while the player moves or resizes the app window.</summary>
internal sealed unsafe class WindowDragWatcher : IDisposable
{
    private readonly Action onDrag;
    private readonly GCHandle selfHandle;

    /// <param name="onDrag">Called about 60 times a second during a drag, on the window's thread.</param>
    public WindowDragWatcher(Action onDrag)
    {
        this.onDrag = onDrag;
        selfHandle = GCHandle.Alloc(this);
        // On Windows and macOS, polling for events blocks while the player moves or resizes the app window. SDL still calls event watchers during this time.
        SDL_AddEventWatch(&OnWindowEvent, GCHandle.ToIntPtr(selfHandle));
    }

    public void Dispose()
    {
        SDL_RemoveEventWatch(&OnWindowEvent, GCHandle.ToIntPtr(selfHandle));
        selfHandle.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool OnWindowEvent(nint watcherHandle, SDL_Event* e)
    {
        const int draggedEventData = 1;
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == draggedEventData)
            ((WindowDragWatcher)GCHandle.FromIntPtr(watcherHandle).Target!).onDrag();
        return true;
    }
}
