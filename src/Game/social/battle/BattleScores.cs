using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The total scores of one group in a battle.</summary>
/// <param name="ScoresByMetric">The group's stars, won matches and won challenges, in the order of <see cref="ContestMetric.AllMetrics"/>.</param>
public sealed record GroupScores(int[] ScoresByMetric, int MemberCount)
{
    public static readonly GroupScores None = new([0, 0, 0], 0);

    public int GetScore(ContestMetric metric) => ScoresByMetric[metric.ServerNumber - 1];
}

/// <summary>Compares a member's score with the average of all members in the battle.</summary>
/// <param name="BarFillFraction">How much of the member's bar is filled, from 0 to 1.</param>
/// <param name="Percent">This number has two meanings. For a score below the average, it says how far below. For other scores, it is the member's share of the
/// group's total score.</param>
public readonly record struct MemberContribution(bool IsAboveAverage, double BarFillFraction, int Percent)
{
    public string PercentText => $"{(IsAboveAverage ? '+' : '-')}{Percent}٪";
}

public sealed record BattleScores(GroupScores OwnGroupScores, GroupScores RivalGroupScores)
{
    public static readonly BattleScores None = new(GroupScores.None, GroupScores.None);

    /// <summary>
    /// Creates the request for the total scores of both groups. If the response doesn't contain a group, its scores are 0. If a group's record can't be read,
    /// the request fails, because ignoring this record could name the wrong group as the winner.
    /// </summary>
    public static ServerRequest CreateFetchRequest(Contest battle, Action<BattleScores> onReceived) =>
        new(Endpoints.displayResultMyGrpBattle, ("id_Battle", battle.Id))
        {
            RecordsReceived = records => onReceived(new(ParseGroupScores(battle.OwnSide, records), ParseGroupScores(battle.RivalSide, records))),
        };

    /// <summary>Compares the groups by one kind of score. Returns 1 if the player's group is ahead, -1 if it is behind, and 0 for a tie.</summary>
    public int CompareScores(ContestMetric metric) => Math.Sign(OwnGroupScores.GetScore(metric).CompareTo(RivalGroupScores.GetScore(metric)));

    /// <summary>
    /// Compares a member's score with the average of all members in both groups. Returns null if the groups' total scores are 0 or haven't been received yet.
    /// </summary>
    public MemberContribution? CalculateMemberContribution(int memberScore, ContestMetric metric, bool isOwnSide)
    {
        var average = ((double)OwnGroupScores.GetScore(metric) + RivalGroupScores.GetScore(metric))
            / (OwnGroupScores.MemberCount + RivalGroupScores.MemberCount);
        if (!(average > 0)) return null;
        var ratio = memberScore / average;
        if (ratio < 1) return new(false, 1 - ratio, (int)Math.Round(100 - 100 * ratio));
        var total = (isOwnSide ? OwnGroupScores : RivalGroupScores).GetScore(metric);
        var fraction = total < 1 ? 0 : (double)memberScore / total;
        return new(true, fraction, (int)Math.Round(100 * fraction));
    }

    private static GroupScores ParseGroupScores(BattleSide side, ServerResponseRecord[] records) =>
        records.LastOrDefault(record => record.ReadText(0) == side.GroupCode) is { } groupRecord
        ? new([groupRecord.ReadInt(1), groupRecord.ReadInt(2), groupRecord.ReadInt(3)], groupRecord.ReadInt(4))
        : GroupScores.None;
}
