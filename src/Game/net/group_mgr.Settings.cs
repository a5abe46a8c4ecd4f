namespace Tarnvik.Net;

/// <summary>The settings that the server has for the game.</summary>
public sealed partial class group_mgr
{
    /// <summary>The address in use has failed since the settings last came: the server may have moved.</summary>
    private static readonly WorldLocal<bool> lost = new();

    private bool brenmarGamePropertiesRunning;

    public GameProperties_set GameProperties_set_in_group_mgr { get; } = new();

    public void start_displayGameProperties()
    {
        Prepare();
        if (!brenmarGamePropertiesRunning) Run(GameProperties());
    }

    /// <summary>Asks one host after the other until one has settings that can be used.</summary>
    private IEnumerator GameProperties()
    {
        brenmarGamePropertiesRunning = true;
        try
        {
            var query = Endpoints.displayGameProperties.Query(PlayerValues.Of, ServerSettings.Current);
            string[] addresses = [ServerAddress.Current, .. ServerAddress.All];
            foreach (var address in addresses.Where(static one => one.Length > 0).Distinct())
            {
                LegacyResponse response = new("", null);
                yield return ApiClient.GetLegacy(address + query, answer => response = answer);
                if (response.error != null) continue;
                if (GameProperties_set_in_group_mgr.TryApplyResponse(response.text))
                {
                    ServerAddress.ApplyBrenmarServerDomain();
                    lost.Value = false;
                    yield break;
                }
                Log.Warning("GameProperties: invalid settings ignored.");
            }
            lost.Value = true;
            Log.Warning("GameProperties: settings unavailable; keeping local settings.");
        }
        finally
        {
            brenmarGamePropertiesRunning = false;
        }
    }
}
