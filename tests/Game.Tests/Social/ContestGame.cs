using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>What the tests of the competitions do with a game.</summary>
internal static class ContestGame
{
    public static void Win(this TownGame game, int stars) => game.Do(() => Contests.Count(stars));

    public static void TurnTo(this TownGame game, long moment) => game.Later((moment - game.Do(static () => DeviceClock.Now)) / 3600.0);

    public static void LetWindowsCome(this TownGame game) => game.Do(static () => ContestSettings.Current.opensByItself = true);

    /// <summary>Plays the same again and again, killed one save later each time, and then once more on what the disk has.</summary>
    /// <param name="risk">Takes the call after which the game may die.</param>
    /// <param name="recover">Gets the next start, at the time of the kill.</param>
    public static void KillAtEachSave(int saves, string? group, Action<TownGame, Action> risk, Action<TownGame> recover)
    {
        foreach (var kill in Kill.AtEachSave(upTo: saves))
        {
            LocalServer server;
            DateTime time;
            using (var game = new TownGame(group: group, store: kill.Store))
            {
                risk(game, kill.Arm);
                server = game.Server;
                time = game.World.Clock.LocalNow;
            }
            using var next = new TownGame(server: server, store: kill.Remains(), prepare: _ => World.Current.Clock.SetLocal(time));
            recover(next);
        }
    }
}
