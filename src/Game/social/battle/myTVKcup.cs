using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The maker's cup: a race like the battle, with each player for themselves.</summary>
public sealed class myTVKcup
{
    private const string Title = "جام ترنویک";

    private static readonly RaceData raceData = RaceData.MakersCup;

    private readonly Page page;
    private readonly PlayerMenu playerMenu;
    private readonly timerToStartBattle timer;

    private myTVKcup(Page page, PlayerMenu players)
    {
        this.page = page;
        this.playerMenu = players;
        timer = page.Add(new timerToStartBattle(page, raceData) { RaceEnding = raceData.SetUnreported });
        timer.StatusUpdated.Add(FetchResult);
        page.Profile.Refreshing.Add(_ => startdisplaymyTVKcup());
        if (!IsOn) return;
        page.Add(new RaceIcon(page, new PageIcon("btn_makers_cup", IconSlot.MakersCup, "trophy_gold", Title, () => timer.RunWhenUpToDate(ShowCup))
        {
            SheetsToPreload = ["stage_tournament", "guide"],
            CountdownSeconds = () => timer.SecondsLeft,
        }, timer));
    }

    /// <summary>A server may hold it at any time.</summary>
    private static bool IsOn => Tournament.IsUnlocked && (
        ContestSettings.Current.makersCup && PersianDate.IsInFirstWeek(World.Current.Clock.LocalNow)
        || World.Current.Store.Int("TVKcup_status") != 0);

    public static void AddTo(Page page, PlayerMenu players) => _ = new myTVKcup(page, players);

    private static Image CupStage() => PrizeStage("stage_tournament", "guide", TrophyImage("trophy_gold"));

    /// <summary>Its end is told also to who comes back when the cup has gone from the garden.</summary>
    private void startdisplaymyTVKcup()
    {
        if (IsOn) timer.FetchRace();
        else if (raceData.MetricCounts[0] > 0) timer.UpdateStatusByClock();
        else FetchResult();
    }

    private void FetchResult()
    {
        if (raceData.UnreportedRace is not { } cup) return;
        raceData.FetchResult(page.Server, this, cup, new(Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id)) { RecordsReceived = records => PayAndReport(cup, records) });
    }

    private void PayAndReport(Race cup, ServerRecord[] records)
    {
        var mine = userLeaderBattleClass.ParseAll(records).Find(static member => member.IsMine) ?? throw new FormatException("it doesn't name the player");
        if (raceData.UnreportedRace != cup) return;
        // A clock that is set back brings a cup back, but not its end.
        var receipt = $"TVK_paid_{cup.Id}";
        if (World.Current.Store.Has(receipt)) raceData.ClearUnreported();
        else
        {
            CupResult.PayAndReport(page, new("panel_TVKcup_end", "جام ترنویک تمام شد", "trophy_gold", "trophy_gold"), mine.Place, mine.Score, () =>
            {
                World.Current.Store.Set(receipt, 1);
                raceData.ClearUnreported();
            });
        }
    }

    private void ShowCup() => page.Windows.OpenOnce(timer.Race is { } cup && timer.Status != RaceStatus.NotStarted ? LeaderboardWindow(cup) : NotStartedWindow());

    private Window NotStartedWindow() => MessageWindow("panel_TVKcup_not_started", Title, CupStage(), "باشه",
        TextPanel("جام هنوز شروع نشده", "پس از شروع، ستارههای هر مرحلهٔ تازه\nبرایت شمرده میشوند."),
        BattleWindows.CountdownTo(timer.Race?.Start ?? 0, "بهزودی"));

    private Window LeaderboardWindow(Race cup)
    {
        var list = new ServerList("members", "هنوز کسی ستاره نیاورده است.", "trophy_gold");
        var own = new Element("own") { Anchor = Anchor.Top, Offset = (0, 300), Size = (InnerWidth, ContestRow.Height) };
        var field = Panels.Field(302, 28, list);
        startdisplayUsersOfTVKcup(cup, list, mine =>
        {
            // The list makes room for the player's own line.
            field.Margin = field.Margin with { Top = 408 };
            mine.Anchor = Anchor.TopEdge;
            own.ClearChildren().Add(mine);
        });
        return StageWindow("panel_TVKcup", Title, TallHeight, CupStage(), own, field, BattleWindows.CountdownTo(cup.End, "جام تمام شد"));
    }

    private void startdisplayUsersOfTVKcup(Race cup, ServerList list, Action<Element> showOwn) =>
        list.LoadRows(page.Server, new ServerRequest(Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id)), records =>
        {
            var members = userLeaderBattleClass.ParseAll(records);
            Element? own = members.Find(static member => member.IsMine) is { } mine ? set_radifha_usersLeaderTVKcup(mine)
                : timer.Status == RaceStatus.Running ? HowToWinLabel() : null;
            if (!list.IsDestroyed && own != null) showOwn(own);
            return members.Select(member => new ListRow(ContestRow.HeightWithGap, () => set_radifha_usersLeaderTVKcup(member)));
        });

    /// <summary>In the place of the player's line, as long as no star has brought one.</summary>
    private static Label HowToWinLabel() => new("txt", HowToWinText, TextStyles.Heading with { Size = 29 })
    {
        Size = (Element.Auto, ContestRow.Height), Wraps = true, MinFontSize = 22,
    };

    private Panel set_radifha_usersLeaderTVKcup(userLeaderBattleClass member)
    {
        var row = ContestRow.Create(member.Place, member.Name, member.IsMine, nameWidth: 290, touched: Touched);
        row.Add(ContestRow.StarsBadge(member.Score, member.IsMine));
        return row;

        void Touched() => playerMenu.Open(new PlayerInfo(member.Code, member.Name, Player.NoGroup, Level: 0));
    }
}
