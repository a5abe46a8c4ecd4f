namespace Tarnvik.Net;

/// <summary>What the server is told for its books, and what it leaves for the player.</summary>
public sealed partial class group_mgr
{
    private const string CommandFailures = "displayUserCtrl_fail", PurchasesKey = "kharid_chandom";

    /// <summary>A server that doesn't answer must not stand between the player and the next level.</summary>
    private const float LongestWaitForCommands = 4;

    /// <summary>A command of the server to this account, and the address that it came from. Offered until it is acknowledged.</summary>
    public Signal<(string Record, string Domain)> CommandCame { get; } = new();

    /// <summary>All that the player has bought so far.</summary>
    public static int Purchases => Store.Int(PurchasesKey);

    /// <summary>Counts the player's purchases and reports this one.</summary>
    public void start_Post_CreateKharid(string kind, string product)
    {
        Player.HasNews = true;
        Store.Set(PurchasesKey, Purchases + 1);
        Ask(new(Endpoints.addKharid_row,
            ("kharid_type", kind), ("kharid_hour", World.Current.Clock.LocalNow.Hour), ("kharid_chandom", Purchases),
            ("loction", onPage ? 1 : 2), ("product_id", product))
        {
            Answered = static _ => Log.Info("save kharid bar server---------------------- "),
        });
    }

    /// <summary>Tells the spending log what coins were spent on.</summary>
    /// <param name="through">The server has taken it, or never will.</param>
    public void start_Post_KharidEverything(string category, string kind, Action? through = null) =>
        Ask(new(Endpoints.addKharidEverything, ("kharidCategory", category), ("kharid_type", kind))
        {
            For = Endpoints.addKharidEverything,
            Answered = _ =>
            {
                Log.Info("save addKharidEverything bar server---------------------- ");
                through?.Invoke();
            },
            Refused = error =>
            {
                if (error.Kind == ApiErrorKind.Client4xx) through?.Invoke();
            },
        });

    /// <summary>Asks for commands to the player's account.</summary>
    public void startdisplayUserCtrl(bool waits = false)
    {
        var code = UserCtrlAccountIdentity.GetOrCreateCodeUser();
        var domain = ServerAddress.Current;
        Ask(new(Endpoints.UserCtrlURL)
        {
            Waits = waits,
            LongestWait = LongestWaitForCommands,
            Failed = static () => Store.Set(CommandFailures, Store.Int(CommandFailures) + (ServerAddress.Exists ? 1 : 0)),
            Answered = answer =>
            {
                // The player may have become another one meanwhile.
                if (Player.Code != code) return;
                var records = Record.Split(answer, Endpoints.UserCtrlURL.Separator);
                Store.Set(CommandFailures, 0);
                foreach (var record in records) CommandCame.Raise((record.Whole, domain));
            },
        });
    }
}
