/*
 * Tests the duck rescue minigame on three levels: the bare RescueModel, the hub and its screen
 * inside a MinigameTestGame, and the reward bookkeeping in storage. Screen tests open the map,
 * call StartRescue to open and begin a mission, and then play through PlayHintedSwap or single
 * taps. Animations, the clock and closing need world time, so these tests run the world between an
 * action and its check. Tests that need a quick win use EasyMissionSetting, and the crash test
 * starts two games on one folder to see what reached the disk.
 */
namespace Tarnvik.Game.Tests.Minigames;

public sealed class DuckRescueTests
{
    /// <summary>
    /// One hinted swap wins this mission, which then pays 50 coins.
    /// </summary>
    private const string EasyMissionSetting = "missions = easy 7341 50 3 50";

    private static BrenmarMiniGameHub StartRescue(MinigameTestGame game)
    {
        // The first button opens the rescue and the second begins play, so hub.Model is ready for
        // a hint when this returns.
        game.PressButton("btn_rescue");
        game.PressButton("Primary");
        return game.FindSingleComponent<BrenmarMiniGameHub>();
    }

    private static void PlayHintedSwap(MinigameTestGame game, BrenmarMiniGameHub hub)
    {
        // Throws if the model has no hint, so it may only be called while a move exists. The first
        // tap selects a cell, and the second, on its partner, makes the swap.
        var (firstCell, secondCell) = hub.Model!.Hint()!.Value;
        TapCell(game, firstCell);
        TapCell(game, secondCell);
    }

    private static void TapCell(MinigameTestGame game, int cellIndex) =>
        game.RunInWorld(() => game.FindObjectByName<Image>($"Cell {cellIndex}").Get<TouchEvents>()!.Click(default));

    [Fact]
    public void A_seed_always_creates_the_same_rescue_board()
    {
        // The text lists the 36 cells in index order, one digit per cell. A change to the
        // generator or to the order in which it is used breaks this check, and would also change
        // the board of each configured seed.
        Assert.Equal("321023320300033023332102212313200123", string.Concat(new RescueModel(new(), 7341).Board));
        // Seed 0 gives the same board as this other seed. The constant is larger than
        // int.MaxValue, so the cast compiles only inside unchecked.
        Assert.Equal(new RescueModel(new(), unchecked((int)0x9E3779B9)).Board, new RescueModel(new(), 0).Board);
    }

