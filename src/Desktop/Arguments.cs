/*
 * Turns the words of the command line into an immutable record of options. Parse goes through the
 * words from left to right and replaces the record with a changed copy for each option, so a
 * repeated option overrides its earlier value, while --set and --setting add up. Rules about
 * combinations are checked after the last word, so the order of the options doesn't matter to
 * them. Input that can't be used ends in a UsageException. ForRestart derives the options for
 * another start from an existing record.
 */
using System.Globalization;
using Tarnvik.Engine;
using Tarnvik.Net;

namespace Tarnvik.Desktop;

internal sealed class UsageException(string message) : Exception(message);

/// <summary>The options of the command line.</summary>
internal sealed record Arguments
{
    /// <summary>
    /// Parse doesn't read this text except to show it after an unknown option. A new option needs
    /// both a line here and a case in the switch of Parse.
    /// </summary>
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

    /// <summary>
    /// An absolute path, resolved against the working directory at the time of parsing.
    /// </summary>
    public string? DataFolder { get; init; }
    public int? Seed { get; init; }
    /// <summary>
    /// Null without --size. Otherwise both sides are above zero.
    /// </summary>
    public Point? Size { get; init; }
    public string? ScriptFile { get; init; }
    public DateTime? Clock { get; init; }
    /// <summary>
    /// The unsplit FILE.KEY=VALUE texts in the order given. Parse doesn't check their form.
    /// </summary>
    public IReadOnlyList<string> Settings { get; init; } = [];
    public bool Strict { get; init; }
    public bool Headless { get; init; }
    /// <summary>
    /// Null without --hurry, otherwise at least 1, as --hurry 0 is raised to 1.
    /// </summary>
    public int? FramesPerRefresh { get; init; }

    /// <summary>The wave file to which all sounds are recorded. Null for no recording.</summary>
    public string? RecordingFile { get; init; }

    /// <summary>The local server also accepts a second player from this machine.</summary>
    public bool OpensServerPort { get; init; }

    /// <summary>The address of the server to join. Empty for no server, null for the one in the settings.</summary>
    public string? Server { get; init; }

    /// <summary>
    /// If this is true, Parse has skipped the checks of combinations and hasn't passed on the --set
    /// values.
    /// </summary>
    public bool WantsHelp { get; init; }

    /// <summary>The folder of the saved game. Null for a script without --data, which must not touch the player's own game.</summary>
    public string? SaveFolder => DataFolder ?? (ScriptFile == null ? DefaultSaveFolder() : null);

    public LaunchOptions LaunchOptions { get; init; } = new();

