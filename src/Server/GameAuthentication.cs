using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>True for the player whose game runs this server.</summary>
    public bool IsHost { get; set; }

    /// <summary>The key of the game that may send requests for this player. Not saved.</summary>
    internal string? GameKey { get; set; }
}

/// <summary>Stops a game from sending requests in the name of another game's player.</summary>
internal static class GameAuthentication
{
    public const string KeyHeaderName = "game_key";

    /// <summary>The key of the game that runs this server. It is random, so that no other program can know it.</summary>
    public static readonly string HostKey = Guid.NewGuid().ToString("N");

    /// <summary>The paths of requests that a group's admin sends. They name the group and the player concerned, but not the admin.</summary>
    private static readonly string[] adminRequestPaths = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.PathWithoutQuerySeparator);

    /// <summary>The paths of requests that have no signature, but are accepted only from the player's own game.</summary>
    private static readonly string[] playerRequestPaths = [
        Endpoints.displayProfile.PathWithoutQuerySeparator, Endpoints.displayInbox.PathWithoutQuerySeparator];

    /// <exception cref="RequestRefusedException">The request was sent for a player who belongs to another game.</exception>
    public static void CheckSender(Request request, ServerState state)
    {
        if (GetRequiredSenderCode(request, state) is not { } code || state.FindPlayer(code) is not { } sender) return;
        var key = request.Headers.GetValueOrDefault(KeyHeaderName, "");
        // The game that runs the server may take over any player.
        if (key == HostKey && !adminRequestPaths.Contains(request.Path)) (sender.IsHost, sender.GameKey) = (true, key);
        // The first key that is used for a player is the only one accepted until the server stops.
        sender.GameKey ??= sender.IsHost ? HostKey : key;
        if (sender.GameKey != key) throw new RequestRefusedException(HttpStatusCode.Forbidden, "this player belongs to another game");
    }

    /// <summary>
    /// Finds the player whose game has sent this request. The game is recognised by its key, because some requests don't name the player.
    /// Null if the game hasn't sent a request for any player yet.
    /// </summary>
    public static ServerPlayer? FindPlayerByGameKey(Request request, ServerState state) =>
        state.AllPlayers.LastOrDefault(player => player.GameKey == request.Headers.GetValueOrDefault(KeyHeaderName, ""));

    /// <summary>Returns the code of the only player whose game may send this request. Null if any game may send it.</summary>
    private static string? GetRequiredSenderCode(Request request, ServerState state)
    {
        if (adminRequestPaths.Contains(request.Path)) return state.FindGroup(request["code_GRP"]) is { } group ? state.FindRealPlayerAdmin(group)?.Code : null;
        if (request.Path == ServerAddress.AppearanceUploadPath) return request.Headers.GetValueOrDefault("code_user");
        if (request.Path == Endpoints.updateUserCtrl6.PathWithoutQuerySeparator) return AccountCommandService.GetPlayerCode(request["record"]);
        // The notice that a player has joined a group may also be sent by the admin who admitted them.
        var isJoinedNotice = request.Path == Endpoints.addChat_row.PathWithoutQuerySeparator && request["payam"] == MsgClass.JoinedNoticeMarker;
        var mustComeFromPlayer = request.Values.ContainsKey("hash") || playerRequestPaths.Contains(request.Path);
        return mustComeFromPlayer && !isJoinedNotice ? request.Values.GetValueOrDefault("code_user") : null;
    }
}
