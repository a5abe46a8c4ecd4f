using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>A monthly cup, organised by the studio that makes the game. Players collect stars for themselves, not for a group.</summary>
public sealed class myTVKcup
{
    private const string Title = "جام ترنویک";

    private static readonly ContestRepository cupRepository = ContestRepository.MonthlyMakersCup;

    private readonly MainPageController page;
    private readonly PlayerMenu playerMenu;
    private readonly timerToStartBattle timer;

    /// <summary>Updated when the page is refreshed and when a new day begins, because <see cref="IsCupAvailable"/> is too slow for each frame.</summary>
    private bool isIconAvailable;

    private myTVKcup(MainPageController page, PlayerMenu playerMenu)
    {
        this.page = page;
        this.playerMenu = playerMenu;
        timer = page.Add(new timerToStartBattle(page, cupRepository) { OnContestEnded = cupRepository.SaveContestWithUnseenResult });
        timer.ContestStatusUpdated.Add(FetchCupResult);
        page.PlayerDataSync.RefreshStarted.Add(_ => startdisplaymyTVKcup());
        ContestClock.RunOnEachNewDay(page, startdisplaymyTVKcup);
        page.Add(new ContestIcon(
            page, new MainPageIcon("btn_makers_cup", IconSlot.MakersCup, "trophy_gold", Title, () => timer.RunWhenContestIsUpToDate(ShowCupWindow))
            {
                SpriteSheetsToPreload = ["stage_tournament", "guide"],
                IsAvailable = () => isIconAvailable,
                GetCountdownSeconds = () => timer.SecondsUntilStartOrEnd,
            }, timer));
    }

    /// <summary>
    /// True in the first week of each Persian month, unless the settings disable this. Always false until the player has unlocked tournaments. The stored value
    /// "TVKcup_status" can also start the cup, but the game currently never sets this value.
    /// </summary>
    private static bool IsCupAvailable => Tournament.IsUnlocked && (
        ContestSettings.Current.makersCup && PersianDate.IsInFirstWeekOfMonth(World.Current.Clock.LocalTime)
        || World.Current.Storage.GetInt("TVKcup_status") != 0);

    public static void AddTo(MainPageController page, PlayerMenu playerMenu) => _ = new myTVKcup(page, playerMenu);

    private static Image CreateCupHeader() => CreatePrizeHeader("stage_tournament", "guide", CreateTrophyImage("trophy_gold"));

    /// <summary>
    /// Fetches the current cup. If there is none, fetches the previous cup's result. If the previous cup still has stored scores, its status must be updated
    /// first.
    /// </summary>
    private void startdisplaymyTVKcup()
    {
        isIconAvailable = IsCupAvailable;
        if (isIconAvailable) timer.FetchContest();
        else if (cupRepository.PlayerScoresByMetric[0] > 0) timer.UpdateContestStatus();
        else FetchCupResult();
    }

    private void FetchCupResult()
    {
        if (cupRepository.ContestWithUnseenResult is not { } cup) return;
        cupRepository.FetchContestResult(
            page.ServerClient, this, cup, new(
                Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id))
            { RecordsReceived = records => PayPrizeAndShowResult(cup, records) });
    }

    private void PayPrizeAndShowResult(Contest cup, ServerResponseRecord[] records)
    {
        var ownEntry = userLeaderBattleClass.ParseAll(records).Find(static member => member.IsPlayer)
            ?? throw new FormatException("it doesn't name the player");
        if (cupRepository.ContestWithUnseenResult != cup) return;
        // If the player sets the device's clock back, the same cup can end twice. Its prize is paid only once.
        var receipt = $"TVK_paid_{cup.Id}";
        if (World.Current.Storage.HasKey(receipt)) cupRepository.ClearUnseenResult();
        else
        {
            CupResultHandler.GivePrizeAndShowResult(
                page, new("panel_TVKcup_end", "جام ترنویک تمام شد", "trophy_gold", "trophy_gold"), ownEntry.Rank, ownEntry.Score, () =>
            {
                World.Current.Storage.Set(receipt, 1);
                cupRepository.ClearUnseenResult();
            });
        }
    }

    private void ShowCupWindow() =>
        page.Windows.OpenIfNotOpen(
            timer.Contest is { } cup && timer.Status != ContestStatus.NotStarted ? CreateLeaderboardWindow(cup) : CreateNotStartedWindow());

    private Window CreateNotStartedWindow() => CreateContestMessageWindow("panel_TVKcup_not_started", Title, CreateCupHeader(), "باشه",
        CreateTextPanel("جام هنوز شروع نشده", "پس از شروع، ستارههای هر مرحلهٔ تازه\nبرایت شمرده میشوند."),
        BattleWindows.CreateCountdownTo(timer.Contest?.StartTime ?? 0, "بهزودی"));

    private Window CreateLeaderboardWindow(Contest cup)
    {
        const float ListTop = 302, ListTopBelowOwnRow = 408;
        var list = new LoadableListView("members", "هنوز کسی ستاره نیاورده است.", "trophy_gold");
        var ownRowHolder = new Element("own") { Anchor = Anchor.Top, Offset = (0, 300), Size = (WindowContentWidth, ContestRow.Height) };
        // During the cup, the player's own row is shown above the list. Leave room for it from the start, so that the list doesn't jump.
        var listPanel = WindowBuilder.CreateInnerPanel(timer.Status == ContestStatus.Running ? ListTopBelowOwnRow : ListTop, 28, list);
        startdisplayUsersOfTVKcup(cup, list, ownRow =>
        {
            // Move the top of the list down, to make space for the player's own row.
            listPanel.Margin = listPanel.Margin with { Top = ListTopBelowOwnRow };
            ownRow.Anchor = Anchor.StretchAlongTop;
            ownRowHolder.ClearChildren().Add(ownRow);
        });
        return CreateContestWindow(
            "panel_TVKcup", Title, TallWindowHeight, CreateCupHeader(), ownRowHolder, listPanel, BattleWindows.CreateCountdownTo(cup.EndTime, "جام تمام شد"));
    }

    private void startdisplayUsersOfTVKcup(Contest cup, LoadableListView list, Action<Element> showOwnRow) =>
        list.LoadRows(page.ServerClient, new ServerRequest(Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id)), records =>
        {
            var members = userLeaderBattleClass.ParseAll(records);
            Element? ownRow = members.Find(static member => member.IsPlayer) is { } ownEntry ? set_radifha_usersLeaderTVKcup(ownEntry)
                : timer.Status == ContestStatus.Running ? CreateHowToWinLabel() : null;
            if (!list.IsDestroyed && ownRow != null) showOwnRow(ownRow);
            return members.Select(member => new ListRow(ContestRow.HeightWithGap, () => set_radifha_usersLeaderTVKcup(member)));
        });

    /// <summary>Creates the text that is shown instead of the player's own row while they have no stars in the cup.</summary>
    private static Label CreateHowToWinLabel() => new("txt", HowToWinText, TextStyles.Heading with { FontSize = 29 })
    {
        Size = (Element.AutoSize, ContestRow.Height), WrapsLines = true, MinFontSize = 22,
    };

    private Panel set_radifha_usersLeaderTVKcup(userLeaderBattleClass member)
    {
        var row = ContestRow.Create(member.Rank, member.Name, member.IsPlayer, nameWidth: 290, onTouch: OpenPlayerMenu);
        row.Add(ContestRow.CreateStarsBadge(member.Score, member.IsPlayer));
        return row;

        void OpenPlayerMenu() => playerMenu.Open(new PlayerInfo(member.Code, member.Name, Player.NoGroupPlaceholder, Level: 0));
    }
}
