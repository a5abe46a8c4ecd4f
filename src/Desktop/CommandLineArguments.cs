using System.Globalization;
using Tarnvik.Engine;
using Tarnvik.Net;

namespace Tarnvik.Desktop;

internal sealed class CommandLineException(string message) : Exception(message);

internal sealed record CommandLineArguments
{
    public const string Help = """
        --data FOLDER             a separate player, whose saved game lies in this folder
        --set KEY=VALUE           sets a stored value after the defaults of a first start
        --setting FILE.KEY=VALUE  takes the place of a line in a file of content/settings
        --clock 2026-03-21T09:00  the wall clock at the start
        --won N                   levels 1 to N are won, with stars
        --level N                 straight into a level
        --demo NAME               a part of the game by itself: rolling_map or living_map
        --seed N                  the same random numbers each time
        --size 720x1280           size of the picture in pixels
        --script FILE             plays by a script
        --strict                  the script fails on an error in the log, a missing picture or sound, and a shot with a faulty layout
        --headless                plays the script without a window, as fast as it can
        --record FILE             with --headless: writes all that would be heard into a wave file, for measuring
        --hurry N                 N frames for each picture in the window, without waiting: for measuring long games
        --server                  the local server also listens on this machine, for a second player
        --server ADDRESS          joins that server
        --server none             plays without one
        """;

    public string? DataFolder { get; init; }
    public int? Seed { get; init; }
    public Point? WindowSize { get; init; }
    public string? ScriptFile { get; init; }
    public DateTime? ClockStartTime { get; init; }
    public IReadOnlyList<string> SettingOverrides { get; init; } = [];
    public bool FailsOnLoggedErrors { get; init; }
    public bool IsHeadless { get; init; }
    public int? FramesPerScreenRefresh { get; init; }

    /// <summary>The wave file to which all sounds are recorded. Null for no recording.</summary>
    public string? SoundRecordingFile { get; init; }

    /// <summary>True if a second game on this computer may connect to the local server of this game.</summary>
    public bool AcceptsSecondPlayer { get; init; }

    /// <summary>The address of the server to join. Empty for no server, null for the one in the settings.</summary>
    public string? ServerUrl { get; init; }

    public bool IsHelpRequested { get; init; }

    /// <summary>The folder of the saved game. Null if a script runs without --data, as it must not change the player's own saved game.</summary>
    public string? SaveFolder => DataFolder ?? (ScriptFile == null ? GetDefaultSaveFolder() : null);

    public LaunchOptions LaunchOptions { get; init; } = new();

    public static CommandLineArguments Parse(string[] arguments)
    {
        var parsed = new CommandLineArguments();
        var storedValues = new List<KeyValuePair<string, string>>();
        for (var i = 0; i < arguments.Length; i++)
        {
            var option = arguments[i];
            CommandLineException CreateMissingValueError() => new($"{option}: something is missing after it");
            string ReadValue() => ++i < arguments.Length ? arguments[i] : throw CreateMissingValueError();
            string ReadNonEmptyValue() => ReadValue() is { Length: > 0 } name ? name : throw CreateMissingValueError();
            int ReadNumber() => int.TryParse(ReadValue(), CultureInfo.InvariantCulture, out var number) ? number : throw new CommandLineException($"{option}: {arguments[i]} is no number");
            parsed = option switch
            {
                "--data" => parsed with { DataFolder = Path.GetFullPath(ReadNonEmptyValue()) },
                "--seed" => parsed with { Seed = ReadNumber() },
                "--size" => parsed with { WindowSize = ParseWindowSize(ReadValue()) },
                "--script" => parsed with { ScriptFile = ReadNonEmptyValue() },
                "--clock" => parsed with { ClockStartTime = ParseClockTime(ReadValue()) },
                "--setting" => parsed with { SettingOverrides = [.. parsed.SettingOverrides, ReadValue()] },
                "--strict" => parsed with { FailsOnLoggedErrors = true },
                "--headless" => parsed with { IsHeadless = true },
                "--record" => parsed with { SoundRecordingFile = ReadNonEmptyValue() },
                "--hurry" => parsed with { FramesPerScreenRefresh = Math.Max(ReadNumber(), 1) },
                "--won" => parsed with { LaunchOptions = parsed.LaunchOptions with { WonLevels = ReadNumber() } },
                "--level" => parsed with { LaunchOptions = parsed.LaunchOptions with { StartLevel = ReadNumber() } },
                "--demo" => parsed with { LaunchOptions = parsed.LaunchOptions with { DemoSceneName = ReadNonEmptyValue() } },
                "--server" when i + 1 < arguments.Length && !arguments[i + 1].StartsWith("--") => parsed with { ServerUrl = ParseServerUrl(ReadValue()) },
                "--server" => parsed with { AcceptsSecondPlayer = true },
                "--set" => AddStoredValue(ReadValue()),
                "--help" or "-h" => parsed with { IsHelpRequested = true },
                _ => throw new CommandLineException($"{option} is not known. There are:\n{Help}"),
            };
        }
        if (parsed.IsHelpRequested) return parsed;
        if (parsed is { IsHeadless: true, ScriptFile: null }) throw new CommandLineException("--headless needs a --script");
        if (parsed is { SoundRecordingFile: not null, IsHeadless: false }) throw new CommandLineException("--record needs --headless");
        return parsed with { LaunchOptions = parsed.LaunchOptions with { StoreValues = storedValues } };

        CommandLineArguments AddStoredValue(string pair)
        {
            var separatorIndex = pair.IndexOf('=');
            if (separatorIndex <= 0) throw new CommandLineException($"--set: KEY=VALUE expected instead of {pair}");
            storedValues.Add(new(pair[..separatorIndex], pair[(separatorIndex + 1)..]));
            return parsed;
        }
    }

    /// <summary>Returns the arguments for a restart with the same saved game, without the options that changed the saved game at the first start.</summary>
    public CommandLineArguments CreateForRestart(DateTime startTime) => this with { ClockStartTime = startTime, LaunchOptions = LaunchOptions with { WonLevels = 0, StartLevel = null, StoreValues = [] } };

    private static string GetDefaultSaveFolder() => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tarnvik");

    private static DateTime ParseClockTime(string text) => DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time)
        ? time
        : throw new CommandLineException($"--clock: something like 2026-03-21T09:00 expected instead of {text}");

    private static string ParseServerUrl(string text) => text == "none" ? ""
        : ServerAddress.NormalizeUrl(text)
        ?? throw new CommandLineException($"--server: none or something like http://127.0.0.1:5000 expected instead of {text}");

    private static Point ParseWindowSize(string text)
    {
        var parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out var width) && int.TryParse(parts[1], out var height) && width > 0 && height > 0
            ? (width, height)
            : throw new CommandLineException($"--size: something like 720x1280 expected instead of {text}");
    }
}
