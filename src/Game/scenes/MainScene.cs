/*
 * Builds the main page in two stages: Build loads the sprite sheets, starts the music and creates
 * the page controller, and AddFeatures then attaches the features to that controller. The features
 * are linked by hand: what one AddTo returns is kept in a local variable and passed to later
 * features, or its events are connected to another feature's methods. A feature must therefore be
 * added before those that receive it.
 */
using Tarnvik.Account;
using Tarnvik.Board;
using Tarnvik.Football;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik;

internal static class MainScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        world.Assets.ReplaceLoadedSpriteSheets(MainPageController.AlwaysLoadedSpriteSheetNames);
        Audio.PlayMusic("music_map");
        root.Add(new SceneObject("Sound") { Components = [new SoundBase(), new MusicBase()] });
        AddFeatures(new MainPageController(root, new group_mgr(isOnMainPage: true)));
    }

    /// <summary>Adds all features to the main page. The order of the lines matters, because the features start in this order.</summary>
    private static void AddFeatures(MainPageController page)
    {
        ServerConnectionNotices.AddTo(page);
        page.Add(new GiftAnnouncements(page.Windows));
        // Kept because the step challenge, userCtrl and sale_mgr below all receive the same shop.
        var shop = Shop.AddTo(page);
        SettingsWindow.AddTo(page);
        GardenDecorations.AddTo(page);
        ReminderDisplay.AddTo(page);
        RatingPrompt.AddTo(page);

        var challenge = chalesh_mgr.AddTo(page);
        var club = pelvariClub.AddTo(page);

        var start = LevelOrCupStartButton.AddTo(page);
        var steps = big_chalesh.AddTo(page, shop, start);
        BrenmarGiftHud.AddToMainPage(page);
        main_dastan.AddTo(page, start);
        // Both daily_Reward and sandughBordZD receive these chests, and the lessons further down
        // are given the FullChestFound member of their Star.
        var chests = MainPageChests.AddTo(page, start);
        var daily = daily_Reward.AddTo(page, chests);
        sandughBordZD.AddTo(page, chests);

        var group = page.Add(new JoinedGroup(page.ServerClient));
        var look = PlayerAppearanceSync.AddTo(page);
        // The last argument is a lambda, so look.OpenEditor is read when the profile UI asks for
        // it, not while the page is being built.
        var profiles = PlayerProfileUi.AddTo(page, club.Tab, look.ProfileController.View, look.ProfileController.Cover, () => look.OpenEditor);
        club.OwnClubRequested.Add(profiles.btn_show_eftekharat_pelvariClub);
        challenge.NewPlayerTookPrize.Add(profiles.PulseAvatarButton);
        // A taken challenge prize and a completed step run the same handler, so both count as a
        // won challenge in the contests.
        challenge.PrizeTaken.Add(ContestScoring.AddWonChallengeToContests);
        steps.StepCompleted.Add(ContestScoring.AddWonChallengeToContests);
        var players = new PlayerMenu(page, profiles.Open);
        var tournament = Tur_mgr.AddTo(page);
        // The lambda turns an item code into the sprite and name of a football card, and gives
        // null if no card has that code.
        GroupsTab.AddTo(page, group, players, start.StartNewLevel,
            static name => FootballCard.FindByItemCode(name) is { } card ? new(card.SpriteName, card.Name) : null);
        HeartInbox.AddTo(page);
        myGrpBattle.AddTo(page, group, players);
        myTVKcup.AddTo(page, players);
        var cup = iranCup_mgr.AddTo(page, players);
        LeaderboardsTab.AddTo(page, group, players, profiles, cup.CreateLeaderboard, static () => NationalCup.IsRunning);
        tv_mgr.AddTo(page, group, profiles);

        // This callback uses the group created above. It runs when the player code changes, so
        // that the profile, trophies and membership are handled for the new code.
        userCtrl.AddTo(page, shop, onPlayerCodeChanged: () =>
        {
            page.ServerClient.my_displayProfile();
            page.ServerClient.TakeOverTrophies();
            // A player without a registered name can't use groups yet.
            if (!group_mgr.CanRegisterPlayerName) group.VerifyMembership();
        });
        PelvariCreditHomeButton.BindPelvariCreditHomeButton(page);
        hadie_update_1.AddTo(page);
        SocialNetworkIcon.AddTo(page);

        FootballMenuItems.AddTo(page);
        FootballWinStreakBadge.AddTo(page);
        var lessons = mainform_Eg_stp.AddTo(page, chests.Star.FullChestFound);
        // Passes the method itself, so registering the lesson does not begin a tournament.
        lessons.RegisterLesson("tournoment_setare", tournament.BeginTournamentIfNotRunning);
        FootballUnlockAnnouncer.AddTo(page, lessons);

        FreeRewardsWindow.AddButtonToSettings(page, daily.FreeRewardOffer, FootballMenuItems.CreateFreeChestReward(page));
        // The two lambdas let sale_mgr read the current rank and progress at the time it calls
        // them. Plain values would stay as they were when the page was built.
        sale_mgr.AddTo(page, shop, static () => Tur_mgr.rank_Tur_Star_curr, static () => ruzane_chalesh.percent_Chalesh_progres_curr);
        CafeIntent.AddLinkButtons(page);
        AttributionTestUI_dvl.AddButtonToSettings(page);
    }
}
