/*
 * Checks the daily challenge, from choosing the day's kind to paying its 100-coin prize, by
 * driving a simulated game with a local server. The tests share a pattern: set the clock and load
 * the main page, write counters straight into storage, then load the page again or play a level. A
 * level adds to the pending counter, and the next main page load moves that amount into the shown
 * progress. A test that wants a prize therefore writes pending progress first and reloads the page
 * afterwards. The assertions compare stored numbers, coins and visible windows.
 */
namespace Tarnvik.Game.Tests.Progression;

public class DailyChallengeTests
{
    /// <summary>
    /// The kind is a number from 1 to 7 that follows the weekday, with Saturday as 1. The goal is
    /// the amount of progress at which the prize is earned.
    /// </summary>
    private const string ChallengeKindKey = "chaleshRuzane_active", ChallengeGoalKey = "chaleshTedad_lazem";
    /// <summary>
    /// Progress is what the main page has already taken over. Pending progress is what levels have
    /// added since then, so a test has to look at both to know how far the player is.
    /// </summary>
    private const string ChallengeProgressKey = "ch_gerefteShodeTotal", PendingProgressKey = "ch_tedadBeforLevel";

    [Fact]
    public void Each_weekday_has_its_own_kind_of_challenge_and_pays_its_prize_once()
    {
        using var game = new TestGameWithLocalServer();
        var coins = game.Coins;
        // Eight days make the week wrap around: day 7 gives 7 % 7 + 1 = 1, the same kind as day 0,
        // and it must pay again although that kind was already paid a week earlier.
        for (var day = 0; day < 8; day++)
        {
            game.OpenMainPageOnDay(day);
            var goal = game.Storage.GetInt(ChallengeGoalKey);
            Assert.Equal([day % 7 + 1, 0], game.Storage.ReadStoredNumbers(ChallengeKindKey, ChallengeProgressKey));
            // Asks for the prize while progress is still 0. The coin total at the end of the loop
            // body would be too high if this call paid anything.
            game.RunInWorld(game.FindComponent<chalesh_mgr>().daryaft_jayeze);

            // Overshoots the goal by 3 to show that the surplus is dropped: stored progress must
            // stop at the goal, and the pending counter must end at 0.
            game.Storage.Set((PendingProgressKey, goal + 3), ("kharid_chandom", day + 1));
            game.OpenMainPage();
            // The player left the page before an animation had shown the progress. The prize must still be available on the next visit.
            game.OpenMainPage();
            Assert.Equal([goal, goal, 0], game.Storage.ReadStoredNumbers(ChallengeGoalKey, ChallengeProgressKey, PendingProgressKey));
            game.PressButton("btn_daily_challenge");
            game.PressButton("btn_daryaft_jayeze");
            game.OpenMainPage();
            // A second request after the prize has been collected. It must not pay again, which
            // the coin check below would reveal.
            game.RunInWorld(game.FindComponent<chalesh_mgr>().daryaft_jayeze);
            Assert.False(game.IsVisible("btn_daily_challenge"));
            // The starting coins are read once before the loop, so the expected sum grows by 100 a
            // day and reaches 800 on the last one.
            Assert.Equal(coins + 100 * (day + 1), game.Coins);
        }
        var results = game.GetReceivedRequests(Endpoints.addTur_Chalesh_Result);
        Assert.Equal(8, results.Length);
        // Day 0 is a Saturday, so index 6 is the Friday. The stored kharid_chandom was 7 on that
        // day, yet the request has to carry 1 in numKharid.
        Assert.Equal(("Chalesh_Friday", "100", "1"), (results[6]["name_Tur_Chalesh"], results[6]["rewardTurChalesh"], results[6]["numKharid"]));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(3, 2, 45)] // level 3 has 45 cells with sugar
    [InlineData(1, 7, 3)] // level 8 has three cherries
    public void The_items_collected_in_a_won_level_count_toward_the_daily_challenge(int daysAfterSaturday, int highestWonLevel, int expectedItems)
    {
        using var game = new TestGameWithLocalServer(highestWonLevel);
        game.OpenMainPageOnDay(daysAfterSaturday);
        // Starts from 1 instead of 0, so the test fails if the level overwrites the counter rather
        // than adding to it. With 45 collected items the result is 46.
        game.Storage.Set(PendingProgressKey, 1);
        game.WinNextLevel();
        Assert.Equal(1 + expectedItems, game.Storage.GetInt(PendingProgressKey));
    }

