using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Requests the player's next football opponent from the server, and reports the result of the match.</summary>
internal sealed class OnlineOpponents(group_mgr server)
{
    private const int MaxOpponentNameLength = 16;

    private static readonly string[] opponentStorageKeys = ["code_user2", "name_user2", "code_GRP2", "name_GRP2"];

    /// <summary>The next opponent's code, name, group code and group name. Null if the server hasn't found an opponent.</summary>
    private string[]? nextOpponentIdsAndNames;

    private static KeyValueStorage Storage => World.Current.Storage;

    public bool halate_Online => nextOpponentIdsAndNames != null;

    public string? OtherPlayerName =>
        nextOpponentIdsAndNames == null ? null : PlayerWrittenTextFormatter.Sanitize(nextOpponentIdsAndNames[1], MaxOpponentNameLength);

    public void start_Get_displayUsersForOnline()
    {
        if (nextOpponentIdsAndNames != null) return;
        server.SendRequest(new(Endpoints.displayUsersForOnline)
        {
            CancellationKey = this,
            RecordsReceived = records => nextOpponentIdsAndNames = records.Take(1).ParseValidRecords(ParseOpponentRecord).FirstOrDefault(),
        });
    }

    /// <summary>Returns the next opponent's name, or null if there is no opponent. Also stores the opponent's data for the match report.</summary>
    public string? TakeNextOpponentName()
    {
        if (nextOpponentIdsAndNames == null) return null;
        var name = OtherPlayerName;
        foreach (var (key, value) in opponentStorageKeys.Zip(nextOpponentIdsAndNames)) Storage.Set(key, value);
        nextOpponentIdsAndNames = null;
        SaveGoalCounts(0, 0);
        return name;
    }

    public void start_Post_addOnlineResult(MatchScore score)
    {
        SaveGoalCounts(score.OurGoals, score.TheirGoals);
        server.SendRequest(new(Endpoints.addOnlineResult,
        [
            ("code_user1", Player.Id), ("name_user1", Player.Name), ("code_GRP1", Storage.GetText(Player.GroupCodeKey)),
            ("name_GRP1", Storage.GetText(Player.GroupNameKey)),
            .. opponentStorageKeys.Select(static key => (key, (object)Storage.GetText(key))), ("tedadGoal1", score.OurGoals), ("tedadGoal2", score.TheirGoals),
        ]));
    }

    private static string[] ParseOpponentRecord(ServerResponseRecord record) =>
        record.ReadNameOrId(0).Length > 0 && PlayerWrittenTextFormatter.Sanitize(record.ReadNameOrId(1)).Length > 0
        ? [.. opponentStorageKeys.Select((_, field) => record.ReadNameOrId(field))]
        : throw new FormatException("the opponent's code or name is missing");

    private static void SaveGoalCounts(int ourGoals, int theirGoals)
    {
        Storage.Set("tedadGoal1", ourGoals);
        Storage.Set("tedadGoal2", theirGoals);
        Storage.TrySave();
    }
}
