using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Tarnvik.Engine;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>Lowers the volume of an audio device whenever its sounds together would be so loud that they distort. Runs on the audio thread.</summary>
internal static unsafe class SdlPeakLimiter
{
    /// <summary>All audio devices share this object, as only one of them is open at a time.</summary>
    private static readonly PeakLimiter limiter = new();

    public static void Attach(SDL_AudioDeviceID device) => SDL_SetAudioPostmixCallback(device, &LimitSamples, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void LimitSamples(nint _, SDL_AudioSpec* format, float* samples, int byteCount) =>
        limiter.LimitPeaks(new Span<float>(samples, byteCount / sizeof(float)), format->channels, format->freq);
}
