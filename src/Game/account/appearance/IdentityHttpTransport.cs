using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>Sends changes of the player's appearance to the server, only over HTTPS because the requests contain the access code.</summary>
/// <param name="getCredentialHeaders">Returns the headers with the player's access code. Null if the player has none yet.</param>
public sealed class IdentityHttpTransport(
    IdentityProfileController profile, string endpoint, Func<Dictionary<string, string>?> getCredentialHeaders) : Component
{
    /// <summary>False if the address is missing or doesn't use HTTPS. Then nothing is sent.</summary>
    public bool UsesHttps => Uri.TryCreate(endpoint, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps;

    /// <summary>
    /// Requests the stored appearance from the server by sending a save request without changes. The response contains the stored appearance even if nothing
    /// was saved.
    /// </summary>
    public void Fetch(Action<AppearanceSaveResponse> onReceived)
    {
        if (!UsesHttps || getCredentialHeaders() is not { } headers) return;
        var request = new AppearanceSaveRequest(profile.confirmedKey, IdentityKey.CatalogVersion, (int)IdentitySlots.None, profile.revision, "");
        PostJson(Json.Write(request, AccountJsonContext.Default.AppearanceSaveRequest), headers, null, responseJson =>
        {
            if (Json.Read(responseJson, AccountJsonContext.Default.AppearanceSaveResponse)
                is { identityRevision.Length: > 0, morvIdentityVisualKey: > 0 } response) onReceived(response);
        });
    }

    protected override void OnEnabled() => profile.SaveRequested.Add(Save);

    protected override void OnDisabled() => profile.SaveRequested.Remove(Save);

    private void Save(string json)
    {
        var id = Json.Read(json, AccountJsonContext.Default.AppearanceSaveRequest)!.requestId;
        if (!UsesHttps) profile.RejectSave(id, "adapter_not_configured");
        else if (getCredentialHeaders() is not { } headers) profile.RejectSave(id, "auth_configuration_failed");
        else PostJson(json, headers, _ => profile.RejectSave(id, "network_or_conflict"), profile.ReceiveSaveReply);
    }

    private void PostJson(string json, Dictionary<string, string> headers, Action<ApiError>? onError, Action<string> onSuccess)
    {
        headers["Content-Type"] = "application/json";
        RunCoroutine(group_mgr.ApiClient.PostJson(endpoint, json, onSuccess, onError, retries: 0, headers: headers));
    }
}
