using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The best players.</summary>
internal sealed class userleaderList(group_mgr server, Action<Element?> pin, Action<Somebody> touched)
    : LeaderList("Scrol_Players", "هنوز کسی در جدول نیست.", Endpoints.displayUsersLeader, Endpoints.myRank_, server, pin)
{
    /// <summary>Code, name, nothing, group, cups, level, shoe.</summary>
    protected override ListRow Row(Record record, int place)
    {
        var who = new Somebody(record.Text(0), record.Text(1), record.Text(3), record.Int(5));
        return (Of(who, place, record.Int(4)) with { Shoe = record.Int(6) }).InList();
    }

    /// <summary>Rank, nothing, name, group, level, cups.</summary>
    protected override Func<Element> Own(Record record) =>
        Of(new Somebody(Player.Code, record.Text(2), record.Text(3), record.Int(4)), record.Int(0), record.Int(5)).Build;

    private userClass Of(Somebody who, int place, int cups) =>
        new(place, who.Code, who.Name, who.Level, cups)
        {
            Second = Shown(who.Group), Touched = () => touched(who),
        };
}
