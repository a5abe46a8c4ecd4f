using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.timer_turnoment_star;
using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>Manages the star tournament on the main page: starts and ends it, and decides which of its windows opens.</summary>
public sealed partial class Tur_mgr : Component, IUpdate
{
    private readonly MainPageController page;
    private readonly TournamentIcon Panel_iconturnoment_fardi;
    private Window? panel_turnament;

    /// <summary>The tournament result that the open window shows. Null if the window shows something else, such as a running tournament.</summary>
    private TournamentResult? shownResult;
    private bool isFetchingOpponents, hasTriedToBeginTournament, isTournamentWindowQueued;

    private Tur_mgr(MainPageController page)
    {
        this.page = page;
        Panel_iconturnoment_fardi = new TournamentIcon(page, start_getCurrTime_onClick_tur);
        page.PlayerDataSync.RefreshStarted.Add(afterLogin =>
        {
            if (afterLogin) start_getCurrTime_LoadOptionGen();
            else start_getCurrTime_reloadTur();
        });
    }

    public static int rank_Tur_Star_curr => IsRunning && Stars > 0 ? TournamentStandings.PlayerEntry.rank : 0;

    private static KeyValueStorage Storage => World.Current.Storage;

    private static bool IsBreakOver => cheghadr_az_payan_tur_gozashte(ContestClock.Now) > 0;

    private bool IsWindowOpen => panel_turnament.Exists() && panel_turnament.Active;

    public static Tur_mgr AddTo(MainPageController page) => page.Add(new Tur_mgr(page));

    /// <summary>Starts a tournament if none is running. A failure shows no error message, because the player hasn't asked for a tournament.</summary>
    public void BeginTournamentIfNotRunning()
    {
        if (!IsRunning) set_meghdarAvalie_kamel(isRequestedByPlayer: false);
    }

    protected override void OnStart() => EnqueueResultWindows(TournamentResult.UnseenResults.Length);

    void IUpdate.Update()
    {
        if (!IsUnlocked) return;
        // End the tournament when its time is up. Leftover stars after the end mean that an older version of the game didn't store the result. EndTournament()
        // stores it now.
        if (IsOver ? Stars > 0 : DeviceClock.GetSecondsUntil(End) == 0) EndTournament();
        CorrectTimesAfterClockChange(DeviceClock.Now);
        // Try to start the next tournament only once. Otherwise, the game would send a request in every frame while the server can't be reached.
        if (IsOver && !hasTriedToBeginTournament && DeviceClock.GetSecondsUntil(End + BreakSeconds) == 0) set_meghdarAvalie_kamel(isRequestedByPlayer: false);
    }

    // ---- opening the windows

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

    /// <summary>
    /// Called once after the game has started. If the player has stars, opens the standings at most once a day. Otherwise, announces the tournament once.
    /// </summary>
    private void show_panel_turnament_fardi_optionGen()
    {
        if (Stars > 0) RunCoroutine(myRank_in_userLeaderTur());
        if (Stars > 0 || !WasAnnouncementShown) EnqueueTournamentWindow(TryMarkWindowOpenedToday);
    }

    /// <summary>Called when the main page is refreshed. Opens the standings after the player's first stars in this tournament.</summary>
    private void turnament_fardi_in_reload()
    {
        const int StarsOfOneLevel = 3;
        if (Stars > 0) RunCoroutine(myRank_in_userLeaderTur());
        // This method runs whenever the main page is refreshed, for example after a gift. Without this check, the standings could open several times.
        if (WereStandingsAutoOpened || panel_turnament != null) return;
        if (Stars is > 0 and <= StarsOfOneLevel) EnqueueTournamentWindow(MarkStandingsAutoOpened);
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

    private void UpdateContestClock() => page.ServerClient.start_getCurrTime_just();

    // ---- start and end of a tournament

    /// <summary>Starts a new tournament as soon as the server has sent the names of the opponents.</summary>
    /// <param name="isRequestedByPlayer">True if the player is waiting for the tournament. Only then does a failure show an error message.</param>
    private void set_meghdarAvalie_kamel(bool isRequestedByPlayer)
    {
        if (isFetchingOpponents && !isRequestedByPlayer) return;
        // Cancel a request that may already be running in the background, so that only one response starts a tournament.
        page.ServerClient.CancelRequest(this);
        isFetchingOpponents = hasTriedToBeginTournament = true;
        ResetForNextTournament();
        UpdateContestClock();
        start_displayUsersForTur(isRequestedByPlayer);
    }

    private void start_displayUsersForTur(bool isRequestedByPlayer)
    {
        page.ServerClient.SendRequest(new(Endpoints.displayUsersForTur)
        {
            CancellationKey = this,
            ShowsWaitIndicator = isRequestedByPlayer,
            HidesErrorMessage = true,
            RequestEnded = () => isFetchingOpponents = false,
            RecordsReceived = names =>
            {
                onClick_timer_Start(names.ParseValidRecords(static name => name.ReadNameOrId(0)));
                if (isRequestedByPlayer || IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
                else EnqueueTournamentWindow(TryMarkWindowOpenedToday);
            },
            Failed = isRequestedByPlayer ? () => ServerConnectionNotices.ShowNoNetworkWindow(page) : null,
        });
    }

    private void onClick_timer_Start(List<string> opponents)
    {
        turnament_enferadi_Marhaleii.SetOpponents(opponents);
        turnament_enferadi_Marhaleii.OpponentSlowness = ContestSettings.Current.opponentsSlowness;
        Begin(ContestClock.Now);
        Storage.TrySave();
        hasTriedToBeginTournament = false;
    }

    /// <summary>
    /// Called when the tournament's time is over. If the tournament's window is open, replaces it with the result, or with a message if the player has no
    /// stars.
    /// </summary>
    private void EndTournament()
    {
        UpdateContestClock();
        TournamentStandings.EndTournamentAndStoreResult();
        if (IsWindowOpen && shownResult == null) show_panel_turnament_fardi();
        else EnqueueResultWindows(1);
    }

    /// <summary>
    /// Called when the player closes the window with a tournament's result. Pays the prize if it hasn't been paid automatically yet.
    /// </summary>
    private void daryaft_jayeze()
    {
        panel_turnament?.Close();
        // The closed window still counts as open while it fades out. Forget it now, or the next tournament could open its own window during the prize
        // animation.
        panel_turnament = null;
        if (shownResult is not { Place: var rank, Prize: var prize } result) return;
        shownResult = null;
        bool wasJustPaid;
        using (Storage.BeginBatch())
        {
            wasJustPaid = TournamentResult.PayPrizeOfFirstUnseenResult();
            TournamentResult.RemoveFirstUnseenResult();
            page.ServerClient.start_Post_CreateTurChaleshResult(new("setare", rank, result.Hours, result.Stars, prize?.Coins ?? 0, result.Purchases));
        }
        // Play a sound only for boosters. Coins have their own sound when they fly to the coin counter.
        if (prize is { Boosters: > 0 }) Audio.Play("reward");
        if (!wasJustPaid) return;
        // Name the tournament in the message, because the national cup may have ended at the same time with a different rank.
        Toast.ShowShort("anim_text_tournament_place", $"مسابقهٔ ستارهها\n{userLeaderTur_List.GetRankText(rank)}");
        page.Rewards.run_animation_coin_almas_heart();
    }
}
