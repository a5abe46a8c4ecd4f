/*
 * Tests what a player can do once a level is lost and the offer to go on is open: pay, take an own
 * booster, give up or leave. CreateLostLevel prepares the loss and the offer, and the small Find
 * methods fetch the panel, its PreFailed component and the bombs from the running game. A test
 * acts through Do or a simulated pointer, lets the world run and compares the whole outcome in one
 * tuple, so that coins and moves can't drift apart unnoticed. Two tests break the payment at its
 * saves, by an exception or by a simulated crash.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class ContinueTests
{
    private const int InitialCoins = 1000;

    /// <summary>
    /// Taken from Prices instead of written as a number, so the sums below stay right when the
    /// price changes.
    /// </summary>
    private static int ContinueCost => new Prices().FailedCost;

    /// <summary>
    /// The text in bombs replaces the empty top row and has to be six cells wide, like the rows
    /// under it. Each "t" becomes a time bomb.
    /// </summary>
    private static string LevelTextWith(string bombs = "......") => $"""
        moves 7
        colours 5
        stars 100 200 300
        goal Hearts 90

        board
        cells   pieces
        ......  {bombs}
        ......  012340
        ......  123401
        ......  234012
        ......  340123
        ......  401234

        """;

    /// <summary>A level that is lost, with the offer to go on open.</summary>
    private static TestLevel CreateLostLevel(Store? store = null, bool byBomb = false)
    {
        var game = new TestLevel(LevelTextWith(byBomb ? "t....." : "......"), store: store);
        game.World.Store.Set("coinNumber", InitialCoins);
        // The panel of the offer is part of these menus, so they're added before the start and
        // before the loss.
        game.Do(() => game.World.Scenes.Add(LevelMenus.Build(game.Manager)));
        game.Start();
        game.Do(() =>
        {
            // A limit of -2 marks a level without moves. With a bomb, the 7 moves from the level
            // text remain, and tests expect to find them unchanged.
            if (!byBomb) game.Data.limit = -2;
            game.Manager.lastTurnEndMoveID = game.Manager.moveID;
            // A bomb at 0 is the reason for the loss, so the timer has to be set before the state
            // changes.
            foreach (var bomb in FindBombs(game)) bomb.timer = byBomb ? 0 : 4;
            game.Manager.GameStatus = byBomb ? GameState.BombFailed : GameState.PreFailed;
        });
        // The offer takes a while to come up. The assertion after the wait guarantees an open
        // panel to the tests.
        game.World.Run(4);
        Assert.True(FindPanel(game).Active);
        return game;
    }

    private static SceneObject FindPanel(TestLevel game) => game.Do(() => MenuReference.THIS!.PreFailed!);
    private static PreFailed FindOffer(TestLevel game) => FindPanel(game).Get<PreFailed>()!;
    private static List<itemTimeBomb> FindBombs(TestLevel game) => [.. game.Manager.field!.GetItems().OfType<itemTimeBomb>()];

    [Fact]
    public void Who_gives_up_at_a_bomb_and_leaves_during_the_blast_is_not_told_of_the_loss_elsewhere()
    {
        using var game = CreateLostLevel(byBomb: true);
        // Giving up with a bomb starts the blast, and the loss is announced after it. One second
        // later the player leaves, in the middle of this.
        game.Do(FindOffer(game).Close);
        game.World.Run(1);
        game.Do(() => game.Manager.GameStatus = GameState.Map);
        // Four more seconds leave time for a late announcement, which would replace the state Map.
        game.World.Run(4);
        Assert.Equal(GameState.Map, game.Manager.GameStatus);
    }

    /// <summary>The gear and the player's own boosters lie where the offer comes up.</summary>
    [Theory]
    [InlineData("Escape"), InlineData("btn_giveUp")]
    public void What_was_meant_for_the_board_does_not_give_the_level_up(string answer)
    {
        using var game = CreateLostLevel();
        // Closing and opening the panel starts its appearance anew, so the time of the first
        // answer is known exactly.
        game.Do(() => FindPanel(game).Active = false);
        game.World.Run(1);
        game.Do(() => FindPanel(game).Active = true);
        game.World.Run(0.2f);
        // This answer comes 0.2 seconds after the panel and must be ignored. The next follows 0.6
        // seconds later, when the panel has been open long enough for it to count.
        Answer();
        Assert.Equal((GameState.PreFailed, true), (game.State, FindPanel(game).Active));
        Answer();
        Assert.Equal(GameState.GameOver, game.State);

        void Answer()
        {
            if (answer == "Escape") game.PressKey(answer);
            else game.TapAtOnce(answer);
            game.World.Run(0.6f);
        }
    }

    /// <summary>
    /// Each row gives the loss, the limit after paying and the bomb's turns. The limit goes from -2
    /// to 5 without a bomb. With one, it stays at 7 and the timer goes from 0 to 5.
    /// </summary>
    [Theory]
    [InlineData(false, 5, 4)]
    [InlineData(true, 7, 5)]
    public void Coins_buy_moves_or_turns_for_the_bombs(bool byBomb, int limit, int turns)
    {
        using var game = CreateLostLevel(byBomb: byBomb);
        var cheers = 0;
        FindOffer(game).PaidContinueSucceeded.Add(_ => cheers++);
        game.Do(FindOffer(game).ContinuePaid77);
        game.Do(FindOffer(game).ContinuePaid77); // a second press while the first works
        // Close would otherwise give the level up. While a payment is under way, it must have no
        // such effect.
        game.Do(FindOffer(game).Close);
        game.World.Run(0.4f);

        // The price is taken once in spite of the two presses.
        Assert.Equal((GameState.Playing, limit, InitialCoins - ContinueCost, false),
            (game.State, game.Data.limit, game.World.Store.Int("coinNumber"), FindPanel(game).Active));
        Assert.Equal(byBomb ? 0 : 1, cheers);
        if (byBomb) Assert.Equal(turns, game.Do(() => FindBombs(game)[0].timer));
        // Once the moves are given, the journal must not keep its receipt, or the next launch
        // would find a payment to settle.
        Assert.False(game.World.Store.Has(ContinueJournal.ContinueReceiptKey77));
        // The price is shown for a while, and the board waits.
        Assert.True(game.Do(() => PreFailed.IsPaidFeedbackBlocking85(game.Manager)));
        // 0.4 and 2.2 seconds add up to 2.6 since the payment, by which time the board must be
        // free again.
        game.World.Run(2.2f);
        Assert.False(game.Do(() => PreFailed.IsPaidFeedbackBlocking85(game.Manager)));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(15, true)]
    [InlineData(80, false)]
    public void A_swipe_that_the_offer_has_come_under_buys_nothing(float way, bool buys)
    {
        using var game = CreateLostLevel();
        var place = game.Do(() => ScreenInspector.TouchPointOf("btn_continue", out _))!.Value;
        // The drag starts on the button in both cases. At 15 it still counts as a press, at 80 it
        // doesn't.
        game.Do(() => game.World.Coroutines.Start(SimulatedPointer.Drag(place, place + new Vector2(way, 0))));
        game.World.Run(1);
        Assert.Equal(buys ? InitialCoins - ContinueCost : InitialCoins, game.Coins);
    }

    /// <summary>More moves are of no use against a bomb.</summary>
    [Theory]
    [InlineData("btn_own", false, 0, 0)]
    [InlineData("btn_continue", false, 1, 1)]
    [InlineData("btn_continue", true, 1, 1)]
    public void Who_has_more_moves_may_take_them_instead_of_paying(string button, bool byBomb, int movesLeft, int paid)
    {
        var store = new Store();
        store.Set("ExtraMoves", 1);
        using var game = CreateLostLevel(store, byBomb);
        // The button for the own booster is offered only if moves can help, so it's hidden after a
        // bomb although the player owns one.
        Assert.Equal(!byBomb, game.Do(() => FindOffer(game).BoosterButton.Active));
        game.Tap(button).World.Run(1);
        // Exactly one of the two is spent: the booster with btn_own, the coins with btn_continue.
        Assert.Equal((GameState.Playing, byBomb ? 7 : 5, movesLeft, InitialCoins - paid * ContinueCost),
            (game.State, game.Data.limit, store.Int("ExtraMoves"), store.Int("coinNumber")));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_offer_shows_at_once_what_is_bought_or_gone_meanwhile(bool byBomb)
    {
        using var game = CreateLostLevel(byBomb: byBomb);
        foreach (var count in (int[])[0, 2, 1, 0, 1])
        {
            // Add changes the count by a difference. To get from 2 to 1 it is given -1, and for
            // the first 0 it is given 0.
            game.Do(() => Boosters.Add(BoostType.ExtraMoves, count - Boosters.Count(BoostType.ExtraMoves)));
            // The world doesn't run between the change and this check, so a button that is updated
            // later would fail here.
            Assert.Equal((count > 0 && !byBomb, count), (game.IsVisible("btn_own"), game.Store.Int("ExtraMoves")));
        }
        // After a bomb the button is never shown, so there is nothing to tap.
        if (byBomb) return;
        game.Tap("btn_own").World.Run(1);
        Assert.Equal((GameState.Playing, 5, 0, InitialCoins), (game.State, game.Data.limit, game.Store.Int("ExtraMoves"), game.Coins));
    }

    [Theory]
    [InlineData(0.2f)] // while the offer is still there
    [InlineData(0.46f)] // when it has just gone
    public void A_double_click_on_the_own_booster_takes_none_that_lies_under_it(float gap)
    {
        var store = new Store();
        foreach (var booster in Boosters.InPlay) store.Set($"{booster.Kind}", 2);
        using var game = CreateLostLevel(store);
        // Kept for both clicks, so the second hits whatever lies at this point after the offer has
        // gone.
        var place = Middle("btn_own");
        Click(gap);
        Click(1);
        // One of the two ExtraMoves has been used, not both, and no other booster has been armed.
        Assert.Equal((GameState.Playing, 1, null), (game.State, store.Int("ExtraMoves"), Armed()));

        // Half a second makes two clicks of them: one arms a booster, the other lays it down.
        place = Middle("Boost_Bomb");
        Click(0.5f);
        Assert.Equal(BoostType.Bomb, Armed());
        Click(0.5f);
        Assert.Null(Armed());
        Assert.All(Boosters.InPlay, one => Assert.Equal(one.Kind == BoostType.ExtraMoves ? 1 : 2, store.Int($"{one.Kind}")));

        Vector2 Middle(string button) => game.Do(() => ScreenInspector.TouchPointOf(button, out _))!.Value;
        BoostType? Armed() => game.Do(() => game.Manager.ActivatedBoost?.type);

        // Starts the tap as a coroutine at the current place and then runs the world. The pause is
        // thus also the time until the next click.
        void Click(float pause)
        {
            game.Do(() => game.World.Coroutines.Start(SimulatedPointer.Tap(place)));
            game.World.Run(pause);
        }
    }

    [Fact]
    public void Without_the_coins_nothing_changes()
    {
        using var game = CreateLostLevel();
        // With a single coin missing, the limit, the coins and the open panel must all stay as
        // they are.
        game.World.Store.Set("coinNumber", ContinueCost - 1);
        game.Do(FindOffer(game).ContinuePaid77);
        game.World.Run(1);
        Assert.Equal((GameState.PreFailed, -2, ContinueCost - 1, true),
            (game.State, game.Data.limit, game.World.Store.Int("coinNumber"), FindPanel(game).Active));
    }

    [Fact]
    public void A_save_that_fails_on_the_way_leaves_everything_as_it_was()
    {
        // The payment makes three saves, and each of them fails in one round with a new store and
        // level.
        for (var failing = 1; failing <= 3; failing++)
        {
            var store = new FailingStore();
            using var game = CreateLostLevel(store);
            // The countdown begins after the setup, whose own saves would otherwise use it up.
            store.SavesBeforeFailure = failing;
            game.Do(FindOffer(game).ContinuePaid77);
            game.World.Run(0.2f);
            Assert.Equal((failing, GameState.PreFailed, -2, InitialCoins, true),
                (failing, game.State, game.Data.limit, store.Int("coinNumber"), FindPanel(game).Active));

            game.World.Run(4);
            // The store has failed once and works again. The offer must not be stuck after the
            // failure, so this press has to succeed.
            game.Do(FindOffer(game).ContinuePaid77);
            game.World.Run(0.2f);
            Assert.Equal((GameState.Playing, 5, InitialCoins - ContinueCost), (game.State, game.Data.limit, store.Int("coinNumber")));
        }
    }

    [Fact]
    public void Killed_at_any_save_the_game_has_taken_the_coins_and_given_the_moves_or_neither()
    {
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 3))
        {
            bool given;
            using (var game = CreateLostLevel(kill.Store))
            {
                // From here on the saves belong to the payment, and the crash is placed among
                // them.
                kill.StartCounting();
                game.Do(FindOffer(game).ContinuePaid77);
                // The program is dead after its last save: what it did later never happened.
                game.World.RunUntil(() => kill.Store.SavesUntilCrash == 0 || game.Manager.GameStatus == GameState.Playing, 1);
                // Three saves complete the payment. If the game died earlier, the moves don't
                // count as given, and the next start must show all 1000 coins.
                given = kill.SavesBeforeCrash == 3 && game.State == GameState.Playing && game.Data.limit == 5;
            }
            using var next = new World(new WorldSetup { Store = kill.ReopenStore(), Assets = Assets.Open(AssetMode.NoPictures) });
            // The start itself must clear the receipt and bring the coins in order, since the
            // checks follow directly.
            TarnvikGame.Start(next, new LaunchOptions());
            Assert.Equal((kill.SavesBeforeCrash, given ? InitialCoins - ContinueCost : InitialCoins), (kill.SavesBeforeCrash, next.Store.Int("coinNumber")));
            Assert.False(next.Store.Has(ContinueJournal.ContinueReceiptKey77));
        }
    }

    [Fact]
    public void A_level_that_is_left_meanwhile_costs_nothing()
    {
        using var game = CreateLostLevel();
        game.Do(FindOffer(game).ContinuePaid77);
        // No time passes between the press and the leaving, so the payment is still open when the
        // level ends.
        game.Do(() => game.Manager.GameStatus = GameState.Map);
        game.World.Run(1);
        Assert.Equal((GameState.Map, InitialCoins), (game.State, game.World.Store.Int("coinNumber")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Giving_up_ends_the_level_after_its_bombs_have_gone_off(bool byBomb)
    {
        using var game = CreateLostLevel(byBomb: byBomb);
        game.Do(FindOffer(game).Close);
        game.World.Run(0.5f);
        // Without a bomb, the loss is final within half a second. With one, the state stays
        // BombFailed until the blast is over, and GameOver follows within 10 seconds.
        Assert.Equal(byBomb ? GameState.BombFailed : GameState.GameOver, game.State);
        Assert.True(game.WaitForState(GameState.GameOver, 10));
        Assert.Equal((InitialCoins, true), (game.World.Store.Int("coinNumber"), game.Do(() => MenuReference.THIS!.MenuFailed!.Active)));
    }

    /// <summary>One of the next saves finds no room on the disk.</summary>
    private sealed class FailingStore : Store
    {
        public int SavesBeforeFailure { get; set; }

        protected override void Write()
        {
            // The first condition keeps a counter of 0 from ever failing. Starting at 3, two
            // writes pass, the third throws, and all later ones pass because the counter stays at
            // 0.
            if (SavesBeforeFailure > 0 && --SavesBeforeFailure == 0) throw new StoreException("The disk is full.");
        }
    }
}
