using System.Net;
using Tarnvik.Account;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>The player's appearance, and a revision number that rises with each change.</summary>
    public int Look { get; set; } = IdentityKey.DefaultKey;
    public int LookRevision { get; set; } = 1;
}

/// <summary>
/// Saves a player's appearance. The headers contain the player's code and access code. Every answer contains the appearance that is now
/// saved.
/// </summary>
public sealed class LookService : TownService
{
    public LookService(Town town) : base(town) => Answer(ServerAddress.LookSavePath, Save);

    private string Save(Request asked)
    {
        var player = Town.Find(asked.Headers.GetValueOrDefault("code_user", ""));
        if (player == null || player.AccessCode != asked.Headers.GetValueOrDefault("access_token"))
        {
            throw new RequestException(HttpStatusCode.Forbidden, "wrong access code");
        }
        var change = Json.Read(asked.Body, MessageJsonContext.Default.LookRequest) ?? throw new RequestException(HttpStatusCode.BadRequest, "unreadable");
        var error = change.identityRevision != Text(player.LookRevision) ? "conflict"
            : !IdentityKey.IsValid(change.morvIdentityVisualKey) ? "unknown_look"
            : "";
        if (error.Length == 0 && change.identityChangedSlots != 0)
        {
            player.Look = change.morvIdentityVisualKey;
            player.LookRevision++;
        }
        return Json.Write(
            new LookReply(ok: error.Length == 0, player.Look, Text(player.LookRevision), change.requestId, error), MessageJsonContext.Default.LookReply);
    }
}
