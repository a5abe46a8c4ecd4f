using SDL;
using static SDL.SDL3;

namespace Tarnvik.Desktop;

/// <summary>The connection to the audio device. It is opened and closed on another thread, as the sound server may be slow or hang.</summary>
internal sealed unsafe class AudioDeviceConnection
{
    private const int DeviceCheckIntervalMilliseconds = 3000;

    /// <summary>SDL's name for the audio driver that produces no sound.</summary>
    private const string SilentDriverName = "dummy";

    private static readonly TimeSpan deviceCloseTimeout = TimeSpan.FromSeconds(1);

    private Task<SDL_AudioDeviceID> deviceOpeningTask = Task.Run(Open);
    private long nextDeviceCheckTime;

    /// <summary>0 until the audio device is open.</summary>
    public SDL_AudioDeviceID DeviceId => deviceOpeningTask.IsCompletedSuccessfully ? deviceOpeningTask.Result : 0;

    /// <summary>
    /// Returns true if there is no audio device, because no sound server is running or nothing is plugged in. Checks this only every few seconds, and returns
    /// false in between.
    /// </summary>
    public bool IsDeviceMissing()
    {
        if (DeviceId == 0 || Environment.TickCount64 < nextDeviceCheckTime) return false;
        nextDeviceCheckTime = Environment.TickCount64 + DeviceCheckIntervalMilliseconds;
        int count;
        SDL_free(SDL_GetAudioPlaybackDevices(&count));
        return count == 0 || SDL_GetCurrentAudioDriver() == SilentDriverName;
    }

    /// <summary>Closes the device and opens the current default one. All streams on the old device must have been destroyed.</summary>
    public void ReopenDefaultDevice()
    {
        var old = DeviceId;
        deviceOpeningTask = Task.Run(() =>
        {
            Close(old);
            return Open();
        });
    }

    public void SetPaused(bool paused)
    {
        var device = DeviceId;
        if (device == 0) return;
        if (!paused) SDL_ResumeAudioDevice(device);
        for (var step = 1; step <= 5; step++)
        {
            SDL_SetAudioDeviceGain(device, paused ? 1 - step / 5f : step / 5f);
            SDL_DelayPrecise(5_000_000);
        }
        if (paused) SDL_PauseAudioDevice(device);
    }

    /// <summary>
    /// Closes the device, but waits only briefly, as the sound server may hang. When the process ends, the system closes whatever is still open.
    /// </summary>
    public void Close() => deviceOpeningTask.ContinueWith(static opened => Close(opened.Result)).Wait(deviceCloseTimeout);

    private static void Close(SDL_AudioDeviceID device)
    {
        if (device != 0) SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private static SDL_AudioDeviceID Open()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512"u8);
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        if (OperatingSystem.IsLinux()) ChooseAudioDriver();
        var device = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? OpenDefaultDevice() : 0;
        if (device != 0) return device;
        // If no device can be opened, use SDL's silent driver, so that sounds still end on time.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SilentDriverName);
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) ? OpenDefaultDevice() : 0;
    }

    private static SDL_AudioDeviceID OpenDefaultDevice()
    {
        var device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
        if (device != 0) SdlPeakLimiter.Attach(device);
        return device;
    }

    private static void ChooseAudioDriver()
    {
        if (PulseAudioCheck.CanSdlCrashWithoutAudioDevice()) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, $"pipewire,alsa,{SilentDriverName}");
        // If there is no sound card, leave out the ALSA driver, which would only print many error messages.
        else if (!Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, $"pipewire,pulseaudio,{SilentDriverName}");
    }
}
