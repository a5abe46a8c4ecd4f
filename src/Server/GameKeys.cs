using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>True for the player whose game runs this server.</summary>
    public bool IsHost { get; set; }

    /// <summary>The key of the game that may send requests for this player. Not saved.</summary>
    internal string? Game { get; set; }
}

/// <summary>
/// Stops a game from sending requests in the name of another game's player. Each game that connects over HTTP sends a key, and the first
/// key that is used for a player is the only one accepted until the server stops. Only the game that runs the server can still take the
/// player over.
/// </summary>
internal static class GameKeys
{
    public const string HeaderName = "game_key";

    /// <summary>The key of the game that runs this server. It is random, so that no other program can know it.</summary>
    public static readonly string HostKey = Guid.NewGuid().ToString("N");

    /// <summary>Requests of a group's admin. They name the group and the player concerned, but not the admin who sends them.</summary>
    private static readonly string[] adminPaths = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.PathWithoutSeparator);

    /// <summary>Requests without a signature that are still accepted only from the player's own game.</summary>
    private static readonly string[] ownPaths = [Endpoints.displayProfile.PathWithoutSeparator, Endpoints.displayInbox.PathWithoutSeparator];

    /// <exception cref="RequestException">The player who is named as the sender plays in another game.</exception>
    public static void CheckSender(Request asked, Town town)
    {
        if (SenderOf(asked, town) is not { } code || town.Find(code) is not { } sender) return;
        var key = asked.Headers.GetValueOrDefault(HeaderName, "");
        if (key == HostKey && !adminPaths.Contains(asked.Path)) (sender.IsHost, sender.Game) = (true, key);
        sender.Game ??= sender.IsHost ? HostKey : key;
        if (sender.Game != key) throw new RequestException(HttpStatusCode.Forbidden, "somebody else plays for them");
    }

    /// <summary>The player of a game whose request doesn't name one. Null if that game hasn't sent anything for a player yet.</summary>
    public static Citizen? PlayerByKey(Request asked, Town town) =>
        town.Citizens.LastOrDefault(one => one.Game == asked.Headers.GetValueOrDefault(HeaderName, ""));

    /// <summary>The code of the player who must be the sender. Null if anybody may send this request.</summary>
    private static string? SenderOf(Request asked, Town town)
    {
        if (adminPaths.Contains(asked.Path)) return town.GroupOf(asked["code_GRP"]) is { } group ? town.PlayerLeaderOf(group)?.Code : null;
        if (asked.Path == ServerAddress.LookSavePath) return asked.Headers.GetValueOrDefault("code_user");
        if (asked.Path == Endpoints.updateUserCtrl6.PathWithoutSeparator) return AccountCommandService.AddresseeOf(asked["record"]);
        // The notice that a player has joined a group may also come from the admin who admitted them.
        var isWelcome = asked.Path == Endpoints.addChat_row.PathWithoutSeparator && asked["payam"] == MsgClass.JoinedNotice;
        var isOwn = asked.Values.ContainsKey("hash") || ownPaths.Contains(asked.Path);
        return isOwn && !isWelcome ? asked.Values.GetValueOrDefault("code_user") : null;
    }
}
