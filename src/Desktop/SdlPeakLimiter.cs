using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Lets all that a device plays pass a limiter, on the thread that plays it.</summary>
internal static unsafe class SdlPeakLimiter
{
    /// <summary>There is one loudspeaker, so one lives as long as the program.</summary>
    private static readonly PeakLimiter limiter = new();

    public static void Attach(SDL_AudioDeviceID device) => SDL_SetAudioPostmixCallback(device, &Process, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Process(nint _, SDL_AudioSpec* format, float* samples, int bytes) =>
        limiter.Process(new Span<float>(samples, bytes / sizeof(float)), format->channels, format->freq);
}
