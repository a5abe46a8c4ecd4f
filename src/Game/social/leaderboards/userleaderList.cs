using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Shows the best players, and the player's own rank.</summary>
internal sealed class userleaderList(group_mgr server, Action<Element?> pinRow, Action<PlayerInfo> onPlayerRowTouched)
    : ServerLeaderboard("Scrol_Players", "هنوز کسی در جدول نیست.", Endpoints.displayUsersLeader, Endpoints.myRank_, server, pinRow)
{
    /// <summary>The record's fields are: code, name, an unused field, group, cups, level, and the level of the football award.</summary>
    protected override ListRow CreateEntryRow(ServerResponseRecord record, int rank)
    {
        var player = new PlayerInfo(record.ReadText(0), record.ReadText(1), record.ReadText(3), record.ReadInt(5));
        return (CreatePlayerEntry(player, rank, record.ReadInt(4)) with { FootballAwardLevel = record.ReadInt(6) }).ToListRow();
    }

    /// <summary>The record's fields are: rank, an unused field, name, group, level, and cups.</summary>
    protected override Func<Element> CreateOwnRowFactory(ServerResponseRecord record)
    {
        var player = new PlayerInfo(Player.Id, record.ReadText(2), record.ReadText(3), record.ReadInt(4));
        return (CreatePlayerEntry(player, record.ReadInt(0), record.ReadInt(5)) with { FootballAwardLevel = Player.FootballWinStreak }).Build;
    }

    private userClass CreatePlayerEntry(PlayerInfo player, int rank, int cups) =>
        new(rank, player.Code, player.Name, player.Level, cups)
        {
            SecondLine = RemoveNoGroupPlaceholder(player.GroupName), OnTouch = () => onPlayerRowTouched(player),
        };
}
