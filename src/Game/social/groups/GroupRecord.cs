using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The data of a group, as the server sends it.</summary>
/// <param name="MinLevel">Players must have won this level before they can join.</param>
/// <param name="SentHeartCount">The number of hearts that members have sent each other.</param>
/// <param name="LastHeartWeek">The week of the year in which the last heart was sent.</param>
public sealed record GroupRecord(
    string Code, string Name, int EmblemNumber, string Description, int MinLevel, bool IsPrivate, int MemberCount, int SentHeartCount, int LastHeartWeek)
{
    public const int MaxMembers = 50, EmblemCount = 13;

    /// <summary>The server's response if a player may not join a group, for example because the group has blocked them.</summary>
    public const string PlayerBlockedResponse = "user_block_shode";

    public bool IsFull => MemberCount >= MaxMembers;

    /// <exception cref="FormatException">The record can't be read.</exception>
    public static GroupRecord Parse(ServerResponseRecord record) => new(
        record.ReadNameOrId(0), record.ReadNameOrId(1), record.ReadInt(2), record.ReadText(3), record.ReadInt(4), record.ReadInt(5) != 0,
        record.ReadInt(6), record.ReadInt(7), record.ReadInt(8));

    /// <summary>Returns the image for an emblem number. If this version of the game doesn't know the number, returns the first image.</summary>
    public static string GetEmblemSpriteName(int emblemNumber) => $"group_avatar_{(emblemNumber is >= 0 and < EmblemCount ? emblemNumber : 0):00}";
}
