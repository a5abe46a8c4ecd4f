namespace Tarnvik.Net;

/// <summary>This part reports purchases to the server, and receives account changes from customer support.</summary>
public sealed partial class group_mgr
{
    private const string CommandRequestFailuresKey = "displayUserCtrl_fail", PurchaseCountKey = "kharid_chandom";

    /// <summary>
    /// While the game asks the server for account changes, it shows a wait indicator for at most this time. The request then continues in the background.
    /// </summary>
    private const float MaxAccountCommandWaitSeconds = 4;

    /// <summary>
    /// Raised for each command with which customer support changes the player's account. The server at <c>Domain</c> repeats the command until the game has
    /// confirmed it.
    /// </summary>
    public Signal<(string Record, string Domain)> AccountCommandReceived { get; } = new();

    /// <summary>The number of shop products that the player has bought with real money or received from customer support.</summary>
    public static int PurchaseCount => Storage.GetInt(PurchaseCountKey);

    /// <summary>Counts a shop product that the player has bought with real money or received from customer support, and reports it to the server.</summary>
    public void start_Post_CreateKharid(string kind, string product)
    {
        Player.HasUnsentChanges = true;
        Storage.Set(PurchaseCountKey, PurchaseCount + 1);
        SendRequest(new(Endpoints.addKharid_row,
            ("kharid_type", kind), ("kharid_hour", World.Current.Clock.LocalTime.Hour), ("kharid_chandom", PurchaseCount),
            ("loction", isOnMainPage ? 1 : 2), ("product_id", product))
        {
            ResponseReceived = static _ => Log.Info("save kharid bar server---------------------- "),
        });
    }

    /// <summary>Reports to the server what the player has bought with coins.</summary>
    /// <param name="onHandled">Called when the report doesn't have to be sent again, because the server has accepted it or permanently rejected it.</param>
    public void start_Post_KharidEverything(string category, string kind, Action? onHandled = null) =>
        SendRequest(new(Endpoints.addKharidEverything, ("kharidCategory", category), ("kharid_type", kind))
        {
            CancellationKey = Endpoints.addKharidEverything,
            ResponseReceived = _ =>
            {
                Log.Info("save addKharidEverything bar server---------------------- ");
                onHandled?.Invoke();
            },
            ErrorReceived = error =>
            {
                if (error.Kind == ApiErrorKind.Client4xx) onHandled?.Invoke();
            },
        });

    /// <summary>Asks the server whether customer support has sent any commands that change the player's account.</summary>
    public Coroutine? startdisplayUserCtrl(bool showsWaiting = false)
    {
        var code = UserCtrlAccountIdentity.GetOrCreateCodeUser();
        var domain = ServerAddress.Current;
        return SendRequest(new(Endpoints.UserCtrlURL)
        {
            ShowsWaitIndicator = showsWaiting,
            HideWaitIndicatorAfterSeconds = MaxAccountCommandWaitSeconds,
            Failed = static () => Storage.Set(CommandRequestFailuresKey, Storage.GetInt(CommandRequestFailuresKey) + (ServerAddress.HasServer ? 1 : 0)),
            ResponseReceived = response =>
            {
                // If the player's ID has changed since the request was sent, the commands are for another account.
                if (Player.Id != code) return;
                var records = ServerResponseRecord.SplitRecords(response, Endpoints.UserCtrlURL.RecordSeparator);
                Storage.Set(CommandRequestFailuresKey, 0);
                foreach (var record in records) AccountCommandReceived.Raise((record.RecordText, domain));
            },
        });
    }
}
