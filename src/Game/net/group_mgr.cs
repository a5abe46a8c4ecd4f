using System.Globalization;

namespace Tarnvik.Net;

/// <summary>The game's way to its server. Without one everything here ends quietly and the game plays on.</summary>
public sealed partial class group_mgr : Component
{
    /// <summary>1 until the questions of a start have all been asked.</summary>
    private const string StartFlag = "login_shode2";

    private const string ResultFlag = "CreateTurChaleshResult", ResultAddress = "post_url";

    /// <summary>Shows the player's rank among those who play for cups.</summary>
    public Label? txt_myRank;

    private static Store Store => World.Current.Store;

    private static bool IsMainPage => World.Current.Scenes.ActiveIndex == MainScene.Index;

    /// <summary>Before anything starts: a level may begin at once, and its record needs all of this.</summary>
    protected override void OnCreated()
    {
        ServerAddress.Choose();
        SetupBrenmarLevelTelemetry();
        BrenmarRemoteMoves.EnsureLoaded();
    }

    protected override void OnStart()
    {
        if (!ServerAddress.Exists) return;
        if (IsMainPage && txt_myRank != null && Store.Has(RankKey)) txt_myRank.Text = Store.Int(RankKey).ToString(CultureInfo.InvariantCulture);
        startmyRankCupStep();
        if (Store.Int(StartFlag) != 1) start_Rery();
        else if (IsMainPage) Run(GameFuncServer());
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
        Store.Set(StartFlag, 0);
    }

    /// <summary>Tries once more what has failed before.</summary>
    private void start_Rery()
    {
        if (Store.Int(ResultFlag) == -1) Run(Post_Rery());
        if (Store.Int(CommandFailures) > 1) startdisplayUserCtrl(waits: true);
    }

    /// <summary>The result of a competition, with the number that it had the first time: the server counts it once.</summary>
    private IEnumerator Post_Rery()
    {
        Store.Set(ResultFlag, 0);
        LegacyResponse response = new("", null);
        yield return ApiClient.GetLegacy(ServerAddress.Current + Store.Text(ResultAddress), answer => response = answer);
        Store.Set(ResultFlag, response.error == null ? 1 : -1);
        if (response.error != null) Complain(new Question(Endpoints.addTur_Chalesh_Result), response.error);
    }
}
