using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tarnvik.Tours;

/// <summary>A script whose first line holds the game's arguments: <c># --won 30 --seed 2</c>.</summary>
/// <param name="game">The command that starts the game.</param>
internal sealed partial class Tour(string file, params string[] game)
{
    /// <summary>Among the arguments: in the real window, under a virtual screen.</summary>
    private const string WindowOption = "--window";

    /// <summary>A player's names and codes come from the device, and shall be the same each time.</summary>
    public const string DeviceId = "0123456789abcdef0123456789abcdef";

    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(4);

    private readonly string[] arguments = ParseArguments(File.ReadLines(file).FirstOrDefault() ?? "");

    public string Name => Path.GetFileNameWithoutExtension(file);
    public bool NeedsWindow => arguments.Contains(WindowOption);

    /// <summary>A window that comes by itself would stand in the way of every tour but its own, which switches it on again.</summary>
    public string[] GameOptions => ["--setting", "Contests.opensByItself=false", .. arguments.Where(word => word != WindowOption)];

    /// <summary>Plays it as a new player, and leaves its pictures in the folder.</summary>
    public (bool Passed, string Said, double Seconds) Play(string pictures, string[] options)
    {
        if (Directory.Exists(pictures)) Directory.Delete(pictures, recursive: true);
        Directory.CreateDirectory(pictures);
        var data = Directory.CreateTempSubdirectory("tarnvik-tour-");
        try
        {
            File.WriteAllText(Path.Combine(data.FullName, "device"), DeviceId);
            var watch = Stopwatch.StartNew();
            var (passed, said) = RunProcess(BuildCommand(data.FullName, options), pictures);
            return (passed, said, watch.Elapsed.TotalSeconds);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    private string[] BuildCommand(string data, string[] options)
    {
        string[] start = [.. game, "--strict", "--data", data, "--script", Path.GetFullPath(file)];
        string[] own = [.. GameOptions, .. options];
        return NeedsWindow ? ["xvfb-run", "-a", "-s", "-screen 0 1440x1400x24", .. start, .. own] : [.. start, "--headless", .. own];
    }

    private static (bool Passed, string Said) RunProcess(string[] command, string folder)
    {
        using var game = Process.Start(new ProcessStartInfo(command[0], command[1..])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            // A tour is over before compiling its hot methods a second time has paid.
            Environment = { ["DOTNET_TC_CallCounting"] = "0" },
        })!;
        var output = game.StandardOutput.ReadToEndAsync();
        var errors = game.StandardError.ReadToEndAsync();
        if (game.WaitForExit(timeout)) return (game.ExitCode == 0, output.Result + errors.Result);
        game.Kill(entireProcessTree: true);
        game.WaitForExit();
        return (false, $"{output.Result}{errors.Result}It did not end within {timeout.TotalMinutes} minutes.");
    }

    private static string[] ParseArguments(string line) =>
        line.StartsWith("# --") ? [.. WordPattern().Matches(line[1..]).Select(word => word.Value.Replace("\"", ""))] : [];

    /// <summary>Spaces in quotes don't end a word.</summary>
    [GeneratedRegex("""("[^"]*"|\S)+""")]
    private static partial Regex WordPattern();
}
