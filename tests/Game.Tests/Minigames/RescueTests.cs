/*
 * Tests the rescue mini game at three levels: the RescueModel alone, the reward journal alone, and
 * the whole game on a simulated map. The model tests replay the turns that TrySwap returns. The
 * map tests start a round with StartRescue and play it with PlayHint, which asks the model for a
 * move and taps its two cells. Crash tests open a second map on the same folder, so the coins have
 * to be settled from what was saved.
 */
namespace Tarnvik.Game.Tests.Minigames;

public sealed class RescueTests
{
    /// <summary>
    /// A single hinted swap wins this mission, and it pays 50 coins. The tests of winning rely on
    /// both, and on the id "easy".
    /// </summary>
    private const string EasyMission = "missions = easy 7341 50 3 50";

    private static BrenmarMiniGameHub StartRescue(TestMinigameMap game)
    {
        game.PressButton("btn_rescue");
        game.PressButton("Primary");
        return game.FindOnly<BrenmarMiniGameHub>();
    }

    /// <summary>
    /// Takes the move from the model, so it works on any board that has one. Hint must not return
    /// null, which holds while a round is being played.
    /// </summary>
    private static void PlayHint(TestMinigameMap game, BrenmarMiniGameHub hub)
    {
        var (a, b) = hub.Model!.Hint()!.Value;
        TapCell(game, a);
        TapCell(game, b);
    }

    /// <summary>
    /// Sends the click straight to the cell's handler, so nothing lying over the board can catch
    /// it.
    /// </summary>
    private static void TapCell(TestMinigameMap game, int cell) => game.Do(() => game.FindNamed<Image>($"Cell {cell}").Get<TouchEvents>()!.Click(default));

    [Fact]
    public void A_seed_gives_its_own_board()
    {
        Assert.Equal("321023320300033023332102212313200123", string.Concat(new RescueModel(new(), 7341).Board));
        // Seed 0 gives the same board as this constant. The cast needs unchecked because the value
        // is larger than an int can hold.
        Assert.Equal(new RescueModel(new(), unchecked((int)0x9E3779B9)).Board, new RescueModel(new(), 0).Board);
    }

