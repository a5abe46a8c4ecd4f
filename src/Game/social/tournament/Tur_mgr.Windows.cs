using static Tarnvik.Social.timer_turnoment_star;
using static Tarnvik.Social.Tournament;

namespace Tarnvik.Social;

/// <summary>Which window is due, and how its table comes to life.</summary>
public sealed partial class Tur_mgr
{
    private void Announce()
    {
        if (isAnnounced || !ContestSettings.Current.opensByItself) return;
        isAnnounced = true;
        page.Windows.Announce(() =>
        {
            var isNews = isAnnounced && (Stars > 0 || !IsOver) && (IsOver || Stars == 0 || TakeDailyLook());
            isAnnounced = false;
            return isNews ? DueWindow() : null;
        }, hasIcon: true);
    }

    private void show_panel_turnament_fardi()
    {
        if (IsWindowOpen) panel_turnament!.Close();
        page.Windows.Open(DueWindow());
    }

    private Window DueWindow()
    {
        isAnnounced = false;
        if (Stars <= 0) return panel_turnament = IsOver ? TournamentWindows.Resting() : Begun();
        var list = IsOver ? userLeaderTur_List.Final(daryaft_jayeze) : userLeaderTur_List.Running();
        Run(IsOver ? show_userLeaderTur_finish(list) : show_userLeaderTur(list));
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

    private IEnumerator show_userLeaderTur_finish(userLeaderTur_List list)
    {
        yield return Wait.Seconds(1.5f);
        if (!list.IsOpen || Stars == 0) yield break;
        if (!Standings.IsSettled)
        {
            Standings.Settle();
            page.Rewards.run_animation_coin_almas_heart();
        }
        if (!Standings.HasPrizes && Rank <= Prize.LastPlace) set_meghdarAvalie_kamel(asked: true);
        else list.ShowResult(Standings.userTur_arr);
    }
}
