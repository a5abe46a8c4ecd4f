/*
 * Checks the offer to continue a lost level: paying with coins, using an owned booster, giving up,
 * and what remains after a failed save or a crash. CreateLostLevel puts a small level into a lost
 * state, either without moves or with a time bomb at zero, and returns it with the offer open. The
 * tests then call PreFailed directly or simulate taps, keys and drags, run the world for a while
 * and compare state, move limit, coins and window together. Payment goes on while the world runs,
 * so a check needs some simulated time after the button is pressed.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class ContinueLostLevelTests
{
    private const int InitialCoins = 1000;

    /// <summary>
    /// The price comes from the game's own Prices, so the expected coins follow a change of price.
    /// InitialCoins must stay at least as high as this price.
    /// </summary>
    private static int ContinuePriceInCoins => new Prices().FailedCost;

    /// <summary>
    /// The argument fills the first of six rows and must have six characters. A "t" in it places a
    /// time bomb, so "t....." gives one bomb at the left edge.
    /// </summary>
    private static string CreateLevelText(string topRowPieces = "......") => $"""
        moves 7
        colours 5
        stars 100 200 300
        goal Hearts 90

        board
        cells   pieces
        ......  {topRowPieces}
        ......  012340
        ......  123401
        ......  234012
        ......  340123
        ......  401234

        """;

    /// <summary>Creates a lost level and opens the window that offers to continue it.</summary>
    private static TestLevel CreateLostLevel(KeyValueStorage? storage = null, bool isLostByBomb = false)
    {
        var game = new TestLevel(CreateLevelText(isLostByBomb ? "t....." : "......"), storage: storage);
        game.World.Storage.Set("coinNumber", InitialCoins);
        // The menus must be in the scene before the level is lost, since the offer is one of them.
        game.RunInWorld(() => game.World.Scenes.Add(LevelMenus.Build(game.Manager)));
        game.Start();
        game.RunInWorld(() =>
        {
            // Moves are used up below zero only if no bomb is to blame. A level lost by a bomb
            // keeps its 7 moves, which later checks rely on.
            if (!isLostByBomb) game.LevelData.limit = -2;
            game.Manager.lastTurnEndMoveID = game.Manager.moveID;
            foreach (var bomb in FindTimeBombs(game)) bomb.timer = isLostByBomb ? 0 : 4;
            // The state is set last, after limit and timers, so that whatever reacts to the loss
            // finds a consistent level.
            game.Manager.GameStatus = isLostByBomb ? GameState.BombFailed : GameState.PreFailed;
        });
        game.World.RunForSeconds(4);
        // Stops a test early if the offer never opened, before its own checks could mislead.
        Assert.True(FindContinueWindow(game).Active);
        return game;
    }

    private static SceneObject FindContinueWindow(TestLevel game) => game.RunInWorld(() => MenuReference.THIS!.PreFailed!);
    private static PreFailed FindContinueOffer(TestLevel game) => FindContinueWindow(game).Get<PreFailed>()!;
    /// <summary>
    /// Makes a new list from the board at the time of the call. Call it again after a change to the
    /// board.
    /// </summary>
    private static List<itemTimeBomb> FindTimeBombs(TestLevel game) => [.. game.Manager.field!.GetItems().OfType<itemTimeBomb>()];

    [Fact]
    public void Time_bombs_neither_explode_on_the_map_nor_close_it_if_the_player_leaves_before_the_explosion()
    {
        using var game = CreateLostLevel(isLostByBomb: true);
        game.RunInWorld(FindContinueOffer(game).Close);
        game.World.RunForSeconds(1);
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        // RunUntil returns false if its condition isn't met within 4 seconds. The condition looks
        // for a playing explosion sound, so false means that none was heard on the map.
        Assert.False(game.World.RunUntil(() => game.World.SoundPlayer.PlayingSources.Any(static sound => sound.Clip!.Name == "explosion"), 4));
        Assert.Equal(GameState.Map, game.Manager.GameStatus);
    }

    /// <summary>
    /// The offer to continue opens on top of buttons that the player may be about to press. A press meant for such a button must not give up the level.
    /// </summary>
    [Theory]
    [InlineData("Escape"), InlineData("btn_giveUp")]
    public void Input_right_after_the_continue_offer_appears_does_not_give_up_the_level(string keyOrButton)
    {
        using var game = CreateLostLevel();
        // Hiding and showing the window again makes it appear at a known moment, from which the
        // following delays are counted.
        game.RunInWorld(() => FindContinueWindow(game).Active = false);
        game.World.RunForSeconds(1);
        game.RunInWorld(() => FindContinueWindow(game).Active = true);
        // The first input comes 0.2 seconds after the window appears and must be ignored.
        // SendInput then waits 0.6 seconds, so the second comes after about 0.8 seconds and must
        // count.
        game.World.RunForSeconds(0.2f);
        SendInput();
        Assert.Equal((GameState.PreFailed, true), (game.State, FindContinueWindow(game).Active));
        SendInput();
        Assert.Equal(GameState.GameOver, game.State);

        void SendInput()
        {
            if (keyOrButton == "Escape") game.PressKey(keyOrButton);
            else game.TapWithoutWaiting(keyOrButton);
            game.World.RunForSeconds(0.6f);
        }
    }

    /// <summary>
    /// Without moves, the limit goes from -2 to 5. With a bomb, the limit stays at 7 and the bomb's
    /// timer goes from 0 to 5.
    /// </summary>
    [Theory]
    [InlineData(false, 5, 4)]
    [InlineData(true, 7, 5)]
    public void Paying_coins_adds_moves_or_delays_the_time_bombs(bool isLostByBomb, int expectedMoves, int expectedBombTurns)
    {
        using var game = CreateLostLevel(isLostByBomb: isLostByBomb);
        var successEventCount = 0;
        FindContinueOffer(game).PaidContinueSucceeded.Add(_ => successEventCount++);
        game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
        game.RunInWorld(FindContinueOffer(game).ContinuePaid77); // The second press has no effect.
        // Closing the window normally gives the level up. Once a payment has begun, it must not do
        // so.
        game.RunInWorld(FindContinueOffer(game).Close);
        game.World.RunForSeconds(0.4f);

        Assert.Equal((GameState.Playing, expectedMoves, InitialCoins - ContinuePriceInCoins, false),
            (game.State, game.LevelData.limit, game.World.Storage.GetInt("coinNumber"), FindContinueWindow(game).Active));
        // The success event belongs to bought moves. A payment that delays bombs doesn't raise it.
        Assert.Equal(isLostByBomb ? 0 : 1, successEventCount);
        if (isLostByBomb) Assert.Equal(expectedBombTurns, game.RunInWorld(() => FindTimeBombs(game)[0].timer));
        // The receipt exists only while a payment is unfinished. One that was left behind would be
        // handled as an interrupted payment at the next launch.
        Assert.False(game.World.Storage.HasKey(LevelContinuePayment.ContinueReceiptKey77));
        // The payment animation takes about two seconds. The board can't be used during this time.
        Assert.True(game.RunInWorld(() => PreFailed.IsPaidFeedbackBlocking85(game.Manager)));
        // Together with the 0.4 seconds above, this makes 2.6 seconds since the payment, enough
        // for the animation to end.
        game.World.RunForSeconds(2.2f);
        Assert.False(game.RunInWorld(() => PreFailed.IsPaidFeedbackBlocking85(game.Manager)));
        Assert.Empty(game.LoggedErrors);
    }

    /// <summary>
    /// A pointer that moves by 15 still presses the button, while one that moves by 80 counts as a
    /// drag.
    /// </summary>
    [Theory]
    [InlineData(15, true)]
    [InlineData(80, false)]
    public void A_long_drag_on_the_continue_button_does_not_buy_anything(float dragDistance, bool isPurchaseExpected)
    {
        using var game = CreateLostLevel();
        var buttonPosition = game.RunInWorld(() => ScreenInspector.FindTouchPoint("btn_continue", out _))!.Value;
        game.RunInWorld(() => game.World.Coroutines.Start(SimulatedPointer.Drag(buttonPosition, buttonPosition + new Vector2(dragDistance, 0))));
        game.World.RunForSeconds(1);
        Assert.Equal(isPurchaseExpected ? InitialCoins - ContinuePriceInCoins : InitialCoins, game.Coins);
    }

    /// <summary>
    /// The player owns one booster with extra moves. If <paramref name="isLostByBomb"/> is true, the game doesn't offer this booster, because extra moves don't
    /// stop the bomb.
    /// </summary>
    [Theory]
    [InlineData("btn_own", false, 0, 0)]
    [InlineData("btn_continue", false, 1, 1)]
    [InlineData("btn_continue", true, 1, 1)]
    public void An_owned_extra_moves_booster_can_be_used_instead_of_paying_coins(
        string button, bool isLostByBomb, int expectedBoostersLeft, int expectedPayments)
    {
        var storage = new KeyValueStorage();
        // The booster is stored before the level is created, so the offer already finds it when it
        // opens.
        storage.Set("ExtraMoves", 1);
        using var game = CreateLostLevel(storage, isLostByBomb);
        Assert.Equal(!isLostByBomb, game.RunInWorld(() => FindContinueOffer(game).BoosterButton.Active));
        game.Tap(button).World.RunForSeconds(1);
        // Using the booster leaves 0 boosters and all 1000 coins. Paying leaves the booster and
        // takes the price once. The limit is 7 after a bomb, since no moves are added there.
        Assert.Equal((GameState.Playing, isLostByBomb ? 7 : 5, expectedBoostersLeft, InitialCoins - expectedPayments * ContinuePriceInCoins),
            (game.State, game.LevelData.limit, storage.GetInt("ExtraMoves"), storage.GetInt("coinNumber")));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_extra_moves_button_is_visible_only_while_the_player_owns_that_booster(bool isLostByBomb)
    {
        using var game = CreateLostLevel(isLostByBomb: isLostByBomb);
        // The order covers the button's appearing, staying, disappearing and appearing again. It
        // ends with 1, so that one booster is left for the tap below.
        foreach (var count in (int[])[0, 2, 1, 0, 1])
        {
            // Add takes a difference, not a total. For the counts 0, 2, 1, 0, 1 it receives 0, 2,
            // -1, -1, 1.
            game.RunInWorld(() => Boosters.Add(BoostType.ExtraMoves, count - Boosters.Count(BoostType.ExtraMoves)));
            // No time passes between the change and this check, so the button has to follow the
            // count at once.
            Assert.Equal((count > 0 && !isLostByBomb, count), (game.IsVisible("btn_own"), game.Storage.GetInt("ExtraMoves")));
        }
        if (isLostByBomb) return;
        game.Tap("btn_own").World.RunForSeconds(1);
        Assert.Equal((GameState.Playing, 5, 0, InitialCoins), (game.State, game.LevelData.limit, game.Storage.GetInt("ExtraMoves"), game.Coins));
    }

    [Theory]
    [InlineData(0.2f)] // The second click comes while the offer is still visible.
    [InlineData(0.46f)] // The second click comes when the offer has just disappeared.
    public void Double_clicking_the_extra_moves_button_does_not_select_the_booster_below_it(float secondsBetweenClicks)
    {
        var storage = new KeyValueStorage();
        // Each booster starts with 2, so a click that reaches the wrong one has something to
        // select or spend.
        foreach (var booster in Boosters.BoostersUsableDuringLevel) storage.Set($"{booster.Kind}", 2);
        using var game = CreateLostLevel(storage);
        // The position is read once and kept. The second click therefore lands on the same point
        // even if the button is gone by then.
        var clickPosition = GetTouchPoint("btn_own");
        Click(secondsBetweenClicks);
        Click(1);
        Assert.Equal((GameState.Playing, 1, null), (game.State, storage.GetInt("ExtraMoves"), GetSelectedBooster()));

        // Two clicks half a second apart aren't a double click: the first selects the booster, and the second deselects it.
        clickPosition = GetTouchPoint("Boost_Bomb");
        Click(0.5f);
        Assert.Equal(BoostType.Bomb, GetSelectedBooster());
        Click(0.5f);
        Assert.Null(GetSelectedBooster());
        Assert.All(Boosters.BoostersUsableDuringLevel,
            candidate => Assert.Equal(candidate.Kind == BoostType.ExtraMoves ? 1 : 2, storage.GetInt($"{candidate.Kind}")));

        Vector2 GetTouchPoint(string button) => game.RunInWorld(() => ScreenInspector.FindTouchPoint(button, out _))!.Value;
        BoostType? GetSelectedBooster() => game.RunInWorld(() => game.Manager.ActivatedBoost?.type);

        // Clicks at the current value of clickPosition, so assigning that variable moves later
        // clicks. The tap is a coroutine that needs the world to run, and secondsAfter also sets
        // the distance to the next click.
        void Click(float secondsAfter)
        {
            game.RunInWorld(() => game.World.Coroutines.Start(SimulatedPointer.Tap(clickPosition)));
            game.World.RunForSeconds(secondsAfter);
        }
    }

    [Fact]
    public void Continuing_without_enough_coins_changes_nothing()
    {
        using var game = CreateLostLevel();
        // One coin less than the price is the closest case in which the purchase must be refused.
        game.World.Storage.Set("coinNumber", ContinuePriceInCoins - 1);
        game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
        game.World.RunForSeconds(1);
        Assert.Equal((GameState.PreFailed, -2, ContinuePriceInCoins - 1, true),
            (game.State, game.LevelData.limit, game.World.Storage.GetInt("coinNumber"), FindContinueWindow(game).Active));
    }

    [Fact]
    public void A_failed_save_during_the_payment_undoes_the_purchase()
    {
        // A complete payment saves three times, so failures at saves 1, 2 and 3 cover all of its
        // steps. A new storage and level are made for each.
        for (var failingSaveNumber = 1; failingSaveNumber <= 3; failingSaveNumber++)
        {
            var storage = new FailingStorage();
            using var game = CreateLostLevel(storage);
            // Set after the level is ready, so that saves made during its setup don't count.
            storage.SavesUntilFailure = failingSaveNumber;
            game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
            game.World.RunForSeconds(0.2f);
            // The save number stands on both sides only to show in the message which round failed.
            Assert.Equal((failingSaveNumber, GameState.PreFailed, -2, InitialCoins, true),
                (failingSaveNumber, game.State, game.LevelData.limit, storage.GetInt("coinNumber"), FindContinueWindow(game).Active));

            game.World.RunForSeconds(4);
            // The storage fails once, so the same offer must accept a second attempt and take the
            // price a single time.
            game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
            game.World.RunForSeconds(0.2f);
            Assert.Equal((GameState.Playing, 5, InitialCoins - ContinuePriceInCoins), (game.State, game.LevelData.limit, storage.GetInt("coinNumber")));
        }
    }

    [Fact]
    public void A_crash_during_the_payment_never_takes_coins_without_giving_moves()
    {
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 3))
        {
            bool hasReceivedMoves;
            using (var game = CreateLostLevel(crash.StorageBeforeCrash))
            {
                // Counting starts here because only the saves of the payment matter, not those of
                // the setup.
                crash.StartCountingSaves();
                game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
                // Stop as soon as the simulated crash has happened. After that, the game can't save anything.
                game.World.RunUntil(() => crash.StorageBeforeCrash.SavesUntilSimulatedCrash == 0 || game.Manager.GameStatus == GameState.Playing, 1);
                // Moves count as received only if all three saves were made before the crash.
                // After fewer saves, the restarted game must have the full 1000 coins, even if
                // this run had already reached Playing.
                hasReceivedMoves = crash.SavesBeforeCrash == 3 && game.State == GameState.Playing && game.LevelData.limit == 5;
            }
            using var restartedWorld = new World(
                new WorldOptions { Storage = crash.ReopenStorageAfterCrash(), Assets = Assets.Open(AssetLoadingMode.NoImages) });
            // The launch has to settle an unfinished payment by itself. Nothing else runs before
            // the coins and the receipt are checked.
            GameLauncher.Start(restartedWorld, new LaunchOptions());
            Assert.Equal((crash.SavesBeforeCrash, hasReceivedMoves ? InitialCoins - ContinuePriceInCoins : InitialCoins),
                (crash.SavesBeforeCrash, restartedWorld.Storage.GetInt("coinNumber")));
            Assert.False(restartedWorld.Storage.HasKey(LevelContinuePayment.ContinueReceiptKey77));
        }
    }

    [Fact]
    public void Leaving_the_level_during_the_payment_costs_nothing()
    {
        using var game = CreateLostLevel();
        game.RunInWorld(FindContinueOffer(game).ContinuePaid77);
        // The level is left before any time has passed since the press, so the payment has no
        // chance to finish first.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        game.World.RunForSeconds(1);
        Assert.Equal((GameState.Map, InitialCoins), (game.State, game.World.Storage.GetInt("coinNumber")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Giving_up_ends_the_level_after_its_time_bombs_have_exploded(bool isLostByBomb)
    {
        using var game = CreateLostLevel(isLostByBomb: isLostByBomb);
        game.RunInWorld(FindContinueOffer(game).Close);
        game.World.RunForSeconds(0.5f);
        // Half a second after giving up, a level without moves is already over, while one with a
        // bomb still waits for the explosion. Both must reach GameOver within 10 seconds.
        Assert.Equal(isLostByBomb ? GameState.BombFailed : GameState.GameOver, game.State);
        Assert.True(game.WaitForState(GameState.GameOver, 10));
        Assert.Equal((InitialCoins, true), (game.World.Storage.GetInt("coinNumber"), game.RunInWorld(() => MenuReference.THIS!.MenuFailed!.Active)));
    }

    /// <summary>
    /// A storage whose save fails once, at a chosen number. Zero, the initial value, means that no
    /// save fails.
    /// </summary>
    private sealed class FailingStorage : KeyValueStorage
    {
        public int SavesUntilFailure { get; set; }

        protected override void WriteChanges()
        {
            // With 2, the first save lowers the counter to 1 and passes, and the second lowers it
            // to 0 and throws. Later saves pass again, because the counter is no longer above 0.
            if (SavesUntilFailure > 0 && --SavesUntilFailure == 0) throw new StorageException("The disk is full.");
        }
    }
}
