/*
 * Runs the pin game inside a test map to check what the rules alone cannot show: payment across a
 * crash, unlocking, pointer handling, focus loss and a change of profile. The helpers lead from
 * the unlocked map to a started stage and on to a win. Between actions the tests advance the world
 * by steps or seconds, because input, animations and messages need time to take effect, while Do
 * runs code inside that world.
 */
namespace Tarnvik.Game.Tests.Minigames;

public class PinTests
{
    private static CindralPinGame OpenPinGame(TestMinigameMap game, int won = 34)
    {
        // Has to precede OpenMap, so that the map is built with this level. Tests that need a
        // locked puzzle pass 33.
        game.Do(() => Player.HighestLevel = won);
        return game.OpenMap().FindOnly<CindralPinGame>();
    }

    private static CindralPinGame StartFirstStage(TestMinigameMap game)
    {
        var pins = OpenPinGame(game);
        // Opening can be refused, so the result is asserted here; otherwise a later failure would
        // be hard to trace back to this step.
        Assert.True(game.Do(() => pins.OpenStage(0)));
        game.Do(pins.Begin);
        return pins;
    }

    private static void WinStage(TestMinigameMap game, CindralPinGame pins)
    {
        game.Do(() => pins.PullPin(0));
        // The first flow needs time to arrive and cool before the second pin is pulled.
        game.World.Run(1);
        game.Do(() => pins.PullPin(1));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Killed_at_any_save_of_the_win_the_coins_come_once_even_if_some_are_spent_before_the_map_opens(int saves)
    {
        using var folder = new TemporaryFolder();
        int coins;
        using (var first = new TestMinigameMap(folder))
        {
            var pins = StartFirstStage(first);
            coins = first.Coins;
            // Saves the state before the win and must come before the counter is set; otherwise it
            // would use up one of the saves meant for the win.
            first.Store.Save();
            ((DiskStore)first.Store).SavesUntilCrash = saves;
            WinStage(first, pins);
        }
        using var game = new TestMinigameMap(folder);
        // The 7 coins leave the wallet while the map is still closed, so a reward that is settled
        // later has to respect the smaller balance.
        game.Do(() => Common.Wallet.Coins.TrySpend(7));
        var again = StartFirstStage(game);
        // One completed save is enough for the restarted game to treat the reward as already
        // given. With none, the stage offers it again.
        Assert.Equal(saves > 0, game.FindNamed<Label>("Reward").Text == again.Texts.Get("already"));
        WinStage(game, again);
        // RewardAdded tells which run paid: the second win pays only after a crash before the
        // first save. With 50 coins at the start each case ends at 50 + 25 - 7 = 68.
        Assert.Equal((coins + 25 - 7, saves == 0), (game.Coins, again.RewardAdded));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Stages_open_in_order_from_their_level_and_never_over_another_game()
    {
        using var game = new TestMinigameMap();
        var pins = OpenPinGame(game, won: 33);
        Assert.False(game.IsVisible("btn_pins") || game.Do(pins.OpenNextStage));
        game.Do(() => Player.HighestLevel = 34);
        // Raising the level while the map is open needs a step before the buttons are used.
        game.World.Step();
        game.PressButton("btn_puzzles");
        // The level now suffices, so what keeps the pin game shut is the other puzzle just opened.
        Assert.False(game.IsVisible("btn_pins") || game.Do(pins.OpenNextStage));

        pins = StartFirstStage(game);
        WinStage(game, pins);
        Assert.False(game.Do(pins.OpenNextStage));
        game.Do(pins.CloseMiniGame);
        // The closed screen must be gone from the scene after a single step.
        game.World.Step();
        Assert.Null(game.Do(() => game.World.Scenes.Find("Pin Rescue Screen")));
        // Skipping ahead fails, while the next stage in order, index 1, opens.
        Assert.False(game.Do(() => pins.OpenStage(2)));
        Assert.True(game.Do(pins.OpenNextStage));
        Assert.Equal(1, pins.StageIndex);
    }

    [Fact]
    public void A_paid_win_is_shown_although_the_player_starts_anew_or_leaves_while_the_duck_walks()
    {
        using var game = new TestMinigameMap();
        var pins = StartFirstStage(game);
        WinStage(game, pins);
        game.World.Run(0.2f);
        game.PressButton("Restart");
        game.Do(pins.View!.Back!);
        // Neither the button nor the back action may replace the won model before the result has
        // been shown.
        Assert.Equal(PinState.Won, pins.Model!.State);
        Assert.True(game.World.RunUntil(() => pins.View!.IsMessageShown, 10) && pins.RewardAdded);
        // Once the message is up, the same wish to play again is granted and the stage is ready
        // from the start.
        game.Do(pins.Retry);
        Assert.Equal(PinState.Ready, pins.Model.State);
    }

    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0, -24, 0, 1)]
    [InlineData(0, 12, 0, 1), InlineData(0, 0, 20, 1)] // the hand has slipped
    [InlineData(0, 0, 30, 0), InlineData(0, 0, 100, 0)]
    [InlineData(0, 60, 0, 0, true)]
    [InlineData(1, 0, 0, 1)]
    public void A_tap_or_a_drag_to_the_side_pulls_a_pin_by_its_handle(int pin, float x, float y, int moves, bool comesBack = false)
    {
        using var game = new TestMinigameMap();
        var pins = StartFirstStage(game);
        game.World.Run(0.1f);
        // The position is read inside the world after it has run briefly, and is then kept as the
        // fixed origin for the whole gesture.
        var place = game.Do(() => Vector2.Round(((Element)pins.View!.Board!.Pins[pin].Find("Pin Shaft/Pin Handle")!).ScreenCentre));
        var way = new Vector2(x, y);
        var input = game.World.Input;
        input.PostPointer(place);
        input.PostButton(PointerButton.Primary, true);
        // For a drag of -24 the pointer visits -12, -24 and -24. The repeated last point keeps the
        // number of steps equal to that of the drag that comes back.
        foreach (var at in new[] { way / 2, way, comesBack ? Vector2.Zero : way })
        {
            game.World.Step();
            input.PostPointer(place + at);
        }
        // Lets the last position be processed before the button goes up; without it, movement and
        // release would fall into the same step.
        game.World.Step();
        input.PostButton(PointerButton.Primary, false);
        game.World.Run(0.5f);
        // Counts pulls, not successes: pin 1 pulled first loses the stage but is still one move.
        Assert.Equal(moves, pins.Model!.Moves);
    }