    [Fact]
    public void Every_turn_can_be_played_back_and_the_shipped_goal_takes_about_fourteen_swaps()
    {
        using var game = new TestMinigameMap();
        var mission = game.Do(RescueSettings.Read).ReadMissions()[0];
        var swaps = 0;
        for (var seed = 1; seed <= 200; seed++)
        {
            var model = new RescueModel(mission, seed);
            model.Begin();
            // The board has 6 cells in a row, so 5 ends the first row and 6 begins the second.
            // Their numbers are adjacent but the cells are not, and the swap must be refused.
            Assert.False(model.TrySwap(5, 6).accepted);
            for (; model.State == RescueState.Playing; swaps++)
            {
                // Between turns the board holds no finished match, and the hint below must exist,
                // so a player can never be stuck.
                Assert.Empty(RescueModel.Matches([.. model.Board]));
                var (a, b) = model.Hint()!.Value;
                // C# evaluates arguments from left to right, so Energy is read before TrySwap
                // changes it. Replay needs this earlier value.
                Replay(model.Energy, model.TrySwap(a, b), mission.goal);
            }
            Assert.Equal((RescueState.Won, mission.goal), (model.State, model.Energy));
        }
        Assert.InRange(swaps / 200.0, 13, 16);

        static void Replay(int energy, RescueTurn turn, int goal)
        {
            var board = turn.initial;
            // Swaps the cells in the array itself, so board now shows the position that the first
            // wave starts from.
            RescueModel.Swap(board, turn.a, turn.b);
            foreach (var (number, wave) in turn.waves.Index())
            {
                Assert.Equal(board, wave.before);
                // A wave gives one energy for each removed cell plus its number, up to 2, but no
                // more than the goal still lacks. The third wave with 4 cells gives 4 + 2 = 6, or
                // 5 if just 5 are missing.
                Assert.Equal(Math.Min(goal - energy, wave.removed.Length + Math.Min(number, 2)), wave.energy);
                // For each cell, source holds the place its piece fell from, or a negative number
                // for a new piece. Each piece that was not removed must appear exactly once.
                Assert.Equal(Enumerable.Range(0, 36).Except(wave.removed), wave.source.Where(static from => from >= 0).Order());
                Assert.All(wave.source.Index().Where(static one => one.Item >= 0), one => Assert.Equal(board[one.Item], wave.after[one.Index]));
                energy += wave.energy;
                board = wave.after;
            }
            // A shuffle after the last wave changes the board again, so the final board can be
            // compared just when there was none.
            Assert.True(turn.shuffled || board.SequenceEqual(turn.final));
        }
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2)]
    public void Killed_at_any_save_of_the_win_the_coins_come_once_even_if_some_are_spent_before_the_map_opens(int saves)
    {
        using var folder = new TemporaryFolder();
        int coins;
        using (var first = new TestMinigameMap(folder, rescue: EasyMission).OpenMap())
        {
            var hub = StartRescue(first);
            coins = first.Coins;
            // Saves the balance first, so that the countdown set next covers the saves of the win
            // and not this one.
            first.Store.Save();
            ((DiskStore)first.Store).SavesUntilCrash = saves;
            PlayHint(first, hub);
        }
        using var game = new TestMinigameMap(folder, rescue: EasyMission);
        // Spent before the map opens and the reward is settled, so the balance differs from the
        // one noted at the win.
        game.Do(() => Common.Wallet.Coins.TrySpend(7));
        var again = game.OpenMap().FindOnly<BrenmarMiniGameHub>();
        // Once a single save got through, the restart knows of the win. With none, the mission is
        // still open.
        Assert.Equal(saves > 0, game.IsVisible("btn_rescue/done"));
        Assert.True(game.Do(() => again.OpenMiniGame("easy")));
        game.PressButton("Primary");
        PlayHint(game, again);
        // Both paths end at coins + 50 - 7 = coins + 43. With no save the replay pays the reward,
        // and otherwise the restart has paid it and the replay adds nothing.
        Assert.Equal((coins + 43, saves == 0), (game.Coins, again.RewardAdded));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_win_is_shown_before_any_way_out_and_then_the_icon_says_that_it_is_done()
    {
        using var game = new TestMinigameMap(rescue: EasyMission).OpenMap();
        var hub = StartRescue(game);
        PlayHint(game, hub);
        // Going back while the winning turn is still being shown must not close the game.
        game.Do(hub.View!.Back!);
        Assert.True(hub.IsOpen);
        game.World.Run(4);
        // The label may use Persian digits, so the two that occur in 50 are replaced before the
        // comparison.
        Assert.Contains("50", game.FindNamed<Label>("Reward").Text.Replace('۵', '5').Replace('۰', '0'));
        game.Do(hub.View!.Back!);
        game.World.Run(0.3f);
        Assert.True(game.IsVisible("btn_rescue/done"));
        Assert.True(game.OpenMap().IsVisible("btn_rescue/done"));
    }

    /// <summary>
    /// The journal notes a balance of 100 before the reward. At 100 the noted 30 are still due, and
    /// at 130 they have been paid. At 99 neither fits, so nothing is paid and the entry stays
    /// pending. A negative amount is refused too.
    /// </summary>
    [Theory]
    [InlineData(100, 30, 130, null)]
    [InlineData(130, 30, 130, null)]
    [InlineData(99, 30, 99, "Rescue reward pending but wallet changed.")]
    [InlineData(100, -1, 100, "Invalid rescue reward journal.")]
    public void A_pending_journal_pays_what_it_noted_or_nothing(int balance, int noted, int after, string? refusal)
    {
        using var world = new World();
        using var _ = world.Enter();
        var key = FirstWinJournal.RescueRewards.Key("local", "m", practice: false);
        Assert.Matches("^BrenmarRescue.[0-9A-F]{64}$", key);
        Common.Wallet.Coins.Amount = balance;
        world.Store.Set(key + ".pending", 1);
        world.Store.Set(key + ".before", 100);
        world.Store.Set(key + ".amount", noted);
        // Asks for 500 on purpose: the amount noted in the journal must win over the one passed
        // in.
        var error = Xunit.Record.Exception(() => FirstWinJournal.RescueRewards.Grant(key, 500, practice: false));
        // Without an error the whole expression is null and the slice is not evaluated, so a null
        // refusal does no harm. With one, just the beginning of the message is compared.
        Assert.Equal(refusal, error?.Message[..refusal!.Length]);
        Assert.Equal((after, refusal != null), (Common.Wallet.Coins.Amount, FirstWinJournal.Pending(key)));
    }

    [Fact]
    public void Practice_pays_into_a_balance_of_its_own()
    {
        using var game = new TestMinigameMap(rescue: EasyMission + "\npractice = true").OpenMap();
        var coins = game.Coins;
        PlayHint(game, StartRescue(game));
        Assert.Equal((coins, 50), (game.Coins, game.Store.Int("BrenmarRescue.TestCoins")));
    }

    [Fact]
    public void The_clock_stands_while_a_turn_is_shown_and_everything_stands_without_the_focus()
    {
        using var game = new TestMinigameMap().OpenMap();
        var hub = StartRescue(game);
        var left = hub.Model!.Remaining;
        PlayHint(game, hub);
        game.World.Run(0.3f);
        game.World.Focus(false);
        game.World.Focus(true);
        // Getting the focus back does not resume the round. After a minute the clock has not moved
        // and the turn is still half shown.
        game.World.Run(60);
        Assert.Equal((left, true, RescueState.Paused), (hub.Model.Remaining, hub.View!.Busy, hub.Model.State));

        game.PressButton("Primary");
        Assert.True(game.World.RunUntil(() => !hub.View.Busy, 10));
        game.World.Run(1);
        // Once the turn has been shown the clock runs again, and one second of play takes one
        // second off.
        Assert.Equal(left - 1, hub.Model.Remaining, tolerance: 0.05);
    }

    [Fact]
    public void A_short_swipe_keeps_the_selection_and_one_off_the_board_only_clears_it()
    {
        using var game = new TestMinigameMap().OpenMap();
        var hub = StartRescue(game);
        var cell = game.FindNamed<Image>("Cell 35");
        var plain = cell.Color;
        // Drags to the right from cell 35, the last of its row, so a swipe that is long enough
        // points off the board.
        bool SelectedAfter(float pixels)
        {
            game.Do(() => cell.Get<TouchEvents>()!.DragEnd(new((pixels, 0), default, default)));
            game.World.Step();
            return cell.Color != plain;
        }
        TapCell(game, 0);
        TapCell(game, 35);
        // The calls run in this order: 20 pixels are too short and keep the selection, 30 count as
        // a swipe and clear it. No turn may start from either.
        Assert.Equal((true, false, false), (SelectedAfter(20), SelectedAfter(30), hub.View!.Busy));
    }

    [Fact]
    public void Another_profile_closes_the_game_with_one_complaint()
    {
        using var game = new TestMinigameMap().OpenMap();
        var hub = StartRescue(game);
        hub.Settings.profileId = "other";
        game.World.Run(1);
        game.PressButton("btn_rescue");
        // The icon is tapped after the failure, and the list must still hold one message, so
        // neither later frames nor the tap repeat it.
        Assert.Equal(["Rescue mini game: Reload the Hub after an account switch."], game.Errors);
        Assert.Null(game.Do(() => game.World.Scenes.Find("Rescue Screen")));
    }

    /// <summary>
    /// The first two settings lock or hide the game. The third uses the mission id "a" twice, and
    /// the fourth has 4 where the valid missions have 50.
    /// </summary>
    [Theory]
    [InlineData("unlockLevel = 31")]
    [InlineData("showHomeButton = false")]
    [InlineData("missions = a 1 50 45 0 | a 2 50 45 0")]
    [InlineData("missions = a 1 4 45 0")]
    public void There_is_no_icon_for_a_game_that_is_locked_or_badly_set(string setting)
    {
        using var game = new TestMinigameMap(rescue: setting).OpenMap();
        Assert.False(game.IsVisible("btn_rescue"));
    }
}
