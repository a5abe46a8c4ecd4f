/*
 * Checks that a level survives being left, restarted, paused or closed at awkward moments, and
 * that the store then holds the right result. The first test interrupts random games again and
 * again and expects no errors. The others bring a level to a chosen state, leave it by quitting or
 * through the game's own buttons and states, and read the saved values for the won level, hearts,
 * coins and streaks. Quitting and going to the map must leave the same streaks behind.
 */
using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Progression;

namespace Tarnvik.Game.Tests.Level;

public class InterruptionTests
{
    /// <summary>
    /// The number of rounds in one game. The kind of interruption is drawn anew in each round, so a
    /// kind may come twice or not at all.
    /// </summary>
    private const int InterruptionKinds = 5;

    /// <summary>The levels of the game are left, begun anew, halted or cut short at any moment of a cascade.</summary>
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
    public void A_level_can_be_interrupted_at_any_moment(int number)
    {
        // Seeding with the level's number makes the moves, delays and interruptions the same in
        // every run.
        var random = new RandomStream((ulong)number);
        var text = Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{number}")!;
        using var game = new TestLevel(text, number).Start();
        var player = new RandomMovePlayer(game, number);
        for (var i = 0; i < InterruptionKinds; i++)
        {
            // A new round begins only when the board is at rest or the game is decided; a level
            // that hangs fails here after 90 seconds.
            Assert.True(game.World.RunUntil(() => IsDecidedOrWaiting(game), 90), game.StateDescription);
            if (game.State == GameState.Playing) player.TryMakeMove();
            // A random number of frames after the move puts the interruption anywhere in the
            // cascade, including its very first frame.
            for (var frames = random.Range(0, 200); frames > 0; frames--) game.World.Step();
            game.Do(() => Interrupt(game.Manager, random.Range(0, 5)));
            game.World.Run(random.Range(0, 4f));
            // Neither a pause nor the map ends by itself, so the test resumes or starts the level
            // again before the next round.
            if (game.State == GameState.Pause) game.Do(() => game.Manager.GameStatus = GameState.Playing);
            if (game.State == GameState.Map) game.Start();
        }
        Assert.True(game.World.RunUntil(() => IsDecidedOrWaiting(game), 90), game.StateDescription);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_closes_the_game_during_the_celebration_has_won()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.BoardText).Start();
        game.Do(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        game.World.Run(0.5f);
        // The goal of 90 hearts was never met; being in the celebration is what makes this a win,
        // even when the game ends half a second into it.
        game.World.Quit();
        var store = game.World.Store;
        Assert.Equal((TestLevel.LevelNumber, true), (store.Int("akharinMarhale"), store.Int("afzayesh_star_level_morv") > 0));
    }

