using System.Net;
using Tarnvik.Account;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>The player's appearance: avatar, frame and cover in one number. <see cref="LookRevision"/> rises by one with each change.</summary>
    public int Look { get; set; } = IdentityKey.DefaultKey;
    public int LookRevision { get; set; } = 1;
}

/// <summary>
/// Handles the request that saves a player's appearance. The request's headers contain the player's code and access code. If these are correct, the response
/// contains the player's current appearance, even if the change was refused.
/// </summary>
public sealed class AppearanceService : LocalServerService
{
    public AppearanceService(ServerState state) : base(state) => AddRequestHandler(ServerAddress.PlayerAppearanceUploadPath, SaveAppearance);

    private string SaveAppearance(Request request)
    {
        var player = State.FindPlayer(request.Headers.GetValueOrDefault("code_user", ""));
        if (player == null || player.AccessCode != request.Headers.GetValueOrDefault("access_token"))
        {
            throw new RequestRefusedException(HttpStatusCode.Forbidden, "wrong access code");
        }
        var change = Json.Read(request.Body, ServerMessageJsonContext.Default.AppearanceSaveRequest)
            ?? throw new RequestRefusedException(HttpStatusCode.BadRequest, "the request can't be read");
        var error = change.identityRevision != ToInvariantText(player.LookRevision) ? "conflict"
            : !IdentityKey.IsValid(change.morvIdentityVisualKey) ? "unknown_look"
            : "";
        if (error.Length == 0 && change.identityChangedSlots != 0)
        {
            player.Look = change.morvIdentityVisualKey;
            player.LookRevision++;
        }
        return Json.Write(
            new AppearanceSaveResponse(ok: error.Length == 0, player.Look, ToInvariantText(player.LookRevision), change.requestId, error),
            ServerMessageJsonContext.Default.AppearanceSaveResponse);
    }
}
