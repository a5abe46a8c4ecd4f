using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The best groups.</summary>
internal sealed class grpleaderList(group_mgr server, Action<Element?> pin)
    : LeaderList("Scrol_Teams", "هنوز گروهی در جدول نیست.", Endpoints.displayGroupsLeader, Endpoints.myRankGRP_, server, pin)
{
    /// <summary>Code, name, score.</summary>
    protected override ListRow CreateRow(ServerRecord record, int place)
    {
        var (code, name, score) = (record.Text(0), record.Text(1), record.Text(2));
        return new(104, () => CreateGroupRow($"group_{place}", place, name, score, mine: code == OwnGroup.Code));
    }

    /// <summary>Rank, nothing, name, score.</summary>
    protected override Func<Element> CreateOwnRow(ServerRecord record)
    {
        var (place, name, score) = (record.Int(0), GroupText(record.Text(2)), record.Int(3));
        return () => CreateGroupRow("myRankGRP", place, name, $"{score}", mine: true);
    }

    private static Panel CreateGroupRow(string row, int place, string name, string score, bool mine)
    {
        var points = ServerRecord.TryInt(score, out var number) ? NumberFormat.Grouped(number) : score;
        return RowParts.RowPanel(row, mine, 100, touched: null,
            RowParts.RankBadge(place, mine),
            RowParts.TextRows(RowParts.TextInsetAfterRank, [UntrustedText.Line("txt_GRP", name, RowParts.NameStyle(mine), 300)]),
            RowParts.AtLeft(91, TextChip.Create("txt_Score", points, 150, mine, covered: 26)),
            RowParts.AtLeft(164, new Image("star", "star") { Size = (54, 54) }));
    }
}
