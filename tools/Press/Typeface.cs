using System.ComponentModel;
using System.Diagnostics;

namespace Press;

/// <summary>The typeface comes with npm and is fetched on the first build.</summary>
internal static class Typeface
{
    private const string InPackage = "node_modules/vazirmatn/Round-Dots/misc/Farsi-Digits/fonts/ttf/Vazirmatn-RD-FD-Black.ttf";

    /// <summary>The font file, or null when npm is missing or can't reach its packages.</summary>
    public static string? Find(string folder)
    {
        var file = Path.Combine(folder, InPackage);
        if (!File.Exists(file)) Fetch(folder);

        return File.Exists(file) ? file : null;
    }

    private static void Fetch(string folder)
    {
        const string Install = "npm ci --fetch-retries=1 --fetch-timeout=20000";
        var (shell, flag) = OperatingSystem.IsWindows() ? ("cmd", "/c") : ("sh", "-c");
        try
        {
            using var npm = Process.Start(new ProcessStartInfo(shell, [flag, Install])
            {
                WorkingDirectory = folder,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            npm.OutputDataReceived += (_, _) => { };
            npm.ErrorDataReceived += (_, _) => { };
            npm.BeginOutputReadLine();
            npm.BeginErrorReadLine();
            npm.WaitForExit();
        }
        catch (Win32Exception)
        {
            // No shell to ask: the caller says that the typeface is missing.
        }
    }
}
