using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>How the player looks to others, and the number of the last change.</summary>
    public int Look { get; set; }
    public int LookRevision { get; set; } = 1;
}

/// <summary>Saves how a player looks. Who that is stands in a header or a value "code_user".</summary>
public sealed class LookOffice : Office
{
    public LookOffice(Town town) : base(town) => Answer(ServerAddress.LookSavePath, Save);

    private string Save(Asked asked)
    {
        if (Json.Read<Change>(asked.Body) is not { } change) return Json.Write(new { ok = false, error = "unreadable" });
        var player = Town.Of(asked.Headers.GetValueOrDefault("code_user") ?? asked["code_user"]);
        var fits = change.identityRevision == Text(player.LookRevision);
        if (fits)
        {
            player.Look = change.morvIdentityVisualKey;
            player.LookRevision++;
        }
        return Json.Write(new
        {
            ok = fits,
            morvIdentityVisualKey = player.Look,
            identityRevision = Text(player.LookRevision),
            change.requestId,
            error = fits ? "" : "conflict",
        });
    }

    private sealed record Change(int morvIdentityVisualKey, string identityRevision, string requestId);
}