    [Fact]
    public void Collected_jelly_counts_toward_the_daily_challenge_and_the_ten_step_challenge()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 10);
        game.OpenMainPageOnDay(3);
        game.Storage.Set((PendingProgressKey, 9), ("user_step_num_chbig", 5));
        // Moves from day 3 to day 4 without loading the main page, so the level itself is played
        // under the new kind, 5. The 9 pending items belong to the old day and must not be carried
        // over.
        game.SkipHours(24);
        var level = game.WinNextLevel();
        var jellyCount = game.Storage.GetInt(PendingProgressKey);
        // The upper bound is one less than the number of usable cells, so the level must not
        // report a jelly for each of its cells.
        Assert.InRange(jellyCount, 10, level.field!.squaresArray.Count(static cell => !cell.IsNone()) - 1);
        // The ten-step counter started without the 9 old items. Equal numbers therefore prove that
        // these were dropped from the daily counter too.
        Assert.Equal([5, jellyCount], game.Storage.ReadStoredNumbers(ChallengeKindKey, "chbig_tedadBeforLevel_5"));
    }

    /// <summary>
    /// Day 6 has the win streak, kind 7. With progress 3 and 1 pending the sum is 4, below the goal
    /// of 5, so both counters return to 0. Day 5 has another kind, and a loss leaves its 3 and 1
    /// alone.
    /// </summary>
    [Theory]
    [InlineData(6, 1, 0, 0)]
    [InlineData(6, 2, 3, 2)] // 3 + 2 reach the goal of 5, although the main page hasn't shown the last 2 yet
    [InlineData(5, 1, 3, 1)]
    public void Losing_a_level_resets_a_win_streak_challenge_only_if_it_is_not_complete(
        int daysAfterSaturday, int pendingProgress, int expectedProgress, int expectedPendingProgress)
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(daysAfterSaturday);
        // Written after the page was opened, because opening it would move the pending amount into
        // the progress and hide the difference between the two.
        game.Storage.Set((ChallengeGoalKey, 5), (ChallengeProgressKey, 3), (PendingProgressKey, pendingProgress));
        game.LoseNextLevel();
        Assert.Equal([expectedProgress, expectedPendingProgress], game.Storage.ReadStoredNumbers(ChallengeProgressKey, PendingProgressKey));
    }

    [Fact]
    public void Collecting_a_prize_after_midnight_does_not_use_up_the_prize_of_the_new_day()
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(0);
        game.Storage.Set(PendingProgressKey, 99);
        game.OpenMainPage(4);
        // The day starts at 9:00, so 16 hours lead to about 1:00 on Sunday while Saturday's prize
        // window is still open.
        game.SkipHours(16);
        game.PressButton("btn_daryaft_jayeze");
        game.OpenMainPage(1);
        // The payment is booked on Saturday although the button was pressed on Sunday. Sunday's
        // challenge, kind 2, begins with no progress and its icon stays available.
        Assert.Equal([2, 0, 1], game.Storage.ReadStoredNumbers(ChallengeKindKey, ChallengeProgressKey, "Statue_tedad_Chalesh_Saturday1"));
        Assert.True(game.IsVisible("btn_daily_challenge"));

        game.SkipHours(24);
        // The page isn't loaded again here. It has to notice the change of day by itself while it
        // is running.
        game.World.RunForSeconds(4);
        Assert.Equal(3, game.Storage.GetInt(ChallengeKindKey));
    }

    /// <summary>
    /// The player closes the prize window without pressing the button that pays the prize, or doesn't open the window and returns the next day.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_won_prize_is_paid_even_if_the_player_closes_its_window_or_the_game(bool isPrizeWindowOpened)
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(0);
        var coins = game.Coins;
        game.Storage.Set(PendingProgressKey, 99);
        if (isPrizeWindowOpened)
        {
            game.OpenMainPage(4);
            game.PressButton("btn_daily_challenge");
            game.PressButton("tozih_chalesh/btn_close");
            // Closing the window pays the prize just as the button would.
            Assert.Equal(coins + 100, game.Coins);
        }
        game.OpenMainPageOnDay(1);
        game.OpenMainPage(4);
        // The panel for an owed prize appears only if the window was never opened. The total is
        // 100 in both cases, so neither path pays twice.
        Assert.Equal((!isPrizeWindowOpened, coins + 100), (game.IsVisible("panel_chalesh_owed"), game.Coins));
        game.OpenMainPage(4);
        Assert.Equal([2, 0, 1], game.Storage.ReadStoredNumbers(ChallengeKindKey, ChallengeProgressKey, "Statue_tedad_Chalesh_Saturday1"));
        Assert.Equal((false, coins + 100), (game.IsVisible("panel_chalesh_owed"), game.Coins));
    }

    [Fact]
    public void Below_the_required_level_the_challenge_is_locked_but_an_earned_prize_is_still_paid()
    {
        // One level below the unlock level, the icon opens an explanation instead of the
        // challenge. The same icon leads to the prize once progress has reached the goal.
        using var game = new TestGameWithLocalServer(wonLevels: chalesh_mgr.UnlockLevel - 1);
        game.OpenMainPageOnDay(0);
        var coins = game.Coins;
        game.PressButton("btn_daily_challenge");
        Assert.True(game.IsVisible("Panel_tozih_Active_chalesh_Ruzane"));
        game.PressButton("btn_ok");
        game.Storage.Set(PendingProgressKey, 99);
        game.OpenMainPage();
        game.PressButton("btn_daily_challenge");
        game.PressButton("btn_daryaft_jayeze");
        Assert.Equal(coins + 100, game.Coins);
    }

    [Fact]
    public void Prizes_not_collected_for_several_days_are_paid_on_the_next_visit()
    {
        using var game = new TestGameWithLocalServer();
        var coins = game.Coins;
        for (var day = 0; day < 3; day++)
        {
            game.OpenMainPageOnDay(day);
            game.World.RunAsCurrentWorld(() => ruzane_chalesh.TryBeginDay());
            // Days 0 and 1 earn a prize that stays uncollected. Day 2 earns none, so exactly two
            // panels are expected.
            if (day < 2) game.Storage.Set(PendingProgressKey, 99);
        }
        game.OpenMainPage(4);
        for (var prize = 1; prize <= 2; prize++)
        {
            // Owed prizes are paid one at a time: the second 100 coins arrive only after the first
            // panel has been confirmed.
            Assert.Equal((true, coins + 100 * prize), (game.IsVisible("panel_chalesh_owed"), game.Coins));
            game.PressButton("panel_chalesh_owed/btn_ok");
            game.World.RunForSeconds(4);
        }
        Assert.False(game.IsVisible("panel_chalesh_owed"));
    }

    [Fact]
    public void Progress_animations_play_in_order_and_the_start_button_works_during_them()
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(2);
        game.Storage.Set((PendingProgressKey, 2), ("user_step_num_chbig", 1), ("chbig_tedadBeforLevel_1", 3), ("afzayesh_star_level_morv", 3));
        game.OpenMainPage();
        // While the player looks at another tab, the animations wait.
        game.PressButton("tab_shop", 9);
        game.PressButton("tab_main", 0.3f);
        foreach (var icon in (string[])["btn_daily_challenge", "btn_ten_steps"])
        {
            // The check before the wait proves the order. When the second icon's turn comes, its
            // gain must not be visible yet, so it can't have started together with the first.
            Assert.False(game.IsVisible($"{icon}/ring/gain"));
            Assert.True(game.World.RunUntil(() => game.IsVisible($"{icon}/ring/gain"), 5));
            Assert.Equal(3, game.Storage.GetInt("SandughSetare_Number"));
        }
        game.PressButton("btnStart", 3);
        Assert.Equal("game", game.World.Scenes.ActiveSceneName);
        game.OpenMainPage();
        // Leaving for a level cuts the page short, but the counters were already saved, so 2 and 3
        // are kept.
        Assert.Equal([2, 3], game.Storage.ReadStoredNumbers(ChallengeProgressKey, "user_step_value_chbig_1"));
        // The stars already flew into the chest during the last visit.
        Assert.Equal("3/5", game.GetLabelText("SandughSetare_counter/txt_count"));
    }

    [Fact]
    public void After_a_crash_the_challenge_prize_is_either_still_waiting_or_was_paid()
    {
        var outcomes = new HashSet<bool>();
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 2))
        {
            int coinsBefore;
            using (var page = new MainScene.MainPage(crash.StorageBeforeCrash, static newStorage => newStorage.Set("akharinMarhale", 30)))
            {
                // Sets the progress to the goal directly, so the prize is ready without a level or
                // a page load.
                crash.StorageBeforeCrash.Set(ChallengeProgressKey, crash.StorageBeforeCrash.GetInt(ChallengeGoalKey));
                coinsBefore = crash.StorageBeforeCrash.GetInt("coinNumber");
                page.RunInWorld(page.FindComponent<chalesh_mgr>().show_chalesh_Ruzane);
                // Counting begins only now, so that saves made while preparing the page don't use
                // up the crash points.
                crash.StartCountingSaves();
                page.PressButton("btn_daryaft_jayeze", 2);
            }
            using var restartedPage = new MainScene.MainPage(crash.ReopenStorageAfterCrash());
            var isPrizeWaiting = restartedPage.RunInWorld(static () => ruzane_chalesh.IsPrizeWaiting);
            Assert.Equal(coinsBefore + (isPrizeWaiting ? 0 : 100), restartedPage.Coins);
            outcomes.Add(isPrizeWaiting);
        }
        // Both outcomes have to occur. Otherwise the crash points would have missed one side of
        // the payment, and the check inside the loop would prove less than it seems to.
        Assert.Equal(2, outcomes.Count);
    }

    [Fact]
    public void A_prize_window_that_the_player_has_closed_does_not_reopen_by_itself()
    {
        using var game = new TestGameWithLocalServer();
        game.OpenMainPageOnDay(2);
        game.Storage.Set((PendingProgressKey, 99), ("afzayesh_star_level_morv", 3));
        game.OpenMainPage();
        game.PressButton("btn_daily_challenge", 5);
        game.PressButton("tozih_chalesh/btn_close", 1);
        // The progress isn't animated any more, because the icon disappears with the prize.
        Assert.DoesNotContain(game.RunInWorld(() => game.World.Scenes.GetAllObjects().ToArray()), static sceneObject => sceneObject.Name == "gain");
        game.World.RunForSeconds(3);
        Assert.False(game.IsVisible("tozih_chalesh"));
    }
}
