using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>What happens to the window, and what its world is told of that.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>No frame takes so long: the computer has slept.</summary>
    private static readonly TimeSpan sleepThreshold = TimeSpan.FromSeconds(30);

    private bool focused = true, visible = true;

    /// <summary>What the world believes.</summary>
    private (bool Visible, bool Focused) reportedState = (true, true);

    private DateTime lastAwakeAt = DateTime.UtcNow;

    private bool IsRunning => reportedState is (true, true);

    private void HandleEvents(Session session)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    isClosing = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                    Resize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    visible = false;
                    break;
                // The last word of a window that is being minimised, too.
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    needsRedraw = true;
                    visible |= (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0;
                    break;
                // A restored window doesn't always say so, but it gets the focus or a touch.
                case SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_RESTORED
                    or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_KEY_DOWN:
                    needsRedraw = true;
                    visible = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                    visible = true;
                    focused = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    focused = false;
                    break;
            }
            if (!session.IsScripted) input.Handle(e);
            Tell(session);
        }
        // Another player may have joined while the game stood still.
        Tell(session);
    }

    private void Tell(Session session)
    {
        var (before, wasRunning) = (reportedState, IsRunning);
        reportedState = session.NeverPauses ? (true, true) : (visible, focused);
        if (reportedState.Visible != before.Visible) world.Pause(!reportedState.Visible);
        if (reportedState.Focused != before.Focused) world.Focus(reportedState.Focused);
        if (IsRunning == wasRunning) return;
        sound.SetPaused(!IsRunning);
        // A frame may have left some words to the next one, which doesn't come while the game rests.
        needsRedraw = true;
    }

    /// <summary>Nobody says that the computer has slept. To the world it was a pause, after which countdowns look at the clock.</summary>
    private void DetectSleep()
    {
        var now = DateTime.UtcNow;
        if (now - lastAwakeAt > sleepThreshold && reportedState.Visible)
        {
            world.Pause(true);
            world.Pause(false);
        }
        lastAwakeAt = now;
    }
}
