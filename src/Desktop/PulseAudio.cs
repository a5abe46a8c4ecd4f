using System.ComponentModel;
using System.Diagnostics;

namespace Tarnvik.Desktop;

/// <summary>PulseAudio, as far as SDL can't cope with it.</summary>
internal static class PulseAudio
{
    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// SDL crashes as soon as the server has no device at all. Nearly every one then makes up a silent device, by a module
    /// that is loaded from its start; one without it is better left alone.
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
            // Without the command there is hardly a server on this machine.
            return false;
        }
    }
}
