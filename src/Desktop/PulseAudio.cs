using System.ComponentModel;
using System.Diagnostics;

namespace Tarnvik.Desktop;

/// <summary>Detects PulseAudio servers with which SDL may crash.</summary>
internal static class PulseAudio
{
    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// SDL crashes when the server has no audio device left. Most servers load a module that then adds a silent device. True if this module
    /// is missing, so that PulseAudio is better avoided.
    /// </summary>
    public static bool MayLackDevices()
    {
        try
        {
            using var asking = Process.Start(new ProcessStartInfo("pactl", ["list", "short", "modules"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            });
            var answer = asking!.StandardOutput.ReadToEndAsync();
            if (!answer.Wait(timeout)) asking.Kill();
            return answer.Result.Length > 0 && !answer.Result.Contains("module-always-sink");
        }
        catch (Win32Exception)
        {
            // If the command is missing, there is probably no PulseAudio server either.
            return false;
        }
    }
}
