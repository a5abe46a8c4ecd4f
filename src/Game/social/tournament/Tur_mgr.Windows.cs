/*
 * Opens the tournament's windows in two ways: through the main page's queue, or directly. Both end
 * in CreateCurrentWindow, which picks the window from the state at that moment: an unseen result
 * first, then the break message or the announcement if the player has no stars, otherwise the
 * standings. Coroutines fill the standings after the window has been created, so they check
 * whether the list is still open before they show delayed data.
 */
using static Tarnvik.Social.timer_turnoment_star;
using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>The part of the tournament's manager that opens its windows and updates the standings in them.</summary>
public sealed partial class Tur_mgr
{
    /// <param name="tryRecordAutoOpening">Returns true if the standings may open now, and records that they do. Not called if the player has no stars, because
    /// an announcement opens instead.</param>
    private void EnqueueTournamentWindow(Func<bool> tryRecordAutoOpening)
    {
        if (isTournamentWindowQueued || !ContestSettings.Current.opensByItself) return;
        isTournamentWindowQueued = true;
        page.Windows.EnqueueWindow(() =>
        {
            // The state may have changed while the request waited. CreateCurrentWindow clears the
            // flag when it shows the current tournament in another way, and this request then
            // opens nothing.
            var shouldOpen = isTournamentWindowQueued && IsRunning && (Stars == 0 || tryRecordAutoOpening());
            isTournamentWindowQueued = false;
            return shouldOpen ? CreateCurrentWindow() : null;
        }, canOpenWithIcon: true);
    }

    private void EnqueueResultWindows(int count)
    {
        if (!ContestSettings.Current.opensByItself) return;
        // Results may be collected before their turn in the queue comes, so the callback checks
        // again and opens nothing if none is left.
        for (; count > 0; count--) page.Windows.EnqueuePriorityWindow(() => TournamentResult.HasUnseenResults ? CreateCurrentWindow() : null);
    }

    private void show_panel_turnament_fardi()
    {
        if (IsWindowOpen) panel_turnament!.Close();
        page.Windows.Open(CreateCurrentWindow());
    }

    private Window CreateCurrentWindow()
    {
        // An unseen result takes precedence over the current tournament. EndTournament and
        // daryaft_jayeze read this field later to tell what the open window shows.
        shownResult = TournamentResult.UnseenResults.FirstOrDefault();
        if (shownResult == null) isTournamentWindowQueued = false;
        if (shownResult == null && Stars <= 0)
            return panel_turnament = IsOver ? TournamentWindows.CreateWindowBetweenTournaments() : CreateAnnouncementWindow();
        var list = shownResult == null ? userLeaderTur_List.CreateForRunningTournament() : userLeaderTur_List.CreateForTournamentResult(daryaft_jayeze);
        RunCoroutine(shownResult == null ? show_userLeaderTur(list) : show_userLeaderTur_finish(list, shownResult));
        return panel_turnament = list.Window;
    }

    private Window CreateAnnouncementWindow()
    {
        const int FirstMinutes = 60;
        WasAnnouncementShown = true;
        Storage.TrySave();
        if (cheghadr_az_start_tur_gozashte(ContestClock.Now) < FirstMinutes) return TournamentWindows.CreateAnnouncementWindow(null);
        UpdateStandings();
        return TournamentWindows.CreateAnnouncementWindow(TournamentStandings.userTur_arr);
    }

    // ---- standings

    private void UpdateStandings()
    {
        TournamentStandings.UpdateOpponentStars(ContestClock.Now);
        // UpdateOpponentStars doesn't store the rank if the player is last, so the icon gets that
        // state here, from the recalculated standings.
        Panel_iconturnoment_fardi.IsPlayerInLastPlace = TournamentStandings.PlayerEntry.rank == jameieTur_enferadi;
    }

    private IEnumerator myRank_in_userLeaderTur()
    {
        yield return Wait.Seconds(0.9f);
        // Checked after the wait, because the tournament may have ended meanwhile, which clears
        // the stars.
        if (Stars > 0) UpdateStandings();
    }

    /// <summary>Shows the stored standings. A moment later, adds the opponents' new stars and shows the updated standings.</summary>
    private IEnumerator show_userLeaderTur(userLeaderTur_List list)
    {
        list.Show(TournamentStandings.userTur_arr);
        yield return Wait.Seconds(0.5f);
        UpdateStandings();
        yield return Wait.Seconds(1);
        if (list.IsOpen) list.Show(TournamentStandings.userTur_arr);
    }

    private IEnumerator show_userLeaderTur_finish(userLeaderTur_List list, TournamentResult result)
    {
        yield return Wait.Seconds(1.5f);
        // The player may have closed the window during the wait. In that case, daryaft_jayeze has
        // already handled the prize and cleared shownResult.
        if (!list.IsOpen || shownResult != result) yield break;
        if (TournamentResult.PayPrizeOfFirstUnseenResult()) page.Rewards.run_animation_coin_almas_heart();
        list.ShowResult(result);
    }
}
