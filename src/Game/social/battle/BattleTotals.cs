using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What one group has gathered.</summary>
/// <param name="MetricSums">In the order of <see cref="ContestMetric.AllMetrics"/>.</param>
public sealed record GroupTotals(int[] MetricSums, int MemberCount)
{
    public static readonly GroupTotals None = new([0, 0, 0], 0);

    public int GetSum(ContestMetric metric) => MetricSums[metric.ServerNumber - 1];
}

/// <summary>A member beside the average one of both groups: a share of their group's total, or how far below they are.</summary>
/// <param name="BarFillFraction">0 to 1.</param>
public readonly record struct MemberContribution(bool IsAboveAverage, double BarFillFraction, int Percent)
{
    public string PercentText => $"{(IsAboveAverage ? '+' : '-')}{Percent}٪";
}

/// <summary>The totals of both groups of a battle.</summary>
public sealed record BattleTotals(GroupTotals OwnTotals, GroupTotals RivalTotals)
{
    public static readonly BattleTotals None = new(GroupTotals.None, GroupTotals.None);

    /// <summary>A group that the server doesn't name has gathered nothing.</summary>
    /// <exception cref="FormatException">A record can't be read: half a result would name the wrong winner.</exception>
    public static ServerRequest CreateFetchRequest(Contest battle, Action<BattleTotals> onReceived) => new(Endpoints.displayResultMyGrpBattle, ("id_Battle", battle.Id))
    {
        RecordsReceived = records => onReceived(new(ParseTotals(battle.OwnSide, records), ParseTotals(battle.RivalSide, records))),
    };

    /// <summary>1 where the player's group leads, -1 where the rival does.</summary>
    public int GetLeadSign(ContestMetric metric) => Math.Sign(OwnTotals.GetSum(metric).CompareTo(RivalTotals.GetSum(metric)));

    /// <summary>Null while nobody has gathered anything.</summary>
    public MemberContribution? CalculateMemberContribution(int memberScore, ContestMetric metric, bool isOwnSide)
    {
        var average = ((double)OwnTotals.GetSum(metric) + RivalTotals.GetSum(metric)) / (OwnTotals.MemberCount + RivalTotals.MemberCount);
        if (!(average > 0)) return null;
        var ratio = memberScore / average;
        if (ratio < 1) return new(false, 1 - ratio, (int)Math.Round(100 - 100 * ratio));
        var total = (isOwnSide ? OwnTotals : RivalTotals).GetSum(metric);
        var fraction = total < 1 ? 0 : (double)memberScore / total;
        return new(true, fraction, (int)Math.Round(100 * fraction));
    }

    private static GroupTotals ParseTotals(BattleSide side, ServerRecord[] records) => records.LastOrDefault(record => record.ReadText(0) == side.GroupCode) is { } groupRecord
        ? new([groupRecord.ReadInt(1), groupRecord.ReadInt(2), groupRecord.ReadInt(3)], groupRecord.ReadInt(4))
        : GroupTotals.None;
}
