using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A list of the best that is fetched once in a visit of the page, and the player's own rank, which follows it.</summary>
internal abstract class LeaderList : Component
{
    private readonly group_mgr server;
    private readonly Action<Element?> pin;
    private readonly Endpoint best, own;
    private Func<Element>? ownRow;

    /// <param name="pin">Shows a row under the list, or none.</param>
    protected LeaderList(string name, string nothing, Endpoint best, Endpoint own, group_mgr server, Action<Element?> pin)
    {
        this.server = server;
        this.pin = pin;
        this.best = best;
        this.own = own;
        List = new ServerList(name, nothing, "leaderboard");
        List.Add(this);
    }

    public ServerList List { get; }

    /// <param name="place">From 1.</param>
    protected abstract ListRow Row(Record record, int place);

    /// <param name="record">Begins with a rank above 0.</param>
    protected abstract Func<Element> OwnRow(Record record);

    protected override void OnEnabled()
    {
        // A frame later, when the list that gave way has taken its own row along.
        Later(0, ShowOwn);
        List.Fill(server, new(best) { Once = true }, records =>
        {
            server.Ask(new(own) { For = this, Listed = TakeOwn });
            return records.Readable(record => Row(record, Array.IndexOf(records, record) + 1));
        });
    }

    protected override void OnDisabled()
    {
        if (!List.Active) pin(null);
    }

    private void TakeOwn(Record[] records)
    {
        ownRow = records is [.., var last] && last.Int(0) > 0 ? OwnRow(last) : null;
        ShowOwn();
    }

    private void ShowOwn()
    {
        if (IsActive) pin(ownRow?.Invoke());
    }

    protected static string Shown(string group) => group == Player.NoGroup ? "" : group;
}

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
    protected override Func<Element> OwnRow(Record record) =>
        Of(new Somebody(Player.Code, record.Text(2), record.Text(3), record.Int(4)), record.Int(0), record.Int(5)).Build;

    private PlayerRow Of(Somebody who, int place, int cups) =>
        new(place, who.Code, who.Name, who.Level, cups)
        {
            Second = Shown(who.Group), Touched = () => touched(who),
        };
}

/// <summary>The best groups.</summary>
internal sealed class grpleaderList(group_mgr server, Action<Element?> pin)
    : LeaderList("Scrol_Teams", "هنوز گروهی در جدول نیست.", Endpoints.displayGroupsLeader, Endpoints.myRankGRP_, server, pin)
{
    /// <summary>Code, name, score.</summary>
    protected override ListRow Row(Record record, int place)
    {
        var (code, name, score) = (record.Text(0), record.Text(1), record.Text(2));
        return new(104, () => Build($"group_{place}", place, name, score, mine: code == OwnGroup.Code));
    }

    /// <summary>Rank, nothing, name, score.</summary>
    protected override Func<Element> OwnRow(Record record)
    {
        var (place, name, score) = (record.Int(0), Shown(record.Text(2)), record.Int(3));
        return () => Build("myRankGRP", place, name, $"{score}", mine: true);
    }

    private static Panel Build(string row, int place, string name, string score, bool mine)
    {
        var points = Record.TryInt(score, out var number) ? Figures.Grouped(number) : score;
        return RowParts.Ground(row, mine, 100, touched: null,
            RowParts.Rank(place, mine),
            RowParts.Lines(RowParts.AfterRank, [OthersText.Line("txt_GRP", name, RowParts.NameStyle(mine), 300)]),
            RowParts.AtLeft(91, Chip.Of("txt_Score", points, 150, mine, covered: 26)),
            RowParts.AtLeft(164, new Image("star", "star") { Size = (54, 54) }));
    }
}
