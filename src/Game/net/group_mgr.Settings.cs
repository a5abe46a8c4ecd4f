namespace Tarnvik.Net;

/// <summary>This part requests the game's settings from the server.</summary>
public sealed partial class group_mgr
{
    /// <summary>
    /// True after a request to the server has failed, unless the server refused it (status 4xx). The game then requests its settings again, because they may
    /// contain a new server address.
    /// </summary>
    private static readonly PerWorldValue<bool> hasServerFailed = new();

    private bool brenmarGamePropertiesRunning;

    public GameProperties_set SettingsApplier { get; } = new();

    public void start_displayGameProperties()
    {
        PrepareServerConnection();
        if (!brenmarGamePropertiesRunning) RunCoroutine(GameProperties());
    }

    /// <summary>Requests the settings from one server after another, until one of them sends valid settings.</summary>
    private IEnumerator GameProperties()
    {
        brenmarGamePropertiesRunning = true;
        try
        {
            var query = Endpoints.displayGameProperties.BuildPathAndQuery(PlayerDataForRequests.GetParameterValue, ServerSettings.Current);
            string[] addresses = [ServerAddress.Current, .. ServerAddress.AllServerUrls];
            foreach (var address in addresses.Where(static candidate => candidate.Length > 0).Distinct())
            {
                LegacyResponse response = new("", null);
                yield return ApiClient.GetLegacy(address + query, result => response = result);
                if (response.error != null) continue;
                if (SettingsApplier.TryApplyResponse(response.text))
                {
                    ServerAddress.ApplyBrenmarServerDomain();
                    hasServerFailed.Value = false;
                    yield break;
                }
                Log.Warning("GameProperties: invalid settings ignored.");
            }
            hasServerFailed.Value = true;
            Log.Warning("GameProperties: settings unavailable; keeping local settings.");
        }
        finally
        {
            brenmarGamePropertiesRunning = false;
        }
    }
}
