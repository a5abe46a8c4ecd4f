using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Whether a competition has begun or ended. The numbers are stored on the device and sent to the server, so they must not change.</summary>
public enum ContestStatus { NotStarted = 0, Running = 1, Ended = 2 }

public readonly record struct BattleSide(string GroupCode, string GroupName);

/// <summary>A competition for stars: a battle between two groups, or a cup in which each player competes alone.</summary>
/// <param name="OwnSide">The player's group, even if the server lists it second. Empty for a cup.</param>
public sealed record Contest(int Id, long StartTime, long EndTime, BattleSide OwnSide, BattleSide RivalSide)
{
    private static readonly BattleSide emptySide = new("", "");

    /// <summary>False if this is a battle of a group that the player has left.</summary>
    public bool IncludesPlayer => OwnSide == emptySide || OwnSide.GroupCode == JoinedGroup.Code;

    public ContestStatus GetStatusAt(long now) => now < StartTime ? ContestStatus.NotStarted : now < EndTime ? ContestStatus.Running : ContestStatus.Ended;

    /// <exception cref="FormatException">The record doesn't describe a battle.</exception>
    public static Contest ParseBattleContest(ServerResponseRecord record)
    {
        var contest = ParseBattleContestFields(record);
        return contest.OwnSide.GroupCode == JoinedGroup.Code ? contest : contest with { OwnSide = contest.RivalSide, RivalSide = contest.OwnSide };
    }

    /// <exception cref="FormatException">The record doesn't describe a cup.</exception>
    public static Contest ParseCupContest(ServerResponseRecord record) => new(record.ReadInt(0), record.ReadLong(1), record.ReadLong(3), emptySide, emptySide);

    /// <summary>Loads the competition that is stored under this key. Returns null if there is none, or if the stored text can't be read.</summary>
    public static Contest? Load(string key) => World.Current.Storage.GetText(key) is { Length: > 0 } text
        ? new[] { new ServerResponseRecord(text, 0) }.ParseValidRecords(ParseBattleContestFields).FirstOrDefault()
        : null;

    /// <summary>Stores the competition in the format in which the server sends battles. The player's group always comes first.</summary>
    public void SaveUnderKey(string key) =>
        World.Current.Storage.Set(key, $"{Id};{OwnSide.GroupCode};{RivalSide.GroupCode};{OwnSide.GroupName};{RivalSide.GroupName};{StartTime};;{EndTime}");

    private static Contest ParseBattleContestFields(ServerResponseRecord record) =>
        new(record.ReadInt(0), record.ReadLong(5), record.ReadLong(7), new(record.ReadNameOrId(1), record.ReadNameOrId(3)),
            new(record.ReadNameOrId(2), record.ReadNameOrId(4)));
}