    [Fact]
    public void Rescue_turns_record_all_their_steps_and_the_default_goal_takes_about_fourteen_swaps()
    {
        using var game = new MinigameTestGame();
        var mission = game.RunInWorld(RescueSettings.Read).ReadMissions()[0];
        // Counts swaps over all 200 games together and is divided by 200 at the end, so single
        // games may fall outside 13 to 16.
        var swapCount = 0;
        for (var seed = 1; seed <= 200; seed++)
        {
            var model = new RescueModel(mission, seed);
            model.Begin();
            // Neighbouring numbers alone do not allow a swap: 5 and 6 are refused on all 200
            // boards. The refusal must also leave the model in play for the loop below.
            Assert.False(model.TrySwap(5, 6).accepted);
            for (; model.State == RescueState.Playing; swapCount++)
            {
                // Between turns the board holds no finished match, because a turn resolves all its
                // waves before it returns.
                Assert.Empty(RescueModel.Matches([.. model.Board]));
                var (a, b) = model.Hint()!.Value;
                // Arguments are evaluated from left to right, so model.Energy is read before
                // TrySwap changes it. The replay needs that earlier value.
                AssertTurnCanBeReplayed(model.Energy, model.TrySwap(a, b), mission.goal);
            }
            Assert.Equal((RescueState.Won, mission.goal), (model.State, model.Energy));
        }
        Assert.InRange(swapCount / 200.0, 13, 16);

        static void AssertTurnCanBeReplayed(int energy, RescueTurn turn, int goal)
        {
            // Swap changes the array in place. After it, the board must equal the state before the
            // first wave, and each wave's result must be the start of the next.
            var board = turn.initial;
            RescueModel.Swap(board, turn.a, turn.b);
            foreach (var (waveIndex, wave) in turn.waves.Index())
            {
                Assert.Equal(board, wave.before);
                // A wave earns one energy per removed piece plus a bonus of 0, 1 and then 2 for
                // later waves, capped at what the goal still lacks. With 10 missing, waves of 3, 4
                // and 3 pieces earn 3, 5 and min(2, 5) = 2.
                Assert.Equal(Math.Min(goal - energy, wave.removed.Length + Math.Min(waveIndex, 2)), wave.energy);
                // source gives, for each cell after the wave, the cell its piece came from, or a
                // negative number for a new piece. Sorted, the others must be exactly the cells
                // not removed, so no survivor is lost or doubled.
                Assert.Equal(Enumerable.Range(0, 36).Except(wave.removed), wave.source.Where(static sourceCell => sourceCell >= 0).Order());
                Assert.All(wave.source.Index().Where(static candidate => candidate.Item >= 0),
                    candidate => Assert.Equal(board[candidate.Item], wave.after[candidate.Index]));
                energy += wave.energy;
                board = wave.after;
            }
            // Without a shuffle the last wave already shows the final board. A shuffle rearranges
            // it afterwards, so the comparison is dropped then.
            Assert.True(turn.shuffled || board.SequenceEqual(turn.final));
        }
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2)]
    public void Duck_rescue_coins_are_paid_once_if_the_game_crashes_while_saving_the_win(int savesBeforeCrash)
    {
        using var folder = new TemporaryFolder();
        int coins;
        using (var firstGame = new MinigameTestGame(folder, rescueSettings: EasyMissionSetting).OpenMap())
        {
            var hub = StartRescue(firstGame);
            coins = firstGame.Coins;
            // Saving first puts the starting coins on disk, and the countdown set next then covers
            // only the saves that the win causes.
            firstGame.Storage.Save();
            ((DiskStorage)firstGame.Storage).SavesUntilSimulatedCrash = savesBeforeCrash;
            PlayHintedSwap(firstGame, hub);
        }
        using var game = new MinigameTestGame(folder, rescueSettings: EasyMissionSetting);
        // Spending 7 coins before the map opens moves the balance away from the one at the crash.
        // A recovered reward must cope with that.
        game.RunInWorld(() => Common.Wallet.Coins.TrySpend(7));
        var restartedHub = game.OpenMap().FindSingleComponent<BrenmarMiniGameHub>();
        // With 0 saves nothing of the win reached the disk and the mission is still open. From the
        // first save on, the restart must show it as done.
        Assert.Equal(savesBeforeCrash > 0, game.IsVisible("btn_rescue/done"));
        Assert.True(game.RunInWorld(() => restartedHub.OpenMiniGame("easy")));
        game.PressButton("Primary");
        PlayHintedSwap(game, restartedHub);
        // 43 is the reward of 50 minus the 7 spent: 100 coins would become 93 and then 143. The
        // replay pays only if the first win was lost; otherwise the restart has already settled it
        // and RewardAdded stays false.
        Assert.Equal((coins + 43, savesBeforeCrash == 0), (game.Coins, restartedHub.RewardAdded));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_won_rescue_shows_its_result_before_it_closes_and_marks_its_icon_as_done()
    {
        using var game = new MinigameTestGame(rescueSettings: EasyMissionSetting).OpenMap();
        var hub = StartRescue(game);
        PlayHintedSwap(game, hub);
        // A back key pressed straight after the winning swap must not close the hub, or the player
        // would miss the result.
        game.RunInWorld(hub.View!.BackKeyAction!);
        Assert.True(hub.IsOpen);
        game.World.RunForSeconds(4);
        // The label may use Persian digits, so ۵ and ۰ are turned into 5 and 0 before the
        // comparison.
        Assert.Contains("50", game.FindObjectByName<Label>("Reward").Text.Replace('۵', '5').Replace('۰', '0'));
        game.RunInWorld(hub.View!.BackKeyAction!);
        game.World.RunForSeconds(0.3f);
        Assert.True(game.IsVisible("btn_rescue/done"));
        Assert.True(game.OpenMap().IsVisible("btn_rescue/done"));
    }

    [Fact]
    public void The_images_of_the_rescue_stay_loaded_if_the_player_tries_again()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        using var _ = world.Enter();
        GameLauncher.Start(world, new LaunchOptions { HighestWonLevel = 40 });
        world.Scenes.LoadScene("game");
        world.RunForSeconds(0.2f);
        var hub = BrenmarMiniGameHub.Current!;
        Assert.True(hub.OpenMiniGame("cindral_rescue_01"));
        var sheet = world.Assets.GetSprite("BrenmarRescue/Workshop").Sheet!;
        Assert.NotNull(sheet.Image); // Loads the sheet, because this test draws nothing.
        hub.Begin();
        hub.Model!.Tick(50);
        hub.Retry();
        // One frame gives a pending unload the chance to run. The sheet must survive it after a
        // retry, but must be released one frame after closing.
        world.RunFrame();
        Assert.Equal((RescueState.Ready, true), (hub.Model.State, sheet.IsInUse));
        hub.CloseMiniGame();
        world.RunFrame();
        Assert.False(sheet.IsInUse);
    }

    [Theory]
    [InlineData(100, 30, 130, null)]
    [InlineData(130, 30, 130, null)]
    [InlineData(99, 30, 99, "Rescue reward pending but wallet changed.")]
    [InlineData(100, -1, 100, "Invalid rescue reward journal.")]
    public void An_interrupted_rescue_reward_is_paid_only_if_its_saved_amounts_are_valid(
        int currentBalance, int savedReward, int expectedBalance, string? expectedError)
    {
        using var world = new World();
        using var _ = world.Enter();
        var key = FirstWinRewards.RescueRewards.Key("local", "m", practice: false);
        Assert.Matches("^BrenmarRescue.[0-9A-F]{64}$", key);
        Common.Wallet.Coins.Amount = currentBalance;
        world.Storage.Set(key + ".pending", 1);
        world.Storage.Set(key + ".before", 100);
        world.Storage.Set(key + ".amount", savedReward);
        // The 500 is the amount for a new grant. It must be ignored here, because the pending
        // entry carries its own amount.
        var error = Xunit.Record.Exception(() => FirstWinRewards.RescueRewards.Grant(key, 500, practice: false));
        // If nothing was thrown, the null-conditional access skips the whole slice, so a null
        // expectedError is not dereferenced.
        Assert.Equal(expectedError, error?.Message[..expectedError!.Length]);
        Assert.Equal((expectedBalance, expectedError != null), (Common.Wallet.Coins.Amount, FirstWinRewards.Pending(key)));
    }

    [Fact]
    public void Practice_mode_adds_rescue_coins_to_a_separate_balance()
    {
        using var game = new MinigameTestGame(rescueSettings: EasyMissionSetting + "\npractice = true").OpenMap();
        // Read before the win, so that the check can show the real wallet unchanged while the 50
        // coins go to the practice balance.
        var coins = game.Coins;
        PlayHintedSwap(game, StartRescue(game));
        Assert.Equal((coins, 50), (game.Coins, game.Storage.GetInt("BrenmarRescue.TestCoins")));
    }

    [Fact]
    public void The_rescue_clock_stops_during_animations_and_the_game_pauses_without_focus()
    {
        using var game = new MinigameTestGame().OpenMap();
        var hub = StartRescue(game);
        var remainingSeconds = hub.Model!.Remaining;
        PlayHintedSwap(game, hub);
        game.World.RunForSeconds(0.3f);
        game.World.NotifyFocus(false);
        // Getting the focus back does not resume the game. During the next 60 seconds clock and
        // swap animation both stand still, so the view is still busy.
        game.World.NotifyFocus(true);
        game.World.RunForSeconds(60);
        Assert.Equal((remainingSeconds, true, RescueState.Paused), (hub.Model.Remaining, hub.View!.Busy, hub.Model.State));

        game.PressButton("Primary");
        Assert.True(game.World.RunUntil(() => !hub.View.Busy, 10));
        game.World.RunForSeconds(1);
        // The clock starts again only once the animation has ended, so one more second costs one
        // second, give or take 0.05 for frame steps.
        Assert.Equal(remainingSeconds - 1, hub.Model.Remaining, tolerance: 0.05);
    }

    [Fact]
    public void A_double_click_on_the_pause_button_pauses_the_rescue()
    {
        using var game = new MinigameTestGame().OpenMap();
        var hub = StartRescue(game);
        game.World.RunForSeconds(1);
        // The second click of the pair must not act as a resume.
        game.Click("Pause", clickCount: 2);
        Assert.Equal(RescueState.Paused, hub.Model!.State);
    }

    [Fact]
    public void A_short_swipe_keeps_the_selected_cell_and_a_swipe_off_the_board_clears_it()
    {
        using var game = new MinigameTestGame().OpenMap();
        var hub = StartRescue(game);
        var cell = game.FindObjectByName<Image>("Cell 35");
        var unselectedColor = cell.Color;
        // Each call changes the selection state, so the order in the tuple below matters: 20
        // pixels must keep the cell selected before 30 pixels clear it.
        bool IsSelectedAfterSwipe(float swipePixels)
        {
            game.RunInWorld(() => cell.Get<TouchEvents>()!.HandleDragEnd(new((swipePixels, 0), default, default)));
            game.World.RunFrame();
            return cell.Color != unselectedColor;
        }
        TapCell(game, 0);
        // Cell 35 does not border cell 0, so this tap moves the selection there instead of
        // swapping.
        TapCell(game, 35);
        Assert.Equal((true, false, false), (IsSelectedAfterSwipe(20), IsSelectedAfterSwipe(30), hub.View!.Busy));
    }

    [Fact]
    public void A_double_click_selects_a_rescue_cell_and_a_later_click_deselects_it()
    {
        using var game = new MinigameTestGame().OpenMap();
        StartRescue(game);
        game.World.RunForSeconds(1);
        var cell = game.FindObjectByName<Image>("Cell 0");
        var unselectedColor = cell.Color;
        // Both clicks together count as one selection; handled separately, the second would undo
        // the first. After half a second, a new click counts on its own.
        game.Click("Cell 0", clickCount: 2);
        Assert.NotEqual(unselectedColor, cell.Color);
        game.World.RunForSeconds(0.5f);
        game.Click("Cell 0");
        Assert.Equal(unselectedColor, cell.Color);
    }

    [Fact]
    public void A_tap_selects_a_rescue_cell_even_if_the_pointer_moves_a_little()
    {
        using var game = new MinigameTestGame().OpenMap();
        StartRescue(game);
        var cell = game.FindObjectByName<Image>("Cell 0");
        var unselectedColor = cell.Color;
        Vector2 pressPosition = game.RunInWorld(() => cell.ScreenCentre);
        // Goes through the simulated pointer rather than the click handler, so the game itself
        // must decide that a 20-pixel movement is still a tap. The coroutine needs the frames run
        // below.
        game.RunInWorld(() => game.World.Coroutines.Start(SimulatedPointer.Drag(pressPosition, pressPosition + new Vector2(20, 0))));
        game.World.RunForSeconds(0.5f);
        Assert.NotEqual(unselectedColor, cell.Color);
    }

    [Fact]
    public void Switching_the_profile_closes_the_duck_rescue_and_logs_one_error()
    {
        using var game = new MinigameTestGame().OpenMap();
        var hub = StartRescue(game);
        hub.Settings.profileId = "other";
        game.World.RunForSeconds(1);
        game.PressButton("btn_rescue");
        // The list must hold this one message after both the running second and the button press,
        // and the press must not bring the screen back.
        Assert.Equal(["Rescue mini game: Reload the Hub after an account switch."], game.LoggedErrors);
        Assert.Null(game.RunInWorld(() => game.World.Scenes.FindObject("Rescue Screen")));
    }

    [Theory]
    [InlineData("unlockLevel = 31")]
    [InlineData("showHomeButton = false")]
    [InlineData("missions = a 1 50 45 0 | a 2 50 45 0")]
    [InlineData("missions = a 1 4 45 0")]
    public void The_rescue_icon_is_hidden_if_the_game_is_locked_or_its_settings_are_invalid(string setting)
    {
        using var game = new MinigameTestGame(rescueSettings: setting).OpenMap();
        Assert.False(game.IsVisible("btn_rescue"));
    }
}
