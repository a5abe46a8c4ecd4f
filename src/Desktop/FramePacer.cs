using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Says how many frames of 1/60 s are due, and waits for the next ones.</summary>
internal sealed class FramePacer
{
    private const double NanosecondsPerSecond = 1e9;

    /// <summary>After a longer break the game goes on from where it stood.</summary>
    private const int MaxFrames = 5;

    /// <summary>Screens of about 60 pictures a second show one frame each, instead of now none and now two.</summary>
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

    /// <param name="frames">So many shall be due.</param>
    public void WaitForNext(int frames)
    {
        var left = frames * Clock.FrameSeconds - dueSeconds - (SDL_GetTicksNS() - lastNanoseconds) / NanosecondsPerSecond;
        if (left > 0) SDL_DelayPrecise((ulong)(left * NanosecondsPerSecond));
    }

    /// <summary>What passed until now doesn't count.</summary>
    public void Restart()
    {
        lastNanoseconds = SDL_GetTicksNS();
        dueSeconds = Clock.FrameSeconds;
    }
}
