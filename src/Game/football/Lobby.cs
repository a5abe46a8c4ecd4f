/*
 * Builds the stadium's entry screen and decides what the player meets there first. The constructor
 * puts the parts together and subscribes ShowWhatCanBePlayed to the carousel and the league panel,
 * so that their current choice controls the play buttons. Windows opened from here get Restock as
 * a callback where they can change what the lobby shows. When the screen starts, Arrival begins
 * the music, asks for online players and picks the first step that applies, from choosing a team
 * to a lesson.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The first screen of the stadium: the team, its characters, the leagues, and the ways to play.</summary>
internal sealed class Lobby : Element
{
    private const float PortraitSize = 84;

    private readonly Stadium stadium;
    private readonly CarouselView carousel;
    private readonly LeaguePanel leagues = new LeaguePanel().At(360, 961);
    /// <summary>
    /// Holds the ways to play, so that one Active switch hides them together. ShowWhatCanBePlayed
    /// also walks through its direct children, so a button added here is enabled and disabled with
    /// the others.
    /// </summary>
    private readonly Element Panel_btnHaye_bazi = Props.Stage("Panel_btnHaye_bazi");
    private readonly Button btn_raghib_shansi, btn_marhalei;
    private readonly Element portrait = new("portrait") { Size = (PortraitSize, PortraitSize) };

    public Lobby(Stadium stadium) : base("main_form_football")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        Back = stadium.Leave;
        carousel = new CarouselView(stadium);
        // The league is read when the button is pressed, not when it is built, so the match is for
        // the league then in view.
        btn_raghib_shansi = Dialog.Onward("btn_raghib_shansi", "مسابقه", () => Search.realtimeConnect(stadium, leagues.InView)).At(360, 1166);
        (btn_raghib_shansi.Size, btn_raghib_shansi.TakesMoney) = ((384, 132), true);
        btn_marhalei = Parts.Round("btn_marhalei", Skin.RoundViolet, "flag", 100, () => stadium.Open(new LevelList(stadium)))
            .Titled("مرحلهها").With(Props.LevelStar(FootballProgress.Next, 52).At(88, 8)).At(80, 1184);
        Panel_btnHaye_bazi.With(btn_raghib_shansi,
            Parts.Round("btn_tamrin", Skin.RoundBlue, "challenge_daily", 100, () => Curtain.Behind(() => Practice.bazi_offline(stadium)))
                .Titled("تمرین").At(640, 1184),
            btn_marhalei, OnlineLamp());
        this.With(new Scenery("stadium", "fb_stadium") { Reach = float.PositiveInfinity },
            Props.Stage().With(carousel, leagues, TeamPlaque(), Chests(), Cards()).With(TopBar()).With(Panel_btnHaye_bazi));

        carousel.Changed.Add(ShowWhatCanBePlayed);
        leagues.Changed.Add(ShowWhatCanBePlayed);
        // Sets the first state by hand, before either of the two has reported a change.
        ShowWhatCanBePlayed();
        Add(new selectBazikon_Eg_stp(stadium, carousel));
        Add(new Arrival(this));
    }

    /// <summary>With the whole team, of which three are in sight.</summary>
    public static string[] Sheets =>
    [
        "fb_stadium", "leagues", "card_back", "chest_plain_closed", "chest_plain_icing",
        .. Career.Team.Players.Select(static player => player.Picture),
    ];

    private IEnumerable<Element> TopBar()
    {
        // Cups, level and team are read once, while the screen is built. Coins and gems are bound
        // to the wallet instead.
        var me = Rival.Me;
        yield return new CounterPill("coins", "coin", stadium.BuyCoins) { Size = (200, 60) }.Bind(Wallet.Coins).At(112, 48);
        yield return Gems().At(296, 48);
        yield return Narrow(new CounterPill("cups", "cup") { Text = Figures.Grouped(me.Cups) }).At(450, 48);
        // The portrait sits in a field of its own, so that Restock can swap the picture without
        // building the button again.
        yield return new Button("btn_profile", $"fb_ring_{me.Team.Key}")
        {
            Size = (PortraitSize, PortraitSize), Click = { () => stadium.Open(CareerWindow.Build()) },
        }.With(portrait.With(me.Portrait(PortraitSize)), Props.LevelStar(me.Level, 42).At(14, 72)).At(578, 50);
        yield return Parts.Round("btn_main_page", Skin.RoundViolet, "back", 80, stadium.Leave).At(670, 52);
    }

    internal static CounterPill Gems() => Narrow(new CounterPill("gems", "gem").Bind(Wallet.Gems));

    private static CounterPill Narrow(CounterPill pill)
    {
        pill.Size = (144, 60);
        pill.Number.Offset = (-24, -1);
        pill.Number.Size = (74, 44);
        return pill;
    }

    private Element TeamPlaque() => Parts.Box(Skin.Plaque, 370, 84, "team").At(360, 160).With(
        Props.Line(Career.Team.Name, Type.Title with { Size = 38 }, 200, "txt_team").FromTop(-8, 38),
        Parts.Icon(Career.Team.Crest, 112).At(340, 40),
        Parts.Round("btn_team", Skin.RoundBlue, "refresh", 72, () => stadium.Open(new SquadChoice(stadium))).At(28, 42));

    private Button Chests()
    {
        var badge = Props.Badge("!").At(76, 8);
        var button = Parts.Round("btn_sandoogh", Skin.RoundOrange, "chest_plain_closed", 90,
            () => stadium.Open(new ChestRoom(stadium, Restock)));
        // Needs the round button to have an Image child named "icon", which is dressed here as the
        // free chest.
        SandooghKind.etaye_sandoogh_free.Dressed((Image)button.Find("icon")!);
        // Tied to the clock and not to a click, so the badge can appear or go while the player
        // only looks at the lobby.
        button.Add(new Following<long>(static () => DeviceClock.Now, _ => badge.Active = sandoogh.NeedsPlayer));
        return button.Titled("صندوقها").With(badge).At(62, 212);
    }

    private Button Cards() =>
        Parts.Round("btn_options", Skin.RoundGreen, "card_back", 90, () => stadium.Open(new LockerWindow(stadium, Restock))).Titled("کارتها")
            .At(658, 212);

    /// <summary>Lit while somebody whom the server has named waits for the next match.</summary>
    private Button OnlineLamp()
    {
        var lamp = Parts.Round("btn_online", Skin.RoundBlue, "friends", 64, playOnline).Titled("حریف").At(660, 734);
        var faal_Online = Parts.Box(Skin.GreenBadge, 26, 27, "faal_Online").At(56, 8);
        // Polled in each frame, so a change of the online state shows without any event.
        lamp.Add(new EachFrame(() => faal_Online.Active = stadium.Online.halate_Online));
        return lamp.With(faal_Online);
    }

    private void playOnline()
    {
        if (stadium.Online.OtherPlayerName is { } name)
        {
            // Accepting presses the ordinary match button, so both ways into a match share one
            // path and the same league. Whether that league is open is checked once, as the window
            // is built.
            stadium.Open(Panels.Ask("panel_harif_Online", "حریفت آماده است", $"{name} برای مسابقهٔ بعدی منتظر توست.",
                new Button("btn_playOnline", Skin.Green, "مسابقه")
                {
                    Click = { btn_raghib_shansi.Press }, Interactable = leagues.InView.IsOpen, TakesMoney = true,
                },
                new Button("btn_later", Skin.Grey, "بعداً")));
            return;
        }
        // Starts another search and doesn't wait for it. The window tells the player that nobody
        // has been found yet, and a later result shows on the lamp.
        stadium.Online.start_Get_displayUsersForOnline();
        stadium.Open(Dialog.Telling("panel_tozih_Online", "حریف آنلاین", Parts.Icon("no_network", 200),
            "هنوز حریف آنلاینی پیدا نشده است.\nتا آن وقت با حریفهای ورزشگاه بازی کن."));
    }

    /// <summary>A chest may have brought a character, and gems for a league; a card may be another face.</summary>
    private void Restock()
    {
        // Empties the holder first, or the new portrait would be added to the old one.
        portrait.Emptied().With(Rival.Me.Portrait(PortraitSize));
        carousel.Refresh();
        leagues.set_lig_coins_cups_vorood();
    }

    private void ShowWhatCanBePlayed()
    {
        var rules = carousel.Rules;
        Panel_btnHaye_bazi.Active = !rules.person_worldCup;
        leagues.IsCovered = rules.person_worldCup;
        foreach (var button in Panel_btnHaye_bazi.Children.OfType<Button>()) button.Interactable = rules.CanPlay;
        // Must come after the loop, which sets each button to CanPlay and would overwrite this. If
        // the team can play but the league in view is closed, only the match button is disabled,
        // and practice and levels stay open.
        btn_raghib_shansi.Interactable &= leagues.InView.IsOpen;
    }

    private sealed class Arrival(Lobby lobby) : Component
    {
        protected override void OnStart()
        {
            var stadium = lobby.stadium;
            Audio.PlayMusic("music_map");
            Later(0.5f, stadium.Online.start_Get_displayUsersForOnline);
            // Only one branch runs, so at most one of these greets the player. Choosing a team
            // comes first, then a requested level, then a level-up, and a lesson only if none of
            // them applied.
            if (!Career.HasTeam) stadium.Open(new SquadChoice(stadium));
            else if (total_script.HalateMarhaleii_overScene) LevelBriefing.startGame(stadium, FootballProgress.Next);
            else if (!LevelUp.detect_LevelUP(stadium)) stadium.Lessons.what_is_curr_stp(FootballProgress.Highest);
            // Cleared whichever branch ran, so a request to start a level holds for one arrival
            // only and can't start it again on the next.
            total_script.HalateMarhaleii_overScene = false;
            var stars = FootballProgress.TakeNewStars();
            // The stars fly to the level button only when no window is open, as one opened above
            // would be in the way.
            if (stars > 0 && !stadium.HasWindow) Run(StarsHome.StarGHabl(lobby.Panel_btnHaye_bazi, stars, lobby.btn_marhalei));
        }
    }
}
