namespace Tarnvik.Net;

/// <summary>Sends requests to the game's server. Other classes receive the results through callbacks and events.</summary>
/// <param name="isOnMainPage">True if this client belongs to the main page, which also sends the startup requests.</param>
public sealed partial class group_mgr(bool isOnMainPage) : Component
{
    /// <summary>The version number of the game. It is sent to the server.</summary>
    public const int ThisVersion = 1335;

    /// <summary>A storage key. Its value is 1 when the game starts, and 0 after all startup requests have been sent.</summary>
    public const string StartupRequestsPendingKey = "login_shode2";

    private static readonly PerWorldValue<Signal> serverAvailableSignal = new(static () => new Signal());

    /// <summary>Tells event handlers that the game has a server address, so that they can start sending data. May be raised several times.</summary>
    public static Signal ServerAvailable => serverAvailableSignal.Value;

    /// <summary>
    /// Raised after the start of the game, so that other features can send their startup requests. If the player leaves the main page before all startup
    /// requests were sent, the event is raised again at the next visit.
    /// </summary>
    public Signal StartupRequestsDue { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Chooses the server before any component starts. A level may begin at once, and the report about it needs the server's address.</summary>
    protected override void OnCreated()
    {
        ServerAddress.ChooseServer();
        PrepareServerConnection();
    }

    protected override void OnStart()
    {
        if (!ServerAddress.HasServer) return;
        startmyRankCupStep();
        if (Storage.GetInt(StartupRequestsPendingKey) != 1) start_Rery();
        else if (isOnMainPage) RunCoroutine(GameFuncServer());
    }

    private static void PrepareServerConnection()
    {
        if (ServerAddress.HasServer) ServerAvailable.Raise();
        BrenmarRemoteMoves.EnsureLoaded();
    }

    /// <summary>Sends the startup requests. If the player leaves the main page before all of them were sent, they are sent again at the next visit.</summary>
    private IEnumerator GameFuncServer()
    {
        yield return Wait.Seconds(1);
        var accountCommandRequest = startdisplayUserCtrl();
        yield return Wait.Seconds(1);
        StartupRequestsDue.Raise();
        yield return Wait.Seconds(1);
        start_displayGameProperties();
        while (brenmarGamePropertiesRunning) yield return null;
        yield return accountCommandRequest;
        Storage.Set(StartupRequestsPendingKey, 0);
    }

    /// <summary>Repeats requests that failed earlier.</summary>
    private void start_Rery()
    {
        if (isOnMainPage && hasServerFailed.Value) start_displayGameProperties();
        if (Storage.GetInt(ContestResultStatusKey) == ContestResultPending) RunCoroutine(Post_Rery());
        // Customer support can change the player's account. If earlier requests for such changes failed, ask the server again. Only the main page can apply the
        // changes.
        if (isOnMainPage && Storage.GetInt(CommandRequestFailuresKey) > 1) startdisplayUserCtrl(showsWaiting: true);
    }
}
