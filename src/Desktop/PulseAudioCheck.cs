using System.ComponentModel;
using System.Diagnostics;

namespace Tarnvik.Desktop;

/// <summary>Detects PulseAudio servers with which SDL may crash when the last audio device is unplugged.</summary>
internal static class PulseAudioCheck
{
    private static readonly TimeSpan commandTimeout = TimeSpan.FromSeconds(1);

    public static bool CanSdlCrashWithoutAudioDevice()
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo("pactl", ["list", "short", "modules"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            });
            var output = process!.StandardOutput.ReadToEndAsync();
            if (!output.Wait(commandTimeout)) process.Kill();
            // With PulseAudio's module-always-sink, a silent device appears when the last real one is unplugged, so SDL doesn't crash.
            return output.Result.Length > 0 && !output.Result.Contains("module-always-sink");
        }
        catch (Win32Exception)
        {
            // If pactl is missing, there is probably no PulseAudio server either.
            return false;
        }
    }
}
