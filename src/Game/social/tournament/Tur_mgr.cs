using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.timer_turnoment_star;
using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>Runs the star tournament on the main page: begins it, ends it, and knows which of its windows is due.</summary>
public sealed partial class Tur_mgr : Component, IUpdate
{
    private readonly Page page;
    private readonly TournamentIcon Panel_iconturnoment_fardi;
    private Window? panel_turnament;

    /// <summary>What that window tells, if it is the end of a tournament.</summary>
    private TournamentResult? shownResult;
    private bool isBeginning, hasTriedToBegin, isWindowQueued;

    private Tur_mgr(Page page)
    {
        this.page = page;
        Panel_iconturnoment_fardi = new TournamentIcon(page, start_getCurrTime_onClick_tur);
        page.Profile.Refreshing.Add(afterLogin =>
        {
            if (afterLogin) start_getCurrTime_LoadOptionGen();
            else start_getCurrTime_reloadTur();
        });
    }

    /// <summary>The player's place in the tournament that runs; 0 for who has no stars in one.</summary>
    public static int rank_Tur_Star_curr => IsRunning && Stars > 0 ? TournamentStandings.PlayerEntry.rank : 0;

    private static Store Store => World.Current.Store;

    private static bool IsBreakOver => cheghadr_az_payan_tur_gozashte(ContestClock.Now) > 0;

    private bool IsWindowOpen => panel_turnament.Exists() && panel_turnament.Active;

    public static Tur_mgr AddTo(Page page) => page.Add(new Tur_mgr(page));

    /// <summary>For the lesson, for which nobody has asked: begins a tournament if the server can be reached, unless one runs.</summary>
    public void BeginIfNotRunning()
    {
        if (!IsRunning) set_meghdarAvalie_kamel(asked: false);
    }

    protected override void OnStart() => EnqueueResults(TournamentResult.Unseen.Length);

    void IUpdate.Update()
    {
        if (!IsUnlocked) return;
        // Earlier games kept the stars until the player had seen the end.
        if (IsOver ? Stars > 0 : DeviceClock.Until(End) == 0) EndTournament();
        AdjustToClock(DeviceClock.Now);
        // Once a visit, so that a server that is away isn't asked in every frame.
        if (IsOver && !hasTriedToBegin && DeviceClock.Until(End + BreakSeconds) == 0) set_meghdarAvalie_kamel(asked: false);
    }

    // ---- ways in

    private void start_getCurrTime_LoadOptionGen()
    {
        UpdateContestClock();
        if (IsUnlocked) show_panel_turnament_fardi_optionGen();
    }

    private void start_getCurrTime_reloadTur()
    {
        UpdateContestClock();
        if (IsUnlocked) turnament_fardi_in_reload();
    }

    /// <summary>The first look of a game tells how things stand.</summary>
    private void show_panel_turnament_fardi_optionGen()
    {
        if (Stars > 0) RunCoroutine(myRank_in_userLeaderTur());
        if (Stars > 0 || !WasBeginningShown) EnqueueWindow(TryUseDailyAutoOpen);
    }

    /// <summary>A return from a level is interrupted only for the first stars.</summary>
    private void turnament_fardi_in_reload()
    {
        const int StarsOfOneLevel = 3;
        if (Stars > 0) RunCoroutine(myRank_in_userLeaderTur());
        // A refresh of the page is no return: after a gift, say, the player has seen already how things stand.
        if (WasListShown || panel_turnament != null) return;
        if (Stars is > 0 and <= StarsOfOneLevel) EnqueueWindow(UseFirstAutoOpen);
    }

    private void start_getCurrTime_onClick_tur()
    {
        if (!IsUnlocked)
        {
            page.Windows.Open(TournamentWindows.TournamentLocked());
            return;
        }
        UpdateContestClock();
        if (IsOver && IsBreakOver && !TournamentResult.HasUnseen) set_meghdarAvalie_kamel(asked: true);
        else show_panel_turnament_fardi();
    }

    private void UpdateContestClock() => page.Server.start_getCurrTime_just();

    // ---- from one tournament to the next

    /// <summary>Begins a tournament as soon as the server has named the opponents.</summary>
    /// <param name="asked">The player waits for it, and hears of a failure.</param>
    private void set_meghdarAvalie_kamel(bool asked)
    {
        if (isBeginning && !asked) return;
        // The player's question takes the place of one in the background, so that only one answer begins a tournament.
        page.Server.CancelRequest(this);
        isBeginning = hasTriedToBegin = true;
        ResetForNext();
        UpdateContestClock();
        start_displayUsersForTur(asked);
    }

    private void start_displayUsersForTur(bool asked)
    {
        page.Server.SendRequest(new(Endpoints.displayUsersForTur)
        {
            ReplacementKey = this,
            ShowsWaiting = asked,
            HidesFailure = true,
            Ended = () => isBeginning = false,
            RecordsReceived = names =>
            {
                onClick_timer_Start(names.ParseValid(static name => name.ShortText(0)));
                if (asked || IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
                else EnqueueWindow(TryUseDailyAutoOpen);
            },
            Failed = asked ? () => ServerMessages.ShowNoNetwork(page) : null,
        });
    }

    private void onClick_timer_Start(List<string> opponents)
    {
        turnament_enferadi_Marhaleii.SetOpponents(opponents);
        turnament_enferadi_Marhaleii.Slowness = ContestSettings.Current.opponentsSlowness;
        Begin(ContestClock.Now);
        Store.TrySave();
        hasTriedToBegin = false;
    }

    /// <summary>The time is up. A window that is open gives way to the one that is due now.</summary>
    private void EndTournament()
    {
        UpdateContestClock();
        TournamentStandings.EndTournament();
        if (IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
        else EnqueueResults(1);
    }

    /// <summary>The table was closed, one way or another. Who is quicker than the count gets the same.</summary>
    private void daryaft_jayeze()
    {
        panel_turnament?.Close();
        // While it fades it must not count as open, or the next tournament would take its place before the prize has flown.
        panel_turnament = null;
        if (shownResult is not { Place: var place, Prize: var prize } result) return;
        shownResult = null;
        bool isNews;
        using (Store.Batch())
        {
            isNews = TournamentResult.PayFirstUnseen();
            TournamentResult.RemoveFirstUnseen();
            page.Server.start_Post_CreateTurChaleshResult(new("setare", place, result.Hours, result.Stars, prize?.Coins ?? 0, result.Purchases));
        }
        // Coins are heard when they fly.
        if (prize is { Boosters: > 0 }) Audio.Play("reward");
        if (!isNews) return;
        // A cup may have ended with it, and tell of another place.
        Toast.ShowShort("anim_text_tournament_place", $"مسابقهٔ ستارهها\n{userLeaderTur_List.PlaceText(place)}");
        page.Rewards.run_animation_coin_almas_heart();
    }
}
