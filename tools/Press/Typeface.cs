using System.ComponentModel;
using System.Diagnostics;

namespace Press;

/// <summary>The typeface comes with npm and is fetched on the first build.</summary>
internal static class Typeface
{
    private const string Package = "node_modules/vazirmatn/Round-Dots";

    /// <summary>The first draws every figure as a Persian one; the other is for codes and names in Latin letters.</summary>
    private static readonly string[] inPackage = ["misc/Farsi-Digits/fonts/ttf/Vazirmatn-RD-FD-Black.ttf", "fonts/ttf/Vazirmatn-RD-Black.ttf"];

    /// <summary>The font files, or none when npm is missing or can't reach its packages.</summary>
    public static string[] Find(string folder)
    {
        var files = Array.ConvertAll(inPackage, file => Path.Combine(folder, Package, file));
        if (!files.All(File.Exists)) Fetch(folder);

        return files.All(File.Exists) ? files : [];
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
