using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>What the tests of the competitions do with a game.</summary>
internal static class ContestActions
{
    public static void WinStars(this TestGameWithTown game, int stars) => game.Do(() => Contests.AddStars(stars));

    public static void SetClockTo(this TestGameWithTown game, long moment) => game.SkipHours((moment - game.Do(static () => DeviceClock.Now)) / 3600.0);

    public static void EnableAutomaticWindows(this TestGameWithTown game) => game.Do(static () => ContestSettings.Current.opensByItself = true);

    /// <summary>Plays the same again and again, killed one save later each time, and then once more on what the disk has.</summary>
    /// <param name="risk">Takes the call after which the game may die.</param>
    /// <param name="recover">Gets the next start, at the time of the kill.</param>
    public static void KillAtEachSave(int saves, string? group, Action<TestGameWithTown, Action> risk, Action<TestGameWithTown> recover)
    {
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: saves))
        {
            LocalServer server;
            DateTime time;
            using (var game = new TestGameWithTown(group: group, store: kill.Store))
            {
                risk(game, kill.StartCounting);
                server = game.Server;
                time = game.World.Clock.LocalNow;
            }
            using var next = new TestGameWithTown(server: server, store: kill.ReopenStore(), prepare: _ => World.Current.Clock.SetLocalTime(time));
            recover(next);
        }
    }
}
