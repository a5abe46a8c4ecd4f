/*
 * Tests how wins climb the ten steps, with and without the event. A win leaves its progress under
 * UnshownProgressKey, and a visit to the main page adds it to StepValueKey and moves the step on
 * when the goal is reached. Tests prepare these numbers in the store, act through levels, buttons
 * or replies of the town's server, and compare the numbers afterwards. The order matters: what a
 * visit should take in must be stored before the page is opened.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Progression;

public class TenStepsTests
{
    private const string StepKey = "user_step_num_chbig";

    /// <summary>
    /// What visits to the main page have already added up for a step.
    /// </summary>
    private static string StepValueKey(int step) => $"user_step_value_chbig_{step}";
    /// <summary>
    /// What wins have brought for a step since the page was last seen.
    /// </summary>
    private static string UnshownProgressKey(int step) => $"chbig_tedadBeforLevel_{step}";

    /// <summary>
    /// Uses the prepare callback to switch the event on before the game is handed to the test; the
    /// store itself isn't touched.
    /// </summary>
    private static TestGameWithTown CreateEventGame(int won) => new(won, prepare: static _ => StepSettings.Current.cashChallengeV2Enabled = true);

    [Theory]
    [InlineData(50, 30, 0, 2, 50, 0)] // what one win brings too much is lost
    [InlineData(50, 30, 7, 2, 50, 7)] // later ones have counted for the next step
    [InlineData(50, 30, 999, 2, 50, 15)] // one step at most
    [InlineData(50, 9, 0, 1, 49, 0)]
    [InlineData(0, 0, 0, 1, 40, 0)] // a step without a goal is not climbed by a visit
    public void A_visit_takes_in_what_waits(int goal, int waiting, int forNext, int step, int value, int valueOfNext)
    {
        using var game = new TestGameWithTown();
        game.Store.Set((StepKey, 1), ("step1_param_ch_big", goal), (StepValueKey(1), 40), (UnshownProgressKey(1), waiting), (UnshownProgressKey(2), forNext));
        game.OpenMainPage();
        Assert.Equal([step, value, valueOfNext], game.Store.GetInts(StepKey, StepValueKey(1), StepValueKey(2)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Once_a_step_is_reached_wins_count_for_the_next_before_the_page_is_seen(bool ofEvent)
    {
        using var game = ofEvent ? CreateEventGame(won: 10) : new TestGameWithTown(won: 10);
        // With 49 of 50, the first win ends step 1 and the second has to count for step 2.
        game.Store.Set((StepKey, 1), (StepValueKey(1), 49), ("step1_param_ch_big", 50));
        for (var win = 0; win < 2; win++)
        {
            var level = game.OpenNextLevel();
            // The win is forced by setting the status, which has to wait until the level is really
            // being played.
            Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Playing, 30));
            game.Do(() =>
            {
                level.chaleshBig_multicolor = 4;
                // Events get their items through this call and other games through the field
                // above, so setting both serves the two rows.
                level.AddCashChallengeUnits(2, 4, level.CashChallengeGeneration);
                level.GameStatus = GameState.PreWinAnimations;
            });
            game.World.Run(5);
        }
        // Without a visit the step is still 1, yet the second win's 4 items already wait under
        // step 2.
        Assert.Equal([1, 4], [game.Store.Int(StepKey), game.Store.Int(UnshownProgressKey(2))]);
        game.OpenMainPage();
        Assert.Equal([2, 50, 4], game.Store.GetInts(StepKey, StepValueKey(1), StepValueKey(2)));
    }

    [Fact]
    public void Two_steps_that_were_reached_together_are_celebrated_on_two_visits()
    {
        using var game = new TestGameWithTown(won: 30);
        // Both steps have enough waiting at the start: 49 + 1 reaches 50, and 999 is plenty for
        // step 2.
        game.Store.Set((StepKey, 1), ("step1_param_ch_big", 50), (StepValueKey(1), 49), (UnshownProgressKey(1), 1), (UnshownProgressKey(2), 999));
        for (var step = 2; step <= 3; step++)
        {
            game.OpenMainPage();
            // Each visit must show the window for its own step; the message names the visit that
            // failed.
            Assert.True(game.World.RunUntil(() => game.IsVisible("Panel_chalesh_big_run"), 20), $"{step}");
            Assert.Equal(step, game.Store.Int(StepKey));
        }
    }

    [Fact]
    public void An_old_season_ends_once_and_its_winners_stay_in_the_club()
    {
        using var game = new TestGameWithTown(prepare: static store => store.Set((StepKey, 10), (StepValueKey(4), 7)));
        // Creating the game already ends the season: steps and values are 0, and the winner on
        // step 10 has a club state of 1.
        Assert.Equal([0, 0, 9, 1, 30], game.Store.GetInts(StepKey, StepValueKey(4), "karbar_activeinBeforNaghdi", "my_pelvariClub_state", "code_Config"));
        // The same kind of progress is stored once more, and this time it must survive a visit.
        game.Store.Set((StepKey, 4), (StepValueKey(4), 7));
        game.OpenMainPage();
        Assert.Equal([4, 7], game.Store.GetInts(StepKey, StepValueKey(4)));
    }

    [Fact]
    public void Who_climbs_anew_keeps_the_honour_of_the_best_step()
    {
        using var game = new TestGameWithTown();
        // Step 10 is reported before step 1, so the honour shows whether the lower report replaced
        // the higher one.
        foreach (var step in (int[])[10, 1])
        {
            game.Store.Set(StepKey, step);
            game.Do(() => game.Client.startupdateChalesh_users());
            game.World.Run(1);
        }
        Assert.Contains("ch_big2;10~", game.SendRequest(Endpoints.displayHonor), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9;10~", 31, 9)]
    [InlineData("a;b;c;d;31;new;0;10;9;1;2;3;4;5;6;7;8;9;10~", 31, 9)]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9;x~", 30, 77)]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9~", 30, 77)]
    public void A_configuration_is_taken_whole_or_not_at_all(string answer, int number, int ninthGoal)
    {
        using var game = new TestGameWithTown();
        game.Store.Set("step9_param_ch_big", 77);
        game.ReplaceReply(Endpoints.displayChalesh_Config, new Reply(answer));
        game.OpenMainPage();
        game.Do(() => game.Client.start_displayChalesh_Config());
        game.World.Run(1);
        Assert.Equal([number, ninthGoal], game.Store.GetInts("code_Config", "step9_param_ch_big"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Ten_tickets_open_the_steps_and_none_is_spent(bool onServer)
    {
        using var game = new TestGameWithTown(prepare: _ => StepSettings.Current.ticketsOnServer = onServer);
        // The start button must be missing before each purchase, so the first three products
        // together bring fewer than ten tickets.
        foreach (var product in (string[])["Epack3", "Ecoin1", "Epack3", "Epack1"])
        {
            game.PressButton("btn_ten_steps");
            Assert.False(game.IsVisible("btn_start_inter_to_chalesh"));
            game.PressButton("Panel_chalesh_big_run/btn_close");
            // Purchases are reported by their position in Products.All, and an id that isn't found
            // would be reported as -1.
            game.Do(() => game.FindComponent<InAppQev>().OnPurchasedSuccessfully_qev(Array.FindIndex(Products.All, one => one.Id == product)));
            game.World.Run(0.2f);
        }
        game.PressButton("btn_ten_steps");
        game.PressButton("btn_start_inter_to_chalesh");
        Assert.Equal([1, 10], game.Store.GetInts(StepKey, "ticket_offline"));
        Assert.True(game.IsVisible("btn_edame"));
        // The server is told about the start just once, and only if it keeps the tickets.
        Assert.Equal(onServer ? 1 : 0, game.RequestsTo(Endpoints.addChalesh_users).Length);
    }

    [Theory]
    [InlineData(6, 1, 0)]
    [InlineData(6, 2, 4)] // reached, though the page has not seen it
    [InlineData(7, 0, 4)]
    public void A_loss_breaks_only_the_streak_that_is_being_climbed(int step, int waiting, int valueAfter)
    {
        using var game = new TestGameWithTown();
        game.Store.Set((StepKey, step), ("step6_param_ch_big", 6), (StepValueKey(6), 4), (UnshownProgressKey(6), waiting));
        game.LoseLevel();
        Assert.Equal(valueAfter, game.Store.Int(StepValueKey(6)));
    }

    [Fact]
    public void Each_step_takes_from_a_win_what_it_asks_for()
    {
        using var game = new TestGameWithTown();
        var level = game.OpenNextLevel();
        game.Do(() =>
        {
            (level.chaleshBig_multicolor, level.chaleshBig_khersi, level.chaleshBig_jelly, level.chaleshBig_rahrah) = (2, 3, 5, 7.5f);
            (level.chaleshRuzane_Ingredient_1, level.chaleshBig_Ingredient_2) = (1, 3);
            for (var step = 2; step <= 7; step++)
            {
                // One level serves six steps: the step is changed and the same win is raised
                // again, so each round writes to another key.
                game.Store.Set(StepKey, step);
                level.SavingNewWin.Raise(new WinProgress(0, 3));
            }
        });
        Assert.Equal([2, 3, 4, 5, 1, 7], game.Store.GetInts([.. Enumerable.Range(2, 6).Select(UnshownProgressKey)]));
    }

    [Fact]
    public void Wins_on_the_map_fill_a_chest_together_and_it_counts_once()
    {
        using var game = new TestGameWithTown(won: 1);
        game.Store.Set((StepKey, 8), ("numberMatris_openStar", 9), ("SandughSetare_Number", 26));
        // The chest fills up along the way, and the wins after that must not count it a second
        // time: step 8 gets 1, the daily number 5.
        for (var win = 0; win < 5; win++) game.WinLevel();
        game.OpenMainPage();
        Assert.Equal([8, 1, 5], game.Store.GetInts(StepKey, StepValueKey(8), "win_inDay_gerefteShode"));
    }

    [Fact]
    public void An_event_gives_a_flag_for_three_wins_and_flashes_it_once()
    {
        using var game = CreateEventGame(won: 10);
        // With two wins stored, one more completes the three that a flag takes.
        game.Store.Set((StepKey, 7), ("cash_v2.ch_big5.flag_streak", 2));
        game.WinLevel();
        game.OpenMainPage();
        game.PressButton("btn_ten_steps", 0.5f);
        Assert.True(game.IsVisible("win_3"));
        game.World.Run(0.6f);
        Assert.False(game.IsVisible("win_1"));
        // The flag is counted as 1, and nothing is left pending that would flash it on the next
        // visit.
        Assert.Equal([1, 0], game.Store.GetInts(StepValueKey(7), "cash_v2.ch_big5.flag_ui_pending"));
    }

    [Fact]
    public void The_last_chest_of_an_event_leads_into_the_club()
    {
        using var game = CreateEventGame(won: 60);
        // Step 9 lacks a single chest, and the star chest is stored full, so pressing it finishes
        // the step.
        game.Store.Set((StepKey, 9), ("step9_param_ch_big", 2), (StepValueKey(9), 1), ("numberMatris_openStar", 9), ("SandughSetare_Number", 30));
        game.OpenMainPage(1);
        // Other chests use the same view type, so the star chest is picked by its name.
        game.Do(() => game.World.Scenes.AllObjects().OfType<ChestView>().First(static chest => chest.Name == "SandughSetare").FullChest.Press());
        Assert.True(game.World.RunUntil(() => game.Store.Int(StepKey) == 10, 10));
        game.PressButton("btn_club");
        Assert.True(game.IsVisible("pelvariClub_mainContent"));
        // The membership has to exist on the server too, not just in the window.
        Assert.NotNull(game.PlayerInTown.Club);
    }

    [Fact]
    public void Goals_that_come_late_reach_the_open_window()
    {
        using var game = new TestGameWithTown();
        // The first of the ten goals is 77, the number expected in the label of step 1.
        game.ReplaceReply(Endpoints.displayChalesh_Config, new Reply("31;new;0;10;9;77;2;3;4;5;6;7;8;9;10~"));
        game.Store.Set((StepKey, 1), ("login_shode2", 1));
        game.OpenMainPage();
        // The window stays open for three seconds, so the label has to change while it is visible.
        game.PressButton("btn_ten_steps", 3);
        Assert.Equal("0/77", game.TextOf("step1/bar/txt_count"));
    }

    [Theory]
    [InlineData(7, 1, "btn_leave", 0)]
    [InlineData(7, 1, "btn_again", 0)]
    [InlineData(7, 0, "btn_again", 0)]
    [InlineData(6, 1, "btn_again", 1)]
    public void The_pause_warns_who_would_lose_wins_toward_a_flag(int step, int wins, string way, int left)
    {
        using var game = CreateEventGame(won: 12);
        game.Store.Set((StepKey, step), ("cash_v2.ch_big5.flag_streak", wins));
        game.OpenNextLevel();
        game.Do(static () => MenuReference.THIS!.Settings!.Active = true);
        // The same two numbers give the warning and the result, so a warning without a loss fails
        // just as a loss without a warning does.
        Assert.Equal(left < wins, game.IsVisible("streak_warning"));
        game.PressButton(way);
        Assert.Equal(left, game.Store.Int("cash_v2.ch_big5.flag_streak"));
    }
}