    public static Arguments Parse(string[] words)
    {
        var read = new Arguments();
        // Collects the --set pairs in order, including repeated keys. They enter the record only
        // at the end of Parse.
        var values = new List<KeyValuePair<string, string>>();
        for (var i = 0; i < words.Length; i++)
        {
            var option = words[i];
            UsageException Missing() => new($"{option}: something is missing after it");
            // Moves i on to the value, so the loop doesn't read that word as an option. The next
            // word is taken even if it starts with two dashes.
            string Value() => ++i < words.Length ? words[i] : throw Missing();
            // Also refuses an empty word, for which Path.GetFullPath would throw an exception of
            // its own.
            string Name() => Value() is { Length: > 0 } name ? name : throw Missing();
            // Value has already moved i when the message is built, so words[i] is the rejected
            // word.
            int Number() => int.TryParse(Value(), CultureInfo.InvariantCulture, out var number) ? number : throw new UsageException($"{option}: {words[i]} is no number");
            // The guarded --server case must come before the plain one. It looks ahead without
            // moving i: in "--server --strict", the next word is an option, so the plain case
            // opens the port and --strict is read in the next round.
            read = option switch
            {
                "--data" => read with { DataFolder = Path.GetFullPath(Name()) },
                "--seed" => read with { Seed = Number() },
                "--size" => read with { Size = ParseSize(Value()) },
                "--script" => read with { ScriptFile = Name() },
                "--clock" => read with { Clock = ParseTime(Value()) },
                "--setting" => read with { Settings = [.. read.Settings, Value()] },
                "--strict" => read with { Strict = true },
                "--headless" => read with { Headless = true },
                "--record" => read with { RecordingFile = Name() },
                "--hurry" => read with { FramesPerRefresh = Math.Max(Number(), 1) },
                "--won" => read with { LaunchOptions = read.LaunchOptions with { WonLevels = Number() } },
                "--level" => read with { LaunchOptions = read.LaunchOptions with { StartLevel = Number() } },
                "--demo" => read with { LaunchOptions = read.LaunchOptions with { DemoSceneName = Name() } },
                "--server" when i + 1 < words.Length && !words[i + 1].StartsWith("--") => read with { Server = ParseServer(Value()) },
                "--server" => read with { OpensServerPort = true },
                "--set" => Set(Value()),
                "--help" or "-h" => read with { WantsHelp = true },
                _ => throw new UsageException($"{option} is not known. There are:\n{Help}"),
            };
        }
        // Help is returned before the checks below, so "--headless --help" works without a script.
        // An unknown option has already thrown by now.
        if (read.WantsHelp) return read;
        if (read is { Headless: true, ScriptFile: null }) throw new UsageException("--headless needs a --script");
        // Together with the check above, this means that --record needs a script too.
        if (read is { RecordingFile: not null, Headless: false }) throw new UsageException("--record needs --headless");
        return read with { LaunchOptions = read.LaunchOptions with { StoreValues = values } };

        // Returns the record unchanged, because the pair goes into the list and the switch needs a
        // record from each case.
        Arguments Set(string pair)
        {
            // Splits at the first equals sign, so "a=b=c" gives the key "a" and the value "b=c",
            // and "a=" gives an empty value. The position is -1 without a sign and 0 without a
            // key, and both are refused.
            var at = pair.IndexOf('=');
            if (at <= 0) throw new UsageException($"--set: KEY=VALUE expected instead of {pair}");
            values.Add(new(pair[..at], pair[(at + 1)..]));
            return read;
        }
    }

    /// <summary>For a restart with the same saved game. Leaves out the options that prepared this game at the first start.</summary>
    public Arguments ForRestart(DateTime clock) => this with { Clock = clock, LaunchOptions = LaunchOptions with { WonLevels = 0, StartLevel = null, StoreValues = [] } };

    /// <summary>
    /// DoNotVerify returns the path even if the folder doesn't exist yet. Otherwise the result
    /// would be empty, and the combined path would be relative to the working directory.
    /// </summary>
    private static string DefaultSaveFolder() => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tarnvik");

    /// <summary>
    /// The invariant culture makes the same text mean the same time whatever the language of the
    /// system. A time without a date gets today's date.
    /// </summary>
    private static DateTime ParseTime(string text) => DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time)
        ? time
        : throw new UsageException($"--clock: something like 2026-03-21T09:00 expected instead of {text}");

    /// <summary>
    /// The empty text stands for no server, which differs from null, the value without an address.
    /// The last operator belongs only to the second branch: a null from NormalizeUrl means that the
    /// address was refused.
    /// </summary>
    private static string ParseServer(string text) => text == "none" ? ""
        : ServerAddress.NormalizeUrl(text)
        ?? throw new UsageException($"--server: none or something like http://127.0.0.1:5000 expected instead of {text}");

    /// <summary>
    /// Expects exactly two positive whole numbers around a small x. "720x1280" gives (720, 1280),
    /// while "720", "0x1280" and "720x1280x2" are refused.
    /// </summary>
    private static Point ParseSize(string text)
    {
        var parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out var width) && int.TryParse(parts[1], out var height) && width > 0 && height > 0
            ? (width, height)
            : throw new UsageException($"--size: something like 720x1280 expected instead of {text}");
    }
}
