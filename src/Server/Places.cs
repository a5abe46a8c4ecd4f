using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>Plays in the game whose town this is.</summary>
    public bool IsHost { get; set; }

    /// <summary>The key of the game that speaks for this player. Not kept with the town.</summary>
    internal string? Game { get; set; }
}

/// <summary>
/// Lets nobody speak for somebody else. A game that comes through the door brings a key of its own, and the first to speak for a
/// player keeps that place while the server runs. Only the host's own game takes its place from whoever was quicker.
/// </summary>
internal static class Places
{
    /// <summary>Names the key in a request's headers.</summary>
    public const string Header = "game_key";

    /// <summary>The key of the host's game. No other program can know it.</summary>
    public static readonly string HostKey = Guid.NewGuid().ToString("N");

    /// <summary>They concern somebody else than who sends them.</summary>
    private static readonly string[] ofAdmins = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.BarePath);

    /// <summary>They bear no signature, but only the player's own game asks them.</summary>
    private static readonly string[] ofOneself = [Endpoints.displayProfile.BarePath, Endpoints.displayInbox.BarePath];

    /// <exception cref="Refusal">Another game plays for who seems to have sent this.</exception>
    public static void Check(Asked asked, Town town)
    {
        if (SenderOf(asked, town) is not { } code || town.Find(code) is not { } sender) return;
        var key = asked.Headers.GetValueOrDefault(Header, "");
        if (key == HostKey && !ofAdmins.Contains(asked.Path)) (sender.IsHost, sender.Game) = (true, key);
        sender.Game ??= sender.IsHost ? HostKey : key;
        if (sender.Game != key) throw new Refusal(HttpStatusCode.Forbidden, "somebody else plays for them");
    }

    /// <summary>Who plays the game that sends a request without a name; null until it has spoken for somebody.</summary>
    public static Citizen? PlayerOf(Asked asked, Town town) =>
        town.Citizens.LastOrDefault(one => one.Game == asked.Headers.GetValueOrDefault(Header, ""));

    /// <summary>Null where it doesn't matter.</summary>
    private static string? SenderOf(Asked asked, Town town)
    {
        if (ofAdmins.Contains(asked.Path)) return town.GroupOf(asked["code_GRP"]) is { } group ? town.LeaderOf(group)?.Code : null;
        if (asked.Path == ServerAddress.LookSavePath) return asked.Headers.GetValueOrDefault("code_user");
        if (asked.Path == Endpoints.updateUserCtrl6.BarePath) return CommandOffice.AddresseeOf(asked["record"]);
        // An admin also tells of whom they have let in.
        var isWelcome = asked.Path == Endpoints.addChat_row.BarePath && asked["payam"] == MsgClass.Joined;
        var isOwn = asked.Values.ContainsKey("hash") || ofOneself.Contains(asked.Path);
        return isOwn && !isWelcome ? asked.Values.GetValueOrDefault("code_user") : null;
    }
}
