using Tarnvik.Engine;

namespace Tarnvik.Desktop;

/// <summary>One player's game from start to end, whether or not it is seen.</summary>
internal sealed class Session : IDisposable
{
    private Session(World world, Script? script)
    {
        World = world;
        Script = script;
    }

    public World World { get; }
    public Script? Script { get; }

    public static Session Begin(Arguments arguments, AssetMode pictures)
    {
        var script = arguments.Script is { } file ? Script.Read(ReadScript(file), Path.GetFileName(file)) : null;
        // A script without a folder of its own must leave the player's game alone, and repeats: it gets a fresh world on a stepped clock.
        var folder = arguments.DataFolder ?? (script == null ? HomeFolder() : null);
        var log = new LogBook { Written = Tell };
        var assets = Assets.Open(pictures);
        assets.Warn = text => log.Write(LogLevel.Warning, text);
        var world = new World(new WorldSetup
        {
            Seed = arguments.Seed ?? (script == null ? Environment.TickCount : 1),
            StartsAt = script == null ? null : new WorldSetup().StartsAt,
            Store = folder == null ? null : OpenStore(folder, log),
            DataFolder = folder,
            Assets = assets,
            Log = log,
        });
        TarnvikGame.Start(world, arguments.Game);
        if (script != null) using (world.Enter()) world.Routines.Start(script.Run());
        return new Session(world, script);
    }

    /// <summary>0 unless the script could not be played to its end; then it says why.</summary>
    public int ExitCode()
    {
        var failure = Script is { Ended: false } ? "The game was closed before the script was through." : Script?.Failure;
        if (failure == null) return 0;
        Console.Error.WriteLine(failure);
        return 1;
    }

    public void Dispose() => World.Dispose();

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

    private static string HomeFolder() => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Tarnvik");

    private static DiskStore OpenStore(string folder, LogBook log)
    {
        Directory.CreateDirectory(folder);
        return DiskStore.Open(Path.Combine(folder, "player.db"), text => log.Write(LogLevel.Warning, text));
    }

    private static void Tell(LogLine line)
    {
        if (line.Level == LogLevel.Info) Console.WriteLine(line.Text);
        else Console.Error.WriteLine(line.Text);
    }
}
