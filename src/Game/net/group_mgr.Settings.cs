using System.Reflection;
using Tarnvik.MainPage;

namespace Tarnvik.Net;

/// <summary>The settings that the server has for the game.</summary>
public sealed partial class group_mgr
{
    private bool brenmarGamePropertiesRunning;

    /// <summary>Only the main page has one.</summary>
    public GameProperties_set? GameProperties_set_in_group_mgr;

    public void start_displayGameProperties()
    {
        SetupBrenmarLevelTelemetry();
        BrenmarRemoteMoves.EnsureLoaded();
        if (!brenmarGamePropertiesRunning) Run(GameProperties());
    }

    /// <summary>Gives the records of levels what they need. Without a server nobody would read them.</summary>
    private static void SetupBrenmarLevelTelemetry()
    {
        if (!ServerAddress.Exists) return;
        var build = Assembly.GetExecutingAssembly().GetName().Version?.ToString(2) ?? "";
        BrenmarLevelTelemetry.Configure(OptionGen.ThisVersion, build, static payload => Signature.Hmac(payload, ServerSettings.Current.secretKey2));
    }

    /// <summary>Asks one host after the other until one has settings that can be used.</summary>
    private IEnumerator GameProperties()
    {
        if (GameProperties_set_in_group_mgr is not { } taker)
        {
            Log.Warning("GameProperties: missing GameProperties_set reference.");
            yield break;
        }
        brenmarGamePropertiesRunning = true;
        try
        {
            var query = Endpoints.displayGameProperties.Query(PlayerValues.Of, ServerSettings.Current);
            foreach (var address in ((string[])[ServerAddress.Current, ServerAddress.Of(1)!, ServerAddress.Of(2)!, ServerAddress.Of(3)!]).Where(static one => one.Length > 0).Distinct())
            {
                LegacyResponse response = new("", null);
                yield return ApiClient.GetLegacy(address + query, answer => response = answer);
                if (response.error != null) continue;
                if (taker.TryApplyResponse(response.text))
                {
                    ServerAddress.Change();
                    yield break;
                }
                Log.Warning("GameProperties: invalid settings ignored.");
            }
            Log.Warning("GameProperties: settings unavailable; keeping local settings.");
        }
        finally
        {
            brenmarGamePropertiesRunning = false;
        }
    }
}
