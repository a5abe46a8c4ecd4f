/*
 * Plays the pin puzzle through the map, its buttons, pointer input and storage in a simulated game
 * world. Most tests start with StartFirstStage, which unlocks the puzzle, opens the map and begins
 * stage index 0, and then let world time pass so that flows, messages and saves can happen. Calls
 * that touch game objects go through RunInWorld. The order of calls and the seconds between them
 * are part of what is tested.
 */
namespace Tarnvik.Game.Tests.Minigames;

public class PinPuzzleTests
{
    private static CindralPinGame OpenPinGame(MinigameTestGame game, int wonLevels = 34)
    {
        // The level is set before the map opens, so the map already finds the puzzle unlocked. 34
        // is enough, 33 is not.
        game.RunInWorld(() => Player.HighestLevel = wonLevels);
        return game.OpenMap().FindSingleComponent<CindralPinGame>();
    }

    private static CindralPinGame StartFirstStage(MinigameTestGame game)
    {
        var pins = OpenPinGame(game);
        Assert.True(game.RunInWorld(() => pins.OpenStage(0)));
        game.RunInWorld(pins.Begin);
        return pins;
    }

    private static void WinFirstStage(MinigameTestGame game, CindralPinGame pins)
    {
        // Pin 0 has to come first: pulling pin 1 at once loses the stage because the bridge is not
        // ready. The second in between leaves time for the flow, which shows a solid bridge after
        // about 0.8 seconds.
        game.RunInWorld(() => pins.PullPin(0));
        game.World.RunForSeconds(1);
        game.RunInWorld(() => pins.PullPin(1));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Pin_puzzle_coins_are_paid_once_if_the_game_crashes_while_saving_the_win(int savesBeforeCrash)
    {
        using var folder = new TemporaryFolder();
        int coins;
        using (var firstGame = new MinigameTestGame(folder))
        {
            var pins = StartFirstStage(firstGame);
            coins = firstGame.Coins;
            // Puts the starting state on disk before the countdown is set, so this save is not
            // counted and the restarted game has a known balance to load.
            firstGame.Storage.Save();
            ((DiskStorage)firstGame.Storage).SavesUntilSimulatedCrash = savesBeforeCrash;
            WinFirstStage(firstGame, pins);
        }
        using var game = new MinigameTestGame(folder);
        // Spending before the map opens shows that a recovered reward is added to the current
        // balance and does not restore an older one.
        game.RunInWorld(() => Common.Wallet.Coins.TrySpend(7));
        var restartedPins = StartFirstStage(game);
        Assert.Equal(savesBeforeCrash > 0, game.FindObjectByName<Label>("Reward").Text == restartedPins.Texts.Get("already"));
        WinFirstStage(game, restartedPins);
        // The total is the same in all cases. With 0 saves the first win is lost and the second
        // pays 25; with 1 or 2 saves the first win counts and the second pays nothing. Starting
        // from 100 coins, both ways end at 118.
        Assert.Equal((coins + 25 - 7, savesBeforeCrash == 0), (game.Coins, restartedPins.RewardAdded));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Pin_stages_open_in_order_and_only_while_no_other_minigame_is_open()
    {
        using var game = new MinigameTestGame();
        var pins = OpenPinGame(game, wonLevels: 33);
        // Both parts must be false: the button is hidden, and a direct call is refused as well.
        Assert.False(game.IsVisible("btn_pins") || game.RunInWorld(pins.OpenNextStage));
        game.RunInWorld(() => Player.HighestLevel = 34);
        game.World.RunFrame();
        game.PressButton("btn_puzzles");
        Assert.False(game.IsVisible("btn_pins") || game.RunInWorld(pins.OpenNextStage));

        // Opens the map again, so the variable must take the component found there before the test
        // goes on.
        pins = StartFirstStage(game);
        WinFirstStage(game, pins);
        // A won stage still blocks the next one until its screen is closed.
        Assert.False(game.RunInWorld(pins.OpenNextStage));
        game.RunInWorld(pins.CloseMiniGame);
        game.World.RunFrame();
        Assert.Null(game.RunInWorld(() => game.World.Scenes.FindObject("Pin Rescue Screen")));
        // Stage index 2 stays shut because index 1 has not been won, although index 0 has.
        Assert.False(game.RunInWorld(() => pins.OpenStage(2)));
        Assert.True(game.RunInWorld(pins.OpenNextStage));
        Assert.Equal(1, pins.StageIndex);
    }

    [Fact]
    public void A_won_pin_stage_shows_its_result_even_if_the_player_tries_to_restart_or_leave()
    {
        using var game = new MinigameTestGame();
        var pins = StartFirstStage(game);
        WinFirstStage(game, pins);
        // Only 0.2 seconds after the winning pull the result message is still to come, which is
        // when a restart or the back key could lose it.
        game.World.RunForSeconds(0.2f);
        game.PressButton("Restart");
        game.RunInWorld(pins.View!.BackKeyAction!);
        Assert.Equal(PinState.Won, pins.Model!.State);
        Assert.True(game.World.RunUntil(() => pins.View!.IsMessageShown, 10) && pins.RewardAdded);
        game.RunInWorld(pins.Retry);
        Assert.Equal(PinState.Ready, pins.Model.State);
    }

    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0, -24, 0, 1)]
    [InlineData(0, 12, 0, 1), InlineData(0, 0, 20, 1)] // Small movements still count as a tap.
    [InlineData(0, 0, 30, 0), InlineData(0, 0, 100, 0)]
    [InlineData(0, 60, 0, 0, true)]
    [InlineData(1, 0, 0, 1)]
    public void Tapping_a_pin_handle_or_dragging_it_sideways_pulls_the_pin(
        int pinIndex, float dragX, float dragY, int expectedMoves, bool returnsToStart = false)
    {
        using var game = new MinigameTestGame();
        var pins = StartFirstStage(game);
        game.World.RunForSeconds(0.1f);
        // The handle, not the whole pin, is the target. Its centre is rounded to whole coordinates
        // before the offsets are added.
        var handlePosition = game.RunInWorld(() => Vector2.Round(((Element)pins.View!.Board!.PinHandles[pinIndex].Find("Pin Shaft/Pin Handle")!).ScreenCentre));
        var dragOffset = new Vector2(dragX, dragY);
        var input = game.World.Input;
        input.PostPointerPosition(handlePosition);
        input.PostButton(PointerButton.Primary, true);
        // The pointer goes halfway, then all the way, then stays or returns. A drag of 60 that
        // returns visits 30, 60 and 0 and must pull nothing, although it ends where a tap would.
        foreach (var pointerOffset in new[] { dragOffset / 2, dragOffset, returnsToStart ? Vector2.Zero : dragOffset })
        {
            // A frame runs before each new position and before the release, so the press and each
            // movement are seen separately instead of merging into one jump.
            game.World.RunFrame();
            input.PostPointerPosition(handlePosition + pointerOffset);
        }
        game.World.RunFrame();
        input.PostButton(PointerButton.Primary, false);
        game.World.RunForSeconds(0.5f);
        Assert.Equal(expectedMoves, pins.Model!.Moves);
    }

