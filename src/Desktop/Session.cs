using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Net;
using Tarnvik.Server;

namespace Tarnvik.Desktop;

/// <summary>One run of the game, with or without an app window.</summary>
internal sealed class Session : IDisposable
{
    private readonly bool strict;
    private readonly LocalServer? server;
    private readonly bool isNotice;

    private Session(World world, Script? script = null, bool strict = false, LocalServer? server = null, bool isNotice = false)
    {
        this.isNotice = isNotice;
        this.server = server;
        this.strict = strict;
        World = world;
        Script = script;
    }

    public World World { get; }
    public Script? Script { get; }

    /// <summary>False once the script has ended, as a player can then continue by hand.</summary>
    public bool IsScripted => Script is { Ended: false };

    /// <summary>
    /// True while a script runs, another player uses this game's server, or a message must be read. The game then goes on without the
    /// focus.
    /// </summary>
    public bool NeverPauses => IsScripted || server is { HasHttpClients: true } || isNotice;

    /// <summary>Images of double resolution are only worth it if the app window can be tall enough.</summary>
    /// <param name="height">The greatest possible height of the app window, in pixels.</param>
    public static AssetMode AssetModeFor(float height) => height > 1280 * 1.25f ? AssetMode.Pictures2x : AssetMode.Pictures1x;

    /// <param name="pictures">Returns the resolution of the images. Called once the saved game is open, and may wait for the screen's size.</param>
    /// <param name="script">A script that continues after a restart. Null reads the script from the arguments.</param>
    public static Session Begin(Arguments arguments, GameLog kept, Func<AssetMode> pictures, Script? script = null)
    {
        kept.WriteVersionLine();
        script ??= arguments.ScriptFile is { } file ? Script.Read(ReadScript(file), Path.GetFileName(file)) : null;
        var folder = arguments.SaveFolder;
        var log = new LogBook { LineWritten = kept.Write };
        log.LineWritten += arguments.Strict && script != null ? line => LogStrictly(line, script) : PrintLine;
        var store = folder == null ? null : OpenStore(folder, log);
        var assets = Assets.Open(pictures());
        assets.Warn = text => log.Write(arguments.Strict ? LogLevel.Error : LogLevel.Warning, text);
        // The local settings may name a real server, which an automatic test must never reach.
        if (!arguments.Strict) ServerSettings.ApplyLocalOverrides(assets);
        foreach (var setting in arguments.Settings) ApplySetting(assets, setting);
        Check(arguments.LaunchOptions, assets);
        // A script must be reproducible, so it gets a fixed seed and a simulated clock.
        var seed = arguments.Seed ?? (script == null ? Environment.TickCount : 1);
        var world = new World(new WorldSetup
        {
            Seed = seed,
            StartsAt = script == null ? null : new WorldSetup().StartsAt,
            Store = store,
            DataFolder = folder,
            Assets = assets,
            Log = log,
        });
        kept.TrackPlayerLocation(world);
        if (arguments.Clock is { } now) world.Clock.SetLocalTime(now);
        var server = Connect(world, arguments, kept, seed, folder);
        TarnvikGame.Start(world, arguments.LaunchOptions);
        if (script != null) using (world.Enter()) world.Coroutines.Start(script.Run());
        return new Session(world, script, arguments.Strict, server);
    }

    /// <summary>Shows a message to the player instead of a game.</summary>
    public static Session ForNotice(string title, string text)
    {
        var world = new World(new WorldSetup { StartsAt = null, Assets = Assets.Open(AssetMode.Pictures1x) });
        NoticeScene.Start(world, title, text);
        return new Session(world, isNotice: true);
    }

    /// <summary>1 if the script has failed or was not played to its end, else 0. Prints the reason.</summary>
    public int ExitCode()
    {
        if (Script == null) return 0;
        foreach (var fault in Script.Faults) Console.Error.WriteLine(fault);
        var failure = !Script.Ended ? "The game was closed before the script was through."
            : Script.RestartAfter != null ? "A restart needs --headless and --data."
            : Script.Failure;
        if (failure == null) return strict && Script.Faults.Count > 0 ? 1 : 0;
        Console.Error.WriteLine(failure);
        return 1;
    }

    public void Dispose()
    {
        server?.Dispose();
        World.Dispose();
    }

    /// <summary>Starts the local server. Null if the command line or the settings name another server.</summary>
    private static LocalServer? Connect(World world, Arguments arguments, GameLog kept, int seed, string? folder)
    {
        if (arguments.Server is { } address)
        {
            LocalConnection.Join(world, address);
            return null;
        }
        if (!arguments.OpensServerPort && world.Do(ServerAddress.IsConfigured)) return null;
        var server = LocalServer.For(world, seed, folder == null ? null : Path.Combine(folder, "town"));
        server.OnWarning = text =>
        {
            Console.Error.WriteLine(text);
            kept.WriteUnfiltered(new(LogLevel.Warning, text));
        };
        server.Connect(world);
        if (arguments.OpensServerPort) Console.WriteLine($"A second player joins with: --data FOLDER --server {server.Listen()}");
        return server;
    }

    /// <summary>Appends a line to a settings file in memory. It overrides an earlier line with the same key.</summary>
    private static void ApplySetting(Assets assets, string setting)
    {
        if (setting.Split('.', 2) is not [var file, var line] || !line.Contains('='))
        {
            throw new UsageException($"--setting: FILE.KEY=VALUE expected instead of {setting}");
        }
        if (!assets.AppendTextLine($"settings/{file}", line)) throw new UsageException($"--setting: there is no content/settings/{file}.txt");
    }

    private static void Check(LaunchOptions options, Assets assets)
    {
        bool Exists(int level) => assets.Text($"Levels/Level_{level}") != null;

        if (options.DemoSceneName is { } demo && !DemoScenes.Names.Contains(demo)) throw new UsageException($"--demo: there is no {demo}");
        if (options.StartLevel is { } level && !Exists(level)) throw new UsageException($"--level: there is no level {level}");
        if (options.WonLevels == 0 || options.WonLevels < LoadingManager.FirstOffMapLevel && Exists(options.WonLevels)) return;
        throw new UsageException($"--won: there is no level {options.WonLevels} on the map");
    }

    private static string ReadScript(string file)
    {
        try
        {
            return File.ReadAllText(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new UsageException($"--script: {error.Message}");
        }
    }

    private static DiskStore OpenStore(string folder, LogBook log)
    {
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new StoreException($"The folder {folder} for the saved game can't be made: {error.Message}", error);
        }
        return DiskStore.Open(Path.Combine(folder, "player.db"), text => log.Write(LogLevel.Warning, text));
    }

    private static void LogStrictly(LogLine line, Script script)
    {
        if (line.Level == LogLevel.Error) script.AddFault(line.Text);
        if (line.Level == LogLevel.Warning) PrintLine(line);
    }

    private static void PrintLine(LogLine line)
    {
        if (line.Level == LogLevel.Info) Console.WriteLine(line.Text);
        else Console.Error.WriteLine(line.Text);
    }
}
