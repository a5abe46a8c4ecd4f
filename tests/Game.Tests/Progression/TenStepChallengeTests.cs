/*
 * Tests the ten-step challenge from winning a level to joining the club. Progress has two places:
 * a won level adds to a pending number for its step, and opening the main page moves that number
 * into the step's own progress and may advance the current step. The tests write these numbers
 * straight into storage, then play levels, open pages or replace server responses, and read the
 * numbers back. Storage is therefore mostly set before the page or level that reads it is opened.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Progression;

public class TenStepChallengeTests
{
    private const string CurrentStepKey = "user_step_num_chbig";

    /// <summary>
    /// Progress that the main page has already taken in.
    /// </summary>
    private static string GetStepProgressKey(int step) => $"user_step_value_chbig_{step}";
    /// <summary>
    /// Progress from won levels that waits for the next opening of the main page.
    /// </summary>
    private static string GetPendingProgressKey(int step) => $"chbig_tedadBeforLevel_{step}";

    /// <summary>
    /// The callback leaves storage alone; it is used because it switches the event on while the
    /// game is being set up.
    /// </summary>
    private static TestGameWithLocalServer CreateGameWithTenStepChallenge(int highestWonLevel) =>
        new(highestWonLevel, prepareStorage: static _ => TenStepChallengeSettings.Current.cashChallengeV2Enabled = true);

    [Theory]
    [InlineData(50, 30, 0, 2, 50, 0)] // 40 + 30 is more than the goal of 50, and the surplus is lost
    [InlineData(50, 30, 7, 2, 50, 7)] // these 7 were won for the next step, so they are kept
    [InlineData(50, 30, 999, 2, 50, 15)] // only one step is completed at a time, even if there is enough for two
    [InlineData(50, 9, 0, 1, 49, 0)]
    [InlineData(0, 0, 0, 1, 40, 0)] // 0 means that the step has no goal, so it isn't completed
    public void Opening_the_main_page_adds_new_progress_to_the_current_step(
        int stepGoal, int newProgress, int newProgressOfNextStep, int expectedStep, int expectedProgress, int expectedProgressOfNextStep)
    {
        using var game = new TestGameWithLocalServer();
        game.Storage.Set((CurrentStepKey, 1), ("step1_param_ch_big", stepGoal), (GetStepProgressKey(1), 40), (GetPendingProgressKey(1), newProgress),
            (GetPendingProgressKey(2), newProgressOfNextStep));
        game.OpenMainPage();
        Assert.Equal([expectedStep, expectedProgress, expectedProgressOfNextStep],
            game.Storage.ReadStoredNumbers(CurrentStepKey, GetStepProgressKey(1), GetStepProgressKey(2)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wins_count_toward_the_next_step_as_soon_as_the_current_step_is_complete(bool isDuringEvent)
    {
        using var game = isDuringEvent ? CreateGameWithTenStepChallenge(highestWonLevel: 10) : new TestGameWithLocalServer(wonLevels: 10);
        // One unit is missing, so the first win completes step 1 and the second already belongs to
        // step 2.
        game.Storage.Set((CurrentStepKey, 1), (GetStepProgressKey(1), 49), ("step1_param_ch_big", 50));
        for (var win = 0; win < 2; win++)
        {
            var level = game.OpenNextLevel();
            // The level has to be in play before its status is set, since the test skips straight
            // to the win.
            Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Playing, 30));
            game.RunInWorld(() =>
            {
                // The items are reported both in the level's counter and as units of the event, so
                // both rows can expect the same numbers.
                level.chaleshBig_multicolor = 4;
                level.AddCashChallengeUnits(2, 4, level.CashChallengeGeneration);
                level.GameStatus = GameState.PreWinAnimations;
            });
            game.World.RunForSeconds(5);
        }
        // The stored step is still 1, because it moves when the main page opens. The 4 pending
        // units come from the second win alone; counting both wins would give 8.
        Assert.Equal([1, 4], [game.Storage.GetInt(CurrentStepKey), game.Storage.GetInt(GetPendingProgressKey(2))]);
        game.OpenMainPage();
        Assert.Equal([2, 50, 4], game.Storage.ReadStoredNumbers(CurrentStepKey, GetStepProgressKey(1), GetStepProgressKey(2)));
    }

    [Fact]
    public void Two_steps_completed_together_are_celebrated_on_two_separate_visits()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 30);
        // Step 1 needs just the 1 pending unit, and 999 is more than enough for step 2, so both
        // steps are complete before the first visit.
        game.Storage.Set((CurrentStepKey, 1), ("step1_param_ch_big", 50), (GetStepProgressKey(1), 49), (GetPendingProgressKey(1), 1),
            (GetPendingProgressKey(2), 999));
        for (var step = 2; step <= 3; step++)
        {
            game.OpenMainPage();
            // The step number is the failure message, which tells the two visits apart.
            Assert.True(game.World.RunUntil(() => game.IsVisible("Panel_chalesh_big_run"), 20), $"{step}");
            Assert.Equal(step, game.Storage.GetInt(CurrentStepKey));
        }
    }

    [Fact]
    public void A_step_that_is_completed_after_the_end_of_the_challenge_is_not_celebrated()
    {
        using var game = new MainScene.MainPage(prepareStorage: static storage => storage.Set(("akharinMarhale", 30), ("ch_big_status", 25)));
        game.Storage.Set((CurrentStepKey, 1), (GetStepProgressKey(1), 49), (GetPendingProgressKey(1), 1));
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        // The window must stay away for the full 20 seconds, while the step itself still advances
        // from 1 to 2.
        Assert.False(game.World.RunUntil(() => game.IsVisible("Panel_chalesh_big_run"), 20));
        Assert.Equal(2, game.Storage.GetInt(CurrentStepKey));
    }

    [Fact]
    public void The_end_of_an_old_season_resets_the_steps_but_winners_keep_their_club_membership()
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage => storage.Set((CurrentStepKey, 10), (GetStepProgressKey(4), 7)));
        // The reset has already happened when the constructor returns. A player on step 10 loses
        // the steps and their progress but has a club state of 1.
        Assert.Equal([0, 0, 9, 1, 30],
            game.Storage.ReadStoredNumbers(CurrentStepKey, GetStepProgressKey(4), "karbar_activeinBeforNaghdi", "my_pelvariClub_state", "code_Config"));
        // Writing progress again and reopening the page shows that the reset doesn't run a second
        // time.
        game.Storage.Set((CurrentStepKey, 4), (GetStepProgressKey(4), 7));
        game.OpenMainPage();
        Assert.Equal([4, 7], game.Storage.ReadStoredNumbers(CurrentStepKey, GetStepProgressKey(4)));
    }

    [Fact]
    public void A_player_who_starts_the_ten_steps_again_keeps_the_best_result_on_the_server()
    {
        using var game = new TestGameWithLocalServer();
        // The best step is sent first and the lower one after it, so a server that just kept the
        // latest value would answer 1.
        foreach (var step in (int[])[10, 1])
        {
            game.Storage.Set(CurrentStepKey, step);
            game.RunInWorld(() => game.ServerClient.startupdateChalesh_users());
            // Gives the request time to finish before the step changes.
            game.World.RunForSeconds(1);
        }
        Assert.Contains("ch_big2;10~", game.SendRequest(Endpoints.displayHonor), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9;10~", 31, 9)]
    [InlineData("a;b;c;d;31;new;0;10;9;1;2;3;4;5;6;7;8;9;10~", 31, 9)]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9;x~", 30, 77)]
    [InlineData("31;new;0;10;9;1;2;3;4;5;6;7;8;9~", 30, 77)]
    public void An_incomplete_configuration_of_the_steps_from_the_server_is_ignored(string serverResponse, int expectedConfigNumber, int expectedNinthGoal)
    {
        using var game = new TestGameWithLocalServer();
        // 77 differs from the 9 in the responses, which shows whether the goal was overwritten.
        game.Storage.Set("step9_param_ch_big", 77);
        game.ReplaceResponse(Endpoints.displayChalesh_Config, new ServerResponse(serverResponse));
        game.OpenMainPage();
        game.RunInWorld(() => game.ServerClient.start_displayChalesh_Config());
        game.World.RunForSeconds(1);
        Assert.Equal([expectedConfigNumber, expectedNinthGoal], game.Storage.ReadStoredNumbers("code_Config", "step9_param_ch_big"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Owning_ten_tickets_unlocks_the_ten_steps_without_spending_the_tickets(bool areTicketsOnServer)
    {
        using var game = new TestGameWithLocalServer(prepareStorage: _ => TenStepChallengeSettings.Current.ticketsOnServer = areTicketsOnServer);
        // A line break at the end of the response must not keep the steps from starting.
        game.ModifyResponse(Endpoints.addChalesh_users, static response => response with { Text = response.Text + "\n" });
        // The four purchases add up to ten tickets. The start button is checked before each of
        // them, so it must stay hidden until the last one is made.
        foreach (var product in (string[])["Epack3", "Ecoin1", "Epack3", "Epack1"])
        {
            game.PressButton("btn_ten_steps");
            Assert.False(game.IsVisible("btn_start_inter_to_chalesh"));
            game.PressButton("Panel_chalesh_big_run/btn_close");
            // The purchase handler expects a position in Products.All. FindIndex returns -1 for an
            // unknown id, so these names must match the product list.
            game.RunInWorld(() => game.FindComponent<InAppQev>()
                .OnPurchasedSuccessfully_qev(Array.FindIndex(Products.All, candidate => candidate.Id == product)));
            game.World.RunForSeconds(0.2f);
        }
        game.PressButton("btn_ten_steps");
        game.PressButton("btn_start_inter_to_chalesh");
        // Ten tickets are still there after the start, because they are a condition and not a
        // price.
        Assert.Equal([1, 10], game.Storage.ReadStoredNumbers(CurrentStepKey, "ticket_offline"));
        Assert.True(game.IsVisible("btn_edame"));
        Assert.Equal(areTicketsOnServer ? 1 : 0, game.GetReceivedRequests(Endpoints.addChalesh_users).Length);
    }

    [Theory]
    [InlineData(6, 1, 0)]
    [InlineData(6, 2, 4)] // 4 + 2 reach the goal of 6, although the main page hasn't shown the last 2 yet
    [InlineData(7, 0, 4)]
    public void Losing_a_level_resets_the_win_streak_only_while_its_step_is_incomplete(int currentStep, int newProgress, int expectedProgress)
    {
        using var game = new TestGameWithLocalServer();
        // The streak is split between shown and pending progress, and the check for a complete
        // step has to add both.
        game.Storage.Set((CurrentStepKey, currentStep), ("step6_param_ch_big", 6), (GetStepProgressKey(6), 4), (GetPendingProgressKey(6), newProgress));
        game.LoseNextLevel();
        Assert.Equal(expectedProgress, game.Storage.GetInt(GetStepProgressKey(6)));
    }

    [Fact]
    public void Each_step_counts_only_its_own_kind_of_item_from_a_won_level()
    {
        using var game = new TestGameWithLocalServer();
        var level = game.OpenNextLevel();
        game.RunInWorld(() =>
        {
            (level.chaleshBig_multicolor, level.chaleshBig_khersi, level.chaleshBig_jelly, level.chaleshBig_rahrah) = (2, 3, 5, 7.5f);
            (level.chaleshRuzane_Ingredient_1, level.chaleshBig_Ingredient_2) = (1, 3);
            for (var step = 2; step <= 7; step++)
            {
                game.Storage.Set(CurrentStepKey, step);
                level.SavingNewWin.Raise(new StarGain(0, 3));
            }
        });
        // Range takes a start and a count, so this reads steps 2 to 7.
        Assert.Equal([2, 3, 4, 5, 1, 7], game.Storage.ReadStoredNumbers([.. Enumerable.Range(2, 6).Select(GetPendingProgressKey)]));
    }

    [Fact]
    public void A_star_chest_filled_by_several_wins_counts_once_toward_its_step()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 1);
        game.Storage.Set((CurrentStepKey, 8), ("numberMatris_openStar", 9), ("SandughSetare_Number", 26));
        // Further wins after the chest is full must not count it again, so five wins leave a
        // progress of 1 for the chest while the daily number reaches 5.
        for (var win = 0; win < 5; win++) game.WinNextLevel();
        game.OpenMainPage();
        Assert.Equal([8, 1, 5], game.Storage.ReadStoredNumbers(CurrentStepKey, GetStepProgressKey(8), "win_inDay_gerefteShode"));
    }

    [Fact]
    public void Three_wins_in_a_row_advance_the_seventh_step_and_are_animated_once()
    {
        using var game = CreateGameWithTenStepChallenge(highestWonLevel: 10);
        // Two wins of the streak are stored, so the single win below is the third.
        game.Storage.Set((CurrentStepKey, 7), ("cash_v2.ch_big5.flag_streak", 2));
        game.WinNextLevel();
        game.OpenMainPage();
        game.PressButton("btn_ten_steps", 0.5f);
        Assert.True(game.IsVisible("win_3"));
        game.World.RunForSeconds(0.6f);
        Assert.False(game.IsVisible("win_1"));
        // The streak has become one unit of progress, and the cleared pending flag keeps the
        // animation from playing again.
        Assert.Equal([1, 0], game.Storage.ReadStoredNumbers(GetStepProgressKey(7), "cash_v2.ch_big5.flag_ui_pending"));
    }

    [Fact]
    public void Opening_the_last_required_chest_makes_the_player_a_club_member()
    {
        using var game = CreateGameWithTenStepChallenge(highestWonLevel: 60);
        // One more chest reaches the goal of 2, and the star chest is stored full so that it can
        // be opened at once.
        game.Storage.Set((CurrentStepKey, 9), ("step9_param_ch_big", 2), (GetStepProgressKey(9), 1), ("numberMatris_openStar", 9),
            ("SandughSetare_Number", 30));
        game.OpenMainPage(1);
        var completedSteps = 0;
        // The listener is added once the page's component exists and before the click, so it can
        // catch a step that is reported twice.
        game.FindComponent<big_chalesh>().StepCompleted.Add(() => completedSteps++);
        game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<ChestView>()
            .First(static chest => chest.Name == "SandughSetare").FullChestButton.ClickIfUsable());
        Assert.True(game.World.RunUntil(() => game.Storage.GetInt(CurrentStepKey) == 10, 10));
        Assert.Equal(1, completedSteps);
        game.PressButton("btn_club");
        Assert.True(game.IsVisible("pelvariClub_mainContent"));
        Assert.NotNull(game.PlayerOnServer.Club);
    }

    [Fact]
    public void Step_goals_that_arrive_late_from_the_server_update_the_open_window()
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponse(Endpoints.displayChalesh_Config, new ServerResponse("31;new;0;10;9;77;2;3;4;5;6;7;8;9;10~"));
        game.Storage.Set((CurrentStepKey, 1), ("login_shode2", 1));
        game.OpenMainPage();
        // The window is open for these three seconds, so new goals have to reach labels that are
        // already showing.
        game.PressButton("btn_ten_steps", 3);
        Assert.Equal("0/77", game.GetLabelText("step1/bar/txt_count"));
    }

    [Theory]
    [InlineData(7, 1, "btn_leave", 0)]
    [InlineData(7, 1, "btn_again", 0)]
    [InlineData(7, 0, "btn_again", 0)]
    [InlineData(6, 1, "btn_again", 1)]
    public void The_pause_window_warns_if_leaving_the_level_would_end_a_win_streak(int currentStep, int winsBefore, string buttonName, int expectedWins)
    {
        using var game = CreateGameWithTenStepChallenge(highestWonLevel: 12);
        game.Storage.Set((CurrentStepKey, currentStep), ("cash_v2.ch_big5.flag_streak", winsBefore));
        game.OpenNextLevel();
        game.RunInWorld(static () => MenuReference.THIS!.Settings!.Active = true);
        // The warning is expected just where wins would be lost: 0 < 1 shows it, while 0 < 0 and 1
        // < 1 don't.
        Assert.Equal(expectedWins < winsBefore, game.IsVisible("streak_warning"));
        game.PressButton(buttonName);
        Assert.Equal(expectedWins, game.Storage.GetInt("cash_v2.ch_big5.flag_streak"));
    }
}
