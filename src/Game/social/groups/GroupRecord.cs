using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A group as the server tells of it.</summary>
/// <param name="LevelNeed">The lowest level that may join.</param>
/// <param name="Helps">Hearts that its members have given each other, the last in the week of <paramref name="HelpWeek"/>.</param>
public sealed record GroupRecord(
    string Code, string Name, int Avator, string Description, int LevelNeed, bool IsPrivate, int Members, int Helps, int HelpWeek)
{
    public const int MostMembers = 50, Emblems = 13;

    /// <summary>The server's word for somebody on the group's black list.</summary>
    public const string Barred = "user_block_shode";

    public bool IsFull => Members >= MostMembers;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static GroupRecord Of(Record record) => new(
        record.Name(0), record.Name(1), record.Int(2), record.Text(3), record.Int(4), record.Int(5) != 0,
        record.Int(6), record.Int(7), record.Int(8));

    /// <summary>A number that this game has no picture for gets the first.</summary>
    public static string EmblemOf(int avator) => $"group_avatar_{(avator is >= 0 and < Emblems ? avator : 0):00}";
}
