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
            // SDL can crash when the last audio device is unplugged. PulseAudio's module-always-sink prevents this by adding a silent device.
            return output.Result.Length > 0 && !output.Result.Contains("module-always-sink");
        }
        catch (Win32Exception)
        {
            // If pactl is missing, there is probably no PulseAudio server either.
            return false;
        }
    }
}
