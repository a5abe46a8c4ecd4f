/*
 * Turns the command line into a CommandLineArguments record that decides how the game starts.
 * Parse walks through the arguments once: most options replace the record with a changed copy, and
 * the local Read functions move the shared index on to the option's value. Checks that involve two
 * options come after the loop, so the order of those options doesn't matter. Input that Parse
 * rejects ends in a CommandLineException that says what was expected or wrong. For a restart
 * within a script, HeadlessRunner derives the next arguments with CreateForRestart.
 */
using System.Globalization;
using Tarnvik.Engine;
using Tarnvik.Net;

namespace Tarnvik.Desktop;

internal sealed class CommandLineException(string message) : Exception(message);

internal sealed record CommandLineArguments
{
    /// <summary>
    /// Also shown in the error for an unknown option. Nothing ties this text to the switch in
    /// Parse, so a new option has to be added in both places.
    /// </summary>
    public const string Help = """
        --data FOLDER             uses the saved game in this folder, for example for a second player
        --set KEY=VALUE           changes a value of the saved game at the start
        --setting FILE.KEY=VALUE  overrides a setting of a file in content/settings
        --clock 2026-03-21T09:00  sets the date and time at the start
        --won N                   starts with levels 1 to N won, with stars
        --level N                 starts in this level
        --demo NAME               only shows one part of the game: rolling_map or living_map
        --seed N                  uses the same random numbers each time
        --size 720x1280           sets the size of the app window or the screenshots, in pixels
        --script FILE             runs a script that plays the game
        --strict                  lets the script fail if an error is logged, an image or a sound is missing, or a screenshot has a faulty layout
        --headless                runs the script without an app window, as fast as possible
        --record FILE             with --headless: writes all sounds into a wave file, to measure them
        --hurry N                 only draws every Nth frame and doesn't wait between frames, to measure long games
        --server                  lets a second player on this computer join the local server
        --server ADDRESS          joins the server at this address
        --server none             plays without a server
        """;

    /// <summary>
    /// Parse makes this an absolute path, so a later change of the current directory doesn't affect
    /// it. Null without --data.
    /// </summary>
    public string? CustomSaveFolder { get; init; }
    public int? RandomSeed { get; init; }
    public Point? WindowSize { get; init; }
    public string? ScriptFile { get; init; }
    public DateTime? ClockStartTime { get; init; }
    public IReadOnlyList<string> SettingOverrides { get; init; } = [];
    public bool FailsOnLoggedErrors { get; init; }
    public bool RunsWithoutWindow { get; init; }
    /// <summary>
    /// Null without --hurry, otherwise at least 1, as Parse raises smaller numbers.
    /// </summary>
    public int? UpdatesPerDrawnFrame { get; init; }

    /// <summary>The wave file to which all sounds are recorded. Null for no recording.</summary>
    public string? SoundRecordingFile { get; init; }

    /// <summary>True if a second copy of the game on this computer may connect to the local server of this copy.</summary>
    public bool AcceptsSecondPlayer { get; init; }

    /// <summary>The address of the server to join. Empty for no server. If null, the game uses the server in the settings or a local server.</summary>
    public string? ServerUrl { get; init; }

    /// <summary>
    /// If set, Parse returns without checking combinations of options and without passing on the
    /// values from --set.
    /// </summary>
    public bool IsHelpRequested { get; init; }

    /// <summary>The folder of the saved game. Null if a script runs without --data, as it must not change the player's own saved game.</summary>
    public string? EffectiveSaveFolder => CustomSaveFolder ?? (ScriptFile == null ? GetDefaultSaveFolder() : null);

    public LaunchOptions LaunchOptions { get; init; } = new();

