using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Calculates how many frames of 1/60 s are due, and waits for the next ones.</summary>
internal sealed class FramePacer
{
    private const double NanosecondsPerSecond = 1e9;

    /// <summary>The most frames to catch up on. After a longer interruption, the game continues from where it was.</summary>
    private const int MaxFrames = 5;

    /// <summary>On a screen with about 60 Hz, each refresh then shows exactly one new frame, instead of sometimes none and sometimes two.</summary>
    private const double ToleranceSeconds = 0.002;

    private ulong lastNanoseconds = SDL_GetTicksNS();
    private double dueSeconds = Clock.FrameSeconds;

    public int FramesDue()
    {
        var now = SDL_GetTicksNS();
        dueSeconds += (now - lastNanoseconds) / NanosecondsPerSecond;
        lastNanoseconds = now;
        if (Math.Abs(dueSeconds - Clock.FrameSeconds) < ToleranceSeconds) dueSeconds = Clock.FrameSeconds;
        var frames = (int)(dueSeconds / Clock.FrameSeconds + 1e-6);
        dueSeconds = Math.Max(0, dueSeconds - frames * Clock.FrameSeconds);
        return Math.Min(frames, MaxFrames);
    }

    /// <param name="frames">How many frames must be due before this returns.</param>
    public void WaitForNext(int frames)
    {
        var left = frames * Clock.FrameSeconds - dueSeconds - (SDL_GetTicksNS() - lastNanoseconds) / NanosecondsPerSecond;
        if (left > 0) SDL_DelayPrecise((ulong)(left * NanosecondsPerSecond));
    }

    /// <summary>Ignores the time that has passed since the last frame, for example during a pause.</summary>
    public void Restart()
    {
        lastNanoseconds = SDL_GetTicksNS();
        dueSeconds = Clock.FrameSeconds;
    }
}
