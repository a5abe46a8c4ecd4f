using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Asks the server whom the player's next match is against, and tells it how that ended.</summary>
internal sealed class OnlineOpponent(group_mgr server)
{
    private const int MaxNameLength = 16;

    private static readonly string[] storedKeys = ["code_user2", "name_user2", "code_GRP2", "name_GRP2"];

    /// <summary>The record of the one who waits for the next match.</summary>
    private string[]? waitingOpponent;

    private static Store Store => World.Current.Store;

    public bool halate_Online => waitingOpponent != null;

    /// <summary>Of the one who waits, as it can be shown.</summary>
    public string? OtherPlayerName => waitingOpponent == null ? null : UntrustedText.Sanitize(waitingOpponent[1], MaxNameLength);

    public void start_Get_displayUsersForOnline()
    {
        if (waitingOpponent != null) return;
        server.SendRequest(new(Endpoints.displayUsersForOnline)
        {
            ReplacementKey = this,
            RecordsReceived = records => waitingOpponent = records.Take(1).ParseValid(ParseRecord).FirstOrDefault(),
        });
    }

    /// <summary>
    /// Makes the one who waits the opponent of the match that begins, and gives the name; null when the server has named nobody.
    /// </summary>
    public string? UseWaitingOpponent()
    {
        if (waitingOpponent == null) return null;
        var name = OtherPlayerName;
        foreach (var (key, value) in storedKeys.Zip(waitingOpponent)) Store.Set(key, value);
        waitingOpponent = null;
        SaveGoals(0, 0);
        return name;
    }

    public void start_Post_addOnlineResult(MatchScore score)
    {
        SaveGoals(score.OurGoals, score.TheirGoals);
        server.SendRequest(new(Endpoints.addOnlineResult,
        [
            ("code_user1", Player.Code), ("name_user1", Player.Name), ("code_GRP1", Store.Text(Player.GroupKey)),
            ("name_GRP1", Store.Text(Player.GroupNameKey)),
            .. storedKeys.Select(static key => (key, (object)Store.Text(key))), ("tedadGoal1", score.OurGoals), ("tedadGoal2", score.TheirGoals),
        ]));
    }

    private static string[] ParseRecord(ServerRecord record) => record.ShortText(0).Length > 0 && UntrustedText.Sanitize(record.ShortText(1)).Length > 0
        ? [.. storedKeys.Select((_, field) => record.ShortText(field))]
        : throw new FormatException("the opponent has no code or no name");

    private static void SaveGoals(int ours, int theirs)
    {
        Store.Set("tedadGoal1", ours);
        Store.Set("tedadGoal2", theirs);
        Store.TrySave();
    }
}
