using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>Steps that many tests of contests and groups need, such as winning stars.</summary>
internal static class ContestTestHelpers
{
    public static void WinStars(this TestGameWithLocalServer game, int stars) => game.RunInWorld(() => ContestScoring.AddStarsToContests(stars));

    public static void SetDeviceClockTo(this TestGameWithLocalServer game, long unixSeconds) =>
        game.SkipHours((unixSeconds - game.RunInWorld(static () => DeviceClock.Now)) / 3600.0);

    public static void EnableAutomaticContestWindows(this TestGameWithLocalServer game) =>
        game.RunInWorld(static () => ContestSettings.Current.opensByItself = true);

    /// <summary>
    /// Simulates a crash at the first save, then at the second, and so on. Each time, plays the same actions, restarts the game and checks it.
    /// </summary>
    /// <param name="playUntilCrash">Plays the game. Must call the given action to start counting the saves until the crash.</param>
    /// <param name="checkAfterRestart">Checks the restarted game, whose clock shows the time of the crash.</param>
    public static void RepeatWithCrashAtEachSave(
        int saveCount, string? groupCode, Action<TestGameWithLocalServer, Action> playUntilCrash, Action<TestGameWithLocalServer> checkAfterRestart)
    {
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: saveCount))
        {
            LocalServer server;
            DateTime time;
            using (var game = new TestGameWithLocalServer(groupCode: groupCode, storage: crash.StorageBeforeCrash))
            {
                playUntilCrash(game, crash.StartCountingSaves);
                server = game.Server;
                time = game.World.Clock.LocalTime;
            }
            using var restartedGame = new TestGameWithLocalServer(
                server: server, storage: crash.ReopenStorageAfterCrash(), prepareStorage: _ => World.Current.Clock.SetLocalTime(time));
            checkAfterRestart(restartedGame);
        }
    }
}
