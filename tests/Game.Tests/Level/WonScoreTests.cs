/*
 * Compares the score and stars of a won level across the places that show or keep them, and checks
 * the score bar against its stars. WinLevel plays a level automatically with one seed after
 * another and hands over the first game that reaches Win. The test then reads the store, lets the
 * world run on and holds the displays against those early values. The bar test needs no win: it
 * adds points to a small level and measures after each step.
 */
using System.Globalization;

namespace Tarnvik.Game.Tests.Level;

public class WonScoreTests
{
    /// <summary>The fireworks of a win burn on behind its stars.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    [InlineData(20)]
    [InlineData(31)]
    [InlineData(781)]
    public void Score_and_stars_are_the_same_in_the_panel_the_window_the_store_the_map_and_the_chest(int number)
    {
        using var game = WinLevel(number);
        game.World.Run(0.8f);
        var (store, scenes) = (game.World.Store, game.World.Scenes);
        // These values are the yardstick for all later comparisons, so they are taken before the
        // long run that follows.
        var (score, stars) = (store.Int($"Score{TestLevel.LevelNumber}"), store.Int(Player.StarsKey(TestLevel.LevelNumber)));
        game.World.Run(8);
        game.Do(() =>
        {
            var shown = ((Label)scenes.Find("MenuComplete")!.Find("Score")!).Text;
            Assert.Equal(score, int.Parse(string.Concat(shown.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture));
            Assert.Equal(score, LevelManager.Score);
            // One comparison covers the panel, the window and the chest, so a failure shows all
            // three counts side by side.
            Assert.Equal([stars, stars, stars], [CountLitStars(scenes.AllComponents<ProgressBarScript>()[0].Object), CountLitStars(scenes.Find("WonStage")!), NewStars.PendingForChest]);
            ((Button)scenes.Find("btn_next")!).Press();
        });
        // The press on btn_next needs time to lead to the map, where the level's own entry is
        // looked up.
        game.World.Run(0.3f);
        Assert.Equal(stars, game.Do(() => scenes.AllComponents<MapLevel>().Single(static one => one.Number == TestLevel.LevelNumber).StarsCount));
    }

    [Fact]
    public void The_bar_reaches_each_star_with_its_score_however_close_the_scores_lie()
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 300 950 1000\ngoal Hearts 90\n\n{TestLevel.BoardText}").Start();
        var bar = game.Do(() => (ProgressBar)game.World.Scenes.Find("ProgressBar")!);
        // Starts at the full width, so the first star is held against the end of the bar and later
        // ones against the star before.
        var before = bar.Width;
        // The steps bring the total to 300, 950 and 1000, the three limits in the level text.
        foreach (var (name, more) in ((string, int)[])[("star_1", 300), ("star_2", 650), ("star_3", 50)])
        {
            game.Do(() => game.Manager.TryAddScore(more));
            game.World.Run(2);
            var star = game.Do(() => (Element)bar.Find(name)!);
            // Past the last star the bar is full to its end.
            Assert.InRange(bar.Width * (1 - bar.Value), name == "star_3" ? 0 : star.Offset.X - star.Width / 2, star.Offset.X + star.Width / 2);
            Assert.InRange(star.Offset.X, 0, before - star.Width);
            before = star.Offset.X;
        }
    }

    /// <summary>
    /// A "lit" object ends the descent and counts by its own Active flag; other objects pass on the
    /// sum of their children.
    /// </summary>
    private static int CountLitStars(SceneObject under) => under.Name == "lit" ? (under.Active ? 1 : 0) : under.Children.Sum(CountLitStars);

    /// <summary>The first win of a level with the boards of that one. Every other celebration is cut short by a tap.</summary>
    private static TestLevel WinLevel(int number)
    {
        for (var seed = 1; ; seed++)
        {
            var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(number), seed).Start();
            game.Do(() =>
            {
                Player.HighestLevel = TestLevel.LevelNumber - 1;
                LevelChest.RepairIndex();
                game.Manager.RunCoroutine(game.World.AutoPlayModes["win"]());
            });
            // Stops at the first sign of a win or a loss, or after 600 seconds. The later wait for
            // Win sorts out which it was.
            game.World.RunUntil(() => game.State is GameState.PreWinAnimations or GameState.BombFailed or GameState.GameOver, 600);
            game.World.Run(0.9f);
            // The division by 4 gives 0, 2, 5, 7 and 195 for the five test levels, so the last
            // three are cut short.
            game.Manager.skipWin |= number / 4 % 2 == 1;
            if (game.WaitForState(GameState.Win, 5)) return game;
            // A game that missed Win is released before the assertion, so that it is also released
            // when the last attempt fails.
            game.Dispose();
            Assert.True(seed < 30, "it is never won");
        }
    }
}
