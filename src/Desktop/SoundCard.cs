using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>What all sounds go to. It is opened and closed beside the game: a sound server takes its time, and may hang.</summary>
internal sealed unsafe class SoundCard
{
    private const int CheckIntervalMilliseconds = 3000;

    /// <summary>SDL's name for a card that plays to nobody.</summary>
    private const string SilentDriver = "dummy";

    private static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(1);

    private Task<SDL_AudioDeviceID> opening = Task.Run(Open);
    private long nextCheckAt;
    private bool wasLost;

    /// <summary>0 until it is open; what begins earlier is heard from then on.</summary>
    public SDL_AudioDeviceID Device => opening.IsCompletedSuccessfully ? opening.Result : 0;

    /// <summary>Its sound server has ended, or the only loudspeaker was pulled out. Until there is another, it is asked for now and then.</summary>
    public bool IsLost()
    {
        if (Device == 0 || Environment.TickCount64 < nextCheckAt) return false;
        nextCheckAt = Environment.TickCount64 + CheckIntervalMilliseconds;
        int count;
        SDL_free(SDL_GetAudioPlaybackDevices(&count));
        return wasLost = count == 0 || wasLost && SDL_GetCurrentAudioDriver() == SilentDriver;
    }

    /// <summary>All streams to the old one must have been given up.</summary>
    public void Replace()
    {
        var old = Device;
        opening = Task.Run(() =>
        {
            Close(old);
            return Open();
        });
    }

    public void SetPaused(bool hush)
    {
        var device = Device;
        if (device == 0) return;
        if (!hush) SDL_ResumeAudioDevice(device);
        for (var step = 1; step <= 5; step++)
        {
            SDL_SetAudioDeviceGain(device, hush ? 1 - step / 5f : step / 5f);
            SDL_DelayPrecise(5_000_000);
        }
        if (hush) SDL_PauseAudioDevice(device);
    }

    /// <summary>The window must not wait for a sound server that hangs: what is left is cleared away with the process.</summary>
    public void Close() => opening.ContinueWith(static opened => Close(opened.Result)).Wait(closeTimeout);

    private static void Close(SDL_AudioDeviceID device)
    {
        if (device != 0) SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private static SDL_AudioDeviceID Open()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512"u8);
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        if (OperatingSystem.IsLinux()) ChooseDriver();
        var device = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? OpenDefault() : 0;
        if (device != 0) return device;
        // Without a device the sounds still run, unheard, and end on time.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SilentDriver);
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? OpenDefault() : 0;
    }

    private static SDL_AudioDeviceID OpenDefault()
    {
        var device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
        if (device != 0) SdlPeakLimiter.Attach(device);
        return device;
    }

    private static void ChooseDriver()
    {
        if (PulseAudio.MayLackDevices()) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, $"pipewire,alsa,{SilentDriver}");
        // On a machine without a sound card ALSA would only complain at length.
        else if (!Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, $"pipewire,pulseaudio,{SilentDriver}");
    }
}
