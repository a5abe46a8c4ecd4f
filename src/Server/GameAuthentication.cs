using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>True if this server runs inside this player's game client. Other players' clients connect over HTTP.</summary>
    public bool IsHost { get; set; }

    /// <summary>The secret key of this player's game client. Only this client may send requests for the player. The key isn't saved to disk.</summary>
    internal string? GameKey { get; set; }
}

/// <summary>Prevents a game client from sending requests in the name of another client's player.</summary>
internal static class GameAuthentication
{
    public const string AuthenticationKeyHeaderName = "game_key";

    /// <summary>Identifies requests from the game client that runs this server. The key is random, so that other clients can't guess it.</summary>
    public static readonly string HostAuthenticationKey = Guid.NewGuid().ToString("N");

    /// <summary>
    /// Requests that only a group's admin may send. They don't contain the admin's player code, so the server finds the admin by the group's code.
    /// </summary>
    private static readonly string[] adminRequestPaths = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.PathWithoutQuerySeparator);

    /// <summary>Requests for private data, such as the player's inbox. Only the player's own game client may send them.</summary>
    private static readonly string[] privateDataRequestPaths = [
        Endpoints.displayProfile.PathWithoutQuerySeparator, Endpoints.displayInbox.PathWithoutQuerySeparator];

    /// <exception cref="RequestRefusedException">The player belongs to another game client.</exception>
    public static void CheckSender(Request request, ServerState state)
    {
        if (GetPlayerCodeToAuthenticate(request, state) is not { } code || state.FindPlayer(code) is not { } sender) return;
        var key = request.Headers.GetValueOrDefault(AuthenticationKeyHeaderName, "");
        // HostAuthenticationKey shows that the request comes from the host's game. Skip admin requests: for them, sender is the group's admin, who may not be
        // the host.
        if (key == HostAuthenticationKey && !adminRequestPaths.Contains(request.Path)) (sender.IsHost, sender.GameKey) = (true, key);
        // Remember the key of the player's first request, and refuse later requests with a different key. The host must always use HostAuthenticationKey.
        sender.GameKey ??= sender.IsHost ? HostAuthenticationKey : key;
        if (sender.GameKey != key) throw new RequestRefusedException(HttpStatusCode.Forbidden, "this player belongs to another game");
    }

    /// <summary>
    /// Finds the sender of a request that contains no player code, by the secret key in its header. Null if no player has used this key yet.
    /// </summary>
    public static ServerPlayer? FindPlayerByAuthenticationKey(Request request, ServerState state) =>
        state.AllPlayers.LastOrDefault(player => player.GameKey == request.Headers.GetValueOrDefault(AuthenticationKeyHeaderName, ""));

    /// <summary>If only one player's game may send this request, returns that player's code. Returns null if any game may send the request.</summary>
    private static string? GetPlayerCodeToAuthenticate(Request request, ServerState state)
    {
        if (adminRequestPaths.Contains(request.Path))
            return state.FindGroup(request["code_GRP"]) is { } group ? state.FindAdminIfRealPlayer(group)?.Code : null;
        if (request.Path == ServerAddress.PlayerAppearanceUploadPath) return request.Headers.GetValueOrDefault("code_user");
        if (request.Path == Endpoints.updateUserCtrl6.PathWithoutQuerySeparator) return AccountEditCommandService.GetPlayerCode(request["record"]);
        // The admin who admits a player may also send the notice that this player has joined. So this notice needn't come from the player's own game.
        var isJoinedNotice = request.Path == Endpoints.addChat_row.PathWithoutQuerySeparator && request["payam"] == MsgClass.JoinedNoticeMarker;
        var mustComeFromPlayer = request.Values.ContainsKey("hash") || privateDataRequestPaths.Contains(request.Path);
        return mustComeFromPlayer && !isJoinedNotice ? request.Values.GetValueOrDefault("code_user") : null;
    }
}
