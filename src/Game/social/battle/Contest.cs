using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The numbers are stored, and the server knows them.</summary>
public enum ContestStatus { NotStarted = 0, Running = 1, Ended = 2 }

public readonly record struct BattleSide(string GroupCode, string GroupName);

/// <summary>A battle of two groups, or a maker's cup, which has no sides: stars count from its start until its end.</summary>
/// <param name="OwnSide">The player's group, wherever the server names it.</param>
public sealed record Contest(int Id, long StartTime, long EndTime, BattleSide OwnSide, BattleSide RivalSide)
{
    private static readonly BattleSide noSide = new("", "");

    /// <summary>It is none of a group that the player has left.</summary>
    public bool IsForPlayer => OwnSide == noSide || OwnSide.GroupCode == OwnGroup.Code;

    public ContestStatus GetStatusAt(long now) => now < StartTime ? ContestStatus.NotStarted : now < EndTime ? ContestStatus.Running : ContestStatus.Ended;

    /// <exception cref="FormatException">It is no battle.</exception>
    public static Contest ParseBattle(ServerRecord record)
    {
        var contest = ParseBattleFields(record);
        return contest.OwnSide.GroupCode == OwnGroup.Code ? contest : contest with { OwnSide = contest.RivalSide, RivalSide = contest.OwnSide };
    }

    /// <exception cref="FormatException">It is no cup.</exception>
    public static Contest ParseCup(ServerRecord record) => new(record.ReadInt(0), record.ReadLong(1), record.ReadLong(3), noSide, noSide);

    /// <summary>Null where none is stored, or none that can be read.</summary>
    public static Contest? Load(string key) => World.Current.Store.GetText(key) is { Length: > 0 } text
        ? new[] { new ServerRecord(text, 0) }.ParseValidRecords(ParseBattleFields).FirstOrDefault()
        : null;

    /// <summary>As the server writes a battle, with the player's group first.</summary>
    public void SaveUnderKey(string key) => World.Current.Store.Set(key, $"{Id};{OwnSide.GroupCode};{RivalSide.GroupCode};{OwnSide.GroupName};{RivalSide.GroupName};{StartTime};;{EndTime}");

    private static Contest ParseBattleFields(ServerRecord record) =>
        new(record.ReadInt(0), record.ReadLong(5), record.ReadLong(7), new(record.ReadShortText(1), record.ReadShortText(3)), new(record.ReadShortText(2), record.ReadShortText(4)));
}
