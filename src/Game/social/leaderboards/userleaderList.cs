using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The best players.</summary>
internal sealed class userleaderList(group_mgr server, Action<Element?> pin, Action<PlayerInfo> touched)
    : LeaderList("Scrol_Players", "هنوز کسی در جدول نیست.", Endpoints.displayUsersLeader, Endpoints.myRank_, server, pin)
{
    /// <summary>Code, name, nothing, group, cups, level, shoe.</summary>
    protected override ListRow CreateRow(ServerRecord record, int place)
    {
        var who = new PlayerInfo(record.Text(0), record.Text(1), record.Text(3), record.Int(5));
        return (CreateEntry(who, place, record.Int(4)) with { Shoe = record.Int(6) }).ToListRow();
    }

    /// <summary>Rank, nothing, name, group, level, cups.</summary>
    protected override Func<Element> CreateOwnRow(ServerRecord record) =>
        CreateEntry(new PlayerInfo(Player.Code, record.Text(2), record.Text(3), record.Int(4)), record.Int(0), record.Int(5)).Build;

    private userClass CreateEntry(PlayerInfo who, int place, int cups) =>
        new(place, who.Code, who.Name, who.Level, cups)
        {
            SecondLine = GroupText(who.Group), Touched = () => touched(who),
        };
}
