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
        world.Assets.Keep(Page.Sheets);
        Audio.PlayMusic("music_map");
        root.Add(new SceneObject("Sound") { Components = [new SoundBase(), new MusicBase()] });
        AddFeatures(new Page(root, new group_mgr(onPage: true)));
    }

    /// <summary>They start in this order.</summary>
    private static void AddFeatures(Page page)
    {
        ServerWords.AddTo(page);
        page.Add(new GiftNews(page.Windows));
        var shop = Shop.AddTo(page);
        SettingsView.AddTo(page);
        Decorations.AddTo(page);
        ReminderBell.AddTo(page);
        Rating.AddTo(page);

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
        var look = OwnLook.AddTo(page);
        var profiles = Profiles.AddTo(page, club.Tab, look.Profile.View, look.Profile.Cover, () => look.Editor);
        club.Asked.Add(profiles.btn_show_eftekharat_pelvariClub);
        challenge.NewcomerWon.Add(profiles.Pulse);
        challenge.Won.Add(Contests.CountChallenge);
        steps.Climbed.Add(Contests.CountChallenge);
        var players = new PlayerPanel(page, profiles.Open);
        var tournament = Tur_mgr.AddTo(page);
        GroupsTab.AddTo(page, group, players, start.FollowRoad, static name => MatchOption.InNews(name) is { } card ? new(card.Picture, card.Name) : null);
        Inbox.AddTo(page);
        myGrpBattle.AddTo(page, group, players);
        myTVKcup.AddTo(page, players);
        var cup = iranCup_mgr.AddTo(page, players);
        Leaderboards.AddTo(page, group, players, profiles, cup.Board, static () => NationalCup.IsOn);
        tv_mgr.AddTo(page, group, profiles);

        // The account
        userCtrl.AddTo(page, shop, moved: () => page.Server.my_displayProfile());
        PelvariCreditHomeButton.BindPelvariCreditHomeButton(page);
        hadie_update_1.AddTo(page);
        SocialPage.AddTo(page);

        // Football and the lessons
        StadiumGate.AddTo(page);
        HonourBadge.AddTo(page);
        var lessons = mainform_Eg_stp.AddTo(page, chests.Star.FoundFull);
        lessons.Entrust("tournoment_setare", tournament.tournoment_setare);
        StadiumNews.AddTo(page, lessons);

        // Offers, and the ways out of the game
        FreeRewards.AddTo(page, daily.AsFreeReward, StadiumGate.FreeChest(page));
        sale_mgr.AddTo(page, shop, static () => Tur_mgr.rank_Tur_Star_curr, static () => ruzane_chalesh.percent_Chalesh_progres_curr);
        CafeIntent.AddTo(page);
        AttributionTestUI_dvl.AddTo(page);
    }
}
