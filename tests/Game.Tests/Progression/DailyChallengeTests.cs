namespace Tarnvik.Game.Tests.Progression;

public class DailyChallengeTests
{
    private const string Kind = "chaleshRuzane_active", Goal = "chaleshTedad_lazem";
    private const string Progress = "ch_gerefteShodeTotal", Waiting = "ch_tedadBeforLevel";

    [Fact]
    public void Each_weekday_has_its_kind_and_pays_once()
    {
        using var game = new TownGame();
        var coins = game.Coins;
        for (var day = 0; day < 8; day++)
        {
            game.OnDay(day);
            var goal = game.Store.Int(Goal);
            Assert.Equal([day % 7 + 1, 0], game.Store.Ints(Kind, Progress));
            game.Do(game.One<chalesh_mgr>().daryaft_jayeze);

            game.Store.Set((Waiting, goal + 3), ("kharid_chandom", day + 1));
            game.Home();
            // Left before the ring has told it: the prize still waits.
            game.Home();
            Assert.Equal([goal, goal, 0], game.Store.Ints(Goal, Progress, Waiting));
            game.Press("btn_daily_challenge");
            game.Press("btn_daryaft_jayeze");
            game.Home();
            game.Do(game.One<chalesh_mgr>().daryaft_jayeze);
            Assert.False(game.Shows("btn_daily_challenge"));
            Assert.Equal(coins + 100 * (day + 1), game.Coins);
        }
        var results = game.Heard(Endpoints.addTur_Chalesh_Result);
        Assert.Equal(8, results.Length);
        Assert.Equal(("Chalesh_Friday", "100", "1"), (results[6]["name_Tur_Chalesh"], results[6]["rewardTurChalesh"], results[6]["numKharid"]));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(3, 2, 45)] // the heart of sugar
    [InlineData(1, 7, 3)] // three cherries
    public void A_won_level_brings_what_it_holds(int day, int won, int expected)
    {
        using var game = new TownGame(won);
        game.OnDay(day);
        game.Store.Set(Waiting, 1);
        game.Win();
        Assert.Equal(1 + expected, game.Store.Int(Waiting));
    }

    [Fact]
    public void Jelly_counts_for_the_day_of_the_win_and_for_its_step()
    {
        using var game = new TownGame(won: 10);
        game.OnDay(3);
        game.Store.Set((Waiting, 9), ("user_step_num_chbig", 5));
        game.Later(24);
        var level = game.Win();
        var jelly = game.Store.Int(Waiting);
        Assert.InRange(jelly, 10, level.field!.squaresArray.Count(static cell => !cell.IsNone()) - 1);
        Assert.Equal([5, jelly], game.Store.Ints(Kind, "chbig_tedadBeforLevel_5"));
    }

    [Theory]
    [InlineData(6, 1, 0, 0)]
    [InlineData(6, 2, 3, 2)] // reached, though the page has not seen it
    [InlineData(5, 1, 3, 1)]
    public void A_loss_breaks_only_a_streak_that_is_not_complete(int day, int waiting, int progressAfter, int waitingAfter)
    {
        using var game = new TownGame();
        game.OnDay(day);
        game.Store.Set((Goal, 5), (Progress, 3), (Waiting, waiting));
        game.Lose();
        Assert.Equal([progressAfter, waitingAfter], game.Store.Ints(Progress, Waiting));
    }

    [Fact]
    public void A_prize_taken_after_midnight_leaves_the_new_day_its_own()
    {
        using var game = new TownGame();
        game.OnDay(0);
        game.Store.Set(Waiting, 99);
        game.Home(4);
        game.Later(16);
        game.Press("btn_daryaft_jayeze");
        game.Home(1);
        Assert.Equal([2, 0, 1], game.Store.Ints(Kind, Progress, "Statue_tedad_Chalesh_Saturday1"));
        Assert.True(game.Shows("btn_daily_challenge"));

        game.Later(24);
        game.World.Run(4);
        Assert.Equal(3, game.Store.Int(Kind));
    }