    [Fact]
    public void Each_pin_can_be_tapped_on_its_own_handle_even_if_pins_overlap()
    {
        using var game = new MinigameTestGame();
        var texts = OpenPinGame(game).Texts;
        game.RunInWorld(() =>
        {
            foreach (var stage in PinStages.CreateDefaults())
            {
                var pins = new PinAndPipeBoard(new PinModel(stage), new PinSettings(), texts, static _ => { }).PinHandles;
                foreach (var pin in pins)
                {
                    var handle = (Element)pin.Find("Pin Shaft/Pin Handle")!;
                    foreach (var positionRatio in new[] { 0.1f, 0.5f, 0.9f })
                    {
                        // Takes three points on the handle's diagonal; on a handle of 100 by 40
                        // these are (10, 4), (50, 20) and (90, 36).
                        var tapPosition = handle.ToScreen(handle.Size * positionRatio);
                        // Where pins overlap, the last one in the list that contains the point
                        // counts, so a later pin must not reach over an earlier pin's handle.
                        Assert.Same(pin, pins.Last(otherPin => otherPin.Contains(tapPosition)));
                    }
                }
            }
        });
    }

    [Fact]
    public void The_liquid_stops_flowing_while_the_app_has_no_focus_and_messages_stay_readable()
    {
        using var game = new MinigameTestGame();
        var pins = StartFirstStage(game);
        game.RunInWorld(() => pins.PullPin(0));
        game.World.RunForSeconds(0.4f);
        game.World.NotifyFocus(false);
        game.World.RunForSeconds(3);
        var bridge = pins.View!.Board!.ChamberViews[1];
        // A flow that went on for these 3 seconds would have turned solid long ago. The hot
        // filling proves that the display stopped with the model.
        Assert.Equal((PinState.Paused, Filling.HotCindral), (pins.Model!.State, bridge.DisplayedFilling));
        game.PressButton("Primary");
        game.World.RunForSeconds(0.4f);
        // Before and after the pause the flow has run for 0.8 seconds in all, enough to show the
        // solid filling.
        Assert.Equal((PinState.Playing, Filling.SolidCindral), (pins.Model.State, bridge.DisplayedFilling));
        game.World.RunForSeconds(0.8f);
        // The cooling message must still be there 1.2 seconds after resuming, and has given way to
        // the next one at 2.0 seconds.
        Assert.Equal(pins.Texts.Get("cooled"), game.FindObjectByName<Label>("Status").Text);
        game.World.RunForSeconds(0.8f);
        Assert.Equal(pins.Texts.Get("readyBridge"), game.FindObjectByName<Label>("Status").Text);
    }

    [Fact]
    public void Switching_the_profile_closes_the_pin_puzzle_and_logs_one_error()
    {
        using var game = new MinigameTestGame();
        var pins = StartFirstStage(game);
        pins.profileId = "other";
        game.World.RunForSeconds(1);
        Assert.False(pins.IsOpen || game.RunInWorld(pins.OpenNextStage));
        // The exact list also fails if the error is logged once per frame or again by the refused
        // call above.
        Assert.Equal(["Pin Rescue: Reload Pin Rescue after switching accounts."], game.LoggedErrors);
    }
}
