/*
 * Lays out the football lobby and keeps its play buttons in step with the character and league on
 * show. The constructor builds the element tree, and UpdatePlayButtons then runs once by hand and
 * again on each change of the carousel or the league panel. The chosen league is handed to
 * StadiumScene, which keeps it for the next lobby. Windows for chests and cards call
 * RefreshAfterWindowClosed to redraw what they may have changed. What greets the player is left to
 * LobbyArrivalActions, whose OnStart opens a window, a briefing or a lesson and may play the star
 * animation.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The first screen of the football game, with the player's team, the leagues, and the buttons that start a game.</summary>
internal sealed class StadiumLobbyScreen : Element
{
    private const float PlayerPortraitSize = 84;

    private readonly StadiumScene stadium;
    private readonly FootballerCarouselView carousel;
    private readonly LeagueChoicePanel leaguePanel;
    private readonly Element Panel_btnHaye_bazi = FootballUi.CreateLayoutArea("Panel_btnHaye_bazi");
    private readonly Button btn_raghib_shansi, btn_marhalei;
    /// <summary>
    /// The profile button keeps this element for good; only its child is exchanged when the
    /// portrait changes.
    /// </summary>
    private readonly Element playerPortrait = new("portrait") { Size = (PlayerPortraitSize, PlayerPortraitSize) };

    /// <summary>
    /// ShowLobby runs this constructor before StadiumScene.Show clears the window stack. A window
    /// opened here would be removed again at once, so such work belongs in LobbyArrivalActions.
    /// </summary>
    public StadiumLobbyScreen(StadiumScene stadium) : base("main_form_football")
    {
        this.stadium = stadium;
        Anchor = Anchor.Stretch;
        BackKeyAction = stadium.ReturnToMainPage;
        carousel = new FootballerCarouselView(stadium);
        // Null means that the player hasn't changed the league during this visit. Any other value
        // is the choice carried over from an earlier lobby, even across a reload of the scene.
        leaguePanel = new LeagueChoicePanel(stadium.SelectedLeague).At(360, 961);
        btn_raghib_shansi = Dialog.CreateButtonWithArrow(
            "btn_raghib_shansi", "مسابقه", () => OpponentSearch.realtimeConnect(stadium, leaguePanel.SelectedLeague))
            .At(360, 1166);
        (btn_raghib_shansi.Size, btn_raghib_shansi.HasCost) = ((384, 132), true);
        btn_marhalei = UiFactory.CreateIconButton("btn_marhalei", Skin.RoundVioletButton, "flag", 100, () => stadium.Open(new FootballLevelListWindow(stadium)))
            .WithCaption("مرحلهها").WithChildren(FootballUi.CreateLevelStar(FootballLevelProgress.NextLevel, 52).At(88, 8)).At(80, 1184);
        // Membership of this panel has an effect: UpdatePlayButtons enables its direct child
        // buttons by CanPlay and hides them all on the world cup page.
        Panel_btnHaye_bazi.WithChildren(btn_raghib_shansi,
            UiFactory.CreateIconButton(
                "btn_tamrin", Skin.RoundBlueButton, "challenge_daily", 100, () => SceneTransition.ChangeSceneWhileCovered(() => Practice.bazi_offline(stadium)))
                .WithCaption("تمرین").At(640, 1184),
            btn_marhalei, CreateOnlineOpponentButton());
        this.WithChildren(new BackgroundImage("stadium", "fb_stadium") { VisibleWidth = float.PositiveInfinity },
            FootballUi.CreateLayoutArea().WithChildren(carousel, leaguePanel, CreateTeamPlaque(), CreateChestsButton(), CreateCardsButton())
                .WithChildren(CreateTopBar()).WithChildren(Panel_btnHaye_bazi));

        carousel.Changed.Add(UpdatePlayButtons);
        leaguePanel.Changed.Add(UpdatePlayButtons);
        // The value in StadiumScene outlives this screen, so the next lobby starts from the same
        // league until ReturnToMainPage sets it back to null. It is written only on Changed, so
        // building the lobby doesn't turn a null into a choice.
        leaguePanel.Changed.Add(() => stadium.SelectedLeague = leaguePanel.SelectedLeague);
        // Sets the first state, which no signal reports to this screen. The buttons and the panel
        // must exist by now.
        UpdatePlayButtons();
        Add(new selectBazikon_Eg_stp(stadium, carousel));
        Add(new LobbyArrivalActions(this));
    }

    /// <summary>The sprite sheets of the lobby, including those of characters outside the screen, so that scrolling never waits for images.</summary>
    public static string[] RequiredSpriteSheets =>
    [
        "fb_stadium", "leagues", "card_back", "chest_plain_closed", "chest_plain_icing",
        .. FootballCareer.Team.Players.Select(static player => player.SpriteName),
    ];

    private IEnumerable<Element> CreateTopBar()
    {
        var me = MatchSide.Me;
        yield return new BalanceCounter("coins", "coin", stadium.OpenCoinShop) { Size = (200, 60) }.ShowBalance(Wallet.Coins).At(112, 48);
        yield return CreateGemCounter().At(296, 48);
        // The number of cups is formatted once, when the bar is built, while coins and gems are
        // tied to their Wallet values.
        yield return MakeCounterNarrower(new BalanceCounter("cups", "cup") { NumberText = NumberAndTimeFormat.FormatThousands(me.CupCount) }).At(450, 48);
        yield return new Button("btn_profile", $"fb_ring_{me.Team.SpriteKey}")
        {
            Size = (PlayerPortraitSize, PlayerPortraitSize), OnClicked = { () => stadium.Open(CareerWindow.Build()) },
        }.WithChildren(playerPortrait.WithChildren(me.CreatePortrait(PlayerPortraitSize)), FootballUi.CreateLevelStar(me.Level, 42).At(14, 72)).At(578, 50);
        yield return UiFactory.CreateIconButton("btn_main_page", Skin.RoundVioletButton, "back", 80, stadium.ReturnToMainPage).At(670, 52);
    }

    internal static BalanceCounter CreateGemCounter() => MakeCounterNarrower(new BalanceCounter("gems", "gem").ShowBalance(Wallet.Gems));

    /// <summary>
    /// Works on the counter passed in and returns it for chaining. At the full width of 200, gems
    /// around 296 would begin at 196 and run into the coins, which end at 212; at 144 they begin at
    /// 224.
    /// </summary>
    private static BalanceCounter MakeCounterNarrower(BalanceCounter counter)
    {
        counter.Size = (144, 60);
        counter.Number.Offset = (-24, -1);
        counter.Number.Size = (74, 44);
        return counter;
    }

    private Element CreateTeamPlaque() => UiFactory.CreatePanelImage(Skin.TitlePlaque, 370, 84, "team").At(360, 160).WithChildren(
        FootballUi.CreateTextLine(FootballCareer.Team.Name, TextStyles.Title with { FontSize = 38 }, 200, "txt_team").WithOffsetFromTopCentre(-8, 38),
        UiFactory.CreateIcon(FootballCareer.Team.CrestSpriteName, 112).At(340, 40),
        UiFactory.CreateIconButton("btn_team", Skin.RoundBlueButton, "refresh", 72, () => stadium.Open(new TeamChoiceWindow(stadium))).At(28, 42));

    private Button CreateChestsButton()
    {
        var badge = FootballUi.CreateBadge("!").At(76, 8);
        var button = UiFactory.CreateIconButton("btn_sandoogh", Skin.RoundOrangeButton, "chest_plain_closed", 90,
            () => stadium.Open(new FootballChestsWindow(stadium, RefreshAfterWindowClosed)));
        // Relies on the icon button having a child named "icon" that is an Image; a child of
        // another type would make the cast throw.
        FootballChestKind.etaye_sandoogh_free.ApplyChestColors((Image)button.Find("icon")!);
        // Each new clock value leads to a fresh look at HasAvailableChestAction, so the badge can
        // appear while the player does nothing. The clock value itself isn't used.
        button.Add(new ValueWatcher<long>(static () => DeviceClock.Now, _ => badge.Active = sandoogh.HasAvailableChestAction));
        return button.WithCaption("صندوقها").WithChildren(badge).At(62, 212);
    }

    private Button CreateCardsButton() =>
        UiFactory.CreateIconButton(
            "btn_options", Skin.RoundGreenButton, "card_back", 90, () => stadium.Open(new CardCollectionWindow(stadium, RefreshAfterWindowClosed)))
            .WithCaption("کارتها")
            .At(658, 212);

    /// <summary>Creates the button for online opponents. Its green light shows that the server has found an opponent for the next match.</summary>
    private Button CreateOnlineOpponentButton()
    {
        var opponentButton = UiFactory.CreateIconButton("btn_online", Skin.RoundBlueButton, "friends", 64, playOnline).WithCaption("حریف").At(660, 734);
        var faal_Online = UiFactory.CreatePanelImage(Skin.GreenBadge, 26, 27, "faal_Online").At(56, 8);
        // Read in each frame, because the server's answer can arrive at any time while the lobby
        // is shown.
        opponentButton.Add(new FrameAction(() => faal_Online.Active = stadium.OnlineOpponents.halate_Online));
        return opponentButton.WithChildren(faal_Online);
    }

    private void playOnline()
    {
        if (stadium.OnlineOpponents.OtherPlayerName is { } name)
        {
            // Accepting goes through btn_raghib_shansi, so the match starts with the league
            // selected in the panel and under that button's own conditions. The league's state is
            // read once here, as the window is built.
            stadium.Open(WindowBuilder.CreateQuestionWindow("panel_harif_Online", "حریفت آماده است", $"{name} برای مسابقهٔ بعدی منتظر توست.",
                new Button("btn_playOnline", Skin.GreenButton, "مسابقه")
                {
                    OnClicked = { btn_raghib_shansi.ClickIfUsable }, IsInteractable = leaguePanel.SelectedLeague.IsOpen, HasCost = true,
                },
                new Button("btn_later", Skin.GreyButton, "بعداً")));
            return;
        }
        // Starts a new search and doesn't wait for it: the message opens at once, and the next
        // press looks at OtherPlayerName again.
        stadium.OnlineOpponents.start_Get_displayUsersForOnline();
        stadium.Open(Dialog.CreateMessageDialog("panel_tozih_Online", "حریف آنلاین", UiFactory.CreateIcon("no_network", 200),
            "هنوز حریف آنلاینی پیدا نشده است.\nتا آن وقت با حریفهای ورزشگاه بازی کن."));
    }

    /// <summary>Updates the portrait, the characters and the league's entry fee, which may have changed while the window was open.</summary>
    private void RefreshAfterWindowClosed()
    {
        playerPortrait.ClearChildren().WithChildren(MatchSide.Me.CreatePortrait(PlayerPortraitSize));
        // The character that is shown may come from a chest that the player has just opened.
        if (carousel.Carousel.CanPlay) FootballCareer.entekhabMainPlayer = carousel.Carousel.mainPlayerUI;
        carousel.Refresh();
        leaguePanel.set_lig_coins_cups_vorood();
    }

    private void UpdatePlayButtons()
    {
        var footballerCarousel = carousel.Carousel;
        // The world cup page has no match to start from this screen, so the buttons vanish and the
        // league panel is disabled.
        Panel_btnHaye_bazi.Active = !footballerCarousel.person_worldCup;
        leaguePanel.IsDisabled = footballerCarousel.person_worldCup;
        foreach (var button in Panel_btnHaye_bazi.Children.OfType<Button>()) button.IsInteractable = footballerCarousel.CanPlay;
        // The loop gives every button the same value, and this line then takes the league into
        // account for one of them. With CanPlay true and a closed league the result is false here
        // and true for practice. Placed before the loop, it would be overwritten.
        btn_raghib_shansi.IsInteractable &= leaguePanel.SelectedLeague.IsOpen;
    }

    private sealed class LobbyArrivalActions(StadiumLobbyScreen lobby) : Component
    {
        protected override void OnStart()
        {
            var stadium = lobby.stadium;
            Audio.PlayMusic("music_map");
            CallAfter(0.5f, stadium.OnlineOpponents.start_Get_displayUsersForOnline);
            // Only the first matching case runs. The team choice comes first, also when it must
            // reopen after a demo. The level-up check is reached only with a team and no pending
            // briefing, and a lesson only if that check returns false.
            if (!FootballCareer.HasChosenTeam || TeamChoiceWindow.MustReopenAfterDemo) stadium.Open(new TeamChoiceWindow(stadium));
            else if (total_script.HalateMarhaleii_overScene) FootballLevelBriefing.startGame(stadium, FootballLevelProgress.NextLevel);
            else if (!LevelUpNotice.detect_LevelUP(stadium)) stadium.FootballLessons.what_is_curr_stp(FootballLevelProgress.HighestWonLevel);
            // Reset after the choice above has read it, whichever case ran, so the same request
            // isn't answered twice.
            total_script.HalateMarhaleii_overScene = false;
            var stars = FootballLevelProgress.GetAndResetNewStars();
            // Comes after the choice above, because a window opened there suppresses the
            // animation. With zero stars nothing is played.
            if (stars > 0 && !stadium.HasOpenWindow) RunCoroutine(WonStarsAnimation.StarGHabl(lobby.Panel_btnHaye_bazi, stars, lobby.btn_marhalei));
        }
    }
}
