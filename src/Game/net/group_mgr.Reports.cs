namespace Tarnvik.Net;

/// <summary>What the server is told for its books, and what it leaves for the player.</summary>
public sealed partial class group_mgr
{
    private const string CommandRequestFailuresKey = "displayUserCtrl_fail", PurchaseCountKey = "kharid_chandom";

    /// <summary>A server that doesn't answer must not stand between the player and the next level.</summary>
    private const float MaxAccountCommandWaitSeconds = 4;

    /// <summary>A command of the server to this account, and the address that it came from. Offered until it is acknowledged.</summary>
    public Signal<(string Record, string Domain)> AccountCommandReceived { get; } = new();

    /// <summary>All that the player has bought so far.</summary>
    public static int PurchaseCount => Store.GetInt(PurchaseCountKey);

    /// <summary>Counts the player's purchases and reports this one.</summary>
    public void start_Post_CreateKharid(string kind, string product)
    {
        Player.HasUnsentChanges = true;
        Store.Set(PurchaseCountKey, PurchaseCount + 1);
        SendRequest(new(Endpoints.addKharid_row,
            ("kharid_type", kind), ("kharid_hour", World.Current.Clock.LocalTime.Hour), ("kharid_chandom", PurchaseCount),
            ("loction", isOnMainPage ? 1 : 2), ("product_id", product))
        {
            ResponseReceived = static _ => Log.Info("save kharid bar server---------------------- "),
        });
    }

    /// <summary>Tells the spending log what coins were spent on.</summary>
    /// <param name="onHandled">The server has taken it, or never will.</param>
    public void start_Post_KharidEverything(string category, string kind, Action? onHandled = null) =>
        SendRequest(new(Endpoints.addKharidEverything, ("kharidCategory", category), ("kharid_type", kind))
        {
            ReplacementKey = Endpoints.addKharidEverything,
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

    /// <summary>Asks for commands to the player's account.</summary>
    public void startdisplayUserCtrl(bool showsWaiting = false)
    {
        var code = UserCtrlAccountIdentity.GetOrCreateCodeUser();
        var domain = ServerAddress.Current;
        SendRequest(new(Endpoints.UserCtrlURL)
        {
            ShowsWaitIndicator = showsWaiting,
            MaxWaitIndicatorSeconds = MaxAccountCommandWaitSeconds,
            Failed = static () => Store.Set(CommandRequestFailuresKey, Store.GetInt(CommandRequestFailuresKey) + (ServerAddress.HasServer ? 1 : 0)),
            ResponseReceived = response =>
            {
                // The player may have become another one meanwhile.
                if (Player.Code != code) return;
                var records = ServerRecord.SplitRecords(response, Endpoints.UserCtrlURL.RecordSeparator);
                Store.Set(CommandRequestFailuresKey, 0);
                foreach (var record in records) AccountCommandReceived.Raise((record.RecordText, domain));
            },
        });
    }
}
