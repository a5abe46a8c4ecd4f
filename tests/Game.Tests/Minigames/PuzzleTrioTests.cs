/*
 * Tests the trio of puzzles (secret recipe, rescue and memory) through a simulated game, from the
 * saved file up to the buttons on the screen. Each test first goes through StartPuzzleService,
 * which fixes the seed before the map opens, and view tests go on through OpenPuzzle. Service
 * calls run inside the world, by RunInWorld or by Enter, and then simulated time is run so that
 * animations, expiry and retries can happen. Restart tests open two games one after the other on
 * one TemporaryFolder, so what the second game knows comes from disk.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public class PuzzleTrioTests
{
    /// <summary>
    /// OpenPuzzle adds this to the settings, so the tests of the view run in demo mode, while most
    /// tests of the service alone do not.
    /// </summary>
    private const string DemoModeSetting = "demoMode = true";

    /// <summary>
    /// Appends lines to the settings text in memory and then opens the map, so the service reads
    /// them as it starts. The seed makes the puzzles repeatable: the guess 4, 2, 1, the chest at 28
    /// and the card pair 0 and 9 are written into the tests and hold for this seed. Added settings
    /// come last, after the seed.
    /// </summary>
    private static PuzzleTrioService StartPuzzleService(MinigameTestGame game, string addedSettings = "")
    {
        const string Path = "Settings/PuzzleTrio";
        game.World.Assets.OverwriteTextInMemory(Path, $"{game.World.Assets.FindText(Path)}\nseed = 1\n{addedSettings}");
        return game.OpenMap().FindSingleComponent<PuzzleTrioService>();
    }

    /// <summary>
    /// Needs a run that has already been saved, because Single throws when there is no file. The
    /// pattern ends in .json, so the .tmp and .bak neighbours are not counted, but a second
    /// profile's file would make it throw.
    /// </summary>
    private static string FindSaveFile(MinigameTestGame game) => Directory.GetFiles(game.World.DataFolder, "BrenmarPuzzleTrio-*.json").Single();

    /// <summary>
    /// Leaves the puzzle won with its reward unclaimed and returns the id that a claim needs. The
    /// order matters: a run must exist to receive the chance from the level win, and the guess
    /// spends that chance.
    /// </summary>
    private static string WinSecretPuzzleAndGetRewardId(MinigameTestGame game, PuzzleTrioService service) => game.RunInWorld(() =>
    {
        service.StartEvent(PuzzleKind.SecretRecipe);
        service.RecordValidatedLevelResult("won", won: true);
        // This is the solution for the seed that StartPuzzleService sets. With another seed the
        // guess would miss and there would be no reward to read on the next line.
        service.SubmitGuess([4, 2, 1]);
        return service.Snapshot(PuzzleKind.SecretRecipe)!.rewards[0].id;
    });

    /// <summary>
    /// A claim saves the puzzle's file, then the player's saved data, and then the puzzle's file again. The cases simulate crashes before, between
    /// and after these saves. In the last case, the puzzle's file is also damaged, so the game uses its backup.
    /// </summary>
    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1, false, false)]
    [InlineData(1, true, false)]
    [InlineData(2, true, false)]
    [InlineData(2, true, true)]
    public void Puzzle_coins_are_paid_once_if_the_game_crashes_during_the_claim(int completedFileWrites, bool isStorageSaved, bool isFileDamaged)
    {
        // Declared before both games so that it is disposed after them and the second game still
        // finds the first one's files.
        using var folder = new TemporaryFolder();
        int coins;
        string rewardId;
        using (var firstGame = new MinigameTestGame(folder))
        {
            var service = StartPuzzleService(firstGame);
            rewardId = WinSecretPuzzleAndGetRewardId(firstGame, service);
            coins = firstGame.Coins;
            // Puts the balance from before the claim on disk. The crash countdown is set after
            // this save, so that this save does not use it up.
            firstGame.Storage.Save();
            ((DiskStorage)firstGame.Storage).SavesUntilSimulatedCrash = isStorageSaved ? 1 : 0;
            var file = FindSaveFile(firstGame);
            // Index 0 is the file before the claim. The listener adds a copy at each change, so
            // index 1 is the file after the claim's first write and index 2 after its second,
            // which lets completedFileWrites serve as the index.
            List<string> savedVersions = [File.ReadAllText(file)];
            service.Changed.Add(() => savedVersions.Add(File.ReadAllText(file)));
            firstGame.RunInWorld(() => service.ClaimStageReward(PuzzleKind.SecretRecipe, rewardId));
            // Puts the file back to the moment of the crash. Cutting it to 200 characters leaves
            // incomplete JSON, which cannot be parsed.
            File.WriteAllText(file, isFileDamaged ? savedVersions[completedFileWrites][..200] : savedVersions[completedFileWrites]);
            // A half-written temporary file is left behind as well, and it must not disturb the
            // restart.
            File.WriteAllText(file + ".tmp", "{");
        }
        using var game = new MinigameTestGame(folder);
        // Spent before the service starts, so it meets a balance of coins - 7 or coins + 43.
        // Neither equals the balance before the claim (coins) or after it (coins + 50), so
        // comparing balances could not tell whether the reward was paid.
        game.RunInWorld(() => Common.Wallet.Coins.TrySpend(7));
        var restartedService = StartPuzzleService(game);
        // The claim succeeds here just when no write of the first claim reached the disk. In the
        // other cases the restart has already finished the claim, so claiming the same reward
        // again must return false.
        Assert.Equal(completedFileWrites == 0, game.RunInWorld(() => restartedService.ClaimStageReward(PuzzleKind.SecretRecipe, rewardId)));
        // Every case ends at coins + 43: the reward of 50 once, less the 7 spent. Paying twice
        // would give coins + 93, and losing the reward coins - 7.
        Assert.Equal(coins + 50 - 7, game.Coins);
        Assert.Empty(restartedService.PendingRewards());
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_chest_in_the_rescue_puzzle_pays_its_coins_at_once()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        var coins = game.Coins;
        game.RunInWorld(() =>
        {
            service.StartEvent(PuzzleKind.Rescue);
            service.RecordValidatedLevelResult("won", won: true);
            // With the fixed seed the chest lies under obstacle 28. The level win before it
            // supplies the energy for the move, and no reward is claimed, so the 10 coins must
            // come from the move itself.
            service.RemoveObstacle(28);
        });
        Assert.Equal(coins + 10, game.Coins);
    }

    [Fact]
    public void A_failed_save_changes_no_puzzle_and_damaged_save_files_are_renamed()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        var rewardId = WinSecretPuzzleAndGetRewardId(game, service);
        var (file, coins, events) = (FindSaveFile(game), game.Coins, new List<string>());
        // Both listeners write to one list, so the later check also proves that no change was
        // announced beside the failure.
        service.Changed.Add(() => events.Add("changed"));
        service.Feedback.Add(result => events.Add(result.code));
        // A folder with the name of the temporary file makes writing that file fail, which blocks
        // the save without touching the real file.
        Directory.CreateDirectory(file + ".tmp");
        game.RunInWorld(() => service.ClaimStageReward(PuzzleKind.SecretRecipe, rewardId));
        Assert.Equal(["saveFailed"], events);
        // The claim is undone as a whole: the puzzle is still won and waiting for its claim, and
        // no coins were added.
        Assert.Equal((PuzzleRunPhase.StageWon, coins), (service.Snapshot(PuzzleKind.SecretRecipe)!.phase, game.Coins));

        // Neither copy can be used now: the main file is valid JSON but belongs to another
        // profile, and the backup is cut off.
        File.WriteAllText(file, """{"profileId":"another"}""");
        File.WriteAllText(file + ".bak", "{");
        // Must go before the reload, or the new run below could not be saved and StartEvent would
        // fail.
        Directory.Delete(file + ".tmp");
        game.RunInWorld(() => service.LoadProfile("local"));
        Assert.True(game.RunInWorld(() => service.StartEvent(PuzzleKind.Memory)));
        // The damaged backup keeps its content under a new name, so the data is still there to
        // look at after a fresh start.
        Assert.Equal("{", File.ReadAllText(Assert.Single(Directory.GetFiles(game.World.DataFolder, "*.bak.damaged-*"))));
    }

    [Fact]
    public void An_expired_puzzle_that_cannot_be_saved_is_saved_again_every_few_seconds()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        game.RunInWorld(() => service.StartEvent(PuzzleKind.Rescue));
        // Created after StartEvent, because FindSaveFile needs the first save to exist. From here
        // on each save fails.
        var blockingFolder = Directory.CreateDirectory(FindSaveFile(game) + ".tmp");
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
        game.World.RunForSeconds(9);
        // Exactly two failures in 9 seconds show that the save is tried again, but not in each
        // frame. The next try has to fall within the 2 seconds after the folder is gone.
        Assert.Equal(2, game.LoggedErrors.Count());
        blockingFolder.Delete();
        game.World.RunForSeconds(2);
        Assert.Equal(PuzzleRunPhase.Expired, service.Snapshot(PuzzleKind.Rescue)!.phase);
    }

    [Fact]
    public void Puzzles_wait_for_the_server_time_and_ignore_a_device_clock_that_is_set_back()
    {
        // The stub stands in for the network, and it has been given no response, so the service
        // has no server time until the test sets one.
        using var game = new MinigameTestGame(festivalSettings: "serverTimeUrl = https://time.invalid", webConnection: new TimeServerStub());
        var service = StartPuzzleService(game, "requireServerClockInProduction = true");
        // Keeps the world entered until the test ends, so the calls below need no RunInWorld. No
        // frames run in between, so the expected time can be exact.
        using var _ = game.World.Enter();
        Assert.False(service.StartEvent(PuzzleKind.SecretRecipe));
        service.SetServerTime(5000);
        Assert.True(service.StartEvent(PuzzleKind.SecretRecipe));
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(-1));
        // The time is in milliseconds and goes on from the server's value. Had it followed the
        // device clock, it would now be an hour lower.
        Assert.Equal(5000, service.UtcNow);
    }

    [Fact]
    public void After_resetting_the_demo_progress_the_players_puzzles_can_be_loaded_again()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game, DemoModeSetting);
        using var _ = game.World.Enter();
        // The same profile is loaded before and after the reset, so the second load must not be
        // skipped as if nothing had changed.
        service.LoadProfile("second");
        service.ResetDemoProgress();
        service.LoadProfile("second");
        Assert.True(service.IsReady);
    }

    /// <summary>
    /// The rows need a player who has won level 29 but not 30, so 29 is a repeat and pays nothing.
    /// A new win pays 3 energy and a loss 0. In the last row the player leaves for the map at the
    /// moment of winning, and the win must still count.
    /// </summary>
    [Theory]
    [InlineData(30, false, true, 3)]
    [InlineData(30, false, false, 0)]
    [InlineData(29, false, true, 0)]
    [InlineData(321, true, true, 3)] // The first round of the cup is played on level 321.
    [InlineData(321, true, false, 0)]
    [InlineData(30, false, true, 3, true)]
    public void Winning_a_new_level_or_cup_round_adds_energy_to_the_puzzles(
        int level, bool isCupRound, bool isWon, int expectedEnergy, bool leavesAtOnce = false)
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        game.RunInWorld(() =>
        {
            service.StartEvent(PuzzleKind.Rescue);
            game.Storage.Set(LevelManager.ChosenLevelKey, level);
            game.Storage.Set(LevelManager.StartTestLevelKey, level);
            // The level keys are stored before the scene loads, and the cup flag is set on the
            // level manager after the load but before a frame runs.
            game.World.Scenes.LoadScene("game");
            LevelManager.THIS.cupStateLevel = isCupRound;
        });
        // The outcome may be set once the level is really being played, because a status set
        // during loading could be overwritten.
        Assert.True(game.World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        game.RunInWorld(() => LevelManager.THIS.GameStatus = isWon ? GameState.PreWinAnimations : GameState.GameOver);
        if (leavesAtOnce) game.RunInWorld(() => LevelManager.THIS.GameStatus = GameState.Map);
        game.World.RunForSeconds(15);
        var run = service.Snapshot(PuzzleKind.Rescue)!;
        // One entry in seenWins is expected in each row, even for losses and repeated levels, so
        // it does not tell whether energy was paid. The currency does.
        Assert.Equal((1, expectedEnergy), (run.seenWins.Count, run.currency));
    }

    /// <summary>A negative level number stands for a round of the cup: -2 is the second round.</summary>
    [Theory]
    [InlineData(30, 29, 0, 0), InlineData(30, 30, 0, 3), InlineData(-2, 800, 1, 0), InlineData(-2, 800, 2, 3)]
    public void A_win_saved_just_before_a_crash_adds_energy_to_the_puzzles_once(int startedLevel, int wonLevels, int wonCupRounds, int expectedEnergy)
    {
        using var folder = new TemporaryFolder();
        using (var firstGame = new MinigameTestGame(folder))
        {
            var service = StartPuzzleService(firstGame);
            // The attempt is begun but never completed, and the game is then closed. What stays on
            // disk is an open attempt whose outcome the next start has to work out.
            firstGame.RunInWorld(() => service.StartEvent(PuzzleKind.Rescue) && service.BeginMainLevelAttempt("cut short", startedLevel, eligible: true));
        }
        using var game = new MinigameTestGame(folder);
        // Stands for the progress that was saved before the crash, so it must be set before the
        // service starts and compares it with the open attempt. Level 30 counts as won at
        // HighestLevel 30 but not at 29. Round -2 needs CupRound 2, however high the level is.
        game.RunInWorld(() => (Player.HighestLevel, Player.CupRound) = (wonLevels, wonCupRounds));
        Assert.Equal(expectedEnergy, StartPuzzleService(game.OpenMap()).Snapshot(PuzzleKind.Rescue)!.currency);
    }

    [Fact]
    public void A_won_level_adds_chances_to_active_puzzle_runs_and_unused_chances_expire()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        RunState GetRun(string kind) => service.Snapshot(kind)!;
        (int, int) WinLevel(int level)
        {
            // Each level gets an attempt id of its own, so that a win is not taken for one already
            // counted. The result is the chances of the secret recipe and then those of the memory
            // puzzle.
            game.RunInWorld(() => service.BeginMainLevelAttempt($"try {level}", level, eligible: true) && service.CompleteMainLevelAttempt(won: true));
            return (GetRun(PuzzleKind.SecretRecipe).currency, GetRun(PuzzleKind.Memory).currency);
        }
        Assert.True(game.RunInWorld(() => service.StartEvent(PuzzleKind.SecretRecipe) && service.StartEvent(PuzzleKind.Memory)));
        Assert.False(service.HasAvailableAction);
        // One win is worth one guess in the secret recipe and three chances in the memory puzzle.
        Assert.Equal((1, 3), WinLevel(30));
        Assert.True(service.HasAvailableAction);
        game.RunInWorld(() => service.SubmitGuess([4, 2, 1]));
        // The memory puzzle adds the new chances to the unused ones: 3 + 3 = 6.
        Assert.Equal((1, 6), WinLevel(31));

        // A day later both runs have expired. The second of running time lets the service notice
        // it, and the next win leaves the counts at 1 and 6.
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
        game.World.RunForSeconds(1);
        Assert.Equal((1, 6), WinLevel(32));
        var coins = game.Coins;
        // A reward won before the expiry can still be claimed afterwards, and the claim does not
        // bring the run back to life.
        Assert.True(game.RunInWorld(() => service.ClaimStageReward(PuzzleKind.SecretRecipe, GetRun(PuzzleKind.SecretRecipe).rewards[0].id)));
        Assert.Equal((coins + 50, PuzzleRunPhase.Expired, PuzzleRunPhase.Expired),
            (game.Coins, GetRun(PuzzleKind.SecretRecipe).phase, GetRun(PuzzleKind.Memory).phase));
        Assert.True(service.HasAvailableAction, "further wins would have no use");
        Assert.True(game.RunInWorld(() => service.StartNewOccurrence(PuzzleKind.Memory)));
        // The new memory run starts from nothing, so it has 3 chances and not 6 + 3 = 9. The
        // secret recipe is still expired and stays at 1.
        Assert.Equal((1, 3), WinLevel(33));
        Assert.Null(service.Snapshot(PuzzleKind.Rescue));
    }

    [Fact]
    public void Unused_chances_from_an_older_save_are_added_to_only_one_puzzle_run()
    {
        using var folder = new TemporaryFolder();
        using (var firstGame = new MinigameTestGame(folder))
        {
            var service = StartPuzzleService(firstGame);
            firstGame.RunInWorld(() => service.StartEvent(PuzzleKind.Memory) && service.RecordValidatedLevelResult("won", won: true));
            var file = FindSaveFile(firstGame);
            // Edits the saved text to give it the playedAt value of an older save. This depends on
            // the name "revision" being in the file: if it were renamed, Replace would change
            // nothing and the test would no longer cover old saves.
            File.WriteAllText(file, File.ReadAllText(file).Replace("\"revision\"", "\"playedAt\":0,\"revision\""));
        }
        using var game = new MinigameTestGame(folder);
        var restartedService = StartPuzzleService(game);
        // The first new run receives the 3 unused chances, and the run after it must start with 0.
        // Giving them out again would show 3 twice.
        foreach (var expectedChances in (int[])[3, 0])
        {
            game.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
            game.World.RunForSeconds(1);
            Assert.True(game.RunInWorld(() => restartedService.StartNewOccurrence(PuzzleKind.Memory)));
            Assert.Equal(expectedChances, restartedService.Snapshot(PuzzleKind.Memory)!.currency);
        }
    }

    [Fact]
    public void Puzzles_can_start_only_after_the_time_server_has_responded()
    {
        var server = new TimeServerStub();
        using var game = new MinigameTestGame(festivalSettings: "serverTimeUrl = https://time.invalid\nrefreshClockSeconds = 10", webConnection: server);
        var service = StartPuzzleService(game, "requireServerClockInProduction = true");
        game.World.RunForSeconds(1);
        Assert.False(game.RunInWorld(() => service.StartEvent(PuzzleKind.SecretRecipe)));
        server.ResponseText = """{"utcUnixSeconds":1774100000}""";
        // Long enough for several clock refreshes at the 10 seconds set above, so the response set
        // just now is fetched.
        game.World.RunForSeconds(30);
        Assert.True(game.RunInWorld(() => service.StartEvent(PuzzleKind.SecretRecipe)));
        // UtcNow is in milliseconds, so it is divided by 1000 to compare it with the server's
        // seconds. The upper bound leaves 5 seconds for time that passed since the response.
        Assert.InRange(game.RunInWorld(() => service.UtcNow) / 1000, 1_774_100_000, 1_774_100_005);
    }

    [Fact]
    public void Setting_the_device_clock_back_does_not_delay_the_comparison_of_memory_cards()
    {
        using var game = new MinigameTestGame();
        var (service, _) = OpenPuzzle(game, PuzzleKind.Memory);
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(-1));
        // These two cards are a pair with the fixed seed, so the comparison must end in a match.
        game.RunInWorld(() => service.FlipCard(0) && service.FlipCard(9));
        game.World.RunForSeconds(1);
        // The cards stay open for more than 1 second and at most 1.4. If the wait were measured on
        // the device clock, setting it back would stretch it by an hour.
        Assert.Empty(service.Snapshot(PuzzleKind.Memory)!.matched);
        game.World.RunForSeconds(0.4f);
        Assert.Equal([0, 9], service.Snapshot(PuzzleKind.Memory)!.matched);
    }

    [Fact]
    public void A_memory_card_shows_its_front_halfway_through_turning_and_blocks_other_cards()
    {
        using var game = new MinigameTestGame();
        var (service, view) = OpenPuzzle(game, PuzzleKind.Memory);
        Button FindCard(int cardIndex) => game.FindObjectByName<Element>($"card_{cardIndex}").Children.OfType<Button>().Single();
        // Looked up once before the turn, so the checks below follow the same element from visible
        // to hidden.
        var cardBack = FindCard(0).Find("puzzle_card_back")!;
        game.RunInWorld(FindCard(0).ClickIfUsable);
        Assert.True(cardBack.Active);
        game.World.RunForSeconds(0.2f);
        // Clicked while card 0 is still turning. The click must be dropped, which the single open
        // card below confirms.
        game.RunInWorld(FindCard(1).ClickIfUsable);
        Assert.False(cardBack.Active);
        Assert.Equal([0], service.Snapshot(PuzzleKind.Memory)!.open);
        game.RunInWorld(view.Close);
        game.World.RunFrame();
        // A closed view must remove its listeners from both events. One left behind would keep
        // reacting to changes after the view is gone.
        Assert.Equal(0, service.Changed.ListenerCount + service.Feedback.ListenerCount);
    }

    [Fact]
    public void The_rescue_puzzle_shows_its_result_after_the_walking_animation()
    {
        using var game = new MinigameTestGame();
        var (service, view) = OpenPuzzle(game, PuzzleKind.Rescue);
        game.RunInWorld(() => game.World.Coroutines.Start(game.World.AutoPlayModesByName["puzzle"]()));
        // The displayed state is already won while the figure is still walking, so the result must
        // wait for the animation and not for the state.
        Assert.True(game.World.RunUntil(() => view.DisplayedPuzzleState!.phase == PuzzleRunPhase.StageWon));
        Assert.True(view.IsAnimationPlaying && !game.IsVisible("Result"));
        game.World.RunForSeconds(3);
        Assert.True(game.IsVisible("Result"));
        Assert.Empty(service.PendingRewards());
    }

    [Fact]
    public void Sweets_can_be_moved_between_guess_slots_and_older_clues_can_be_opened()
    {
        using var game = new MinigameTestGame();
        var (service, _) = OpenPuzzle(game, PuzzleKind.SecretRecipe);
        // The 2 goes to slot 0 and the 4 to slot 1. Tapping 4 again moves it to slot 2 and leaves
        // slot 1 empty, so the first submit records nothing. The 0 then fills the gap, and the
        // second submit records 2, 0, 4.
        foreach (var button in "symbol_2 symbol_4 symbol_4 btn_submit symbol_0 btn_submit".Split(' ')) game.PressButton(button);
        Assert.Equal([2, 0, 4], service.Snapshot(PuzzleKind.SecretRecipe)!.guesses.Single().symbols);
        // Together with the guess above this makes five clues. Two steps back reach clue 0 alone,
        // which fits pages of two: 4 and 3, 2 and 1, then 0.
        foreach (var guess in (int[][])[[0, 1, 2], [0, 1, 3], [0, 1, 4], [0, 2, 1]]) game.RunInWorld(() => service.SubmitGuess(guess));
        game.PressButton("btn_older");
        game.PressButton("btn_older");
        Assert.True(game.IsVisible("clue_0") && !game.IsVisible("clue_1"));
    }

    [Fact]
    public void A_double_click_submits_a_guess_once_and_shows_its_result()
    {
        using var game = new MinigameTestGame();
        OpenPuzzle(game, PuzzleKind.SecretRecipe);
        foreach (var button in "symbol_0 symbol_1 symbol_2".Split(' ')) game.PressButton(button);
        game.World.RunForSeconds(1);
        game.Click("btn_submit", clickCount: 2);
        // The message must be the result of the guess, in which no sweet is in its right place. If
        // the second click counted as another submit, a different message could replace it.
        Assert.StartsWith("درست: 0", game.FindObjectByName<Image>("Toast").Children.OfType<Label>().Single().Text);
    }

    /// <summary>
    /// With the puzzle's sound on, its own clip takes the place of the button's click. With it off
    /// the click remains, so neither case is silent or plays two sounds.
    /// </summary>
    [Theory]
    [InlineData(true, "tap")]
    [InlineData(false, "click")]
    public void Placing_a_sweet_plays_exactly_one_sound(bool isSoundOn, string expectedClipName)
    {
        using var game = new MinigameTestGame();
        var (service, _) = OpenPuzzle(game, PuzzleKind.SecretRecipe);
        game.RunInWorld(() => service.SetPreferences(isSoundOn, reducedMotion: false));
        // Lets the sounds of opening the puzzle end, since they would be counted as well. Looping
        // sources such as music are left out of the count.
        game.World.RunForSeconds(1);
        game.PressButton("symbol_2");
        Assert.Equal(expectedClipName, Assert.Single(game.World.SoundPlayer.PlayingSources, static source => !source.IsLooping).Clip!.Name);
    }

    /// <summary>In saved games of older versions, a puzzle can expire before the player has ever opened it.</summary>
    [Fact]
    public void Opening_an_expired_puzzle_for_the_first_time_shows_its_rules_and_starts_a_new_run()
    {
        using var game = new MinigameTestGame();
        var service = StartPuzzleService(game);
        game.RunInWorld(() => service.StartEvent(PuzzleKind.SecretRecipe));
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(2));
        game.World.RunForSeconds(1);
        Assert.Equal(PuzzleRunPhase.Expired, service.Snapshot(PuzzleKind.SecretRecipe)!.phase);
        game.PressButton("btn_puzzles");
        var view = game.FindObjectByName<PuzzleTrioView>("PuzzleTrioCanvas");
        // Opening the view is what replaces the expired run here, as the test does not call
        // StartNewOccurrence.
        game.RunInWorld(() => view.Open(PuzzleKind.SecretRecipe));
        Assert.Equal((true, PuzzleRunPhase.Active), (game.IsVisible("Help"), service.Snapshot(PuzzleKind.SecretRecipe)!.phase));
    }

    [Fact]
    public void Tapping_a_message_in_a_puzzle_does_not_press_the_button_behind_it()
    {
        using var game = new MinigameTestGame();
        var (service, view) = OpenPuzzle(game, PuzzleKind.SecretRecipe);
        // Clicks where the button is, whatever lies on top of it, and then waits 3 seconds. In
        // that time the message disappears or the closing view is removed, so the second call
        // reaches the button itself.
        bool IsOpenAfterTappingMainGameButton()
        {
            game.Click("btn_main_game");
            game.World.RunForSeconds(3);
            return game.RunInWorld(view.Exists);
        }
        game.RunInWorld(() => service.SubmitGuess([0, 1, 2]));
        Assert.True(IsOpenAfterTappingMainGameButton());
        Assert.False(IsOpenAfterTappingMainGameButton());
    }

    [Fact]
    public void The_list_of_puzzles_can_be_closed_while_a_message_covers_half_of_the_button()
    {
        using var game = new MinigameTestGame();
        var (service, view) = OpenPuzzle(game, PuzzleKind.SecretRecipe);
        game.RunInWorld(() => service.SubmitGuess([0, 1, 2]));
        game.RunInWorld(view.OpenLobby);
        game.World.RunForSeconds(1);
        // Makes sure that the message is still there. Without it the click below would prove
        // nothing.
        Assert.True(game.IsVisible("Toast"));
        game.Click("btn_close");
        game.World.RunForSeconds(1);
        Assert.False(game.RunInWorld(view.Exists));
    }

    /// <summary>
    /// Opens the chosen puzzle as a player would and closes its rules, which would otherwise cover
    /// the board. The view starts the run itself, so callers must not expect to call StartEvent
    /// first.
    /// </summary>
    private static (PuzzleTrioService, PuzzleTrioView) OpenPuzzle(MinigameTestGame game, string puzzleKind)
    {
        var service = StartPuzzleService(game, DemoModeSetting);
        game.PressButton("btn_puzzles");
        var view = game.FindObjectByName<PuzzleTrioView>("PuzzleTrioCanvas");
        game.RunInWorld(() => view.Open(puzzleKind));
        game.PressButton("btn_understood");
        return (service, view);
    }
}
