using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Net;
using Tarnvik.Server;

namespace Tarnvik.Desktop;

/// <summary>Holds a running game: its world and, if there are any, its local server and the script that plays the game.</summary>
internal sealed class RunningGame : IDisposable
{
    private readonly bool failsOnLoggedErrors;
    private readonly LocalServer? localServer;
    private readonly bool showsMessageInsteadOfGame;

    private RunningGame(World world, AutomationScript? script = null, bool failsOnLoggedErrors = false, LocalServer? localServer = null,
        bool showsMessageInsteadOfGame = false)
    {
        this.showsMessageInsteadOfGame = showsMessageInsteadOfGame;
        this.localServer = localServer;
        this.failsOnLoggedErrors = failsOnLoggedErrors;
        World = world;
        Script = script;
    }

    public World World { get; }
    public AutomationScript? Script { get; }

    /// <summary>True while a script controls the game instead of the player.</summary>
    public bool IsAutomationScriptRunning => Script is { HasEnded: false };

    /// <summary>True if the game must not pause when the app window is hidden or loses the focus.</summary>
    public bool MustRunInBackground => IsAutomationScriptRunning || localServer is { HasReceivedHttpRequests: true } || showsMessageInsteadOfGame;

    /// <summary>Chooses images of double resolution only if the app window can be tall enough to benefit from them.</summary>
    /// <param name="maxWindowHeight">The greatest possible height of the app window, in pixels.</param>
    public static AssetLoadingMode ChooseImageResolution(float maxWindowHeight) =>
        maxWindowHeight > 1280 * 1.25f ? AssetLoadingMode.Images2x : AssetLoadingMode.Images1x;

    /// <param name="getAssetMode">Chooses the resolution of the images. Called only after the saved game was opened, so that another thread has time to find
    /// out the size of the screen.</param>
    /// <param name="script">The script to continue after a restart. If null, the script file in the arguments is read.</param>
    public static RunningGame StartGame(CommandLineArguments arguments, GameLog gameLog, Func<AssetLoadingMode> getAssetMode, AutomationScript? script = null)
    {
        gameLog.WriteVersionLine();
        script ??= arguments.ScriptFile is { } file ? AutomationScript.Parse(ReadScript(file), Path.GetFileName(file)) : null;
        var saveFolder = arguments.EffectiveSaveFolder;
        var worldLog = new WorldLog { OnLineWritten = gameLog.Write };
        worldLog.OnLineWritten += arguments.FailsOnLoggedErrors && script != null ? line => ReportErrorToScript(line, script) : PrintLogLine;
        var storage = saveFolder == null ? null : OpenSavedGame(saveFolder, worldLog);
        var assets = Assets.Open(getAssetMode());
        assets.OnMissingAsset = text => worldLog.Write(arguments.FailsOnLoggedErrors ? LogLevel.Error : LogLevel.Warning, text);
        // FailsOnLoggedErrors is for automatic tests. They must not use the local settings, which may contain the address of a real server.
        if (!arguments.FailsOnLoggedErrors) ServerSettings.ApplyLocalOverrides(assets);
        foreach (var setting in arguments.SettingOverrides) OverrideSetting(assets, setting);
        CheckLaunchOptions(arguments.LaunchOptions, assets);
        // A script must be reproducible, so it gets a fixed seed and a simulated clock.
        var seed = arguments.RandomSeed ?? (script == null ? Environment.TickCount : 1);
        var world = new World(new WorldOptions
        {
            RandomSeed = seed,
            ClockStartTime = script == null ? null : new WorldOptions().ClockStartTime,
            Storage = storage,
            DataFolder = saveFolder,
            Assets = assets,
            Log = worldLog,
        });
        gameLog.TrackSceneAndLevel(world);
        if (arguments.ClockStartTime is { } now) world.Clock.SetLocalTime(now);
        var localServer = StartLocalServer(world, arguments, gameLog, seed, saveFolder);
        GameLauncher.Start(world, arguments.LaunchOptions);
        if (script != null) using (world.Enter()) world.Coroutines.Start(script.RunSteps());
        return new RunningGame(world, script, arguments.FailsOnLoggedErrors, localServer);
    }

    public static RunningGame StartWithMessageOnly(string title, string text)
    {
        var world = new World(new WorldOptions { ClockStartTime = null, Assets = Assets.Open(AssetLoadingMode.Images1x) });
        NoticeScene.Start(world, title, text);
        return new RunningGame(world, showsMessageInsteadOfGame: true);
    }

