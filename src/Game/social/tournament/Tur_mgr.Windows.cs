using static Tarnvik.Social.timer_turnoment_star;
using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>Which window is due, and how its table comes to life.</summary>
public sealed partial class Tur_mgr
{
    /// <param name="takeLook">Whether the running list may open by itself; asked when it has its turn.</param>
    private void Announce(Func<bool> takeLook)
    {
        if (isAnnounced || !ContestSettings.Current.opensByItself) return;
        isAnnounced = true;
        page.Windows.Announce(() =>
        {
            var isNews = isAnnounced && IsRunning && (Stars == 0 || takeLook());
            isAnnounced = false;
            return isNews ? DueWindow() : null;
        }, hasIcon: true);
    }

    private void AnnounceResults(int count)
    {
        if (!ContestSettings.Current.opensByItself) return;
        for (; count > 0; count--) page.Windows.AnnounceOverdue(() => TournamentResult.IsWaiting ? DueWindow() : null);
    }

    private void show_panel_turnament_fardi()
    {
        if (IsWindowOpen) panel_turnament!.Close();
        page.Windows.Open(DueWindow());
    }

    private Window DueWindow()
    {
        shownResult = TournamentResult.Waiting.FirstOrDefault();
        if (shownResult == null) isAnnounced = false;
        if (shownResult == null && Stars <= 0) return panel_turnament = IsOver ? TournamentWindows.Resting() : Begun();
        var list = shownResult == null ? userLeaderTur_List.Running() : userLeaderTur_List.Final(daryaft_jayeze);
        Run(shownResult == null ? show_userLeaderTur(list) : show_userLeaderTur_finish(list, shownResult));
        return panel_turnament = list.Window;
    }

    private Window Begun()
    {
        const int FirstMinutes = 60;
        WasBeginningShown = true;
        Store.TrySave();
        if (cheghadr_az_start_tur_gozashte(ContestClock.Now) < FirstMinutes) return TournamentWindows.Begun(null);
        CatchUp();
        return TournamentWindows.Begun(Standings.userTur_arr);
    }

    // ---- the table

    private void CatchUp()
    {
        Standings.Update(ContestClock.Now);
        Panel_iconturnoment_fardi.IsLast = Standings.Own.rank == jameieTur_enferadi;
    }

    private IEnumerator myRank_in_userLeaderTur()
    {
        yield return Wait.Seconds(0.9f);
        if (Stars > 0) CatchUp();
    }

    /// <summary>The table shows as it last stood, and then the others catch up.</summary>
    private IEnumerator show_userLeaderTur(userLeaderTur_List list)
    {
        list.Show(Standings.userTur_arr);
        yield return Wait.Seconds(0.5f);
        CatchUp();
        yield return Wait.Seconds(1);
        if (list.IsOpen) list.Show(Standings.userTur_arr);
    }

    private IEnumerator show_userLeaderTur_finish(userLeaderTur_List list, TournamentResult result)
    {
        yield return Wait.Seconds(1.5f);
        if (!list.IsOpen || shownResult != result) yield break;
        if (TournamentResult.Pay()) page.Rewards.run_animation_coin_almas_heart();
        list.ShowResult(result);
    }
}
