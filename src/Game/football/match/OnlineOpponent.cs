using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Asks the server whom the player's next match is against, and tells it how that ended.</summary>
internal sealed class OnlineOpponent(group_mgr server)
{
    private static readonly string[] keys = ["code_user2", "name_user2", "code_GRP2", "name_GRP2"];

    /// <summary>The record of the one who waits for the next match.</summary>
    private string[]? waiting;

    private static Store Store => World.Current.Store;

    public void start_Get_displayUsersForOnline()
    {
        if (waiting != null) return;
        server.Ask(new(Endpoints.displayUsersForOnline)
        {
            For = this,
            Listed = records => waiting = records.Length == 0 ? null : [.. keys.Select((_, field) => records[0].Text(field))],
        });
    }

    /// <summary>
    /// Makes the one who waits the opponent of the match that begins, and gives the name; null when the server has named nobody.
    /// </summary>
    public string? Take()
    {
        if (waiting == null) return null;
        foreach (var (key, value) in keys.Zip(waiting)) Store.Set(key, value);
        waiting = null;
        KeepGoals(0, 0);
        return Store.Text("name_user2");
    }

    public void start_Post_addOnlineResult(ShootOut score)
    {
        KeepGoals(score.OurGoals, score.TheirGoals);
        server.Ask(new(Endpoints.addOnlineResult,
        [
            ("code_user1", Player.Code), ("name_user1", Player.Name), ("code_GRP1", Store.Text("code_GRP")),
            ("name_GRP1", Store.Text("name_GRP")),
            .. keys.Select(static key => (key, (object)Store.Text(key))), ("tedadGoal1", score.OurGoals), ("tedadGoal2", score.TheirGoals),
        ]));
    }

    private static void KeepGoals(int ours, int theirs)
    {
        Store.Set("tedadGoal1", ours);
        Store.Set("tedadGoal2", theirs);
        Store.TrySave();
    }
}
