namespace Tarnvik.Game.Tests.Progression;

public class DailyChallengeTests
{
    private const string KindKey = "chaleshRuzane_active", GoalKey = "chaleshTedad_lazem";
    private const string ProgressKey = "ch_gerefteShodeTotal", UnshownProgressKey = "ch_tedadBeforLevel";

    [Fact]
    public void Each_weekday_has_its_kind_and_pays_once()
    {
        using var game = new TestGameWithTown();
        var coins = game.Coins;
        for (var day = 0; day < 8; day++)
        {
            game.OpenMainPageOnDay(day);
            var goal = game.Store.Int(GoalKey);
            Assert.Equal([day % 7 + 1, 0], game.Store.GetInts(KindKey, ProgressKey));
            game.Do(game.FindComponent<chalesh_mgr>().daryaft_jayeze);

            game.Store.Set((UnshownProgressKey, goal + 3), ("kharid_chandom", day + 1));
            game.OpenMainPage();
            // Left before the ring has told it: the prize still waits.
            game.OpenMainPage();
            Assert.Equal([goal, goal, 0], game.Store.GetInts(GoalKey, ProgressKey, UnshownProgressKey));
            game.PressButton("btn_daily_challenge");
            game.PressButton("btn_daryaft_jayeze");
            game.OpenMainPage();
            game.Do(game.FindComponent<chalesh_mgr>().daryaft_jayeze);
            Assert.False(game.IsVisible("btn_daily_challenge"));
            Assert.Equal(coins + 100 * (day + 1), game.Coins);
        }
        var results = game.RequestsTo(Endpoints.addTur_Chalesh_Result);
        Assert.Equal(8, results.Length);
        Assert.Equal(("Chalesh_Friday", "100", "1"), (results[6]["name_Tur_Chalesh"], results[6]["rewardTurChalesh"], results[6]["numKharid"]));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(3, 2, 45)] // the heart of sugar
    [InlineData(1, 7, 3)] // three cherries
    public void A_won_level_brings_what_it_holds(int day, int won, int expected)
    {
        using var game = new TestGameWithTown(won);
        game.OpenMainPageOnDay(day);
        game.Store.Set(UnshownProgressKey, 1);
        game.WinLevel();
        Assert.Equal(1 + expected, game.Store.Int(UnshownProgressKey));
    }

    [Fact]
    public void Jelly_counts_for_the_day_of_the_win_and_for_its_step()
    {
        using var game = new TestGameWithTown(won: 10);
        game.OpenMainPageOnDay(3);
        game.Store.Set((UnshownProgressKey, 9), ("user_step_num_chbig", 5));
        game.SkipHours(24);
        var level = game.WinLevel();
        var jelly = game.Store.Int(UnshownProgressKey);
        Assert.InRange(jelly, 10, level.field!.squaresArray.Count(static cell => !cell.IsNone()) - 1);
        Assert.Equal([5, jelly], game.Store.GetInts(KindKey, "chbig_tedadBeforLevel_5"));
    }

