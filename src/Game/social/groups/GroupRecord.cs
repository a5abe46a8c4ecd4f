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
    public const string BarredAnswer = "user_block_shode";

    public bool IsFull => MemberCount >= MaxMembers;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static GroupRecord Of(ServerRecord record) => new(
        record.ShortText(0), record.ShortText(1), record.Int(2), record.Text(3), record.Int(4), record.Int(5) != 0,
        record.Int(6), record.Int(7), record.Int(8));

    /// <summary>A number that this game has no picture for gets the first.</summary>
    public static string EmblemSpriteName(int avator) => $"group_avatar_{(avator is >= 0 and < EmblemCount ? avator : 0):00}";
}
