namespace Tarnvik.Net;

/// <summary>
/// The game's way to its server. Without one everything here ends quietly and the game plays on.
/// It knows no screen: what comes of a request goes to whoever asked, or is raised as a signal.
/// </summary>
/// <param name="isOnMainPage">Whether it serves the main page, where the questions of a start are asked.</param>
public sealed partial class group_mgr(bool isOnMainPage) : Component
{
    /// <summary>The number of this build, as the server is told.</summary>
    public const int ThisVersion = 1335;

    /// <summary>1 until the questions of a start have all come to their end.</summary>
    public const string StartupRequestsPendingKey = "login_shode2";

    private static readonly PerWorldValue<Signal> serverAvailableSignal = new(static () => new Signal());

    /// <summary>There is a server and its address is chosen: with each scene, and before the settings are fetched.</summary>
    public static Signal ServerAvailable => serverAvailableSignal.Value;

    /// <summary>Once after each start of the game, between the commands and the settings: for what else is to be asked then.</summary>
    public Signal StartupRequestsDue { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Before anything starts: a level may begin at once, and its record needs all of this.</summary>
    protected override void OnCreated()
    {
        ServerAddress.ChooseServer();
        PrepareServerConnection();
    }

    protected override void OnStart()
    {
        if (!ServerAddress.HasServer) return;
        startmyRankCupStep();
        if (Store.GetInt(StartupRequestsPendingKey) != 1) start_Rery();
        else if (isOnMainPage) RunCoroutine(GameFuncServer());
    }

    private static void PrepareServerConnection()
    {
        if (ServerAddress.HasServer) ServerAvailable.Raise();
        BrenmarRemoteMoves.EnsureLoaded();
    }

    /// <summary>
    /// What is asked once after each start of the game. Whoever leaves the main page meanwhile is asked for on the next visit.
    /// </summary>
    private IEnumerator GameFuncServer()
    {
        yield return Wait.Seconds(1);
        startdisplayUserCtrl();
        yield return Wait.Seconds(1);
        StartupRequestsDue.Raise();
        yield return Wait.Seconds(1);
        start_displayGameProperties();
        while (brenmarGamePropertiesRunning) yield return null;
        Store.Set(StartupRequestsPendingKey, 0);
    }

    /// <summary>Tries once more what has failed before.</summary>
    private void start_Rery()
    {
        if (isOnMainPage && hasServerFailed.Value) start_displayGameProperties();
        if (Store.GetInt(ContestResultStatusKey) == ContestResultPending) RunCoroutine(Post_Rery());
        // Only the page obeys commands.
        if (isOnMainPage && Store.GetInt(CommandRequestFailuresKey) > 1) startdisplayUserCtrl(showsWaiting: true);
    }
}
