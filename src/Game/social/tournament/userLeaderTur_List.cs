using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The table of the tournament in a window, with the player's own line above it.</summary>
internal sealed class userLeaderTur_List
{
    private readonly ServerList rows = new("standings", "");
    private readonly Element ownRow = new("own") { Anchor = Anchor.Top, Offset = (0, 300), Size = (InnerWidth, ContestRow.Height) };
    private readonly Element stage = TournamentWindows.Stage();
    private readonly Button? btn_daryaft_jayeze;
    private int shownRank;

    private userLeaderTur_List(string name, Button? collect)
    {
        btn_daryaft_jayeze = collect;
        var (height, foot) = collect == null ? (TallHeight, 28) : (TallHeight - 60, 68);
        Window = StageWindow(name, TournamentWindows.Title, height, stage, ownRow, Panels.Field(408, foot, rows), collect == null ? TournamentWindows.RunningCountdown() : TournamentWindows.EndedCountdown());
        if (collect != null) Window.Add(collect);
    }

    public Window Window { get; }

    public bool IsOpen => Window.Exists() && Window.Active;

    public static userLeaderTur_List CreateForRunning() => new("panel_turnament_fardi_leaderbord", null);

    /// <param name="collect">Also for who closes the window by another way.</param>
    public static userLeaderTur_List CreateForResult(Action collect)
    {
        var list = new userLeaderTur_List("panel_turnament_payan", Panels.MainButton("btn_daryaft_jayeze", "دریافت جایزه", collect));
        list.Window.Back = collect;
        list.ownRow.Add(new Label("txt_counting", "ستارهها را میشماریم…", TextStyles.Heading));
        return list;
    }

    public void Show(userTur_struc[] table)
    {
        var player = Array.Find(table, static entry => entry.IsPlayer);
        ownRow.ClearChildren();
        var line = set_radifha_usersLeaderTur(player, btn_daryaft_jayeze == null ? TournamentStandings.NextGoalText(table) : null);
        line.Anchor = Anchor.TopEdge;
        ownRow.Add(line);
        if (shownRank != 0 && shownRank != player.rank) ownRow.Pulse(0.04f, 0.3f);
        shownRank = player.rank;
        rows.Show([.. table.Select(static entry => new ListRow(ContestRow.HeightWithGap, () => set_radifha_usersLeaderTur(entry)))]);
    }

    /// <summary>The ribbon names the place, and the prize takes the trophy's.</summary>
    public void ShowResult(TournamentResult result)
    {
        Show(result.Table);
        var prize = result.Prize;
        ((Label)Window.Find("ribbon/title")!).Text = PlaceText(shownRank);
        if (prize == null)
        {
            btn_daryaft_jayeze!.Text = "ادامه";
            return;
        }
        var won = TournamentWindows.PrizeBadge(prize, 204);
        won.Anchored(Anchor.Bottom, (0, -14));
        won.Add(new scale0ta100());
        stage.Find("stage/trophy")!.Destroy();
        stage.Add(won);
        Celebrate(Window);
    }

    public static string PlaceText(int place) => Prize.Of(place) == null ? $"رتبهٔ تو: {place}" : $"رتبهٔ {place} را گرفتی!";

    /// <param name="outlook">A line below the name.</param>
    private static Element set_radifha_usersLeaderTur(userTur_struc entry, string? outlook = null)
    {
        var row = ContestRow.Create(entry.rank, entry.name, entry.IsPlayer, nameWidth: 196, outlook);
        row.Add(ContestRow.StarsBadge(entry.emtiaz, entry.IsPlayer));
        if (Prize.Of(entry.rank) is not { } prize) return row;
        var badge = TournamentWindows.PrizeBadge(prize, 82);
        badge.Offset = (-32, -3);
        row.Add(badge);
        return row;
    }
}
