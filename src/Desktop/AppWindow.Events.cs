using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Handles the events of the app window, and pauses and resumes the game accordingly.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>If the time between two frames is longer than this, the computer was asleep.</summary>
    private static readonly TimeSpan sleepThreshold = TimeSpan.FromSeconds(30);

    private bool focused = true, visible = true;

    /// <summary>The state that was last reported to the game.</summary>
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
                // This event also comes last when a window is minimised, so check its state.
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    needsRedraw = true;
                    visible |= (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0;
                    break;
                // The system doesn't always report that a window was restored. But then it gets the focus, a click or a key.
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
        // Also without an event: if a second player has connected meanwhile, a paused game must go on.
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
        // The last frame may have left some text to the next one, which doesn't come while the game is paused.
        needsRedraw = true;
    }

    /// <summary>
    /// The system doesn't report that the computer was asleep. The game treats it as a pause, after which countdowns read the clock again.
    /// </summary>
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