    [Fact]
    public void Pins_that_touch_each_other_answer_each_on_its_own_handle()
    {
        using var game = new TestMinigameMap();
        var words = OpenPinGame(game).Texts;
        game.Do(() =>
        {
            foreach (var stage in PinStages.CreateDefaults())
            {
                // The board is built straight from a stage without opening it, so even locked
                // stages are covered. Nothing is pulled, so the callback can be empty.
                var pins = new PinBoard(new PinModel(stage), new PinSettings(), words, static _ => { }).Pins;
                foreach (var pin in pins)
                {
                    var handle = (Element)pin.Find("Pin Shaft/Pin Handle")!;
                    foreach (var share in new[] { 0.1f, 0.5f, 0.9f })
                    {
                        var touched = handle.ToScreen(handle.Size * share);
                        // The last match wins where pins overlap. If another pin covered the point
                        // at 10, 50 or 90 percent of this handle, the test would get that pin
                        // instead.
                        Assert.Same(pin, pins.Last(other => other.Contains(touched)));
                    }
                }
            }
        });
    }

    [Fact]
    public void Losing_the_focus_freezes_a_flow_where_it_is_and_the_cooling_is_told_long_enough_to_read()
    {
        using var game = new TestMinigameMap();
        var pins = StartFirstStage(game);
        game.Do(() => pins.PullPin(0));
        game.World.Run(0.4f);
        // Focus is lost halfway through the flow: 0.4 seconds have run, and another 0.4 are needed
        // until the bridge shows as solid.
        game.World.Focus(false);
        game.World.Run(3);
        var bridge = pins.View!.Board!.Chambers[1];
        Assert.Equal((PinState.Paused, Filling.HotCindral), (pins.Model!.State, bridge.ShownFilling));
        // Focus is not given back by the test; the button on the pause message resumes the game.
        game.PressButton("Primary");
        game.World.Run(0.4f);
        Assert.Equal((PinState.Playing, Filling.SolidCindral), (pins.Model.State, bridge.ShownFilling));
        game.World.Run(0.8f);
        // Checked 1.2 seconds after resuming, when the bridge has been solid for a while, so the
        // text must outlast the change of filling.
        Assert.Equal(pins.Texts.Get("cooled"), game.FindNamed<Label>("Status").Text);
        game.World.Run(0.8f);
        Assert.Equal(pins.Texts.Get("readyBridge"), game.FindNamed<Label>("Status").Text);
    }

    [Fact]
    public void Another_profile_shuts_the_game_with_one_line_in_the_log()
    {
        using var game = new TestMinigameMap();
        var pins = StartFirstStage(game);
        pins.profileId = "other";
        game.World.Run(1);
        Assert.False(pins.IsOpen || game.Do(pins.OpenNextStage));
        // Comparing the whole list proves that a full second of further steps and another attempt
        // to open add no second line.
        Assert.Equal(["Pin Rescue: Reload Pin Rescue after switching accounts."], game.Errors);
    }
}
