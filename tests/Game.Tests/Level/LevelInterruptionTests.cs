/*
 * Checks that a level survives being left, restarted, paused, ended or closed at awkward moments,
 * and that wins, hearts, coins and streaks are stored correctly afterwards. One test plays game
 * levels with random moves and interruptions. The others bring a small text level to a chosen
 * state, then leave through a window, the map, a quit or a simulated crash, and read the storage.
 * Many of them set GameStatus directly, which starts the same windows and celebrations without
 * playing up to them.
 */
using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Progression;

namespace Tarnvik.Game.Tests.Level;

public class LevelInterruptionTests
{
    /// <summary>
    /// Each round waits for the board, tries a move and then interrupts the level, so one level
    /// goes through five interruptions in a single session.
    /// </summary>
    private const int InterruptionsPerLevel = 5;

    /// <summary>
    /// Plays some of the game's levels with random moves. Several times per level, the test leaves, restarts, pauses or ends the level at a random moment.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(95)]
    [InlineData(160)]
    [InlineData(225)]
    [InlineData(300)]
    [InlineData(410)]
    [InlineData(520)]
    [InlineData(640)]
    [InlineData(750)]
    public void A_level_can_be_left_restarted_paused_or_ended_at_any_moment_without_errors(int levelNumber)
    {
        // The level number is the seed here and for the player below, so a failing case repeats
        // the same moves and interruptions.
        var random = new RandomStream((ulong)levelNumber);
        var text = Assets.Open(AssetLoadingMode.NoImages).FindText($"Levels/Level_{levelNumber}")!;
        using var game = new TestLevel(text, levelNumber).Start();
        var player = new RandomMovePlayer(game, levelNumber);
        for (var i = 0; i < InterruptionsPerLevel; i++)
        {
            Assert.True(game.World.RunUntil(() => IsLevelOverOrWaitingForMove(game), 90), game.StateDescription);
            if (game.State == GameState.Playing) player.TryMakeRandomMove();
            // The interruption comes 0 to about 200 frames after the move, so it can hit a swap, a
            // fall, a flight or a board at rest.
            for (var frames = random.NextInRange(0, 200); frames > 0; frames--) game.World.RunFrame();
            game.RunInWorld(() => InterruptLevel(game.Manager, random.NextInRange(0, 5)));
            game.World.RunForSeconds(random.NextInRange(0, 4f));
            // A paused level never counts as over or waiting for a move, so without resuming it
            // the next wait would run into its limit.
            if (game.State == GameState.Pause) game.RunInWorld(() => game.Manager.GameStatus = GameState.Playing);
            // The map does count as over. Without a new start, the remaining rounds would pass
            // without testing anything in the level.
            if (game.State == GameState.Map) game.Start();
        }
        Assert.True(game.World.RunUntil(() => IsLevelOverOrWaitingForMove(game), 90), game.StateDescription);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Closing_the_game_during_the_win_celebration_keeps_the_win()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.DefaultBoardLayout).Start();
        // The celebration is started through the status, without any hearts collected, so the test
        // doesn't depend on how the pieces fall.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        game.World.RunForSeconds(0.5f);
        game.World.NotifyQuitAndSave();
        var storage = game.World.Storage;
        Assert.Equal((TestLevel.LevelNumber, true), (storage.GetInt("akharinMarhale"), storage.GetInt("afzayesh_star_level_morv") > 0));
    }

    /// <summary>
    /// The first number in each case is the expected number of hearts. The win gives the player one heart, and "btn_again" spends one to restart the level.
    /// </summary>
    [Theory]
    [InlineData("quit", 1)]
    [InlineData("btn_leave", 1)]
    // In this case, the pause window opens six frames after the goals are reached. The celebration then begins behind this window.
    [InlineData("btn_leave", 1, 6)]
    [InlineData("btn_again", 0)]
    public void Leaving_after_the_goals_are_reached_but_before_the_celebration_counts_as_a_win(
        string buttonOrQuit, int expectedHearts, int framesBeforeLeaving = 0)
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal StarSweets 3\n\n" + TestLevel.DefaultBoardLayout).Start();
        // With no hearts left, the stored number shows exactly what happened: 0 + 1 = 1 after a
        // win, and 0 + 1 - 1 = 0 if the level is then restarted.
        game.RunInWorld(() => Hearts.SpendHearts(Hearts.Count));
        game.Swap(1, 1, Vector2.UnitY);
        Assert.True(game.World.RunUntil(game.LevelData.IsTotalTargetReached, 10));
        game.World.RunForSeconds(framesBeforeLeaving / 60f);
        // The goals are reached, but the status hasn't changed yet. This is the gap in which
        // leaving could be mistaken for giving up.
        Assert.Equal(GameState.Playing, game.State);
        if (buttonOrQuit == "quit") game.World.NotifyQuitAndSave();
        else
        {
            game.PressKey("Escape");
            // The warning about losing the streak must not appear, because leaving now counts as a
            // win.
            Assert.Equal((framesBeforeLeaving == 0 ? GameState.Playing : GameState.PreWinAnimations, false), (game.State, game.IsVisible("streak_warning")));
            game.Tap(buttonOrQuit).World.RunForSeconds(5);
        }
        // A streak of 1 shows that the win was counted once, and not again by the celebration.
        Assert.Equal((TestLevel.LevelNumber, expectedHearts, 1),
            (game.Storage.GetInt("akharinMarhale"), game.Storage.GetInt("Lifes"), game.Storage.GetInt(WinStreak.Key)));
        // The celebration must not still be waiting for a tap after the player has left.
        Assert.False(game.IsVisible("TapToSkip"));
    }

    [Theory]
    [InlineData("", "mechanic 0,1 letterbox hits=1", false)]
    // An uncovered marshmallow waits for a moment before it flies to its icon.
    [InlineData("goal Marshmallow", "layers 1,0 EmptySquare Marshmallow SugarSquare", true)]
    public void Closing_the_game_after_the_last_move_but_before_the_last_goal_object_arrives_counts_as_a_win(
        string goalLine, string cellLine, bool closesBeforeFlight)
    {
        // The replacement empties the first cell of that row and leaves its other five pieces as
        // they were.
        using var game = new TestLevel(
            $"moves 9\ncolours 5\nstars 100 200 300\n{goalLine}\n\n{TestLevel.DefaultBoardLayout.Replace("012340", ".12340")}\n\n{cellLine}\n").Start();
        game.Swap(1, 1, Vector2.UnitY);
        // The marshmallow case stops as soon as a check of the goals is pending, before anything
        // flies. The letterbox case stops when an object is already on its way to a goal.
        Assert.True(game.World.RunUntil(
            () => closesBeforeFlight ? game.Manager.checkTarget : game.Manager.animateItems.Exists(static flight => flight.target), 10));
        game.World.NotifyQuitAndSave();
        Assert.Equal((TestLevel.LevelNumber, 1), (game.Storage.GetInt("akharinMarhale"), game.Storage.GetInt(WinStreak.Key)));
    }

    /// <summary>If the game crashes before the win is saved, the player loses a heart. Otherwise, the win and all its rewards are kept.</summary>
    [Fact]
    public void A_crash_while_saving_a_win_keeps_either_all_of_its_rewards_or_none()
    {
        List<(bool, int, int, int)> outcomes = [];
        // Each run crashes at a different save, so every step of storing the win gets its turn as
        // the last one.
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 3))
        {
            // The inner block disposes of the game before the storage is reopened, so the values
            // below come from what was stored and not from the running game.
            using (var game = new TestLevel(
                "moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.DefaultBoardLayout, storage: crash.StorageBeforeCrash)
                .Start())
            {
                // Counting begins after the level has started, so saves made during the start
                // don't use up the crash points.
                crash.StartCountingSaves();
                game.RunInWorld(() => game.Manager.GameStatus = GameState.PreWinAnimations);
                game.World.RunForSeconds(0.5f);
            }
            using var reopenedStorage = crash.ReopenStorageAfterCrash();
            outcomes.Add((reopenedStorage.GetInt("akharinMarhale") == TestLevel.LevelNumber && reopenedStorage.GetInt("afzayesh_star_level_morv") > 0,
                reopenedStorage.GetInt("Lifes"), reopenedStorage.GetInt("coinNumber"), reopenedStorage.GetInt(WinStreak.Key)));
        }
        // Repeated outcomes are merged, and exactly two may remain: nothing kept, with 4 hearts
        // and 150 coins, or everything kept, with 5 hearts and 160 coins. A partly saved win, such
        // as a new level with the old 150 coins, would add a third.
        Assert.Equal([(false, 4, 150, 0), (true, 5, 160, 1)], outcomes.Distinct());
    }

    /// <summary>
    /// The numbers in each case are the moves made, and then the resulting win streaks for the start gift, the daily challenge and the ten-step
    /// challenge.
    /// </summary>
    [Theory]
    [InlineData(GameState.Playing, 0, 2, 3, 4)]
    [InlineData(GameState.Playing, 4, 0, 3, 4)]
    [InlineData(GameState.PreFailed, 0, 0, 3, 4)]
    // A lost level resets all three streaks. Leaving a level after the first move resets only the streak for the start gift.
    [InlineData(GameState.GameOver, 4, 0, 0, 0)]
    [InlineData(GameState.Map, 0, 2, 3, 4)]
    [InlineData(GameState.Map, 4, 0, 3, 4)]
    public void Closing_the_game_resets_the_same_win_streaks_as_returning_to_the_map(GameState state, int movesMade, params int[] expectedStreaks)
    {
        // Both ways of leaving are compared with the same expected numbers, so a rule that is
        // changed for only one of them fails here.
        foreach (var closesGame in (bool[])[true, false]) Assert.Equal(expectedStreaks, GetWinStreaksAfterLeaving(state, movesMade, closesGame));
    }

    private static int[] GetWinStreaksAfterLeaving(GameState state, int movesMade, bool closesGame)
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.DefaultBoardLayout).Start();
        // The starting values 2, 3 and 4 differ, so a streak that is reset or mixed up with
        // another can be recognised. The results are returned in this order.
        var streaks = new Dictionary<string, int> { [WinStreak.Key] = 2, ["ch_gerefteShodeTotal"] = 3, ["user_step_value_chbig_6"] = 4 };
        foreach (var (key, wins) in streaks) game.Storage.Set(key, wins);
        game.Storage.Set(("chaleshRuzane_active", 7), ("chaleshTedad_lazem", 5), ("user_step_num_chbig", 6), ("step6_param_ch_big", 6));
        // The number of moves is set directly. Zero means that the player hasn't really begun, and
        // leaving then keeps the streak for the start gift.
        game.Manager.moveID = movesMade;
        game.RunInWorld(() => game.Manager.GameStatus = state);
        game.World.RunForSeconds(0.5f);
        if (closesGame) game.World.NotifyQuitAndSave();
        else game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        return [.. streaks.Keys.Select(key => game.Storage.GetInt(key))];
    }

    /// <summary>
    /// Leaving and restarting are tried in any state. The other kinds apply only during play and do
    /// nothing otherwise, so a finished level isn't forced into a win or a pause. The last kind
    /// sets the limit to 1, so the level is about to run out of moves.
    /// </summary>
    private static void InterruptLevel(LevelManager manager, int interruptionKind)
    {
        if (interruptionKind == 0) manager.GameStatus = GameState.Map;
        else if (interruptionKind == 1) manager.RestartLevel();
        else if (manager.GameStatus != GameState.Playing) return;
        else if (interruptionKind == 2) manager.GameStatus = GameState.PreWinAnimations;
        else if (interruptionKind == 3) manager.GameStatus = GameState.Pause;
        else manager.levelData!.limit = 1;
    }

    /// <summary>
    /// While the level is being played, it is ready only when the board has no work left. Passing
    /// states such as Pause or PreWinAnimations give false, so the caller keeps waiting.
    /// </summary>
    private static bool IsLevelOverOrWaitingForMove(TestLevel game) => game.State switch
    {
        GameState.Playing => game.RunInWorld(() => !game.Manager.HasPendingBoardWork67()),
        var state => state is GameState.Map or GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver,
    };
}
