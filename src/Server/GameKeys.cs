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
internal static class GameKeys
{
    /// <summary>Names the key in a request's headers.</summary>
    public const string HeaderName = "game_key";

    /// <summary>The key of the host's game. No other program can know it.</summary>
    public static readonly string HostKey = Guid.NewGuid().ToString("N");

    /// <summary>They concern somebody else than who sends them.</summary>
    private static readonly string[] adminPaths = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.PathWithoutSeparator);

    /// <summary>They bear no signature, but only the player's own game asks them.</summary>
    private static readonly string[] ownPaths = [Endpoints.displayProfile.PathWithoutSeparator, Endpoints.displayInbox.PathWithoutSeparator];

    /// <exception cref="RequestException">Another game plays for who seems to have sent this.</exception>
    public static void CheckSender(Request asked, Town town)
    {
        if (SenderOf(asked, town) is not { } code || town.Find(code) is not { } sender) return;
        var key = asked.Headers.GetValueOrDefault(HeaderName, "");
        if (key == HostKey && !adminPaths.Contains(asked.Path)) (sender.IsHost, sender.Game) = (true, key);
        sender.Game ??= sender.IsHost ? HostKey : key;
        if (sender.Game != key) throw new RequestException(HttpStatusCode.Forbidden, "somebody else plays for them");
    }

    /// <summary>Who plays the game that sends a request without a name; null until it has spoken for somebody.</summary>
    public static Citizen? PlayerByKey(Request asked, Town town) =>
        town.Citizens.LastOrDefault(one => one.Game == asked.Headers.GetValueOrDefault(HeaderName, ""));

    /// <summary>Null where it doesn't matter.</summary>
    private static string? SenderOf(Request asked, Town town)
    {
        if (adminPaths.Contains(asked.Path)) return town.GroupOf(asked["code_GRP"]) is { } group ? town.PlayerLeaderOf(group)?.Code : null;
        if (asked.Path == ServerAddress.LookSavePath) return asked.Headers.GetValueOrDefault("code_user");
        if (asked.Path == Endpoints.updateUserCtrl6.PathWithoutSeparator) return AccountCommandService.AddresseeOf(asked["record"]);
        // An admin also tells of whom they have let in.
        var isWelcome = asked.Path == Endpoints.addChat_row.PathWithoutSeparator && asked["payam"] == MsgClass.JoinedNotice;
        var isOwn = asked.Values.ContainsKey("hash") || ownPaths.Contains(asked.Path);
        return isOwn && !isWelcome ? asked.Values.GetValueOrDefault("code_user") : null;
    }
}
