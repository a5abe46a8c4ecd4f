namespace Tarnvik.Net;

/// <summary>
/// The game's way to its server. Without one everything here ends quietly and the game plays on.
/// It knows no screen: what comes of a request goes to whoever asked, or is raised as a signal.
/// </summary>
/// <param name="onPage">Whether it serves the main page, where the questions of a start are asked.</param>
public sealed partial class group_mgr(bool onPage) : Component
{
    /// <summary>The number of this build, as the server is told.</summary>
    public const int ThisVersion = 1335;

    /// <summary>1 until the questions of a start have all come to their end.</summary>
    private const string StartFlag = "login_shode2";

    private const string ResultFlag = "CreateTurChaleshResult", ResultAddress = "post_url";

    private static readonly WorldLocal<Signal> connected = new(static () => new Signal());

    /// <summary>There is a server and its address is chosen: with each scene, and before the settings are fetched.</summary>
    public static Signal Connected => connected.Value;

    private static Store Store => World.Current.Store;

    /// <summary>Before anything starts: a level may begin at once, and its record needs all of this.</summary>
    protected override void OnCreated()
    {
        ServerAddress.Choose();
        Prepare();
    }

    protected override void OnStart()
    {
        if (!ServerAddress.Exists) return;
        startmyRankCupStep();
        if (Store.Int(StartFlag) != 1) start_Rery();
        else if (onPage) Run(GameFuncServer());
    }

    private static void Prepare()
    {
        if (ServerAddress.Exists) Connected.Raise();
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
        start_displayChalesh_Config();
        yield return Wait.Seconds(1);
        start_displayGameProperties();
        while (brenmarGamePropertiesRunning) yield return null;
        Store.Set(StartFlag, 0);
    }

    /// <summary>Tries once more what has failed before.</summary>
    private void start_Rery()
    {
        if (Store.Int(ResultFlag) == -1) Run(Post_Rery());
        if (Store.Int(CommandFailures) > 1) startdisplayUserCtrl(waits: true);
    }

    /// <summary>
    /// The result of a competition, with the number that it had the first time: the server counts it once. It stays owed until
    /// the server has answered, since the scene may be left before.
    /// </summary>
    private IEnumerator Post_Rery()
    {
        var owed = Store.Text(ResultAddress);
        LegacyResponse response = new("", null);
        yield return ApiClient.GetLegacy(ServerAddress.Current + owed, answer => response = answer);
        if (response.error != null) Complain(new Question(Endpoints.addTur_Chalesh_Result), response.error);
        else if (Store.Text(ResultAddress) == owed) Store.Set(ResultFlag, 1);
    }
}
