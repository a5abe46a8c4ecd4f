using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tarnvik.Tours;

/// <summary>A script whose first line holds the game's arguments: <c># --won 30 --seed 2</c>.</summary>
/// <param name="gameCommand">The command that starts the game.</param>
internal sealed partial class ScreenshotTour(string scriptFile, params string[] gameCommand)
{
    /// <summary>Among the arguments: in the real window, under a virtual screen.</summary>
    private const string AppWindowOption = "--window";

    /// <summary>A player's names and codes come from the device, and shall be the same each time.</summary>
    public const string DeviceId = "0123456789abcdef0123456789abcdef";

    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(4);

    private readonly string[] tourArguments = ParseArguments(File.ReadLines(scriptFile).FirstOrDefault() ?? "");

    public string Name => Path.GetFileNameWithoutExtension(scriptFile);
    public bool NeedsAppWindow => tourArguments.Contains(AppWindowOption);

    /// <summary>A window that comes by itself would stand in the way of every tour but its own, which switches it on again.</summary>
    public string[] GameOptions => ["--setting", "Contests.opensByItself=false", .. tourArguments.Where(word => word != AppWindowOption)];

    /// <summary>Plays it as a new player, and leaves its pictures in the folder.</summary>
    public (bool Passed, string Output, double Seconds) Play(string screenshotFolder, string[] options)
    {
        if (Directory.Exists(screenshotFolder)) Directory.Delete(screenshotFolder, recursive: true);
        Directory.CreateDirectory(screenshotFolder);
        var dataFolder = Directory.CreateTempSubdirectory("tarnvik-tour-");
        try
        {
            File.WriteAllText(Path.Combine(dataFolder.FullName, "device"), DeviceId);
            var stopwatch = Stopwatch.StartNew();
            var (passed, output) = RunProcess(BuildCommand(dataFolder.FullName, options), screenshotFolder);
            return (passed, output, stopwatch.Elapsed.TotalSeconds);
        }
        finally
        {
            dataFolder.Delete(recursive: true);
        }
    }

    private string[] BuildCommand(string dataFolder, string[] options)
    {
        string[] baseCommand = [.. gameCommand, "--strict", "--data", dataFolder, "--script", Path.GetFullPath(scriptFile)];
        string[] gameOptions = [.. GameOptions, .. options];
        return NeedsAppWindow ? ["xvfb-run", "-a", "-s", "-screen 0 1440x1400x24", .. baseCommand, .. gameOptions] : [.. baseCommand, "--headless", .. gameOptions];
    }

    private static (bool Passed, string Output) RunProcess(string[] command, string folder)
    {
        using var process = Process.Start(new ProcessStartInfo(command[0], command[1..])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // A tour is over before compiling its hot methods a second time has paid.
            Environment = { ["DOTNET_TC_CallCounting"] = "0" },
        })!;
        var output = process.StandardOutput.ReadToEndAsync();
        var errors = process.StandardError.ReadToEndAsync();
        if (process.WaitForExit(timeout)) return (process.ExitCode == 0, output.Result + errors.Result);
        process.Kill(entireProcessTree: true);
        process.WaitForExit();
        return (false, $"{output.Result}{errors.Result}It did not end within {timeout.TotalMinutes} minutes.");
    }

    private static string[] ParseArguments(string line) =>
        line.StartsWith("# --") ? [.. ArgumentPattern().Matches(line[1..]).Select(word => word.Value.Replace("\"", ""))] : [];

    /// <summary>Spaces in quotes don't end a word.</summary>
    [GeneratedRegex("""("[^"]*"|\S)+""")]
    private static partial Regex ArgumentPattern();
}
