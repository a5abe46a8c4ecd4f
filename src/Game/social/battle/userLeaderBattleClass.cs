using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A line of a race's board.</summary>
public sealed record userLeaderBattleClass(int Place, string Code, string Name, int Score)
{
    public bool IsMine => Code == Player.Code;

    public static List<userLeaderBattleClass> ParseAll(ServerRecord[] records) => [.. records
        .ParseValid(static record => new userLeaderBattleClass(0, record.ShortText(0), record.Text(1), record.Int(2)))
        .Select(static (member, i) => member with { Place = i + 1 })];
}
