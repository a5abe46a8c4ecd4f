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
    private bool isFetchingOpponents, hasTriedToBeginTournament, isTournamentWindowQueued;

    private Tur_mgr(Page page)
    {
        this.page = page;
        Panel_iconturnoment_fardi = new TournamentIcon(page, start_getCurrTime_onClick_tur);
        page.Profile.RefreshStarted.Add(afterLogin =>
        {
            if (afterLogin) start_getCurrTime_LoadOptionGen();
            else start_getCurrTime_reloadTur();
        });
    }

    /// <summary>The player's place in the tournament that runs; 0 for who has no stars in one.</summary>
    public static int rank_Tur_Star_curr => IsRunning && Stars > 0 ? TournamentStandings.PlayerEntry.rank : 0;

    private static KeyValueStorage Store => World.Current.Store;

    private static bool IsBreakOver => cheghadr_az_payan_tur_gozashte(ContestClock.Now) > 0;

    private bool IsWindowOpen => panel_turnament.Exists() && panel_turnament.Active;

    public static Tur_mgr AddTo(Page page) => page.Add(new Tur_mgr(page));

    /// <summary>For the lesson, for which nobody has asked: begins a tournament if the server can be reached, unless one runs.</summary>
    public void BeginTournamentIfNotRunning()
    {
        if (!IsRunning) set_meghdarAvalie_kamel(isRequestedByPlayer: false);
    }

    protected override void OnStart() => EnqueueResultWindows(TournamentResult.UnseenResults.Length);

    void IUpdate.Update()
    {
        if (!IsUnlocked) return;
        // Earlier games kept the stars until the player had seen the end.
        if (IsOver ? Stars > 0 : DeviceClock.GetSecondsUntil(End) == 0) EndTournament();
        CorrectTimesAfterClockChange(DeviceClock.Now);
        // Once a visit, so that a server that is away isn't asked in every frame.
        if (IsOver && !hasTriedToBeginTournament && DeviceClock.GetSecondsUntil(End + BreakSeconds) == 0) set_meghdarAvalie_kamel(isRequestedByPlayer: false);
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
        if (Stars > 0 || !WasStartWindowShown) EnqueueTournamentWindow(TryUseDailyWindowOpening);
    }

    /// <summary>A return from a level is interrupted only for the first stars.</summary>
    private void turnament_fardi_in_reload()
    {
        const int StarsOfOneLevel = 3;
        if (Stars > 0) RunCoroutine(myRank_in_userLeaderTur());
        // A refresh of the page is no return: after a gift, say, the player has seen already how things stand.
        if (WereStandingsShown || panel_turnament != null) return;
        if (Stars is > 0 and <= StarsOfOneLevel) EnqueueTournamentWindow(MarkStandingsShown);
    }

    private void start_getCurrTime_onClick_tur()
    {
        if (!IsUnlocked)
        {
            page.Windows.Open(TournamentWindows.CreateLockedWindow());
            return;
        }
        UpdateContestClock();
        if (IsOver && IsBreakOver && !TournamentResult.HasUnseenResults) set_meghdarAvalie_kamel(isRequestedByPlayer: true);
        else show_panel_turnament_fardi();
    }

    private void UpdateContestClock() => page.Server.start_getCurrTime_just();

    // ---- from one tournament to the next

    /// <summary>Begins a tournament as soon as the server has named the opponents.</summary>
    /// <param name="isRequestedByPlayer">The player waits for it, and hears of a failure.</param>
    private void set_meghdarAvalie_kamel(bool isRequestedByPlayer)
    {
        if (isFetchingOpponents && !isRequestedByPlayer) return;
        // The player's question takes the place of one in the background, so that only one answer begins a tournament.
        page.Server.CancelRequest(this);
        isFetchingOpponents = hasTriedToBeginTournament = true;
        ResetForNextTournament();
        UpdateContestClock();
        start_displayUsersForTur(isRequestedByPlayer);
    }

    private void start_displayUsersForTur(bool isRequestedByPlayer)
    {
        page.Server.SendRequest(new(Endpoints.displayUsersForTur)
        {
            ReplacementKey = this,
            ShowsWaitIndicator = isRequestedByPlayer,
            HidesFailure = true,
            RequestEnded = () => isFetchingOpponents = false,
            RecordsReceived = names =>
            {
                onClick_timer_Start(names.ParseValidRecords(static name => name.ReadShortText(0)));
                if (isRequestedByPlayer || IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
                else EnqueueTournamentWindow(TryUseDailyWindowOpening);
            },
            Failed = isRequestedByPlayer ? () => ServerMessages.ShowNoNetwork(page) : null,
        });
    }

    private void onClick_timer_Start(List<string> opponents)
    {
        turnament_enferadi_Marhaleii.SetOpponents(opponents);
        turnament_enferadi_Marhaleii.OpponentSlowness = ContestSettings.Current.opponentsSlowness;
        Begin(ContestClock.Now);
        Store.TrySave();
        hasTriedToBeginTournament = false;
    }

    /// <summary>The time is up. A window that is open gives way to the one that is due now.</summary>
    private void EndTournament()
    {
        UpdateContestClock();
        TournamentStandings.EndTournament();
        if (IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
        else EnqueueResultWindows(1);
    }

    /// <summary>The table was closed, one way or another. Who is quicker than the count gets the same.</summary>
    private void daryaft_jayeze()
    {
        panel_turnament?.Close();
        // While it fades it must not count as open, or the next tournament would take its place before the prize has flown.
        panel_turnament = null;
        if (shownResult is not { Place: var rank, Prize: var prize } result) return;
        shownResult = null;
        bool wasJustPaid;
        using (Store.BeginBatch())
        {
            wasJustPaid = TournamentResult.PayFirstUnseenResult();
            TournamentResult.RemoveFirstUnseenResult();
            page.Server.start_Post_CreateTurChaleshResult(new("setare", rank, result.Hours, result.Stars, prize?.Coins ?? 0, result.Purchases));
        }
        // Coins are heard when they fly.
        if (prize is { Boosters: > 0 }) Audio.Play("reward");
        if (!wasJustPaid) return;
        // A cup may have ended with it, and tell of another place.
        Toast.ShowShort("anim_text_tournament_place", $"مسابقهٔ ستارهها\n{userLeaderTur_List.GetRankText(rank)}");
        page.Rewards.run_animation_coin_almas_heart();
    }
}
