namespace Tarnvik.Server;

/// <summary>A player as the town knows them. What only one office needs is declared in that office's file.</summary>
public sealed partial class Citizen
{
    public string Code { get; set; } = "";
    public string Name { get; set; } = "مهمان";

    /// <summary>Has asked something, but never registered here: the town may have begun anew since.</summary>
    public bool IsStranger { get; set; }

    /// <summary>Has played before the town knew them, and has joined no group here yet.</summary>
    public bool IsReturning { get; set; }

    /// <summary>How eagerly a made-up player plays, from 1 to 5; 0 for a real one.</summary>
    public int Zeal { get; set; }

    public bool IsResident => Zeal > 0;

    public int Level { get; set; }
    public int Cup { get; set; }

    public int Points => Level + Cup;

    public string GroupCode { get; set; } = TownGroup.None;
    public GroupRole Role { get; set; } = GroupRole.None;

    /// <summary>The strongest first.</summary>
    public static IEnumerable<Citizen> OrderByPoints(IEnumerable<Citizen> some) =>
        some.OrderByDescending(static one => one.Points).ThenBy(static one => one.Code, StringComparer.Ordinal);
}