    [Theory]
    [InlineData(6, 1, 0, 0)]
    [InlineData(6, 2, 3, 2)] // reached, though the page has not seen it
    [InlineData(5, 1, 3, 1)]
    public void A_loss_breaks_only_a_streak_that_is_not_complete(int day, int waiting, int progressAfter, int waitingAfter)
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(day);
        game.Store.Set((GoalKey, 5), (ProgressKey, 3), (UnshownProgressKey, waiting));
        game.LoseLevel();
        Assert.Equal([progressAfter, waitingAfter], game.Store.GetInts(ProgressKey, UnshownProgressKey));
    }

    [Fact]
    public void A_prize_taken_after_midnight_leaves_the_new_day_its_own()
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(0);
        game.Store.Set(UnshownProgressKey, 99);
        game.OpenMainPage(4);
        game.SkipHours(16);
        game.PressButton("btn_daryaft_jayeze");
        game.OpenMainPage(1);
        Assert.Equal([2, 0, 1], game.Store.GetInts(KindKey, ProgressKey, "Statue_tedad_Chalesh_Saturday1"));
        Assert.True(game.IsVisible("btn_daily_challenge"));

        game.SkipHours(24);
        game.World.Run(4);
        Assert.Equal(3, game.Store.Int(KindKey));
    }

    /// <summary>The player has closed the window, or the game, or has played on over midnight.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_prize_that_was_won_comes_whatever_the_player_closes(bool seen)
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(0);
        var coins = game.Coins;
        game.Store.Set(UnshownProgressKey, 99);
        if (seen)
        {
            game.OpenMainPage(4);
            game.PressButton("btn_daily_challenge");
            game.PressButton("tozih_chalesh/btn_close");
            Assert.Equal(coins + 100, game.Coins);
        }
        game.OpenMainPageOnDay(1);
        game.OpenMainPage(4);
        Assert.Equal((!seen, coins + 100), (game.IsVisible("panel_chalesh_owed"), game.Coins));
        game.OpenMainPage(4);
        Assert.Equal([2, 0, 1], game.Store.GetInts(KindKey, ProgressKey, "Statue_tedad_Chalesh_Saturday1"));
        Assert.Equal((false, coins + 100), (game.IsVisible("panel_chalesh_owed"), game.Coins));
    }

    [Fact]
    public void A_beginner_learns_when_it_opens_and_is_paid_for_a_goal_that_was_met_before()
    {
        using var game = new TestGameWithTown(won: chalesh_mgr.UnlockLevel - 1);
        game.OpenMainPageOnDay(0);
        var coins = game.Coins;
        game.PressButton("btn_daily_challenge");
        Assert.True(game.IsVisible("Panel_tozih_Active_chalesh_Ruzane"));
        game.PressButton("btn_ok");
        game.Store.Set(UnshownProgressKey, 99);
        game.OpenMainPage();
        game.PressButton("btn_daily_challenge");
        game.PressButton("btn_daryaft_jayeze");
        Assert.Equal(coins + 100, game.Coins);
    }

    [Fact]
    public void Prizes_of_several_days_wait_for_who_only_plays_on()
    {
        using var game = new TestGameWithTown();
        var coins = game.Coins;
        for (var day = 0; day < 3; day++)
        {
            game.OpenMainPageOnDay(day);
            game.World.Do(() => ruzane_chalesh.BeginDay());
            if (day < 2) game.Store.Set(UnshownProgressKey, 99);
        }
        game.OpenMainPage(4);
        for (var prize = 1; prize <= 2; prize++)
        {
            Assert.Equal((true, coins + 100 * prize), (game.IsVisible("panel_chalesh_owed"), game.Coins));
            game.PressButton("panel_chalesh_owed/btn_ok");
            game.World.Run(4);
        }
        Assert.False(game.IsVisible("panel_chalesh_owed"));
    }

    [Fact]
    public void The_news_come_in_order_and_the_start_button_works_meanwhile()
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(2);
        game.Store.Set((UnshownProgressKey, 2), ("user_step_num_chbig", 1), ("chbig_tedadBeforLevel_1", 3), ("afzayesh_star_level_morv", 3));
        game.OpenMainPage();
        foreach (var icon in (string[])["btn_daily_challenge", "btn_ten_steps"])
        {
            Assert.False(game.IsVisible($"{icon}/ring/gain"));
            Assert.True(game.World.RunUntil(() => game.IsVisible($"{icon}/ring/gain"), 5));
            Assert.Equal(3, game.Store.Int("SandughSetare_Number"));
        }
        game.PressButton("btnStart", 3);
        Assert.Equal("game", game.World.Scenes.ActiveName);
        game.OpenMainPage();
        Assert.Equal([2, 3], game.Store.GetInts(ProgressKey, "user_step_value_chbig_1"));
    }

    [Fact]
    public void Killed_at_any_save_the_prize_waits_or_is_paid()
    {
        var outcomes = new HashSet<bool>();
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 2))
        {
            int before;
            using (var page = new MainScene.MainPage(kill.Store, static made => made.Set("akharinMarhale", 30)))
            {
                kill.Store.Set(ProgressKey, kill.Store.Int(GoalKey));
                before = kill.Store.Int("coinNumber");
                page.Do(page.FindComponent<chalesh_mgr>().show_chalesh_Ruzane);
                kill.StartCounting();
                page.PressButton("btn_daryaft_jayeze", 2);
            }
            using var next = new MainScene.MainPage(kill.ReopenStore());
            var waits = next.Do(static () => ruzane_chalesh.IsPrizeWaiting);
            Assert.Equal(before + (waits ? 0 : 100), next.Coins);
            outcomes.Add(waits);
        }
        Assert.Equal(2, outcomes.Count);
    }

    [Fact]
    public void A_prize_that_the_player_has_looked_at_does_not_open_by_itself()
    {
        using var game = new TestGameWithTown();
        game.OpenMainPageOnDay(2);
        game.Store.Set(UnshownProgressKey, 99);
        game.OpenMainPage();
        game.PressButton("btn_daily_challenge", 5);
        game.PressButton("tozih_chalesh/btn_close", 3);
        Assert.False(game.IsVisible("tozih_chalesh"));
    }
}
