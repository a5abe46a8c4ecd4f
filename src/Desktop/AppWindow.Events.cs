using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Handles the events of the app window, and pauses and resumes the game accordingly.</summary>
internal sealed unsafe partial class AppWindow
{
    /// <summary>If the time between two frames is longer than this, the computer was asleep.</summary>
    private static readonly TimeSpan minSleepDuration = TimeSpan.FromSeconds(30);

    private bool focused = true, visible = true;

    /// <summary>The state that was last reported to the game.</summary>
    private (bool Visible, bool Focused) stateReportedToGame = (true, true);

    private DateTime lastAwakeTime = DateTime.UtcNow;

    private bool IsGameRunning => stateReportedToGame is (true, true);

    private void HandleWindowEvents(GameRun gameRun)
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
                // This event also comes last when a window is minimised, so check its state.
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                    needsWindowRedraw = true;
                    visible |= (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0;
                    break;
                // The system doesn't always report that a window was restored. But then it gets the focus, a click or a key.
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
            if (!gameRun.IsScriptRunning) input.HandleEvent(e);
            Report(gameRun);
        }
        // Also without an event: if a second player has connected meanwhile, a paused game must go on.
        Report(gameRun);
    }

    private void Report(GameRun gameRun)
    {
        var (stateBefore, wasRunning) = (stateReportedToGame, IsGameRunning);
        stateReportedToGame = gameRun.IsPauseDisabled ? (true, true) : (visible, focused);
        if (stateReportedToGame.Visible != stateBefore.Visible) world.NotifyPause(!stateReportedToGame.Visible);
        if (stateReportedToGame.Focused != stateBefore.Focused) world.NotifyFocus(stateReportedToGame.Focused);
        if (IsGameRunning == wasRunning) return;
        sound.SetPaused(!IsGameRunning);
        // The last frame may have left some text to the next one, which doesn't come while the game is paused.
        needsWindowRedraw = true;
    }

    /// <summary>
    /// The system doesn't report that the computer was asleep. The game treats it as a pause, after which countdowns read the clock again.
    /// </summary>
    private void DetectSleep()
    {
        var now = DateTime.UtcNow;
        if (now - lastAwakeTime > minSleepDuration && stateReportedToGame.Visible)
        {
            world.NotifyPause(true);
            world.NotifyPause(false);
        }
        lastAwakeTime = now;
    }
}
