using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The data of a group member, as the server sends it.</summary>
/// <param name="SentHeartCount">The number of hearts that the member has sent to other members.</param>
/// <param name="FootballAwardLevel">The shoe icon next to the name, an award from the football game: 1 for bronze, 2 for silver, 3 for gold, 0 for
/// none.</param>
public sealed record MemberRecord(string Code, string Name, int Cups, int Level, bool IsAdmin, string SentHeartCount, int FootballAwardLevel)
{
    /// <exception cref="FormatException">The record can't be read.</exception>
    public static MemberRecord Parse(ServerResponseRecord record) => new(
        record.ReadNameOrId(0), record.ReadNameOrId(1), record.ReadInt(4), record.ReadInt(5), record.ReadInt(6) == (int)GroupRole.Admin,
        record.ReadText(7),
        ServerResponseRecord.TryParseInt(record.ReadText(9), out var shoeLevel) ? shoeLevel : 0);

    public static long CalculateGroupScore(IEnumerable<MemberRecord> members) => members.Sum(static member => (long)member.Level + member.Cups);

    public userClass ToListEntry(int index) => new(index + 1, Code, Name, Level, Cups)
    {
        FootballAwardLevel = FootballAwardLevel, IsAdmin = IsAdmin, SecondLine = $"{SentHeartCount} کمک", SecondLineIconName = "heart_life",
    };
}
