using Tarnvik.Account;
using Tarnvik.Board;
using Tarnvik.Football;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Net;
using Tarnvik.Progression;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>The scene with the main page: the page itself, and one line for each of its features.</summary>
internal static class MainScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        world.Assets.KeepOnlySheets(Page.ResidentSheets);
        Audio.PlayMusic("music_map");
        root.Add(new SceneObject("Sound") { Components = [new SoundBase(), new MusicBase()] });
        AddFeatures(new Page(root, new group_mgr(onPage: true)));
    }

    /// <summary>They start in this order.</summary>
    private static void AddFeatures(Page page)
    {
        ServerMessages.AddTo(page);
        page.Add(new GiftAnnouncements(page.Windows));
        var shop = Shop.AddTo(page);
        SettingsView.AddTo(page);
        GardenDecorations.AddTo(page);
        ReminderDisplay.AddTo(page);
        RatingPrompt.AddTo(page);

        // What is the player's own
        var challenge = chalesh_mgr.AddTo(page);
        var club = pelvariClub.AddTo(page);

        // The way into the levels
        var start = StartButton.AddTo(page);
        var steps = big_chalesh.AddTo(page, shop, start);
        BrenmarGiftHud.AddTo(page);
        main_dastan.AddTo(page, start);
        var chests = Chests.AddTo(page, start);
        var daily = daily_Reward.AddTo(page, chests);
        sandughBordZD.AddTo(page, chests);

        // What is shared with others
        var group = page.Add(new OwnGroup(page.Server));
        var look = PlayerLook.AddTo(page);
        var profiles = Profiles.AddTo(page, club.Tab, look.Profile.View, look.Profile.Cover, () => look.OpenEditor);
        club.OwnClubRequested.Add(profiles.btn_show_eftekharat_pelvariClub);
        challenge.NewcomerWon.Add(profiles.PulseAvatar);
        challenge.PrizeTaken.Add(Contests.AddWonChallenge);
        steps.StepReached.Add(Contests.AddWonChallenge);
        var players = new PlayerMenu(page, profiles.Open);
        var tournament = Tur_mgr.AddTo(page);
        GroupsTab.AddTo(page, group, players, start.StartRoadLevel, static name => OptionCard.FindByNewsName(name) is { } card ? new(card.SpriteName, card.Name) : null);
        HeartInbox.AddTo(page);
        myGrpBattle.AddTo(page, group, players);
        myTVKcup.AddTo(page, players);
        var cup = iranCup_mgr.AddTo(page, players);
        Leaderboards.AddTo(page, group, players, profiles, cup.CreateLeaderboard, static () => NationalCup.IsOn);
        tv_mgr.AddTo(page, group, profiles);

        // The account
        userCtrl.AddTo(page, shop, moved: () => page.Server.my_displayProfile());
        PelvariCreditHomeButton.BindPelvariCreditHomeButton(page);
        hadie_update_1.AddTo(page);
        SocialPageIcon.AddTo(page);

        // Football and the lessons
        StadiumEntrance.AddTo(page);
        HonourStreakBadge.AddTo(page);
        var lessons = mainform_Eg_stp.AddTo(page, chests.Star.FoundFull);
        lessons.RegisterLesson("tournoment_setare", tournament.BeginIfNotRunning);
        StadiumNews.AddTo(page, lessons);

        // Offers, and the ways out of the game
        FreeRewardsWindow.AddTo(page, daily.AsFreeReward, StadiumEntrance.FreeChestReward(page));
        sale_mgr.AddTo(page, shop, static () => Tur_mgr.rank_Tur_Star_curr, static () => ruzane_chalesh.percent_Chalesh_progres_curr);
        CafeIntent.AddTo(page);
        AttributionTestUI_dvl.AddTo(page);
    }
}
