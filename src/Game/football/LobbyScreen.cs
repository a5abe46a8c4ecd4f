/*
 * Builds the football lobby: the character carousel, the league panel, the top bar and the buttons
 * that start a game. The constructor creates the buttons and panels, then subscribes
 * UpdatePlayButtons to changes of the carousel and the league panel, because the two together
 * decide which buttons can be pressed. The chest and card windows are given RefreshOwnedItems as a
 * callback, which redraws what a new item can alter. ArrivalActions waits for OnStart, picks what
 * to show the arriving player, and plays the animation for newly won stars if no window is open.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The first screen of the stadium: the team, its characters, the leagues, and the ways to play.</summary>
internal sealed class LobbyScreen : Element
{
    private const float PortraitSize = 84;

    private readonly StadiumScene stadium;
    private readonly PlayerCarouselView carousel;
    private readonly LeaguePanel leaguePanel = new LeaguePanel().At(360, 961);
    private readonly Element Panel_btnHaye_bazi = FootballUi.DesignArea("Panel_btnHaye_bazi");
    private readonly Button btn_raghib_shansi, btn_marhalei;
    /// <summary>
    /// Held in a field so that RefreshOwnedItems can swap the picture inside it while the profile
    /// button around it stays.
    /// </summary>
    private readonly Element portrait = new("portrait") { Size = (PortraitSize, PortraitSize) };

    public LobbyScreen(StadiumScene stadium) : base("main_form_football")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        Back = stadium.LeaveToGarden;
        carousel = new PlayerCarouselView(stadium);
        // The league is read when the button is pressed, so the match uses the choice made by then
        // and not the one at construction.
        btn_raghib_shansi = Dialog.ForwardButton("btn_raghib_shansi", "مسابقه", () => OpponentSearch.realtimeConnect(stadium, leaguePanel.SelectedLeague)).At(360, 1166);
        (btn_raghib_shansi.Size, btn_raghib_shansi.TakesMoney) = ((384, 132), true);
        btn_marhalei = UiParts.IconButton("btn_marhalei", Skin.RoundVioletButton, "flag", 100, () => stadium.Open(new LevelListWindow(stadium)))
            .WithCaption("مرحلهها").With(FootballUi.LevelStar(FootballProgress.NextLevel, 52).At(88, 8)).At(80, 1184);
        // UpdatePlayButtons walks the direct children of this panel, so a button placed here
        // follows CanPlay and disappears together with the panel.
        Panel_btnHaye_bazi.With(btn_raghib_shansi,
            UiParts.IconButton("btn_tamrin", Skin.RoundBlueButton, "challenge_daily", 100, () => SceneTransition.RunWhenCovered(() => Practice.bazi_offline(stadium)))
                .WithCaption("تمرین").At(640, 1184),
            btn_marhalei, OnlineOpponentButton());
        this.With(new BackgroundImage("stadium", "fb_stadium") { VisibleWidth = float.PositiveInfinity },
            FootballUi.DesignArea().With(carousel, leaguePanel, TeamPlaque(), ChestsButton(), CardsButton()).With(TopBar()).With(Panel_btnHaye_bazi));

        carousel.Changed.Add(UpdatePlayButtons);
        leaguePanel.Changed.Add(UpdatePlayButtons);
        // The subscriptions cover only later changes, so the first state is set by hand. It needs
        // btn_raghib_shansi and the filled panel, and therefore comes after them.
        UpdatePlayButtons();
        Add(new selectBazikon_Eg_stp(stadium, carousel));
        Add(new ArrivalActions(this));
    }

    /// <summary>With the whole team, of which three are in sight.</summary>
    public static string[] RequiredSheets =>
    [
        "fb_stadium", "leagues", "card_back", "chest_plain_closed", "chest_plain_icing",
        .. FootballCareer.Team.Players.Select(static player => player.SpriteName),
    ];

    private IEnumerable<Element> TopBar()
    {
        var me = MatchSide.Me;
        yield return new CounterPill("coins", "coin", stadium.OpenCoinShop) { Size = (200, 60) }.Bind(Wallet.Coins).At(112, 48);
        yield return GemCounter().At(296, 48);
        yield return MakeNarrow(new CounterPill("cups", "cup") { Text = NumberFormat.Grouped(me.Cups) }).At(450, 48);
        yield return new Button("btn_profile", $"fb_ring_{me.Team.Key}")
        {
            Size = (PortraitSize, PortraitSize), Clicked = { () => stadium.Open(CareerWindow.Build()) },
        }.With(portrait.With(me.Portrait(PortraitSize)), FootballUi.LevelStar(me.Level, 42).At(14, 72)).At(578, 50);
        yield return UiParts.IconButton("btn_main_page", Skin.RoundVioletButton, "back", 80, stadium.LeaveToGarden).At(670, 52);
    }

    internal static CounterPill GemCounter() => MakeNarrow(new CounterPill("gems", "gem").Bind(Wallet.Gems));

    /// <summary>
    /// Changes the pill that it is given and returns the same one, so that calls can be chained.
    /// The width of 144 fits the row: gems centred at 296 begin at 224, and the coins, 200 wide
    /// around 112, end at 212.
    /// </summary>
    private static CounterPill MakeNarrow(CounterPill pill)
    {
        pill.Size = (144, 60);
        pill.Number.Offset = (-24, -1);
        pill.Number.Size = (74, 44);
        return pill;
    }

    private Element TeamPlaque() => UiParts.Box(Skin.Plaque, 370, 84, "team").At(360, 160).With(
        FootballUi.TextLine(FootballCareer.Team.Name, TextStyles.Title with { Size = 38 }, 200, "txt_team").FromTop(-8, 38),
        UiParts.Icon(FootballCareer.Team.CrestSprite, 112).At(340, 40),
        UiParts.IconButton("btn_team", Skin.RoundBlueButton, "refresh", 72, () => stadium.Open(new TeamChoiceWindow(stadium))).At(28, 42));

    private Button ChestsButton()
    {
        var badge = FootballUi.Badge("!").At(76, 8);
        var button = UiParts.IconButton("btn_sandoogh", Skin.RoundOrangeButton, "chest_plain_closed", 90,
            () => stadium.Open(new ChestsWindow(stadium, RefreshOwnedItems)));
        FootballChestKind.etaye_sandoogh_free.ApplyColors((Image)button.Find("icon")!);
        // The clock serves only as a trigger: its value is dropped and NeedsAttention is asked
        // anew, so the badge can change as time passes, without a press.
        button.Add(new ValueWatcher<long>(static () => DeviceClock.Now, _ => badge.Active = sandoogh.NeedsAttention));
        return button.WithCaption("صندوقها").With(badge).At(62, 212);
    }

    private Button CardsButton() =>
        UiParts.IconButton("btn_options", Skin.RoundGreenButton, "card_back", 90, () => stadium.Open(new CardCollectionWindow(stadium, RefreshOwnedItems))).WithCaption("کارتها")
            .At(658, 212);

    /// <summary>Lit while somebody whom the server has named waits for the next match.</summary>
    private Button OnlineOpponentButton()
    {
        var lamp = UiParts.IconButton("btn_online", Skin.RoundBlueButton, "friends", 64, playOnline).WithCaption("حریف").At(660, 734);
        var faal_Online = UiParts.Box(Skin.GreenBadge, 26, 27, "faal_Online").At(56, 8);
        // Polled in each frame, so the lamp follows halate_Online while the lobby stands open.
        lamp.Add(new EachFrame(() => faal_Online.Active = stadium.OnlineOpponent.halate_Online));
        return lamp.With(faal_Online);
    }

    private void playOnline()
    {
        if (stadium.OnlineOpponent.OtherPlayerName is { } name)
        {
            // The button in this window presses btn_raghib_shansi instead of starting a match
            // itself, so both ways lead through the same handler and the selected league. Its own
            // Interactable is worked out once, when the window is built.
            stadium.Open(Panels.QuestionWindow("panel_harif_Online", "حریفت آماده است", $"{name} برای مسابقهٔ بعدی منتظر توست.",
                new Button("btn_playOnline", Skin.GreenButton, "مسابقه")
                {
                    Clicked = { btn_raghib_shansi.Press }, Interactable = leaguePanel.SelectedLeague.IsOpen, TakesMoney = true,
                },
                new Button("btn_later", Skin.GreyButton, "بعداً")));
            return;
        }
        // Without a name, another search is started and the message opens without waiting for the
        // result. A later press checks the name again.
        stadium.OnlineOpponent.start_Get_displayUsersForOnline();
        stadium.Open(Dialog.CreateMessage("panel_tozih_Online", "حریف آنلاین", UiParts.Icon("no_network", 200),
            "هنوز حریف آنلاینی پیدا نشده است.\nتا آن وقت با حریفهای ورزشگاه بازی کن."));
    }

    /// <summary>A chest may have brought a character, and gems for a league; a card may be another face.</summary>
    private void RefreshOwnedItems()
    {
        portrait.ClearChildren().With(MatchSide.Me.Portrait(PortraitSize));
        carousel.Refresh();
        leaguePanel.set_lig_coins_cups_vorood();
    }

    private void UpdatePlayButtons()
    {
        var rules = carousel.Carousel;
        Panel_btnHaye_bazi.Active = !rules.person_worldCup;
        leaguePanel.IsDisabled = rules.person_worldCup;
        foreach (var button in Panel_btnHaye_bazi.Children.OfType<Button>()) button.Interactable = rules.CanPlay;
        // Narrows what the loop has just written, so it must stay after it. If CanPlay is true and
        // the league is closed, this button goes off while practice and levels stay on. If CanPlay
        // is false, an open league can't turn it on.
        btn_raghib_shansi.Interactable &= leaguePanel.SelectedLeague.IsOpen;
    }

    private sealed class ArrivalActions(LobbyScreen lobby) : Component
    {
        protected override void OnStart()
        {
            var stadium = lobby.stadium;
            Audio.PlayMusic("music_map");
            CallAfter(0.5f, stadium.OnlineOpponent.start_Get_displayUsersForOnline);
            // The first case that applies wins. A missing team comes before the level briefing,
            // and detect_LevelUP is called only if neither applies; the lesson follows only when
            // it returns false.
            if (!FootballCareer.HasTeam) stadium.Open(new TeamChoiceWindow(stadium));
            else if (total_script.HalateMarhaleii_overScene) LevelBriefing.startGame(stadium, FootballProgress.NextLevel);
            else if (!LevelUp.detect_LevelUP(stadium)) stadium.Lessons.what_is_curr_stp(FootballProgress.HighestLevel);
            // Cleared whichever case was taken, so one request can't bring up the briefing again
            // at a later arrival.
            total_script.HalateMarhaleii_overScene = false;
            var stars = FootballProgress.ConsumeNewStars();
            // Has to follow the choice above, which may have opened a window.
            if (stars > 0 && !stadium.HasWindow) RunCoroutine(WonStarsAnimation.StarGHabl(lobby.Panel_btnHaye_bazi, stars, lobby.btn_marhalei));
        }
    }
}
