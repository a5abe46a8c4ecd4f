/*
 * Plays levels in a simulated world to check that they reach an end without warnings or stuck
 * cells, and that pausing, short messages and goal icons behave. Tests of numbered levels launch
 * the game through StartGameInLevel and drive the world themselves, while tests that need a
 * special board describe it as text for TestLevel. The usual pattern is to act, run the world for
 * a while and then check its state and its log.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Scenes;

public class LevelSceneTests
{
    /// <summary>
    /// The level number is also the random seed, so that a level plays the same in each run. Debug
    /// settings are replaced before the launch, so that the game starts with them.
    /// </summary>
    private static World StartGameInLevel(int level, string? debugSettings = null)
    {
        var world = new World(new WorldOptions { RandomSeed = level, Assets = Assets.Open(AssetLoadingMode.NoImages | AssetLoadingMode.ThrowIfMissing) });
        if (debugSettings != null) world.Assets.OverwriteTextInMemory("Settings/DebugSettings", debugSettings);
        GameLauncher.Start(world, new LaunchOptions { StartLevel = level });
        return world;
    }

    private static IEnumerable<string> GetLoggedWarningsAndErrors(World world) =>
        world.Log.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text);

    [Fact]
    public void A_level_can_be_played_to_its_end_with_the_mouse()
    {
        using var world = StartGameInLevel(20_001);
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        // 30 is the upper limit for the first goal count; after that, each count is limited by the
        // one before.
        var (search, previousGoalCount) = (new PossibleMoveSearch(), 30);
        // Waits until the board has settled or the level has ended. If neither happens in time,
        // RunUntil returns false and the check after the loop decides.
        while (world.RunUntil(() => LevelManager.GetGameStatus != GameState.Playing || !LevelManager.THIS.HasPendingBoardWork67()))
        {
            using var _ = world.Enter();
            var manager = LevelManager.THIS;
            if (manager.GameStatus != GameState.Playing) break;
            var goalCount = manager.levelData!.TargetCounters[0].GetCount(true);
            Assert.InRange(goalCount, 0, previousGoalCount);
            previousGoalCount = goalCount;
            if (search.Find(manager.field!) is not { } move)
            {
                // Without a possible move, give the board time to change, then search again.
                world.RunForSeconds(3);
                continue;
            }
            var (movesBefore, cellPosition) = (manager.levelData.limit, move.Pieces[0].square!.Object.WorldPosition);
            var (from, to) = (Camera.Main!.WorldToScreen(cellPosition), Camera.Main.WorldToScreen(cellPosition + move.Swipe));
            var drag = AutomationScript.Parse($"drag {from.X:0} {from.Y:0} {to.X:0} {to.Y:0}", "drag");
            world.Coroutines.Start(drag.RunSteps());
            world.RunUntil(() => drag.HasEnded);
            world.RunForSeconds(0.3f);
            // One drag has to cost exactly one move, which shows that the game accepted it as a
            // swap.
            Assert.Equal(movesBefore - 1, manager.levelData.limit);
        }
        // PreFailed also counts as an end, because the test asks for a finished level, not for a
        // win.
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus is GameState.Win or GameState.PreFailed, 30));
        world.RunForSeconds(5);
        Assert.Empty(GetLoggedWarningsAndErrors(world));
    }

    public static TheoryData<int> TestLevelNumbers => [.. Enumerable.Range(20_001, 10)];

    [Theory, MemberData(nameof(TestLevelNumbers))]
    public void The_automatic_player_finishes_every_test_level(int level)
    {
        using var world = StartGameInLevel(level);
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        Coroutine coroutine;
        using (world.Enter()) coroutine = world.Coroutines.Start(world.PlayMovesAutomatically!(null));
        Assert.True(world.RunUntil(() => coroutine.IsDone, 1200));
        world.RunForSeconds(10);
        using var _ = world.Enter();
        Assert.Equal(0, LevelManager.THIS.StuckCellCount);
        Assert.Empty(GetLoggedWarningsAndErrors(world));
    }

    [Fact]
    public void The_automatic_win_mode_wins_even_if_time_bombs_are_about_to_explode()
    {
        using var game = new TestLevel("moves 3\ncolours 5\nstars 1 2 3\ngoal Hearts 60\n\nboard\npieces\nt....t\n012340\n123401\n234012\n340123\n401234\n")
            .Start();
        game.RunInWorld(() =>
        {
            foreach (var bomb in game.Manager.field!.GetItems().OfType<itemTimeBomb>()) bomb.SetTurnsLeft(1);
            game.Manager.RunCoroutine(game.World.AutoPlayModesByName["win"]());
        });
        // The ways to lose end the wait too, so that a loss fails at once with its state instead
        // of after 600 seconds.
        game.World.RunUntil(() => game.State is GameState.PreWinAnimations or GameState.PreFailed or GameState.BombFailed or GameState.GameOver, 600);
        Assert.True(game.State == GameState.PreWinAnimations, game.StateDescription);
    }

    [Fact]
    public void The_automatic_play_setting_restarts_the_level_after_each_win()
    {
        using var world = StartGameInLevel(20_004, debugSettings: "AI = true\ntestLevel = 20004\nTimeScaleItems = 1\nTimeScaleUI = 1");
        // Give the level ten times as many moves, because a lost game would end the automatic play.
        world.Assets.OverwriteTextInMemory("Levels/Level_20004", world.Assets.FindText("Levels/Level_20004")!.Replace("moves 30", "moves 300"));
        var wins = 0;
        // Counts the log lines that start with "win ". A second one shows that the level was
        // restarted after the first.
        world.Log.OnLineWritten = line => wins += line.Text.StartsWith("win ", StringComparison.Ordinal) ? 1 : 0;
        world.RunUntil(() => wins == 2, 1200);
        Assert.Equal(2, wins);
        Assert.Empty(GetLoggedWarningsAndErrors(world));
    }

    /// <summary>
    /// Icons and gaps together fill the width: 3 * 188 + 2 * 18 = 600, and 6 * 13.33 + 5 * 4 is
    /// about 100. A single icon has no gap and is limited by the height of 88.
    /// </summary>
    [Theory]
    [InlineData(600, 300, 3, 188, 18)]
    [InlineData(332, 88, 1, 88, 0)]
    [InlineData(100, 88, 6, 13.33f, 4)]
    public void Goal_icons_are_sized_to_fit_into_their_row(float width, float height, int goalCount, float expectedIconSize, float expectedGap)
    {
        var rowSize = TargetGUIGroup.CalculateRowSize((width, height), goalCount);
        Assert.Equal((expectedIconSize, expectedGap), (MathF.Round(rowSize.Icon, 2), MathF.Round(rowSize.Gap, 2)));
    }

    [Fact]
    public void Opening_the_settings_pauses_the_level_even_during_a_move()
    {
        using var game = new TestLevel(
            "moves 9\ncolours 5\nstars 10 20 30\ngoal StarSweets 3\n\nboard\ncells   pieces\n......  101234\n......  012340\n......  123401\n......  234012\n")
            .Start();
        game.Swap(1, 1, new Vector2(0, 1));
        var settingsWindow = game.RunInWorld(() => MenuReference.THIS!.Settings!);
        // Open and close the settings again and again, while pieces are matched and fall.
        for (var i = 0; i < 60 && game.State == GameState.Playing; i++)
        {
            // Lets the move go on a little, so that each pass pauses at a different moment of it.
            game.World.RunForSeconds(0.05f);
            game.RunInWorld(() => settingsWindow.Active = true);
            // One frame lets the pause take effect before the time is noted.
            game.World.RunFrame();
            var time = game.World.Clock.GameTime;
            game.World.RunForSeconds(0.5f);
            // GameTime has to stand still while the settings are open, although the world ran for
            // half a second.
            Assert.Equal(time, game.World.Clock.GameTime);
            game.RunInWorld(() => settingsWindow.Active = false);
        }
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal(0, game.Manager.StuckCellCount);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_short_message_disappears_even_if_the_player_pauses_the_level()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 10 20 30\ngoal StarSweets 3\n\nboard\ncells   pieces\n...     101\n...     012\n").Start();
        // The message lasts one second, and the pause begins right after it appears. It has to be
        // visible after 0.5 seconds and gone after 2.5, so its time must go on during the pause.
        game.RunInWorld(static () => Toast.Show("message", "", "", seconds: 1));
        game.RunInWorld(static () => MenuReference.THIS!.Settings!.Active = true);
        game.World.RunForSeconds(0.5f);
        Assert.True(game.IsVisible("message"));
        game.World.RunForSeconds(2);
        Assert.False(game.IsVisible("message"));
    }
}
