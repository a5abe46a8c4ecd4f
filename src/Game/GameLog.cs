using System.Globalization;
using System.Runtime.InteropServices;
using Tarnvik.Board;
using Tarnvik.Net;

namespace Tarnvik;

/// <summary>Writes the log of the game to a file. Each line contains the current scene and level.</summary>
/// <param name="folder">The folder of the saved game. Null to write no log.</param>
public sealed class GameLog(string? folder) : IDisposable
{
    private readonly LogFile? file = folder == null ? null : new LogFile(Path.Combine(folder, "log"));
    private World? world;

    /// <summary>The current scene and level, which each log line contains. Volatile, because any thread can write to the log.</summary>
    private volatile string currentSceneAndLevel = "start";

    /// <summary>Null if nothing has been written, or if the file couldn't be created.</summary>
    public string? FilePath => file?.FilePath;

    public void WriteVersionLine() => Write(new(LogLevel.Info, string.Create(CultureInfo.InvariantCulture,
        $"Tarnvik {group_mgr.ThisVersion / 100}.{group_mgr.ThisVersion % 100:00}, {RuntimeInformation.OSDescription}, {RuntimeInformation.ProcessArchitecture}")));

    /// <summary>Adds the current scene and level of this game to all further log lines.</summary>
    public void TrackSceneAndLevel(World game)
    {
        world = game;
        using var _ = game.Enter();
        game.Scenes.SceneLoaded.Add(OnRoad);
        LevelManager.OnMapState += OnRoad;
        LevelManager.OnEnterGame += () => At($"level {LevelManager.THIS.currentLevel}");

        void OnRoad() => At($"{Player.HighestLevel} won");
        void At(string level) => currentSceneAndLevel = $"{game.Scenes.ActiveSceneName}, {level}";
    }

    /// <summary>
    /// Writes a line without the player's secret codes. Call this only on the game's thread, because the method reads these codes from the saved game.
    /// </summary>
    public void Write(LogLine line)
    {
        if (file == null) return;
        WriteWithoutHidingSecrets(
            world == null ? line : line with { Text = world.RunAsCurrentWorld(() => UserCtrlAccountIdentity.HidePlayerCodes(line.Text)) });
    }

    /// <summary>Writes a line from any thread. The text must not contain the player's secret codes, because this method doesn't remove them.</summary>
    public void WriteWithoutHidingSecrets(LogLine line) => file?.WriteLine(currentSceneAndLevel, line);

    public void Dispose() => file?.Dispose();
}
