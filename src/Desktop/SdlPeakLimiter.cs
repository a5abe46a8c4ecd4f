using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Applies a peak limiter to everything that an audio device plays, on the audio thread.</summary>
internal static unsafe class SdlPeakLimiter
{
    /// <summary>Kept for the whole run of the program, as there is only one audio device at a time.</summary>
    private static readonly PeakLimiter limiter = new();

    public static void Attach(SDL_AudioDeviceID device) => SDL_SetAudioPostmixCallback(device, &Process, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Process(nint _, SDL_AudioSpec* format, float* samples, int bytes) =>
        limiter.Process(new Span<float>(samples, bytes / sizeof(float)), format->channels, format->freq);
}
