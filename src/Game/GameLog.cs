using System.Globalization;
using System.Runtime.InteropServices;
using Tarnvik.Board;
using Tarnvik.Net;

namespace Tarnvik;

/// <summary>Keeps what a game has to say in the player's folder, for whoever looks for the cause of a fault.</summary>
/// <param name="folder">Where the saved game lies; null keeps nothing.</param>
public sealed class GameLog(string? folder) : IDisposable
{
    private readonly LogFile? file = folder == null ? null : new LogFile(Path.Combine(folder, "log"));
    private World? world;

    /// <summary>Where the player is, for lines of any thread.</summary>
    private volatile string playerLocation = "start";

    /// <summary>Null when nothing is kept, or nothing could be.</summary>
    public string? FilePath => file?.FilePath;

    public void WriteVersionLine() => Write(new(LogLevel.Info, string.Create(CultureInfo.InvariantCulture,
        $"Tarnvik {group_mgr.ThisVersion / 100}.{group_mgr.ThisVersion % 100:00}, {RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}")));

    /// <summary>From now on the lines tell the scene and the level of this game.</summary>
    public void TrackPlayerLocation(World game)
    {
        world = game;
        using var _ = game.Enter();
        game.Scenes.SceneLoaded.Add(OnRoad);
        LevelManager.OnMapState += OnRoad;
        LevelManager.OnEnterGame += () => At($"level {LevelManager.THIS.currentLevel}");

        void OnRoad() => At($"{Player.HighestLevel} won");
        void At(string level) => playerLocation = $"{game.Scenes.ActiveSceneName}, {level}";
    }

    /// <summary>Only in the game's own thread: the player's codes, which it leaves out, are read there.</summary>
    public void Write(LogLine line)
    {
        if (file == null) return;
        WriteUnfiltered(world == null ? line : line with { Text = world.RunInWorld(() => UserCtrlAccountIdentity.HidePlayerCodes(line.Text)) });
    }

    /// <summary>In any thread, for words that hold no code of a player.</summary>
    public void WriteUnfiltered(LogLine line) => file?.WriteLine(playerLocation, line);

    public void Dispose() => file?.Dispose();
}
