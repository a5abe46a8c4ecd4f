namespace Tarnvik.Server;

/// <summary>
/// A player known to the local server, real or simulated. Properties that belong to one feature, such as the chat, are declared in that feature's file.
/// </summary>
public sealed partial class ServerPlayer
{
    public string Code { get; set; } = "";
    public string Name { get; set; } = "مهمان";

    /// <summary>True if the player isn't registered. The server has only seen the player's code in a request.</summary>
    public bool IsStranger { get; set; }

    /// <summary>
    /// True if the player was registered earlier, but the server has lost the data. The player may then join a private group without approval.
    /// </summary>
    public bool IsReturning { get; set; }

    /// <summary>How eagerly a simulated player plays, from 1 to 5. 0 for a real player.</summary>
    public int Zeal { get; set; }

    public bool IsSimulated => Zeal > 0;

    public int Level { get; set; }
    public int Cup { get; set; }

    public int Points => Level + Cup;

    public string GroupCode { get; set; } = PlayerGroup.None;
    public GroupRole Role { get; set; } = GroupRole.None;

    public static IEnumerable<ServerPlayer> OrderByRankingPoints(IEnumerable<ServerPlayer> players) =>
        players.OrderByDescending(static player => player.Points).ThenBy(static player => player.Code, StringComparer.Ordinal);
}
