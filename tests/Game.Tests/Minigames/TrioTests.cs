/*
 * Tests the puzzles inside a running game: saving and recovery, clocks, feeding by won levels, and
 * the view. StartService adds a fixed seed to the settings before it opens the map, so the right
 * moves are known, such as 4, 2, 1 for the secret puzzle and places 0 and 9 for a pair of cards.
 * Tests of the view go on through OpenPuzzle, which also turns on the demo mode. Tests of a kill
 * dispose one game and start a second on the same folder.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public class TrioTests
{
    private const string DemoSetting = "demoMode = true";

    private static PuzzleTrioService StartService(TestMinigameMap game, string settings = "")
    {
        const string Path = "Settings/PuzzleTrio";
        game.World.Assets.ReplaceText(Path, $"{game.World.Assets.Text(Path)}\nseed = 1\n{settings}");
        return game.OpenMap().FindOnly<PuzzleTrioService>();
    }

    /// <summary>
    /// The pattern leaves out the .tmp, .bak and set-aside files, and Single fails if a second
    /// profile has been saved.
    /// </summary>
    private static string FindSaveFile(TestMinigameMap game) => Directory.GetFiles(game.World.DataFolder, "BrenmarPuzzleTrio-*.json").Single();

    /// <summary>
    /// The event must run before the win is recorded, as a win feeds only runs in play. It gives
    /// the one chance that the right guess spends; the stage is then won and its reward unclaimed.
    /// </summary>
    private static string WinSecretPuzzle(TestMinigameMap game, PuzzleTrioService service) => game.Do(() =>
    {
        service.StartEvent(PuzzleKind.Secret);
        service.RecordValidatedLevelResult("won", won: true);
        service.SubmitGuess([4, 2, 1]);
        return service.Snapshot(PuzzleKind.Secret)!.rewards[0].id;
    });

    /// <summary>A claim writes the file, the store, and the file again; then a damaged file falls back by one write.</summary>
    [Theory]
    [InlineData(0, false, false)]
    [InlineData(1, false, false)]
    [InlineData(1, true, false)]
    [InlineData(2, true, false)]
    [InlineData(2, true, true)]
    public void Killed_at_any_write_of_a_claim_the_coins_come_once(int fileWrites, bool storeSaved, bool damaged)
    {
        using var folder = new TemporaryFolder();
        int coins;
        string reward;
        using (var first = new TestMinigameMap(folder))
        {
            var service = StartService(first);
            reward = WinSecretPuzzle(first, service);
            coins = first.Coins;
            // Stores the balance from before the claim, so that the limit set next counts only the
            // saves of the claim.
            first.Store.Save();
            ((DiskStore)first.Store).SavesUntilCrash = storeSaved ? 1 : 0;
            var file = FindSaveFile(first);
            List<string> written = [File.ReadAllText(file)];
            // Keeps the file as it was after each write: entry 0 is from before the claim, 1 and 2
            // are from its two writes.
            service.Changed.Add(() => written.Add(File.ReadAllText(file)));
            first.Do(() => service.ClaimStageReward(PuzzleKind.Secret, reward));
            // Puts the file back to the chosen moment, or cuts it to 200 characters so that
            // loading must turn to the backup.
            File.WriteAllText(file, damaged ? written[fileWrites][..200] : written[fileWrites]);
            File.WriteAllText(file + ".tmp", "{");
        }
        using var game = new TestMinigameMap(folder);
        // Changes the balance before the service starts. Recovery must add to what is there now,
        // not restore an earlier sum: 100 coins become 93 and then 143.
        game.Do(() => Common.Wallet.Coins.TrySpend(7));
        var again = StartService(game);
        // Only a claim that never reached the file can be made again; otherwise it was already
        // complete or has been finished on loading.
        Assert.Equal(fileWrites == 0, game.Do(() => again.ClaimStageReward(PuzzleKind.Secret, reward)));
        Assert.Equal(coins + 50 - 7, game.Coins);
        Assert.Empty(again.PendingRewards());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Chests_pay_at_once()
    {
        using var game = new TestMinigameMap();
        var service = StartService(game);
        var coins = game.Coins;
        game.Do(() =>
        {
            service.StartEvent(PuzzleKind.Rescue);
            service.RecordValidatedLevelResult("won", won: true);
            // The win gives 3 energy, and clearing this cell reaches a chest of 10 coins, which is
            // paid with no claim.
            service.RemoveObstacle(28);
        });
        Assert.Equal(coins + 10, game.Coins);
    }

    [Fact]
    public void A_failed_write_changes_nothing_and_damaged_files_are_set_aside()
    {
        using var game = new TestMinigameMap();
        var service = StartService(game);
        var reward = WinSecretPuzzle(game, service);
        var (file, coins, heard) = (FindSaveFile(game), game.Coins, new List<string>());
        service.Changed.Add(() => heard.Add("changed"));
        service.Feedback.Add(result => heard.Add(result.code));
        // A folder in the place of the temporary file makes the write fail.
        Directory.CreateDirectory(file + ".tmp");
        game.Do(() => service.ClaimStageReward(PuzzleKind.Secret, reward));
        Assert.Equal(["saveFailed"], heard);
        Assert.Equal((RunPhase.StageWon, coins), (service.Snapshot(PuzzleKind.Secret)!.phase, game.Coins));

        // Neither file can be used now: one belongs to another profile, the other is cut off. The
        // blocking folder has to go as well, so that saving works again.
        File.WriteAllText(file, """{"profileId":"another"}""");
        File.WriteAllText(file + ".bak", "{");
        Directory.Delete(file + ".tmp");
        game.Do(() => service.LoadProfile("local"));
        Assert.True(game.Do(() => service.StartEvent(PuzzleKind.Memory)));
        Assert.Equal("{", File.ReadAllText(Assert.Single(Directory.GetFiles(game.World.DataFolder, "*.bak.damaged-*"))));
    }

    [Fact]
    public void The_clock_goes_back_only_for_the_server_and_may_have_to_wait_for_it()
    {
        using var game = new TestMinigameMap(festival: "serverTimeUrl = https://time.invalid", road: new TimeServerStub());
        var service = StartService(game, "requireServerClockInProduction = true");
        using var _ = game.World.Enter();
        // The stub replies without a time, so there is no server clock yet and the event must not
        // start.
        Assert.False(service.StartEvent(PuzzleKind.Secret));
        service.SetServerTime(5000);
        Assert.True(service.StartEvent(PuzzleKind.Secret));
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(-1));
        // An hour back on the device changes nothing, since the service does not follow the device
        // clock backwards.
        Assert.Equal(5000, service.UtcNow);
    }

    [Fact]
    public void Resetting_the_demo_keeps_the_file_with_the_profile_that_was_loaded()
    {
        using var game = new TestMinigameMap();
        var service = StartService(game, DemoSetting);
        using var _ = game.World.Enter();
        service.LoadProfile("second");
        service.ResetDemoProgress();
        // A file that names another profile is not accepted on loading, so a reset that saved the
        // wrong name would show here.
        service.LoadProfile("second");
        Assert.True(service.IsReady);
    }

    [Theory]
    [InlineData(30, false, true, 3)]
    [InlineData(30, false, false, 0)]
    [InlineData(29, false, true, 0)]
    [InlineData(321, true, true, 3)] // the level of the first round
    [InlineData(321, true, false, 0)]
    [InlineData(30, false, true, 3, true)]
    public void New_levels_and_rounds_of_the_cup_feed_the_puzzles_when_they_are_won(int level, bool cup, bool wins, int energy, bool leaves = false)
    {
        using var game = new TestMinigameMap();
        var service = StartService(game);
        game.Do(() =>
        {
            service.StartEvent(PuzzleKind.Rescue);
            // Both keys must be set before the scene loads the level, while the cup flag needs the
            // manager of the loaded scene.
            game.Store.Set(LevelManager.OpenLevelKey, level);
            game.Store.Set(LevelManager.TestLevelKey, level);
            game.World.Scenes.Load("game");
            LevelManager.THIS.cupStateLevel = cup;
        });
        Assert.True(game.World.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        game.Do(() => LevelManager.THIS.GameStatus = wins ? GameState.PreWinAnimations : GameState.GameOver);
        // Going straight back to the map must not lose a win that is already on its way.
        if (leaves) game.Do(() => LevelManager.THIS.GameStatus = GameState.Map);
        game.World.Run(15);
        var run = service.Snapshot(PuzzleKind.Rescue)!;
        // The attempt is noted once in each case, also when it brings no energy, as with a loss or
        // with level 29, which was won before.
        Assert.Equal((1, energy), (run.seenWins.Count, run.currency));
    }

    /// <summary>A round of the cup has a number below 0.</summary>
    [Theory]
    [InlineData(30, 29, 0, 0), InlineData(30, 30, 0, 3), InlineData(-2, 800, 1, 0), InlineData(-2, 800, 2, 3)]
    public void A_win_that_was_stored_but_not_told_before_a_kill_feeds_the_puzzles_once(int begun, int levels, int rounds, int energy)
    {
        using var folder = new TemporaryFolder();
        using (var first = new TestMinigameMap(folder))
        {
            var service = StartService(first);
            // Leaves an attempt begun but not completed, as a kill during a level would.
            first.Do(() => service.StartEvent(PuzzleKind.Rescue) && service.BeginMainLevelAttempt("cut short", begun, eligible: true));
        }
        using var game = new TestMinigameMap(folder);
        // Stored progress decides whether the open attempt was won: level 30 needs HighestLevel
        // 30, and round -2 needs CupStep 2, even with 800 levels won.
        game.Do(() => (Player.HighestLevel, Player.CupStep) = (levels, rounds));
        Assert.Equal(energy, StartService(game.OpenMap()).Snapshot(PuzzleKind.Rescue)!.currency);
    }

    [Fact]
    public void A_won_level_feeds_the_runs_in_play_and_what_is_left_ends_with_its_run()
    {
        using var game = new TestMinigameMap();
        var service = StartService(game);
        RunState Run(string kind) => service.Snapshot(kind)!;
        (int, int) WinLevel(int level)
        {
            game.Do(() => service.BeginMainLevelAttempt($"try {level}", level, eligible: true) && service.CompleteMainLevelAttempt(won: true));
            return (Run(PuzzleKind.Secret).currency, Run(PuzzleKind.Memory).currency);
        }
        Assert.True(game.Do(() => service.StartEvent(PuzzleKind.Secret) && service.StartEvent(PuzzleKind.Memory)));
        Assert.False(service.NeedsAttention);
        Assert.Equal((1, 3), WinLevel(30));
        Assert.True(service.NeedsAttention);
        game.Do(() => service.SubmitGuess([4, 2, 1]));
        // The guess used up its chance, so this win takes the secret puzzle from 0 to 1 again, and
        // the cards from 3 to 6.
        Assert.Equal((1, 6), WinLevel(31));

        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
        game.World.Run(1);
        // After a day both runs are over, and a win adds nothing to them.
        Assert.Equal((1, 6), WinLevel(32));
        var coins = game.Coins;
        // A stage that was won in time can still be claimed afterwards; its run expires only then.
        Assert.True(game.Do(() => service.ClaimStageReward(PuzzleKind.Secret, Run(PuzzleKind.Secret).rewards[0].id)));
        Assert.Equal((coins + 50, RunPhase.Expired, RunPhase.Expired), (game.Coins, Run(PuzzleKind.Secret).phase, Run(PuzzleKind.Memory).phase));
        Assert.True(service.NeedsAttention, "the next wins would be in vain");
        Assert.True(game.Do(() => service.StartNewOccurrence(PuzzleKind.Memory)));
        // The new run counts from 0: the 6 unused chances are gone, and the 3 come from this win.
        Assert.Equal((1, 3), WinLevel(33));
        Assert.Null(service.Snapshot(PuzzleKind.Rescue));
    }

    [Fact]
    public void Chances_that_an_older_save_promised_to_the_next_run_still_go_there_once()
    {
        using var folder = new TemporaryFolder();
        using (var first = new TestMinigameMap(folder))
        {
            var service = StartService(first);
            first.Do(() => service.StartEvent(PuzzleKind.Memory) && service.RecordValidatedLevelResult("won", won: true));
            var file = FindSaveFile(first);
            // The playedAt field makes the 3 unused chances pass to the next run. Without it they
            // would end with their run, as in the test above.
            File.WriteAllText(file, File.ReadAllText(file).Replace("\"revision\"", "\"playedAt\":0,\"revision\""));
        }
        using var game = new TestMinigameMap(folder);
        var again = StartService(game);
        // The first new run gets the 3 chances, the second starts with none.
        foreach (var chances in (int[])[3, 0])
        {
            game.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
            game.World.Run(1);
            Assert.True(game.Do(() => again.StartNewOccurrence(PuzzleKind.Memory)));
            Assert.Equal(chances, again.Snapshot(PuzzleKind.Memory)!.currency);
        }
    }

    [Fact]
    public void The_server_that_the_festival_asks_tells_the_puzzles_the_time()
    {
        var server = new TimeServerStub();
        using var game = new TestMinigameMap(festival: "serverTimeUrl = https://time.invalid\nrefreshClockSeconds = 10", road: server);
        var service = StartService(game, "requireServerClockInProduction = true");
        game.World.Run(1);
        Assert.False(game.Do(() => service.StartEvent(PuzzleKind.Secret)));
        server.Reply = """{"utcUnixSeconds":1774100000}""";
        // The reply stays the same while the clock is asked every 10 seconds. To be within 5
        // seconds of it after 30, the time must have been set again by later answers.
        game.World.Run(30);
        Assert.True(game.Do(() => service.StartEvent(PuzzleKind.Secret)));
        Assert.InRange(game.Do(() => service.UtcNow) / 1000, 1_774_100_000, 1_774_100_005);
    }

    [Fact]
    public void Open_cards_are_judged_in_their_time_although_the_device_was_set_back()
    {
        using var game = new TestMinigameMap();
        var (service, _) = OpenPuzzle(game, PuzzleKind.Memory);
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(-1));
        game.Do(() => service.FlipCard(0) && service.FlipCard(9));
        // An open pair is judged after 1.2 seconds: not yet after 1, but after 1.4 in all.
        game.World.Run(1);
        Assert.Empty(service.Snapshot(PuzzleKind.Memory)!.matched);
        game.World.Run(0.4f);
        Assert.Equal([0, 9], service.Snapshot(PuzzleKind.Memory)!.matched);
    }

    [Fact]
    public void A_card_shows_its_face_only_halfway_through_its_turn_and_no_button_answers_meanwhile()
    {
        using var game = new TestMinigameMap();
        var (service, view) = OpenPuzzle(game, PuzzleKind.Memory);
        Button Card(int place) => game.FindNamed<Element>($"card_{place}").Children.OfType<Button>().Single();
        var back = Card(0).Find("puzzle_card_back")!;
        game.Do(Card(0).Press);
        Assert.True(back.Active);
        game.World.Run(0.2f);
        // This press comes during the turn and is ignored, so only card 0 is open, although its
        // back is already hidden.
        game.Do(Card(1).Press);
        Assert.False(back.Active);
        Assert.Equal([0], service.Snapshot(PuzzleKind.Memory)!.open);
        game.Do(view.Close);
        game.World.Step();
        // Closing the view must remove its listeners, or the service would go on calling a view
        // that is gone.
        Assert.Equal(0, service.Changed.ListenerCount + service.Feedback.ListenerCount);
    }

    [Fact]
    public void The_result_of_a_rescue_waits_for_the_walk()
    {
        using var game = new TestMinigameMap();
        var (service, view) = OpenPuzzle(game, PuzzleKind.Rescue);
        game.Do(() => game.World.Coroutines.Start(game.World.AutoPlayModes["puzzle"]()));
        Assert.True(game.World.RunUntil(() => view.DisplayedRun!.phase == RunPhase.StageWon));
        // By the rules the stage is already won, but the view still plays the walk and holds the
        // result back.
        Assert.True(view.IsEffectPlaying && !game.IsVisible("Result"));
        game.World.Run(3);
        Assert.True(game.IsVisible("Result"));
        Assert.Empty(service.PendingRewards());
    }

    [Fact]
    public void A_sweet_moves_from_slot_to_slot_and_the_clue_book_turns_its_pages()
    {
        using var game = new TestMinigameMap();
        var (service, _) = OpenPuzzle(game, PuzzleKind.Secret);
        // Sweets fill the free slots from the left: 2, then 4. Pressing 4 again moves it to the
        // third slot, so the first submit finds a gap and does not count. 0 fills the gap, which
        // gives 2, 0, 4.
        foreach (var button in "symbol_2 symbol_4 symbol_4 btn_submit symbol_0 btn_submit".Split(' ')) game.PressButton(button);
        Assert.Equal([2, 0, 4], service.Snapshot(PuzzleKind.Secret)!.guesses.Single().symbols);
        foreach (var guess in (int[][])[[0, 1, 2], [0, 1, 3], [0, 1, 4], [0, 2, 1]]) game.Do(() => service.SubmitGuess(guess));
        // Five guesses in pages of two leave the oldest alone on the last page, two steps back.
        game.PressButton("btn_older");
        game.PressButton("btn_older");
        Assert.True(game.IsVisible("clue_0") && !game.IsVisible("clue_1"));
    }

    [Theory]
    [InlineData(true, "tap")]
    [InlineData(false, "click")]
    public void A_press_that_moves_a_sweet_makes_one_sound(bool sound, string heard)
    {
        using var game = new TestMinigameMap();
        var (service, _) = OpenPuzzle(game, PuzzleKind.Secret);
        game.Do(() => service.SetPreferences(sound, reducedMotion: false));
        // Lets the sounds of opening end, so that Single sees only the sound of the press.
        game.World.Run(1);
        game.PressButton("symbol_2");
        Assert.Equal(heard, Assert.Single(game.World.Sound.Playing, static source => !source.Loop).Clip!.Name);
    }

    /// <summary>Older saved games have such runs.</summary>
    [Fact]
    public void A_puzzle_whose_time_has_passed_unopened_begins_with_its_rules_and_a_new_run()
    {
        using var game = new TestMinigameMap();
        var service = StartService(game);
        game.Do(() => service.StartEvent(PuzzleKind.Secret));
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(2));
        game.World.Run(1);
        Assert.Equal(RunPhase.Expired, service.Snapshot(PuzzleKind.Secret)!.phase);
        game.PressButton("btn_puzzles");
        var view = game.FindNamed<PuzzleTrioView>("PuzzleTrioCanvas");
        game.Do(() => view.Open(PuzzleKind.Secret));
        Assert.Equal((true, RunPhase.Active), (game.IsVisible("Help"), service.Snapshot(PuzzleKind.Secret)!.phase));
    }

    private static (PuzzleTrioService, PuzzleTrioView) OpenPuzzle(TestMinigameMap game, string kind)
    {
        var service = StartService(game, DemoSetting);
        game.PressButton("btn_puzzles");
        var view = game.FindNamed<PuzzleTrioView>("PuzzleTrioCanvas");
        game.Do(() => view.Open(kind));
        // The view shows its rules first, and they have to be dismissed before the puzzle can be
        // played.
        game.PressButton("btn_understood");
        return (service, view);
    }
}
