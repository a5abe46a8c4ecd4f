using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Requests the player's next football opponent from the server, and reports the result of the match.</summary>
internal sealed class OnlineOpponents(group_mgr server)
{
    private const int MaxOpponentNameLength = 16;

    private static readonly string[] opponentStorageKeys = ["code_user2", "name_user2", "code_GRP2", "name_GRP2"];

    /// <summary>The next opponent's code, name, group code and group name. Null if the server hasn't found an opponent.</summary>
    private string[]? nextOpponentData;

    private static KeyValueStorage Store => World.Current.Store;

    public bool halate_Online => nextOpponentData != null;

    public string? OtherPlayerName => nextOpponentData == null ? null : UntrustedText.Sanitize(nextOpponentData[1], MaxOpponentNameLength);

    public void start_Get_displayUsersForOnline()
    {
        if (nextOpponentData != null) return;
        server.SendRequest(new(Endpoints.displayUsersForOnline)
        {
            CancellationKey = this,
            RecordsReceived = records => nextOpponentData = records.Take(1).ParseValidRecords(ParseOpponentRecord).FirstOrDefault(),
        });
    }

    /// <summary>Returns the next opponent's name, or null if there is no opponent. Also stores the opponent's data for the match report.</summary>
    public string? TakeNextOpponentName()
    {
        if (nextOpponentData == null) return null;
        var name = OtherPlayerName;
        foreach (var (key, value) in opponentStorageKeys.Zip(nextOpponentData)) Store.Set(key, value);
        nextOpponentData = null;
        SaveGoalCounts(0, 0);
        return name;
    }

    public void start_Post_addOnlineResult(MatchScore score)
    {
        SaveGoalCounts(score.OurGoals, score.TheirGoals);
        server.SendRequest(new(Endpoints.addOnlineResult,
        [
            ("code_user1", Player.Id), ("name_user1", Player.Name), ("code_GRP1", Store.GetText(Player.GroupCodeKey)),
            ("name_GRP1", Store.GetText(Player.GroupNameKey)),
            .. opponentStorageKeys.Select(static key => (key, (object)Store.GetText(key))), ("tedadGoal1", score.OurGoals), ("tedadGoal2", score.TheirGoals),
        ]));
    }

    private static string[] ParseOpponentRecord(ServerRecord record) =>
        record.ReadShortText(0).Length > 0 && UntrustedText.Sanitize(record.ReadShortText(1)).Length > 0
        ? [.. opponentStorageKeys.Select((_, field) => record.ReadShortText(field))]
        : throw new FormatException("the opponent's code or name is missing");

    private static void SaveGoalCounts(int ourGoals, int theirGoals)
    {
        Store.Set("tedadGoal1", ourGoals);
        Store.Set("tedadGoal2", theirGoals);
        Store.TrySave();
    }
}
