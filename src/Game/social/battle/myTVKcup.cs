using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>The maker's cup: a race like the battle, with each player for themselves.</summary>
public sealed class myTVKcup
{
    private const string Title = "جام ترنویک";

    private static readonly RaceBook book = RaceBook.MakersCup;

    private readonly Page page;
    private readonly PlayerPanel players;
    private readonly timerToStartBattle timer;

    private myTVKcup(Page page, PlayerPanel players)
    {
        this.page = page;
        this.players = players;
        timer = page.Add(new timerToStartBattle(page, book) { Closing = book.Owe });
        timer.Decided.Add(Claim);
        page.Profile.Refreshing.Add(_ => startdisplaymyTVKcup());
        if (!IsOn) return;
        page.Add(new RaceIcon(page, new PageIcon("btn_makers_cup", IconPlace.MakersCup, "trophy_gold", Title, () => timer.WhenKnown(Show))
        {
            Needs = ["stage_tournament", "guide"],
            Countdown = () => timer.Remaining,
        }, timer));
    }

    /// <summary>A server may hold it at any time.</summary>
    private static bool IsOn => Tournament.IsOpen && (
        ContestSettings.Current.makersCup && PersianDate.IsInFirstWeek(World.Current.Clock.LocalNow)
        || World.Current.Store.Int("TVKcup_status") != 0);

    public static void AddTo(Page page, PlayerPanel players) => _ = new myTVKcup(page, players);

    private static Image Podium() => Dais("stage_tournament", "guide", Trophy("trophy_gold"));

    /// <summary>Its end is told also to who comes back when the cup has gone from the garden.</summary>
    private void startdisplaymyTVKcup()
    {
        if (IsOn) timer.Fetch();
        else if (book.Counts[0] > 0) timer.Decide();
        else Claim();
    }

    private void Claim()
    {
        if (book.Owed is not { } cup) return;
        book.AskEnd(page.Server, this, cup, new(Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id)) { Listed = records => Settle(cup, records) });
    }

    private void Settle(Race cup, Record[] records)
    {
        var mine = userLeaderBattleClass.AllOf(records).Find(static member => member.IsMine) ?? throw new FormatException("it doesn't name the player");
        if (book.Owed != cup) return;
        // A clock that is set back brings a cup back, but not its end.
        var receipt = $"TVK_paid_{cup.Id}";
        if (World.Current.Store.Has(receipt)) book.OweNothing();
        else
        {
            CupVerdict.Tell(page, new("panel_TVKcup_end", "جام ترنویک تمام شد", "trophy_gold", "trophy_gold"), mine.Place, mine.Score, () =>
            {
                World.Current.Store.Set(receipt, 1);
                book.OweNothing();
            });
        }
    }

    private void Show() => page.Windows.OpenOnce(timer.Race is { } cup && timer.Status != RaceStatus.NotStarted ? Board(cup) : NotStarted());

    private Window NotStarted() => Notice("panel_TVKcup_not_started", Title, Podium(), "باشه",
        Words("جام هنوز شروع نشده", "پس از شروع، ستارههای هر مرحلهٔ تازه\nبرایت شمرده میشوند."),
        BattleWindows.TimeUntil(timer.Race?.Start ?? 0, "بهزودی"));

    private Window Board(Race cup)
    {
        var list = new ServerList("members", "هنوز کسی ستاره نیاورده است.", "trophy_gold");
        var own = new Element("own") { Anchor = Anchor.Top, Offset = (0, 300), Size = (Inner, ContestRow.Height) };
        var field = Panels.Field(302, 28, list);
        startdisplayUsersOfTVKcup(cup, list, mine =>
        {
            // The list makes room for the player's own line.
            field.Margin = field.Margin with { Top = 408 };
            mine.Anchor = Anchor.TopEdge;
            own.Emptied().Add(mine);
        });
        return Frame("panel_TVKcup", Title, Tall, Podium(), own, field, BattleWindows.TimeUntil(cup.End, "جام تمام شد"));
    }

    private void startdisplayUsersOfTVKcup(Race cup, ServerList list, Action<Element> showOwn) =>
        list.Fill(page.Server, new Question(Endpoints.displayUsersOfTVKcup, ("id_TVK", cup.Id)), records =>
        {
            var members = userLeaderBattleClass.AllOf(records);
            Element? own = members.Find(static member => member.IsMine) is { } mine ? set_radifha_usersLeaderTVKcup(mine)
                : timer.Status == RaceStatus.Running ? Invitation() : null;
            if (!list.IsDestroyed && own != null) showOwn(own);
            return members.Select(member => new ListRow(ContestRow.Step, () => set_radifha_usersLeaderTVKcup(member)));
        });

    /// <summary>In the place of the player's line, as long as no star has brought one.</summary>
    private static Label Invitation() => new("txt", HowToWin, Type.Heading with { Size = 29 })
    {
        Size = (Element.Auto, ContestRow.Height), Wraps = true, SmallestSize = 22,
    };

    private Panel set_radifha_usersLeaderTVKcup(userLeaderBattleClass member)
    {
        var row = ContestRow.Of(member.Place, member.Name, member.IsMine, nameWidth: 290, touched: Touched);
        row.Add(ContestRow.Stars(member.Score, member.IsMine));
        return row;

        void Touched() => players.Open(new Somebody(member.Code, member.Name, Player.NoGroup, Level: 0));
    }
}
