using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tarnvik.Tours;

/// <summary>
/// A tour: a script that plays the game and takes screenshots. The script's first line has the options for the game, such as <c># --won 30 --seed 2</c>.
/// </summary>
/// <param name="gameCommand">The program that is started, followed by its first arguments.</param>
internal sealed partial class ScreenshotTour(string scriptFile, params string[] gameCommand)
{
    /// <summary>
    /// If a script's first line has this option, the game runs in a real app window on a virtual screen. Otherwise, it runs without a window.
    /// </summary>
    private const string AppWindowScriptOption = "--window";

    /// <summary>The game uses the ID of the device as the player's code. With a fixed ID, this code is the same in every run.</summary>
    public const string TestDeviceId = "0123456789abcdef0123456789abcdef";

    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(4);

    private readonly string[] scriptOptions = ParseScriptOptions(File.ReadLines(scriptFile).FirstOrDefault() ?? "");

    /// <summary>Returns the scripts of all tours. Skips hidden files, which some text editors put beside a script while it is edited.</summary>
    public static string[] FindScriptFiles() => Directory.GetFiles("tests/tours", "*.txt", new EnumerationOptions());

    public string Name => Path.GetFileNameWithoutExtension(scriptFile);
    public bool NeedsAppWindow => scriptOptions.Contains(AppWindowScriptOption);

    /// <summary>
    /// The command-line options for the game. The first one stops contest windows from opening by themselves, because these windows would cover buttons that
    /// the script taps.
    /// </summary>
    public string[] GameCommandLineOptions => ["--setting", "Contests.opensByItself=false", .. scriptOptions.Where(word => word != AppWindowScriptOption)];

    /// <summary>Runs the script as a new player and saves its screenshots in the folder.</summary>
    public (bool Passed, string Output, double Seconds) Play(string screenshotFolder, string[] options)
    {
        if (Directory.Exists(screenshotFolder)) Directory.Delete(screenshotFolder, recursive: true);
        Directory.CreateDirectory(screenshotFolder);
        var dataFolder = Directory.CreateTempSubdirectory("tarnvik-tour-");
        try
        {
            File.WriteAllText(Path.Combine(dataFolder.FullName, "device"), TestDeviceId);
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
        string[] gameOptions = [.. GameCommandLineOptions, .. options];
        return NeedsAppWindow
            ? ["xvfb-run", "-a", "-s", "-screen 0 1440x1400x24", .. baseCommand, .. gameOptions]
            : [.. baseCommand, "--headless", .. gameOptions];
    }

    private static (bool Passed, string Output) RunProcess(string[] command, string folder)
    {
        using var process = Process.Start(new ProcessStartInfo(command[0], command[1..])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // Don't let .NET compile frequently used methods a second time. This process ends too soon to gain from the faster code.
            Environment = { ["DOTNET_TC_CallCounting"] = "0" },
        })!;
        var output = process.StandardOutput.ReadToEndAsync();
        var errors = process.StandardError.ReadToEndAsync();
        if (process.WaitForExit(timeout)) return (process.ExitCode == 0, output.Result + errors.Result);
        process.Kill(entireProcessTree: true);
        process.WaitForExit();
        return (false, $"{output.Result}{errors.Result}The tour did not end within {timeout.TotalMinutes} minutes.");
    }

    private static string[] ParseScriptOptions(string firstLine) =>
        firstLine.StartsWith("# --") ? [.. ArgumentPattern().Matches(firstLine[1..]).Select(word => word.Value.Replace("\"", ""))] : [];

    /// <summary>Matches one argument, which can contain spaces inside quotation marks.</summary>
    [GeneratedRegex("""("[^"]*"|\S)+""")]
    private static partial Regex ArgumentPattern();
}
