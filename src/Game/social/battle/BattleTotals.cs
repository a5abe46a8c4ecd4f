using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What one group has gathered.</summary>
/// <param name="MetricSums">In the order of <see cref="RaceMetric.All"/>.</param>
public sealed record GroupTotals(int[] MetricSums, int MemberCount)
{
    public static readonly GroupTotals None = new([0, 0, 0], 0);

    public int Of(RaceMetric metric) => MetricSums[metric.Number - 1];
}

/// <summary>A member beside the average one of both groups: a share of their group's total, or how far below they are.</summary>
/// <param name="BarFill">0 to 1.</param>
public readonly record struct MemberContribution(bool IsAboveAverage, double BarFill, int Percent)
{
    public string Text => $"{(IsAboveAverage ? '+' : '-')}{Percent}٪";
}

/// <summary>The totals of both groups of a battle.</summary>
public sealed record BattleTotals(GroupTotals Own, GroupTotals Rival)
{
    public static readonly BattleTotals None = new(GroupTotals.None, GroupTotals.None);

    /// <summary>A group that the server doesn't name has gathered nothing.</summary>
    /// <exception cref="FormatException">A record can't be read: half a result would name the wrong winner.</exception>
    public static ServerRequest CreateRequest(Race battle, Action<BattleTotals> take) => new(Endpoints.displayResultMyGrpBattle, ("id_Battle", battle.Id))
    {
        RecordsReceived = records => take(new(ParseTotals(battle.Own, records), ParseTotals(battle.Rival, records))),
    };

    /// <summary>1 where the player's group leads, -1 where the rival does.</summary>
    public int LeadSign(RaceMetric metric) => Math.Sign(Own.Of(metric).CompareTo(Rival.Of(metric)));

    /// <summary>Null while nobody has gathered anything.</summary>
    public MemberContribution? ContributionOf(int score, RaceMetric metric, bool ownSide)
    {
        var average = ((double)Own.Of(metric) + Rival.Of(metric)) / (Own.MemberCount + Rival.MemberCount);
        if (!(average > 0)) return null;
        var ratio = score / average;
        if (ratio < 1) return new(false, 1 - ratio, (int)Math.Round(100 - 100 * ratio));
        var total = (ownSide ? Own : Rival).Of(metric);
        var share = total < 1 ? 0 : (double)score / total;
        return new(true, share, (int)Math.Round(100 * share));
    }

    private static GroupTotals ParseTotals(BattleSide side, ServerRecord[] records) => records.LastOrDefault(record => record.Text(0) == side.Code) is { } found
        ? new([found.Int(1), found.Int(2), found.Int(3)], found.Int(4))
        : GroupTotals.None;
}
