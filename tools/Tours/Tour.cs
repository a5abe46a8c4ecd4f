using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tarnvik.Tours;

/// <summary>A script whose first line holds the game's arguments: <c># --won 30 --seed 2</c>.</summary>
/// <param name="game">The command that starts the game.</param>
internal sealed partial class Tour(string file, params string[] game)
{
    /// <summary>Among the arguments: in the real window, under a virtual screen.</summary>
    private const string Window = "--window";

    /// <summary>A player's names and codes come from the device, and shall be the same each time.</summary>
    public const string Device = "0123456789abcdef0123456789abcdef";

    private static readonly TimeSpan patience = TimeSpan.FromMinutes(4);

    private readonly string[] arguments = ArgumentsIn(File.ReadLines(file).FirstOrDefault() ?? "");

    public string Name => Path.GetFileNameWithoutExtension(file);
    public bool InWindow => arguments.Contains(Window);

    /// <summary>A window that comes by itself would stand in the way of every tour but its own, which switches it on again.</summary>
    public string[] Options => ["--setting", "Contests.opensByItself=false", .. arguments.Where(word => word != Window)];

    /// <summary>Plays it as a new player, and leaves its pictures in the folder.</summary>
    public (bool Passed, string Said, double Seconds) Walk(string pictures, string[] options)
    {
        if (Directory.Exists(pictures)) Directory.Delete(pictures, recursive: true);
        Directory.CreateDirectory(pictures);
        var data = Directory.CreateTempSubdirectory("tarnvik-tour-");
        try
        {
            File.WriteAllText(Path.Combine(data.FullName, "device"), Device);
            var watch = Stopwatch.StartNew();
            var (passed, said) = Run(Command(data.FullName, options), pictures);
            return (passed, said, watch.Elapsed.TotalSeconds);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    private string[] Command(string data, string[] options)
    {
        string[] start = [.. game, "--strict", "--data", data, "--script", Path.GetFullPath(file)];
        string[] own = [.. Options, .. options];
        return InWindow ? ["xvfb-run", "-a", "-s", "-screen 0 1440x1400x24", .. start, .. own] : [.. start, "--headless", .. own];
    }

    private static (bool Passed, string Said) Run(string[] command, string folder)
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
        if (game.WaitForExit(patience)) return (game.ExitCode == 0, output.Result + errors.Result);
        game.Kill(entireProcessTree: true);
        game.WaitForExit();
        return (false, $"{output.Result}{errors.Result}It did not end within {patience.TotalMinutes} minutes.");
    }

    private static string[] ArgumentsIn(string line) =>
        line.StartsWith("# --") ? [.. Word().Matches(line[1..]).Select(word => word.Value.Replace("\"", ""))] : [];

    /// <summary>Spaces in quotes don't end a word.</summary>
    [GeneratedRegex("""("[^"]*"|\S)+""")]
    private static partial Regex Word();
}
