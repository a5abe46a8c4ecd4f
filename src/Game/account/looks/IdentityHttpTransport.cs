using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>Takes saves to the server. The player's credentials go along, so it speaks HTTPS or not at all.</summary>
/// <param name="credentials">The headers that prove the player; null when there are none yet.</param>
public sealed class IdentityHttpTransport(
    IdentityProfileController profile, string endpoint, Func<Dictionary<string, string>?> credentials) : Component
{
    /// <summary>There is an address that credentials may be sent to.</summary>
    public bool UsesHttps => Uri.TryCreate(endpoint, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps;

    /// <summary>A request that changes no part asks what the server has.</summary>
    public void Fetch(Action<LookReply> came)
    {
        if (!UsesHttps || credentials() is not { } headers) return;
        var question = new LookRequest(profile.confirmedKey, IdentityKey.CatalogVersion, (int)IdentitySlots.None, profile.revision, "");
        Post(Json.Write(question, AccountJsonContext.Default.LookRequest), headers, null, answer =>
        {
            if (Json.Read(answer, AccountJsonContext.Default.LookReply) is { identityRevision.Length: > 0, morvIdentityVisualKey: > 0 } reply) came(reply);
        });
    }

    protected override void OnEnabled() => profile.SaveRequested.Add(Save);

    protected override void OnDisabled() => profile.SaveRequested.Remove(Save);

    private void Save(string json)
    {
        var id = Json.Read(json, AccountJsonContext.Default.LookRequest)!.requestId;
        if (!UsesHttps) profile.RejectSave(id, "adapter_not_configured");
        else if (credentials() is not { } headers) profile.RejectSave(id, "auth_configuration_failed");
        else Post(json, headers, _ => profile.RejectSave(id, "network_or_conflict"), profile.ReceiveSaveReply);
    }

    private void Post(string json, Dictionary<string, string> headers, Action<ApiError>? failed, Action<string> answered)
    {
        headers["Content-Type"] = "application/json";
        RunCoroutine(group_mgr.ApiClient.PostJson(endpoint, json, answered, failed, retries: 0, headers: headers));
    }
}
