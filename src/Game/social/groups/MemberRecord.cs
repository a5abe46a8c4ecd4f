using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A member of a group as the server tells of them.</summary>
public sealed record MemberRecord(string Code, string Name, int Cups, int Level, bool IsAdmin, string HelpCount, int Shoe)
{
    /// <exception cref="FormatException">It can't be read.</exception>
    public static MemberRecord Of(ServerRecord record) => new(
        record.ShortText(0), record.ShortText(1), record.Int(4), record.Int(5), record.Int(6) == (int)GroupRole.Admin, record.Text(7),
        ServerRecord.TryInt(record.Text(9), out var shoe) ? shoe : 0);

    /// <summary>Of the group that has these members.</summary>
    public static long GroupScore(IEnumerable<MemberRecord> members) => members.Sum(static member => (long)member.Level + member.Cups);

    /// <param name="index">From 0.</param>
    public userClass ToRow(int index) => new(index + 1, Code, Name, Level, Cups)
    {
        Shoe = Shoe, IsAdmin = IsAdmin, SecondLine = $"{HelpCount} کمک", SecondIcon = "heart_life",
    };
}