    public static CommandLineArguments Parse(string[] arguments)
    {
        var parsed = new CommandLineArguments();
        // Collects the pairs from --set in the order given, repeated keys included. They enter the
        // record only after the loop.
        var storedValues = new List<KeyValuePair<string, string>>();
        for (var i = 0; i < arguments.Length; i++)
        {
            var option = arguments[i];
            CommandLineException CreateMissingValueError() => new($"{option} needs a value");
            // Moves i to the value, so that the loop doesn't read it as an option. With --seed 7
            // --strict, i goes from 0 to 1 here, and the loop's own increment then reaches
            // --strict at 2. The next argument is taken even if it starts with two dashes.
            string ReadValue() => ++i < arguments.Length ? arguments[i] : throw CreateMissingValueError();
            // Refuses empty text here, because Path.GetFullPath would throw an ArgumentException
            // for it instead of an error that names the option.
            string ReadNonEmptyValue() => ReadValue() is { Length: > 0 } name ? name : throw CreateMissingValueError();
            // The error can quote arguments[i], because ReadValue has already moved i to the
            // value.
            int ReadNumber() =>
                int.TryParse(ReadValue(), CultureInfo.InvariantCulture, out var number)
                    ? number
                    : throw new CommandLineException($"{option}: {arguments[i]} isn't a number");
            // A repeated option overrides its earlier value, except that --setting and --set add
            // to a list. The --server case with a condition must stay above the plain one:
            // --server none sets ServerUrl, while --server as the last argument or before --strict
            // sets AcceptsSecondPlayer.
            parsed = option switch
            {
                "--data" => parsed with { CustomSaveFolder = Path.GetFullPath(ReadNonEmptyValue()) },
                "--seed" => parsed with { RandomSeed = ReadNumber() },
                "--size" => parsed with { WindowSize = ParseWindowSize(ReadValue()) },
                "--script" => parsed with { ScriptFile = ReadNonEmptyValue() },
                "--clock" => parsed with { ClockStartTime = ParseClockTime(ReadValue()) },
                "--setting" => parsed with { SettingOverrides = [.. parsed.SettingOverrides, ReadValue()] },
                "--strict" => parsed with { FailsOnLoggedErrors = true },
                "--headless" => parsed with { RunsWithoutWindow = true },
                "--record" => parsed with { SoundRecordingFile = ReadNonEmptyValue() },
                "--hurry" => parsed with { UpdatesPerDrawnFrame = Math.Max(ReadNumber(), 1) },
                "--won" => parsed with { LaunchOptions = parsed.LaunchOptions with { HighestWonLevel = ReadNumber() } },
                "--level" => parsed with { LaunchOptions = parsed.LaunchOptions with { StartLevel = ReadNumber() } },
                "--demo" => parsed with { LaunchOptions = parsed.LaunchOptions with { DemoSceneName = ReadNonEmptyValue() } },
                "--server" when i + 1 < arguments.Length && !arguments[i + 1].StartsWith("--") => parsed with { ServerUrl = ParseServerUrl(ReadValue()) },
                "--server" => parsed with { AcceptsSecondPlayer = true },
                "--set" => AddStoredValue(ReadValue()),
                "--help" or "-h" => parsed with { IsHelpRequested = true },
                _ => throw new CommandLineException($"{option} is unknown. Possible options:\n{Help}"),
            };
        }
        // Comes before the checks, so --headless --help is accepted without a script. An unknown
        // option still fails, even after --help, as the loop has already thrown.
        if (parsed.IsHelpRequested) return parsed;
        // HeadlessRunner relies on this: it uses the script without checking for null, and its
        // frame loop stops only when the script has ended.
        if (parsed is { RunsWithoutWindow: true, ScriptFile: null }) throw new CommandLineException("--headless needs --script");
        if (parsed is { SoundRecordingFile: not null, RunsWithoutWindow: false }) throw new CommandLineException("--record needs --headless");
        return parsed with { LaunchOptions = parsed.LaunchOptions with { SavedGameOverrides = storedValues } };

        // Returns the record unchanged just to fit into the switch, as the pair goes into
        // storedValues.
        CommandLineArguments AddStoredValue(string pair)
        {
            var separatorIndex = pair.IndexOf('=');
            // IndexOf returns -1 without an equals sign and 0 for an empty key, and both are
            // refused. Only the first sign separates: a=b=c stores b=c under a, and a= stores an
            // empty value.
            if (separatorIndex <= 0) throw new CommandLineException($"--set needs KEY=VALUE, not {pair}");
            storedValues.Add(new(pair[..separatorIndex], pair[(separatorIndex + 1)..]));
            return parsed;
        }
    }

    /// <summary>
    /// Returns the arguments for a restart with the same saved game. Leaves out the options that change the saved game, as they were applied at the first
    /// start.
    /// </summary>
    public CommandLineArguments CreateForRestart(DateTime startTime) =>
        this with
        {
            ClockStartTime = startTime,
            LaunchOptions = LaunchOptions with { HighestWonLevel = 0, StartLevel = null, SavedGameOverrides = [] }
        };

    /// <summary>
    /// DoNotVerify returns the path even if the folder doesn't exist yet. Otherwise the result
    /// would be empty, and the combined path would be relative to the current directory.
    /// </summary>
    private static string GetDefaultSaveFolder() => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tarnvik");

    /// <summary>
    /// The invariant culture keeps the order of day and month independent of the system's language.
    /// </summary>
    private static DateTime ParseClockTime(string text) => DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time)
        ? time
        : throw new CommandLineException($"--clock needs a time such as 2026-03-21T09:00, not {text}");

    /// <summary>
    /// The empty string for "none" must stay distinct from null, which means that no address was
    /// given.
    /// </summary>
    private static string ParseServerUrl(string text) => text == "none" ? ""
        : ServerAddress.NormalizeUrl(text)
        ?? throw new CommandLineException($"--server needs \"none\" or an address such as http://127.0.0.1:5000, not {text}");

    /// <summary>
    /// Accepts two positive whole numbers around a lower-case x: 720x1280 gives width 720 and
    /// height 1280, while 720x, 0x1280 and 720X1280 are refused.
    /// </summary>
    private static Point ParseWindowSize(string text)
    {
        var parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out var width) && int.TryParse(parts[1], out var height) && width > 0 && height > 0
            ? (width, height)
            : throw new CommandLineException($"--size needs a size such as 720x1280, not {text}");
    }
}
