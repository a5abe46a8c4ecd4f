using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Scenes;

public class LevelSceneTests
{
    private static World OpenLevel(int level, string? settings = null)
    {
        var world = new World(new WorldSetup { Seed = level, Assets = Assets.Open(AssetMode.NoPictures | AssetMode.Strict) });
        if (settings != null) world.Assets.ReplaceText("Settings/DebugSettings", settings);
        TarnvikGame.Start(world, new LaunchOptions { StartLevel = level });
        return world;
    }

    private static IEnumerable<string> WarningsAndErrors(World world) =>
        world.Log.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text);

    [Fact]
    public void A_level_is_played_with_the_mouse_from_its_first_move_to_its_end()
    {
        using var world = OpenLevel(20_001);
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        var (search, hearts) = (new MoveSearch(), 30);
        while (world.RunUntil(() => LevelManager.GetGameStatus != GameState.Playing || !LevelManager.THIS.HasPendingBoardWork67()))
        {
            using var _ = world.Enter();
            var manager = LevelManager.THIS;
            if (manager.GameStatus != GameState.Playing) break;
            var left = manager.levelData!.TargetCounters[0].GetCount(true);
            Assert.InRange(left, 0, hearts);
            hearts = left;
            if (search.Find(manager.field!) is not { } move)
            {
                world.Run(3);
                continue;
            }
            var (moves, place) = (manager.levelData.limit, move.Items[0].square!.Object.WorldPosition);
            var (from, to) = (Camera.Main!.ToScreen(place), Camera.Main.ToScreen(place + move.Swipe));
            var drag = Script.Read($"drag {from.X:0} {from.Y:0} {to.X:0} {to.Y:0}", "drag");
            world.Coroutines.Start(drag.Run());
            world.RunUntil(() => drag.Ended);
            world.Run(0.3f);
            Assert.Equal(moves - 1, manager.levelData.limit);
        }
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus is GameState.Win or GameState.PreFailed, 30));
        world.Run(5);
        Assert.Empty(WarningsAndErrors(world));
    }

    public static TheoryData<int> LevelNumbers => [.. Enumerable.Range(20_001, 10)];

    [Theory, MemberData(nameof(LevelNumbers))]
    public void The_automatic_player_brings_every_level_to_an_end(int level)
    {
        using var world = OpenLevel(level);
        Assert.True(world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing));
        Coroutine play;
        using (world.Enter()) play = world.Coroutines.Start(world.AutoPlayer!(null));
        Assert.True(world.RunUntil(() => play.Done, 1200));
        world.Run(10);
        using var _ = world.Enter();
        Assert.Equal(0, LevelManager.THIS.RepairCount);
        Assert.Empty(WarningsAndErrors(world));
    }

    [Fact]
    public void A_sure_win_hangs_on_no_bomb()
    {
        using var game = new TestLevel("moves 3\ncolours 5\nstars 1 2 3\ngoal Hearts 60\n\nboard\npieces\nt....t\n012340\n123401\n234012\n340123\n401234\n").Start();
        game.Do(() =>
        {
            foreach (var bomb in game.Manager.field!.GetItems().OfType<itemTimeBomb>()) bomb.SetTurns(1);
            game.Manager.RunCoroutine(game.World.AutoPlayModes["win"]());
        });
        game.World.RunUntil(() => game.State is GameState.PreWinAnimations or GameState.PreFailed or GameState.BombFailed or GameState.GameOver, 600);
        Assert.True(game.State == GameState.PreWinAnimations, game.StateDescription);
    }

    [Fact]
    public void The_switch_of_the_automatic_player_plays_a_level_again_and_again()
    {
        using var world = OpenLevel(20_004, settings: "AI = true\ntestLevel = 20004\nTimeScaleItems = 1\nTimeScaleUI = 1");
        // A lost game would end the series.
        world.Assets.ReplaceText("Levels/Level_20004", world.Assets.Text("Levels/Level_20004")!.Replace("moves 30", "moves 300"));
        var wins = 0;
        world.Log.LineWritten = line => wins += line.Text.StartsWith("win ", StringComparison.Ordinal) ? 1 : 0;
        world.RunUntil(() => wins == 2, 1200);
        Assert.Equal(2, wins);
        Assert.Empty(WarningsAndErrors(world));
    }

    [Theory]
    [InlineData(600, 300, 3, 188, 18)]
    [InlineData(332, 88, 1, 88, 0)]
    [InlineData(100, 88, 6, 13.33f, 4)]
    public void Goals_fit_their_row(float width, float height, int goals, float icon, float gap)
    {
        var fit = TargetGUIGroup.CalculateRowSize((width, height), goals);
        Assert.Equal((icon, gap), (MathF.Round(fit.Icon, 2), MathF.Round(fit.Gap, 2)));
    }

    [Fact]
    public void Settings_hold_the_game_in_the_middle_of_a_move()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 10 20 30\ngoal StarSweets 3\n\nboard\ncells   pieces\n......  101234\n......  012340\n......  123401\n......  234012\n").Start();
        game.Swap(1, 1, new Vector2(0, 1));
        var settings = game.Do(() => MenuReference.THIS!.Settings!);
        // The window comes and goes at every stage of the cascade.
        for (var i = 0; i < 60 && game.State == GameState.Playing; i++)
        {
            game.World.Run(0.05f);
            game.Do(() => settings.Active = true);
            game.World.Step();
            var time = game.World.Clock.Time;
            game.World.Run(0.5f);
            Assert.Equal(time, game.World.Clock.Time);
            game.Do(() => settings.Active = false);
        }
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal(0, game.Manager.RepairCount);
        Assert.Empty(game.Errors);
    }
}
