using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>What the tests of the competitions do with a game.</summary>
internal static class ContestTestActions
{
    public static void WinStars(this TestGameWithLocalServer game, int stars) => game.RunInWorld(() => ContestScoring.AddStars(stars));

    public static void SetDeviceClockTo(this TestGameWithLocalServer game, long unixSeconds) => game.SkipHours((unixSeconds - game.RunInWorld(static () => DeviceClock.Now)) / 3600.0);

    public static void EnableAutomaticContestWindows(this TestGameWithLocalServer game) => game.RunInWorld(static () => ContestSettings.Current.opensByItself = true);

    /// <summary>Plays the same again and again, killed one save later each time, and then once more on what the disk has.</summary>
    /// <param name="playUntilCrash">Takes the call after which the game may die.</param>
    /// <param name="checkAfterRestart">Gets the next start, at the time of the kill.</param>
    public static void CrashAtEachSave(int saveCount, string? groupCode, Action<TestGameWithLocalServer, Action> playUntilCrash, Action<TestGameWithLocalServer> checkAfterRestart)
    {
        foreach (var crash in SimulatedCrash.CreateForEachSave(maxSaves: saveCount))
        {
            LocalServer server;
            DateTime time;
            using (var game = new TestGameWithLocalServer(groupCode: groupCode, store: crash.Store))
            {
                playUntilCrash(game, crash.StartCountingSaves);
                server = game.Server;
                time = game.World.Clock.LocalTime;
            }
            using var restartedGame = new TestGameWithLocalServer(server: server, store: crash.ReopenStore(), prepareStore: _ => World.Current.Clock.SetLocalTime(time));
            checkAfterRestart(restartedGame);
        }
    }
}
