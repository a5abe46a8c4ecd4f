using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Runs the game at 60 frames per second: counts the frames that are due, and waits for the next one.</summary>
internal sealed class FramePacer
{
    private const double NanosecondsPerSecond = 1e9;

    /// <summary>The maximum number of frames that the game catches up on after an interruption. If it has missed more, the rest is skipped.</summary>
    private const int MaxFramesToCatchUp = 5;

    /// <summary>Frame times that are this close to 1/60 s count as exactly 1/60 s, so that a 60 Hz screen shows one new frame per refresh.</summary>
    private const double FrameTimeToleranceSeconds = 0.002;

    private ulong lastUpdateNanoseconds = SDL_GetTicksNS();
    private double secondsToCatchUp = Clock.FrameSeconds;

    public int CountDueFrames()
    {
        var now = SDL_GetTicksNS();
        secondsToCatchUp += (now - lastUpdateNanoseconds) / NanosecondsPerSecond;
        lastUpdateNanoseconds = now;
        if (Math.Abs(secondsToCatchUp - Clock.FrameSeconds) < FrameTimeToleranceSeconds) secondsToCatchUp = Clock.FrameSeconds;
        var frames = (int)(secondsToCatchUp / Clock.FrameSeconds + 1e-6);
        secondsToCatchUp = Math.Max(0, secondsToCatchUp - frames * Clock.FrameSeconds);
        return Math.Min(frames, MaxFramesToCatchUp);
    }

    public void WaitUntilFramesAreDue(int frameCount)
    {
        var remainingSeconds = frameCount * Clock.FrameSeconds - secondsToCatchUp - (SDL_GetTicksNS() - lastUpdateNanoseconds) / NanosecondsPerSecond;
        if (remainingSeconds > 0) SDL_DelayPrecise((ulong)(remainingSeconds * NanosecondsPerSecond));
    }

    /// <summary>Call this while the game is paused, so that it doesn't catch up on the time of the pause afterwards.</summary>
    public void SkipElapsedTime()
    {
        lastUpdateNanoseconds = SDL_GetTicksNS();
        secondsToCatchUp = Clock.FrameSeconds;
    }
}
