using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Says how many frames of 1/60 s are due, and waits for the next ones.</summary>
internal sealed class Pace
{
    private const double Nanoseconds = 1e9;

    /// <summary>After a longer break the game goes on from where it stood.</summary>
    private const int MostFrames = 5;

    /// <summary>Screens of about 60 pictures a second show one frame each, instead of now none and now two.</summary>
    private const double Tolerance = 0.002;

    private ulong last = SDL_GetTicksNS();
    private double due = Clock.Frame;

    public int FramesDue()
    {
        var now = SDL_GetTicksNS();
        due += (now - last) / Nanoseconds;
        last = now;
        if (Math.Abs(due - Clock.Frame) < Tolerance) due = Clock.Frame;
        var frames = (int)(due / Clock.Frame + 1e-6);
        due = Math.Max(0, due - frames * Clock.Frame);
        return Math.Min(frames, MostFrames);
    }

    /// <param name="frames">So many shall be due.</param>
    public void WaitForNext(int frames)
    {
        var left = frames * Clock.Frame - due - (SDL_GetTicksNS() - last) / Nanoseconds;
        if (left > 0) SDL_DelayPrecise((ulong)(left * Nanoseconds));
    }

    /// <summary>What passed until now doesn't count.</summary>
    public void Restart()
    {
        last = SDL_GetTicksNS();
        due = Clock.Frame;
    }
}
