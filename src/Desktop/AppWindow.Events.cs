using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Handles the events of the app window, and pauses and resumes the game accordingly.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>If more time than this passes between two checks, the game assumes that the computer was asleep.</summary>
    private static readonly TimeSpan computerSleepDetectionThreshold = TimeSpan.FromSeconds(30);

    private bool focused = true, visible = true;

    /// <summary>The last window state that was reported to the game. The game is notified again only when the state changes.</summary>
    private (bool Visible, bool Focused) windowStateReportedToGame = (true, true);

    private DateTime lastComputerSleepCheckTime = DateTime.UtcNow;

    private bool IsGameRunning => windowStateReportedToGame is (true, true);

    private void HandleWindowEvents(RunningGame runningGame)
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
                    UpdateSurfaceSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    visible = false;
                    break;
                // The system also sends this event after a window was minimised. So check whether the window is really visible.
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    needsWindowRedraw = true;
                    visible |= (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0;
                    break;
                // Some systems don't report that a window was restored. So a click or a key press also shows that the window is visible.
                case SDL_EventType.SDL_EVENT_WINDOW_SHOWN or SDL_EventType.SDL_EVENT_WINDOW_RESTORED
                    or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_KEY_DOWN:
                    needsWindowRedraw = true;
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
            // The game handles input only when the pause ends. Until then, pointer movement would fill the memory, and scrolling would add up.
            var isIgnoredDuringPause = e.Type is SDL_EventType.SDL_EVENT_MOUSE_MOTION or SDL_EventType.SDL_EVENT_MOUSE_WHEEL;
            if (!runningGame.IsAutomationScriptRunning && (IsGameRunning || !isIgnoredDuringPause)) input.HandleEvent(e);
            ReportWindowState(runningGame);
        }
        // MustRunInBackground can change without a window event, for example when another player connects to this game's server. So check again.
        ReportWindowState(runningGame);
    }

    private void ReportWindowState(RunningGame runningGame)
    {
        var (stateBefore, wasRunning) = (windowStateReportedToGame, IsGameRunning);
        windowStateReportedToGame = runningGame.MustRunInBackground ? (true, true) : (visible, focused);
        if (windowStateReportedToGame.Visible != stateBefore.Visible) world.NotifyPause(!windowStateReportedToGame.Visible);
        if (windowStateReportedToGame.Focused != stateBefore.Focused) world.NotifyFocus(windowStateReportedToGame.Focused);
        if (IsGameRunning == wasRunning) return;
        sound.SetPaused(!IsGameRunning);
        // SDL keeps the screen on by default. During a pause, the system may turn it off and put the computer to sleep.
        if (IsGameRunning) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
        // Small text may appear a few frames late, but no frames follow during a pause. So draw the last frame again, now with all its text.
        needsWindowRedraw = true;
    }

    /// <summary>Notifies the game of a pause if the computer was asleep.</summary>
    private void DetectComputerSleep()
    {
        var now = DateTime.UtcNow;
        if (now - lastComputerSleepCheckTime > computerSleepDetectionThreshold && windowStateReportedToGame.Visible)
        {
            // The system doesn't report sleep, so simulate a short pause: the game's countdowns read the clock again when a pause ends.
            world.NotifyPause(true);
            world.NotifyPause(false);
        }
        lastComputerSleepCheckTime = now;
    }
}
