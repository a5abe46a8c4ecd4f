using System.ComponentModel;
using System.Diagnostics;

namespace Tarnvik.Desktop;

/// <summary>Detects PulseAudio servers with which SDL may crash.</summary>
internal static class PulseAudioCheck
{
    private static readonly TimeSpan commandTimeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Returns true if SDL should avoid PulseAudio. SDL crashes when the PulseAudio server has no audio device left. To prevent that, most servers load a
    /// module that adds a silent device. This method checks whether the module is missing.
    /// </summary>
    public static bool CanCrashWithoutDevice()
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
            return output.Result.Length > 0 && !output.Result.Contains("module-always-sink");
        }
        catch (Win32Exception)
        {
            // If the command is missing, there is probably no PulseAudio server either.
            return false;
        }
    }
}