    /// <summary>With the last heart. The celebration begins even behind the pause that was opened a moment before it.</summary>
    [Theory]
    [InlineData("quit", 1)]
    [InlineData("btn_leave", 1)]
    [InlineData("btn_leave", 1, 6)]
    [InlineData("btn_again", 0)]
    public void Who_leaves_while_the_last_pieces_fall_has_won(string way, int hearts, int frames = 0)
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal StarSweets 3\n\n" + TestLevel.BoardText).Start();
        // With no heart left, the stored number shows just what the win gives back: 1 after
        // leaving or quitting, and 0 when btn_again spends it on the next try.
        game.Do(() => Hearts.Spend(Hearts.Count));
        game.Swap(1, 1, Vector2.UnitY);
        Assert.True(game.World.RunUntil(game.Data.IsTotalTargetReached, 10));
        game.World.Run(frames / 60f);
        // The goal is met, but pieces are still falling and the celebration has not begun. That
        // gap is the moment to be tested.
        Assert.Equal(GameState.Playing, game.State);
        if (way == "quit") game.World.Quit();
        else
        {
            game.PressKey("Escape");
            // Without extra frames the pause comes before the celebration; after six frames the
            // celebration begins behind it. In both cases no warning about the streak may appear,
            // since the level is won.
            Assert.Equal((frames == 0 ? GameState.Playing : GameState.PreWinAnimations, false), (game.State, game.IsVisible("streak_warning")));
            game.Tap(way).World.Run(5);
        }
        Assert.Equal((TestLevel.LevelNumber, hearts, 1), (game.Store.Int("akharinMarhale"), game.Store.Int("Lifes"), game.Store.Int(WinStreak.Key)));
        Assert.False(game.IsVisible("TapToSkip"));
    }

    /// <summary>Whoever dies before the first save has played for nothing; after it the win is there with all that it brings.</summary>
    [Fact]
    public void A_win_its_heart_its_coins_and_its_streak_are_stored_together()
    {
        // Each entry holds whether the win is stored, then the hearts, the coins and the streak.
        List<(bool, int, int, int)> outcomes = [];
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 3))
        {
            // The braces end the game before the store is opened again, so that only what was
            // saved can be read.
            using (var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.BoardText, store: kill.Store).Start())
            {
                // Counting starts after the level has begun, so the saves made by starting it
                // aren't among those that are cut off.
                kill.StartCounting();
                game.Do(() => game.Manager.GameStatus = GameState.PreWinAnimations);
                game.World.Run(0.5f);
            }
            using var left = kill.ReopenStore();
            outcomes.Add((left.Int("akharinMarhale") == TestLevel.LevelNumber && left.Int("afzayesh_star_level_morv") > 0,
                left.Int("Lifes"), left.Int("coinNumber"), left.Int(WinStreak.Key)));
        }
        // There are two outcomes and no mixture: 4 hearts, 150 coins and no streak, or the win
        // with 5 hearts, 160 coins and a streak of 1. Any half-stored win would add a third entry.
        Assert.Equal([(false, 4, 150, 0), (true, 5, 160, 1)], outcomes.Distinct());
    }

    /// <summary>The gift's wins end with a level that is left after its first move, those of the day and of the ten steps only with a lost one.</summary>
    [Theory]
    [InlineData(GameState.Playing, 0, 2, 3, 4)]
    [InlineData(GameState.Playing, 4, 0, 3, 4)]
    [InlineData(GameState.PreFailed, 0, 0, 3, 4)]
    [InlineData(GameState.GameOver, 4, 0, 0, 0)]
    [InlineData(GameState.Map, 0, 2, 3, 4)]
    [InlineData(GameState.Map, 4, 0, 3, 4)]
    public void Who_closes_the_game_leaves_the_level_as_on_the_way_to_the_map(GameState state, int moves, params int[] left)
    {
        foreach (var quits in (bool[])[true, false]) Assert.Equal(left, ResultsOfInterruptions(state, moves, quits));
    }

    /// <summary>
    /// Stores three win counts, brings the level to the given state after the given number of
    /// moves, leaves it in one of two ways and returns what is left of the counts.
    /// </summary>
    private static int[] ResultsOfInterruptions(GameState state, int moves, bool quits)
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 100 200 300\ngoal Hearts 90\n\n" + TestLevel.BoardText).Start();
        // The counts 2, 3 and 4 differ, so a result also shows which of them was reset. Playing
        // after 4 moves gives 0, 3, 4: only the first is lost.
        var streaks = new Dictionary<string, int> { [WinStreak.Key] = 2, ["ch_gerefteShodeTotal"] = 3, ["user_step_value_chbig_6"] = 4 };
        foreach (var (key, wins) in streaks) game.Store.Set(key, wins);
        game.Store.Set(("chaleshRuzane_active", 7), ("chaleshTedad_lazem", 5), ("user_step_num_chbig", 6), ("step6_param_ch_big", 6));
        game.Manager.moveID = moves;
        game.Do(() => game.Manager.GameStatus = state);
        // Half a second lets the new state take effect before the level is left.
        game.World.Run(0.5f);
        if (quits) game.World.Quit();
        else game.Do(() => game.Manager.GameStatus = GameState.Map);
        return [.. streaks.Keys.Select(key => game.Store.Int(key))];
    }

    private static void Interrupt(LevelManager manager, int way)
    {
        // Leaving and restarting are tried in any state. The other ways need a game in play and do
        // nothing otherwise. The last one lowers the limit to 1, so that the game soon runs out.
        if (way == 0) manager.GameStatus = GameState.Map;
        else if (way == 1) manager.RestartLevel();
        else if (manager.GameStatus != GameState.Playing) return;
        else if (way == 2) manager.GameStatus = GameState.PreWinAnimations;
        else if (way == 3) manager.GameStatus = GameState.Pause;
        else manager.levelData!.limit = 1;
    }

    /// <summary>Decided, or waiting for the player.</summary>
    private static bool IsDecidedOrWaiting(TestLevel game) => game.State switch
    {
        GameState.Playing => game.Do(() => !game.Manager.HasPendingBoardWork67()),
        var state => state is GameState.Map or GameState.Win or GameState.PreFailed or GameState.BombFailed or GameState.GameOver,
    };
}
