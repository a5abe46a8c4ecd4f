using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Asks the server whom the player's next match is against, and tells it how that ended.</summary>
internal sealed class OnlineOpponent(group_mgr server)
{
    private const int LongestName = 16;

    private static readonly string[] keys = ["code_user2", "name_user2", "code_GRP2", "name_GRP2"];

    /// <summary>The record of the one who waits for the next match.</summary>
    private string[]? waiting;

    private static Store Store => World.Current.Store;

    public bool halate_Online => waiting != null;

    /// <summary>Of the one who waits, as it can be shown.</summary>
    public string? OtherPlayerName => waiting == null ? null : OthersText.Plain(waiting[1], LongestName);

    public void start_Get_displayUsersForOnline()
    {
        if (waiting != null) return;
        server.Ask(new(Endpoints.displayUsersForOnline)
        {
            For = this,
            Listed = records => waiting = records.Take(1).Readable(Read).FirstOrDefault(),
        });
    }

    /// <summary>
    /// Makes the one who waits the opponent of the match that begins, and gives the name; null when the server has named nobody.
    /// </summary>
    public string? Take()
    {
        if (waiting == null) return null;
        var name = OtherPlayerName;
        foreach (var (key, value) in keys.Zip(waiting)) Store.Set(key, value);
        waiting = null;
        KeepGoals(0, 0);
        return name;
    }

    public void start_Post_addOnlineResult(ShootOut score)
    {
        KeepGoals(score.OurGoals, score.TheirGoals);
        server.Ask(new(Endpoints.addOnlineResult,
        [
            ("code_user1", Player.Code), ("name_user1", Player.Name), ("code_GRP1", Store.Text(Player.GroupKey)),
            ("name_GRP1", Store.Text(Player.GroupNameKey)),
            .. keys.Select(static key => (key, (object)Store.Text(key))), ("tedadGoal1", score.OurGoals), ("tedadGoal2", score.TheirGoals),
        ]));
    }

    private static string[] Read(Record record) => record.Name(0).Length > 0 && OthersText.Plain(record.Name(1)).Length > 0
        ? [.. keys.Select((_, field) => record.Name(field))]
        : throw new FormatException("the opponent has no code or no name");

    private static void KeepGoals(int ours, int theirs)
    {
        Store.Set("tedadGoal1", ours);
        Store.Set("tedadGoal2", theirs);
        Store.TrySave();
    }
}