    /// <summary>Returns the exit code of the program: 1 if the script has failed or was not played to its end, else 0. Also prints the reason.</summary>
    public int PrintErrorsAndGetExitCode()
    {
        if (Script == null) return 0;
        foreach (var error in Script.NonFatalErrors) Console.Error.WriteLine(error);
        var failure = !Script.HasEnded ? "The game was closed before the script had ended."
            : Script.ClockAdvanceOnRestart != null ? "The step \"restart\" needs --headless and --data."
            : Script.FailureReason;
        if (failure == null) return failsOnLoggedErrors && Script.NonFatalErrors.Count > 0 ? 1 : 0;
        Console.Error.WriteLine(failure);
        return 1;
    }

    public void Dispose()
    {
        localServer?.Dispose();
        World.Dispose();
    }

    /// <summary>Starts a server inside the game. Returns null instead if the game uses another server, or none at all.</summary>
    private static LocalServer? StartLocalServer(World world, CommandLineArguments arguments, GameLog gameLog, int seed, string? saveFolder)
    {
        if (arguments.ServerUrl is { } serverUrl)
        {
            LocalServerConnection.ConnectToServer(world, serverUrl);
            return null;
        }
        if (!arguments.AcceptsSecondPlayer && world.RunAsCurrentWorld(ServerAddress.IsConfigured)) return null;
        var localServer = LocalServer.CreateForGame(world, seed, saveFolder == null ? null : Path.Combine(saveFolder, "town"));
        localServer.OnWarning = text =>
        {
            Console.Error.WriteLine(text);
            gameLog.WriteWithoutHidingSecrets(new(LogLevel.Warning, text));
        };
        localServer.ConnectGame(world);
        if (arguments.AcceptsSecondPlayer)
            Console.WriteLine($"To join as a second player, start the game with: --data FOLDER --server {localServer.StartHttpServer()}");
        return localServer;
    }

    /// <summary>Overrides a setting by adding a line to the settings file in memory. If a key occurs twice in a file, the last line counts.</summary>
    private static void OverrideSetting(Assets assets, string setting)
    {
        if (setting.Split('.', 2) is not [var file, var line] || !line.Contains('='))
        {
            throw new CommandLineException($"--setting needs FILE.KEY=VALUE, not {setting}");
        }
        if (!assets.AppendLineInMemory($"settings/{file}", line)) throw new CommandLineException($"--setting: content/settings/{file}.txt doesn't exist");
    }

    private static void CheckLaunchOptions(LaunchOptions options, Assets assets)
    {
        bool LevelExists(int level) => assets.FindText($"Levels/Level_{level}") != null;

        if (options.DemoSceneName is { } demo && !DemoScenes.SceneNames.Contains(demo))
            throw new CommandLineException($"--demo needs one of the names that --help lists, not {demo}");
        if (options.StartLevel is { } level && !LevelExists(level)) throw new CommandLineException($"--level: there is no level {level}");
        if (options.HighestWonLevel == 0 || options.HighestWonLevel < LoadingManager.FirstOffMapLevel && LevelExists(options.HighestWonLevel)) return;
        throw new CommandLineException($"--won: level {options.HighestWonLevel} isn't on the map");
    }

    private static string ReadScript(string file)
    {
        try
        {
            return File.ReadAllText(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new CommandLineException($"--script: {error.Message}");
        }
    }

    private static DiskStorage OpenSavedGame(string saveFolder, WorldLog log)
    {
        try
        {
            Directory.CreateDirectory(saveFolder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new StorageException($"Can't create the folder {saveFolder} for the saved game: {error.Message}", error);
        }
        return DiskStorage.Open(Path.Combine(saveFolder, "player.db"), text => log.Write(LogLevel.Warning, text));
    }

    private static void ReportErrorToScript(LogLine line, AutomationScript script)
    {
        if (line.Level == LogLevel.Error) script.AddError(line.Text);
        if (line.Level == LogLevel.Warning) PrintLogLine(line);
    }

    private static void PrintLogLine(LogLine line)
    {
        if (line.Level == LogLevel.Info) Console.WriteLine(line.Text);
        else Console.Error.WriteLine(line.Text);
    }
}
