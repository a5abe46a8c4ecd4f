/*
 * Tests the Brenmar Sweet Festival through the running game: counting wins, paying gifts, the icon
 * and window, the weekly change of festival, and the clock. Most tests open the map in a
 * MinigameTestGame, add wins with WinFestivalLevels, move the clock or damage files, and then
 * compare coins, boosters and festival state. Tests about saved progress start several games in
 * turn on the shared temporary folder, and each game must be disposed before the next one opens
 * the same files. Every new game starts at the same Saturday morning, so a clock shift made in one
 * game doesn't carry over to the next.
 */
namespace Tarnvik.Game.Tests.Minigames;

public sealed class FestivalTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so cases never see each
    /// other's files. Games are local variables and are disposed before this folder is.
    /// </summary>
    private readonly TemporaryFolder folder = new();

    /// <summary>
    /// Thrown in place of a festival save to stop a claim at a chosen point. The test helper
    /// catches it.
    /// </summary>
    private sealed class SimulatedCrashException : Exception;

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// Adds the given number of wins. A repeated level doesn't count, so each level number is
    /// derived from the current win count: from 0 wins the levels are 30, 31 and 32, and a second
    /// call continues at 33.
    /// </summary>
    private static BrenmarSweetFestival WinFestivalLevels(MinigameTestGame game, int levelCount)
    {
        var festival = game.FindSingleComponent<BrenmarSweetFestival>();
        for (var i = 0; i < levelCount; i++) game.RunInWorld(() => festival.RecordLevelWin(new(30 + festival.Model!.State.wins, true, false, 1)));
        return festival;
    }

    /// <summary>
    /// A claim saves the festival's file, then the player's coins and boosters, and then the festival's file again. This method claims a gift and simulates a
    /// crash after the given number of these saves.
    /// </summary>
    private int CrashDuringGiftClaimAndGetPreviousCoins(int completedSaves)
    {
        using var game = new MinigameTestGame(folder).OpenMap();
        var model = WinFestivalLevels(game, 3).Model!;
        // A known start value lets the tests tell an unpaid gift (0) from one paid once (1) or
        // twice (2).
        game.Storage.Set("Stripes", 0);
        game.Storage.Save();
        // Add five coins, but don't save them yet. Claiming the festival gift must save them first, so that a crash can't lose them.
        var coins = game.Coins + 5;
        game.Storage.Set("coinNumber", coins);
        var festivalStore = new FestivalStore(folder.Path, "local");
        // Counts how many of the completed saves are writes of the festival's file, which are the
        // first and the third save. For 0, 1, 2 and 3 completed saves this gives 0, 1, 1 and 2.
        var remainingWrites = (completedSaves + 1) / 2;
        void WriteOrCrash(FestivalState state)
        {
            ((DiskStorage)game.Storage).SavesUntilSimulatedCrash = state.pending != null && completedSaves >= 2 ? 1 : 0;
            // The throw expression is evaluated before Save is called, so a crashing write leaves
            // the festival's file untouched.
            festivalStore.Save(remainingWrites-- > 0 ? state : throw new SimulatedCrashException());
        }
        // Catches the simulated crash, so that the helper can go on and the test can start a new
        // game on the same folder.
        Xunit.Record.Exception(() => game.RunInWorld(() => FestivalClaims.Claim(model, 0, WriteOrCrash)));
        // A crash in the middle of a write can leave a torn temporary file. The next game must
        // start in spite of it. After all three saves there is nothing left to interrupt.
        if (completedSaves < 3) File.WriteAllText(FestivalStore.GetFilePath(folder.Path, "local") + ".tmp", "half a fi");
        return coins;
    }

    /// <summary>
    /// With 0 completed saves nothing is known of the claim, so the player can claim again. With 1
    /// to 3 saves, the gift is already paid or is paid when the map opens, so a new claim must be
    /// refused.
    /// </summary>
    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void A_festival_gift_is_paid_once_if_the_game_crashes_during_the_claim(int completedSaves)
    {
        var coins = CrashDuringGiftClaimAndGetPreviousCoins(completedSaves);
        using var game = new MinigameTestGame(folder);
        // Changes the balance between the crash and the recovery. The recovery must neither undo
        // this spending nor mistake the different balance for an unpaid gift.
        game.RunInWorld(() => Common.Wallet.Coins.TrySpend(7));
        var festival = game.OpenMap().FindSingleComponent<BrenmarSweetFestival>();
        Assert.Equal(completedSaves == 0, game.RunInWorld(() => festival.Claim(0)));
        // The gift has 50 coins and one Stripes booster. With the 7 coins spent, that leaves 43
        // more than before the claim.
        Assert.Equal((coins + 43, 1, 1), (game.Coins, game.Storage.GetInt("Stripes"), festival.Model!.NextStage));
        Assert.Empty(game.LoggedErrors);
    }

    /// <summary>
    /// One completed save means that the festival's file has a pending gift, but the player's coins
    /// and boosters have not been saved with it.
    /// </summary>
    [Fact]
    public void An_interrupted_gift_claim_pays_nothing_if_the_save_file_was_edited_in_the_meantime()
    {
        var coins = CrashDuringGiftClaimAndGetPreviousCoins(1);
        using (var storage = DiskStorage.Open(Path.Combine(folder.Path, "store.db")))
        {
            // 9 is neither the 0 from before the claim nor the 1 from after it, so the stored
            // value fits neither an unpaid nor a paid gift.
            storage.Set("Stripes", 9);
            storage.Save();
        }
        using var game = new MinigameTestGame(folder).OpenMap();
        Assert.EndsWith("review: Stripes", game.FindSingleComponent<BrenmarSweetFestival>().LastError);
        Assert.Equal((coins, 9), (game.Coins, game.Storage.GetInt("Stripes")));
    }

    /// <summary>
    /// Levels are recorded by number and cup rounds by the last argument. That is why levels 40 and
    /// 41 give only one "cup:2". Level 12 has both flags false and doesn't count, and 19,999 is
    /// accepted while 20,000 is not.
    /// </summary>
    [Fact]
    public void Only_the_first_win_of_a_level_or_cup_round_counts_for_the_festival()
    {
        using var game = new MinigameTestGame().OpenMap();
        var festival = game.FindSingleComponent<BrenmarSweetFestival>();
        LevelWin[] wins =
        [
            new(30, true, false, 1), new(30, true, false, 1), new(12, false, false, 1), new(20_000, true, false, 1),
            new(19_999, true, false, 1), new(40, false, true, 2), new(41, false, true, 2),
        ];
        foreach (var win in wins) game.RunInWorld(() => festival.RecordLevelWin(win));
        Assert.Equal(["level:30", "level:19999", "cup:2"], festival.Model!.State.winsSeen);
    }

    [Fact]
    public void Without_settings_the_festival_is_hidden_and_saves_nothing()
    {
        using var game = new MinigameTestGame(folder);
        // Must happen before the map opens. It replaces the whole text, including what the
        // constructor has added.
        game.World.Assets.OverwriteTextInMemory("Settings/Festival", "");
        WinFestivalLevels(game.OpenMap(), 1);
        game.World.NotifyQuitAndSave();
        Assert.False(game.IsVisible("btn_festival") || Directory.Exists(Path.Combine(folder.Path, "BrenmarSweetFestival")));
    }

    [Theory]
    [InlineData(24, false, true), InlineData(25, true, true), InlineData(29, true, false)]
    public void The_festival_icon_appears_locked_with_win_count_and_time_before_its_unlock_level(int wonLevels, bool shouldBeVisible, bool shouldBeLocked)
    {
        using var game = new MinigameTestGame();
        game.RunInWorld(() => Player.HighestLevel = wonLevels);
        // The icon is hidden at 24 won levels, visible but locked at 25, and unlocked at 29.
        Assert.Equal(shouldBeVisible, game.OpenMap().IsVisible("btn_festival"));
        if (!shouldBeVisible) return;
        var icon = game.FindObjectByName<Tarnvik.LevelUi.MapFeatureIcon>("btn_festival_icon");
        // The Persian caption means "5 days". It is expected on both the locked and the unlocked
        // icon.
        Assert.Equal((shouldBeLocked, "5 روز"), (game.IsVisible("Lock"), icon.Caption.Text));
        Assert.Contains(icon.GetSelfAndDescendants().OfType<Label>(), static label => label.Text == "0 / 15");
    }

    /// <summary>Each festival starts on a Saturday. Wins count until Thursday, and on Friday players can only claim gifts.</summary>
    [Theory]
    [InlineData(29, 0, 5, true), InlineData(29, 1, 6, false), InlineData(29, 3, 6, true), InlineData(28, 0, 6, true), InlineData(29, 0, 7, true)]
    public void An_unlocked_festival_shows_its_icon_on_the_last_day_only_if_a_gift_is_unclaimed(
        int wonLevels, int festivalWins, int daysLater, bool shouldBeVisible)
    {
        using var game = new MinigameTestGame().OpenMap();
        WinFestivalLevels(game, festivalWins);
        game.RunInWorld(() => Player.HighestLevel = wonLevels);
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(daysLater));
        game.World.RunForSeconds(0.3f);
        // The candy flies only if there are wins to show and the icon stays, which is true only
        // for the case with three wins. It is checked early, while the animation is still running.
        Assert.Equal(shouldBeVisible && festivalWins > 0, game.IsVisible("Flying Candy"));
        game.World.RunForSeconds(0.8f);
        Assert.Equal(shouldBeVisible, game.IsVisible("btn_festival"));
    }

    /// <summary>
    /// The state object is fetched before the clock moves, so this also checks that the change of
    /// festival updates the same object instead of replacing it. Two wins unlock no gift, but the
    /// old festival is still added to the retired ones.
    /// </summary>
    [Fact]
    public void The_next_festival_starts_while_the_map_is_open()
    {
        using var game = new MinigameTestGame().OpenMap();
        var state = WinFestivalLevels(game, 2).Model!.State;
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(7));
        game.World.RunForSeconds(1.1f);
        Assert.Equal((0, 1), (state.wins, state.retiredEvents.Count));
    }

    /// <summary>
    /// Seven days lead to the next festival. 22 days skip two whole festivals and end on a Sunday,
    /// in the middle of a later one.
    /// </summary>
    [Theory]
    [InlineData(7), InlineData(22)]
    public void Unclaimed_festival_gifts_are_paid_once_when_the_next_festival_starts(int daysLater)
    {
        int coins;
        using (var firstGame = new MinigameTestGame(folder).OpenMap())
        {
            // Gifts need 3, 8 and 15 wins in total. Nine wins therefore unlock two gifts. The
            // first is claimed here and the second is left for the next festival to pay.
            var festival = WinFestivalLevels(firstGame, 9);
            Assert.True(firstGame.RunInWorld(() => festival.Claim(0)));
            coins = firstGame.Coins;
            firstGame.World.NotifyQuitAndSave();
        }
        for (var visit = 0; visit < 2; visit++)
        {
            using var game = new MinigameTestGame(folder);
            game.World.Clock.ShiftWallClock(TimeSpan.FromDays(daysLater));
            game.OpenMap().World.RunForSeconds(3);
            // The second gift has 100 coins and one Marmalade. Both visits expect the same totals,
            // so a second payment would fail the second visit. The panel appears only on the
            // first.
            Assert.Equal((visit == 0, coins + 100, 1), (game.IsVisible("panel_festival_left"), game.Coins, game.Storage.GetInt("Marmalade")));
            var nextFestival = game.FindSingleComponent<BrenmarSweetFestival>();
            Assert.Equal((0, FestivalStatus.Active), game.RunInWorld(() => (nextFestival.Model!.State.wins, nextFestival.Status)));
            if (visit == 0) game.PressButton("btn_ok");
            game.World.NotifyQuitAndSave();
            Assert.Empty(game.LoggedErrors);
        }
    }

    [Fact]
    public void Only_one_festival_controller_can_be_enabled()
    {
        using var game = new MinigameTestGame().OpenMap();
        var firstController = game.FindSingleComponent<BrenmarSweetFestival>();
        // The second controller must turn itself off as soon as it is added and leave the first
        // one as the current controller.
        var secondController = game.RunInWorld(() => firstController.Object.Add(new BrenmarSweetFestival(null!, firstController.Settings)));
        Assert.Equal((false, firstController), (secondController.Enabled, game.RunInWorld(() => BrenmarSweetFestival.Current)));
        Assert.Equal(["Only one Sweet Festival controller is allowed."], game.LoggedErrors);
    }

    [Fact]
    public void A_festival_with_a_time_server_ignores_the_device_clock()
    {
        var server = new TimeServerStub();
        using var game = new MinigameTestGame(festivalSettings: "serverTimeUrl = https://time.invalid\nrefreshClockSeconds = 10", webConnection: server)
            .OpenMap();
        var festival = game.FindSingleComponent<BrenmarSweetFestival>();
        // Set only after the map has opened, so the first requests have already received the
        // default "{}", which contains no time.
        server.ResponseText = """{"utcUnixSeconds":1774100000}""";
        game.World.RunForSeconds(29);
        // The festival and the puzzles have each requested the time from the server once.
        Assert.Equal((false, 2, false), (festival.ClockReady, server.RequestCount, game.IsVisible("btn_festival")));

        game.World.RunForSeconds(6.5f);
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(6));
        // The server's time is a Saturday, and five seconds have passed since it arrived, about 30
        // seconds after the map opened. With the device clock, which now shows a Friday, the
        // festival would no longer be active.
        Assert.Equal((1_774_100_005, FestivalStatus.Active), game.RunInWorld(() => (festival.NowUtc, festival.Status)));

        game.World.NotifyFocus(true);
        game.World.NotifyPause(false);
        game.World.RunForSeconds(0.1f);
        // Counts all requests since the start, so there have been four more since the 29-second
        // check.
        Assert.Equal(6, server.RequestCount);
    }

    [Fact]
    public void A_time_server_address_without_HTTPS_is_never_requested()
    {
        var server = new TimeServerStub();
        using var game = new MinigameTestGame(festivalSettings: "serverTimeUrl = http://time.invalid", webConnection: server).OpenMap();
        // The device clock must not be used instead: the festival's clock simply never becomes
        // ready.
        Assert.Equal((0, false), (server.RequestCount, game.FindSingleComponent<BrenmarSweetFestival>().ClockReady));
    }

    [Fact]
    public void Setting_the_device_clock_back_does_not_reopen_an_ended_festival()
    {
        using (var firstGame = new MinigameTestGame(folder).OpenMap())
        {
            // 140 hours after Saturday 9:00 is Friday 5:00, when gifts can only be claimed. The
            // next game starts on Saturday again, so only the saved progress can tell it that the
            // festival has ended.
            firstGame.World.Clock.ShiftWallClock(TimeSpan.FromHours(140));
            firstGame.World.NotifyQuitAndSave();
        }
        using var game = new MinigameTestGame(folder).OpenMap();
        Assert.Equal(FestivalStatus.ClaimOnly, game.RunInWorld(() => game.FindSingleComponent<BrenmarSweetFestival>().Status));
    }

    /// <summary>Each number is a clock error in days. If a case has two numbers, the game starts twice with a wrong clock.</summary>
    [Theory]
    // With an extra 6.5 days, the wrong clock shows a Friday. Festivals run only from Saturday to Thursday.
    [InlineData(7d), InlineData(6 * 364d), InlineData(6 * 364 + 6.5), InlineData(14d, -14d)]
    public void A_temporarily_wrong_clock_removes_neither_festival_wins_nor_gifts(params double[] clockErrors)
    {
        using (var firstGame = new MinigameTestGame(folder).OpenMap())
        {
            WinFestivalLevels(firstGame, 3);
            firstGame.World.NotifyQuitAndSave();
        }
        foreach (var errorDays in clockErrors)
        {
            using var gameWithWrongClock = new MinigameTestGame(folder);
            gameWithWrongClock.World.Clock.ShiftWallClock(TimeSpan.FromDays(errorDays));
            gameWithWrongClock.OpenMap().World.RunForSeconds(2);
            gameWithWrongClock.World.NotifyQuitAndSave();
        }
        using var game = new MinigameTestGame(folder).OpenMap();
        game.World.RunForSeconds(2);
        var festival = game.FindSingleComponent<BrenmarSweetFestival>();
        Assert.Equal((3, FestivalStatus.Active), game.RunInWorld(() => (festival.Model!.State.wins, festival.Status)));
        // In some of the cases, the game has already given this gift while the clock was wrong. The player must not get the gift twice.
        game.RunInWorld(() => festival.Claim(0));
        Assert.Equal((1, 1), (game.Storage.GetInt("Stripes"), festival.Model!.NextStage));

        // Now the week really passes. The restored wins must not block the change to the next
        // festival or unlock a gift in it.
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(7));
        game.World.RunForSeconds(2);
        Assert.Equal((0, FestivalStatus.Active, false), game.RunInWorld(() => (festival.Model!.State.wins, festival.Status, festival.Claim(0))));
    }

    [Fact]
    public void A_festival_continues_with_both_save_files_damaged_and_pays_no_gift_twice()
    {
        int coins;
        using (var firstGame = new MinigameTestGame(folder).OpenMap())
        {
            var festival = WinFestivalLevels(firstGame, 4);
            firstGame.RunInWorld(() => festival.Claim(0));
            coins = firstGame.Coins;
        }
        var file = FestivalStore.GetFilePath(folder.Path, "local");
        // Damages both the festival's file and its backup, so neither can be used to restore the
        // progress.
        foreach (var fileSuffix in (string[])["", ".bak"]) File.WriteAllText(file + fileSuffix, "torn");

        using var game = new MinigameTestGame(folder).OpenMap();
        var restoredFestival = WinFestivalLevels(game, 5);
        // Only the 3 wins that the claimed gift needed are restored, not the fourth. With five new
        // wins that makes 8, exactly enough for the second gift, while the first one stays
        // claimed.
        Assert.Equal(
            (8, 1, false, true),
            game.RunInWorld(() =>
                (restoredFestival.Model!.State.wins, restoredFestival.Model.NextStage, restoredFestival.Claim(0), restoredFestival.Claim(1))));
        Assert.Equal(coins + 100, game.Coins);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_festival_win_that_could_not_be_saved_is_saved_later()
    {
        // A folder with the name of the temporary file makes every save of the festival fail until
        // the folder is deleted.
        var blockingFolder = FestivalStore.GetFilePath(folder.Path, "local") + ".tmp";
        using (var game = new MinigameTestGame(folder).OpenMap())
        {
            Directory.CreateDirectory(blockingFolder);
            WinFestivalLevels(game, 1);
            // Loads the map again while the first win is still unsaved. The win must survive this,
            // and the window must still open.
            game.OpenMap().PressButton("btn_festival");
            Assert.True(game.IsVisible("Event Window"));
            WinFestivalLevels(game, 1);
            Directory.Delete(blockingFolder);
            // No new win or claim happens here, so the game has to repeat the failed save by
            // itself.
            game.World.RunForSeconds(1.1f);
            Assert.Empty(game.LoggedErrors);
        }
        using var nextGame = new MinigameTestGame(folder).OpenMap();
        Assert.Equal(2, nextGame.FindSingleComponent<BrenmarSweetFestival>().Model!.State.wins);
    }

    [Fact]
    public void Tapping_the_festival_icon_after_a_save_error_shows_a_message()
    {
        using var game = new MinigameTestGame().OpenMap();
        var festival = WinFestivalLevels(game, 3);
        Directory.CreateDirectory(FestivalStore.GetFilePath(game.World.DataFolder, "local") + ".tmp");
        var coins = game.Coins;
        // The claim fails at its first save, before any coins are paid.
        Assert.False(game.RunInWorld(() => festival.Claim(0)));
        game.PressButton("btn_festival");
        Assert.Equal((true, false, coins), (game.IsVisible("anim_text_game_shut"), game.IsVisible("Event Window"), game.Coins));
    }

    [Fact]
    public void The_festival_icon_is_up_to_date_when_it_reappears()
    {
        using var game = new MinigameTestGame().OpenMap();
        var festival = WinFestivalLevels(game, 3);
        game.World.RunForSeconds(1);
        game.PressButton("btn_festival");
        var caption = game.FindObjectByName<Tarnvik.LevelUi.MapFeatureIcon>("btn_festival_icon").Caption;
        // The Persian caption means "Claim prize".
        Assert.Equal("دریافت جایزه", caption.Text);
        game.RunInWorld(() => festival.Claim(0));
        game.World.RunForSeconds(0.5f);
        game.RunInWorld(game.FindObjectByName<Window>("Event Window").Close);
        // One frame must be enough. The player must not see the old caption until some later
        // update.
        game.World.RunFrame();
        Assert.Equal("5 روز", caption.Text);
    }

    [Fact]
    public void The_festival_window_shows_the_claimed_gift_before_the_next_one()
    {
        // Switches to English texts, which the checks below compare.
        using var game = new MinigameTestGame(festivalSettings: "usePersian = false").OpenMap();
        WinFestivalLevels(game, 5);
        game.PressButton("btn_festival");
        game.World.RunForSeconds(0.2f);
        Assert.False(game.IsVisible("btn_rescue"));
        var coins = game.Coins;
        game.PressButton("Collect");
        // The second press comes while the first gift is still being shown. It must neither pay
        // again nor skip ahead.
        game.PressButton("Collect");
        game.World.RunForSeconds(1.3f);
        (string, string, string) ReadStageTexts() => (ReadLabelText("Stage Title"), ReadLabelText("Progress Count"), ReadLabelText("Status"));
        string ReadLabelText(string labelName) => game.FindObjectByName<Label>(labelName).Text;
        Assert.Equal(("Gift  1 / 3", "3 / 3", "Reward added to your balance!"), ReadStageTexts());

        game.World.RunForSeconds(0.5f);
        // Progress is counted per stage: of the 5 wins, 3 belong to the first gift, which leaves 2
        // of the 5 that the second one needs.
        Assert.Equal(("Gift  2 / 3", "2 / 5", "Losing never removes your sweets"), ReadStageTexts());
        Assert.Equal(coins + 50, game.Coins);
        Assert.Equal(["list_row", "list_row_me", "list_row"], Enumerable.Range(1, 3).Select(i => game.FindObjectByName<Image>($"Stage {i}").Sprite!.Name));
        // The second gift isn't ready yet, so the same button now closes the window.
        game.PressButton("Collect");
        game.World.RunForSeconds(0.3f);
        Assert.Null(game.RunInWorld(() => game.World.Scenes.FindObject("Event Window")));
    }
}