    /// <summary>The player has closed the window, or the game, or has played on over midnight.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_prize_that_was_won_comes_whatever_the_player_closes(bool seen)
    {
        using var game = new TownGame();
        game.OnDay(0);
        var coins = game.Coins;
        game.Store.Set(Waiting, 99);
        if (seen)
        {
            game.Home(4);
            game.Press("btn_daily_challenge");
            game.Press("tozih_chalesh/btn_close");
            Assert.Equal(coins + 100, game.Coins);
        }
        game.OnDay(1);
        game.Home(4);
        Assert.Equal((!seen, coins + 100), (game.Shows("panel_chalesh_owed"), game.Coins));
        game.Home(4);
        Assert.Equal([2, 0, 1], game.Store.Ints(Kind, Progress, "Statue_tedad_Chalesh_Saturday1"));
        Assert.Equal((false, coins + 100), (game.Shows("panel_chalesh_owed"), game.Coins));
    }

    [Fact]
    public void A_beginner_learns_when_it_opens_and_is_paid_for_a_goal_that_was_met_before()
    {
        using var game = new TownGame(won: chalesh_mgr.Opens - 1);
        game.OnDay(0);
        var coins = game.Coins;
        game.Press("btn_daily_challenge");
        Assert.True(game.Shows("Panel_tozih_Active_chalesh_Ruzane"));
        game.Press("btn_ok");
        game.Store.Set(Waiting, 99);
        game.Home();
        game.Press("btn_daily_challenge");
        game.Press("btn_daryaft_jayeze");
        Assert.Equal(coins + 100, game.Coins);
    }

    [Fact]
    public void Prizes_of_several_days_wait_for_who_only_plays_on()
    {
        using var game = new TownGame();
        var coins = game.Coins;
        for (var day = 0; day < 3; day++)
        {
            game.OnDay(day);
            game.World.Do(() => ruzane_chalesh.Begin());
            if (day < 2) game.Store.Set(Waiting, 99);
        }
        game.Home(4);
        for (var prize = 1; prize <= 2; prize++)
        {
            Assert.Equal((true, coins + 100 * prize), (game.Shows("panel_chalesh_owed"), game.Coins));
            game.Press("panel_chalesh_owed/btn_ok");
            game.World.Run(4);
        }
        Assert.False(game.Shows("panel_chalesh_owed"));
    }

    [Fact]
    public void The_news_come_in_order_and_the_start_button_works_meanwhile()
    {
        using var game = new TownGame();
        game.OnDay(2);
        game.Store.Set((Waiting, 2), ("user_step_num_chbig", 1), ("chbig_tedadBeforLevel_1", 3), ("afzayesh_star_level_morv", 3));
        game.Home();
        foreach (var icon in (string[])["btn_daily_challenge", "btn_ten_steps"])
        {
            Assert.False(game.Shows($"{icon}/ring/gain"));
            Assert.True(game.World.RunUntil(() => game.Shows($"{icon}/ring/gain"), 5));
            Assert.Equal(3, game.Store.Int("SandughSetare_Number"));
        }
        game.Press("btnStart", 3);
        Assert.Equal("game", game.World.Scenes.ActiveName);
        game.Home();
        Assert.Equal([2, 3], game.Store.Ints(Progress, "user_step_value_chbig_1"));
    }

    [Fact]
    public void Killed_at_any_save_the_prize_waits_or_is_paid()
    {
        var outcomes = new HashSet<bool>();
        foreach (var kill in Kill.AtEachSave(upTo: 2))
        {
            int before;
            using (var page = new MainScene.MainPage(kill.Store, static made => made.Set("akharinMarhale", 30)))
            {
                kill.Store.Set(Progress, kill.Store.Int(Goal));
                before = kill.Store.Int("coinNumber");
                page.Do(page.One<chalesh_mgr>().show_chalesh_Ruzane);
                kill.Arm();
                page.Press("btn_daryaft_jayeze", 2);
            }
            using var next = new MainScene.MainPage(kill.Remains());
            var waits = next.Do(static () => ruzane_chalesh.PrizeWaits);
            Assert.Equal(before + (waits ? 0 : 100), next.Coins);
            outcomes.Add(waits);
        }
        Assert.Equal(2, outcomes.Count);
    }

    [Fact]
    public void A_prize_that_the_player_has_looked_at_does_not_open_by_itself()
    {
        using var game = new TownGame();
        game.OnDay(2);
        game.Store.Set(Waiting, 99);
        game.Home();
        game.Press("btn_daily_challenge", 5);
        game.Press("tozih_chalesh/btn_close", 3);
        Assert.False(game.Shows("tozih_chalesh"));
    }
}
