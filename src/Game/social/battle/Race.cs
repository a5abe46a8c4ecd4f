using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The numbers are stored, and the server knows them.</summary>
public enum RaceStatus { NotStarted = 0, Running = 1, Ended = 2 }

public readonly record struct BattleSide(string Code, string Name);

/// <summary>A battle of two groups, or a maker's cup, which has no sides: stars count from its start until its end.</summary>
/// <param name="Own">The player's group, wherever the server names it.</param>
public sealed record Race(int Id, long Start, long End, BattleSide Own, BattleSide Rival)
{
    private static readonly BattleSide noSide = new("", "");

    /// <summary>It is none of a group that the player has left.</summary>
    public bool IsForPlayer => Own == noSide || Own.Code == OwnGroup.Code;

    public RaceStatus StatusAt(long now) => now < Start ? RaceStatus.NotStarted : now < End ? RaceStatus.Running : RaceStatus.Ended;

    /// <exception cref="FormatException">It is no battle.</exception>
    public static Race ParseBattle(ServerRecord record)
    {
        var race = ParseFields(record);
        return race.Own.Code == OwnGroup.Code ? race : race with { Own = race.Rival, Rival = race.Own };
    }

    /// <exception cref="FormatException">It is no cup.</exception>
    public static Race ParseCup(ServerRecord record) => new(record.Int(0), record.Long(1), record.Long(3), noSide, noSide);

    /// <summary>Null where none is stored, or none that can be read.</summary>
    public static Race? Load(string key) => World.Current.Store.Text(key) is { Length: > 0 } text
        ? new[] { new ServerRecord(text, 0) }.ParseValid(ParseFields).FirstOrDefault()
        : null;

    /// <summary>As the server writes a battle, with the player's group first.</summary>
    public void SaveAs(string key) => World.Current.Store.Set(key, $"{Id};{Own.Code};{Rival.Code};{Own.Name};{Rival.Name};{Start};;{End}");

    private static Race ParseFields(ServerRecord record) =>
        new(record.Int(0), record.Long(5), record.Long(7), new(record.ShortText(1), record.ShortText(3)), new(record.ShortText(2), record.ShortText(4)));
}
