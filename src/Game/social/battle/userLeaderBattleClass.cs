using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The data for a player's row in the ranking of a group battle, or of the monthly cup in which each player competes alone.</summary>
public sealed record userLeaderBattleClass(int Rank, string Code, string Name, int Score)
{
    public bool IsPlayer => Code == Player.Id;

    public static List<userLeaderBattleClass> ParseAll(ServerResponseRecord[] records) => [.. records
        .ParseValidRecords(static record => new userLeaderBattleClass(0, record.ReadNameOrId(0), record.ReadText(1), record.ReadInt(2)))
        .Select(static (member, i) => member with { Rank = i + 1 })];
}
