using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A group as the server tells of it.</summary>
/// <param name="MinLevel">The lowest level that may join.</param>
/// <param name="HelpCount">Hearts that its members have given each other, the last in the week of <paramref name="HelpWeek"/>.</param>
public sealed record GroupRecord(
    string Code, string Name, int EmblemNumber, string Description, int MinLevel, bool IsPrivate, int MemberCount, int HelpCount, int HelpWeek)
{
    public const int MaxMembers = 50, EmblemCount = 13;

    /// <summary>The server's word for somebody on the group's black list.</summary>
    public const string PlayerBlockedResponse = "user_block_shode";

    public bool IsFull => MemberCount >= MaxMembers;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static GroupRecord Parse(ServerRecord record) => new(
        record.ReadShortText(0), record.ReadShortText(1), record.ReadInt(2), record.ReadText(3), record.ReadInt(4), record.ReadInt(5) != 0,
        record.ReadInt(6), record.ReadInt(7), record.ReadInt(8));

    /// <summary>A number that this game has no picture for gets the first.</summary>
    public static string GetEmblemSpriteName(int emblemNumber) => $"group_avatar_{(emblemNumber is >= 0 and < EmblemCount ? emblemNumber : 0):00}";
}
