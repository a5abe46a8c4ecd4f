/*
 * Builds the standings window in two variants, for a running tournament and for a finished one; a
 * collect button that isn't null marks the second. Tur_mgr creates the list, opens its Window and
 * fills it from a coroutine, so the window starts without rows. Show can be called repeatedly and
 * replaces the rows. ShowResult calls it once more for the final table, then adds the title and
 * the prize.
 */
using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The window with the standings of the tournament. The player's own row is above the list.</summary>
internal sealed class userLeaderTur_List
{
    private readonly LoadableListView standingsList = new("standings", "");
    private readonly Element ownRowHolder = new("own") { Anchor = Anchor.Top, Offset = (0, 300), Size = (WindowContentWidth, ContestRow.Height) };
    private readonly Element stage = TournamentWindows.CreateTournamentHeader();
    private readonly Button? btn_daryaft_jayeze;
    /// <summary>
    /// 0 until the first call of Show, so that filling the window for the first time doesn't pulse.
    /// </summary>
    private int displayedRank;

    private userLeaderTur_List(string name, Button? collectPrize)
    {
        btn_daryaft_jayeze = collectPrize;
        // The result window is 60 less tall, and the margin below its list is 40 larger (68
        // instead of 28), which leaves room for the button.
        var (height, bottomMargin) = collectPrize == null ? (TallWindowHeight, 28) : (TallWindowHeight - 60, 68);
        Window = CreateContestWindow(
            name, TournamentWindows.Title, height, stage, ownRowHolder, WindowBuilder.CreateInnerPanel(408, bottomMargin, standingsList),
            collectPrize == null ? TournamentWindows.CreateRemainingTimeLabel() : TournamentWindows.CreateTournamentOverLabel());
        if (collectPrize != null) Window.Add(collectPrize);
    }

    public Window Window { get; }

    public bool IsOpen => Window.Exists() && Window.Active;

    public static userLeaderTur_List CreateForRunningTournament() => new("panel_turnament_fardi_leaderbord", null);

    /// <param name="collectPrize">Called when the player closes the window, whether with the main button, the close button or the back key.</param>
    public static userLeaderTur_List CreateForTournamentResult(Action collectPrize)
    {
        var list = new userLeaderTur_List("panel_turnament_payan", WindowBuilder.CreateMainButton("btn_daryaft_jayeze", "دریافت جایزه", collectPrize));
        // The back key has to run collectPrize too, because that removes the result from the
        // unseen ones. Otherwise, the same result would be shown again.
        list.Window.BackKeyAction = collectPrize;
        list.ownRowHolder.Add(new Label("txt_counting", "ستارهها را میشماریم…", TextStyles.Heading));
        return list;
    }

    public void Show(userTur_struc[] standings)
    {
        var player = Array.Find(standings, static entry => entry.IsPlayer);
        // Removes the row of the previous call, or the counting label of a result window.
        ownRowHolder.ClearChildren();
        var ownRow = set_radifha_usersLeaderTur(player, btn_daryaft_jayeze == null ? TournamentStandings.GetStarsToNextRankText(standings) : null);
        ownRow.Anchor = Anchor.StretchAlongTop;
        ownRowHolder.Add(ownRow);
        // Example: if the first call shows rank 7 and the next one rank 8, the row pulses. If the
        // rank stays 7, it doesn't.
        if (displayedRank != 0 && displayedRank != player.rank) ownRowHolder.Pulse(0.04f, 0.3f);
        displayedRank = player.rank;
        standingsList.Show([.. standings.Select(static entry => new ListRow(ContestRow.HeightWithGap, () => set_radifha_usersLeaderTur(entry)))]);
    }

    /// <summary>
    /// Shows the final standings. The player's rank becomes the window's title. If the player has won a prize, its image replaces the trophy.
    /// </summary>
    public void ShowResult(TournamentResult result)
    {
        // Must run before the title is set, because it stores the player's rank in displayedRank.
        Show(result.Table);
        var prize = result.Prize;
        ((Label)Window.Find("ribbon/title")!).Text = GetRankText(displayedRank);
        // Without a prize, the trophy stays, there is no celebration, and the button offers to
        // continue instead of to collect.
        if (prize == null)
        {
            btn_daryaft_jayeze!.Text = "ادامه";
            return;
        }
        var prizeBadge = TournamentWindows.CreatePrizeBadge(prize, 204);
        prizeBadge.WithAnchor(Anchor.Bottom, (0, -14));
        prizeBadge.Add(new scale0ta100());
        stage.Find("stage/trophy")!.Destroy();
        stage.Add(prizeBadge);
        AddCelebration(Window);
    }

    public static string GetRankText(int rank) => ContestPrize.GetPrizeForRank(rank) == null ? $"رتبهٔ تو: {rank}" : $"رتبهٔ {rank} را گرفتی!";

    private static Element set_radifha_usersLeaderTur(userTur_struc entry, string? secondLine = null)
    {
        var row = ContestRow.Create(entry.rank, entry.name, entry.IsPlayer, nameWidth: 196, secondLine);
        row.Add(ContestRow.CreateStarsBadge(entry.emtiaz, entry.IsPlayer));
        if (ContestPrize.GetPrizeForRank(entry.rank) is not { } prize) return row;
        var badge = TournamentWindows.CreatePrizeBadge(prize, 82);
        badge.Offset = (-32, -3);
        row.Add(badge);
        return row;
    }
}
