/*
 * Checks what a player is shown around a win: the final score and stars, the score bar on the way
 * there, and the banner after the celebration. The first test gets a won game from
 * PlayUntilLevelIsWon, reads the saved values and then compares the displays with them after more
 * game time has passed. The other two build a small level from text and drive the score or the
 * game state directly. Scene objects are reached through RunInWorld, and time passes between those
 * calls by running the world.
 */
using System.Globalization;

namespace Tarnvik.Game.Tests.Level;

public class WinResultTests
{
    /// <summary>Special pieces continue to explode after the stars have appeared. This must not change the score.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    [InlineData(20)]
    [InlineData(31)]
    [InlineData(781)]
    public void All_displays_of_a_win_show_the_saved_score_and_stars(int levelNumber)
    {
        using var game = PlayUntilLevelIsWon(levelNumber);
        game.World.RunForSeconds(0.8f);
        var (storage, scenes) = (game.World.Storage, game.World.Scenes);
        // Read soon after the win and before the next eight seconds, so that a score which still
        // grows in that time shows up as a difference.
        var (score, stars) = (storage.GetInt($"Score{TestLevel.LevelNumber}"), storage.GetInt(Player.GetLevelStarsKey(TestLevel.LevelNumber)));
        game.World.RunForSeconds(8);
        game.RunInWorld(() =>
        {
            var scoreText = ((Label)scenes.FindObject("MenuComplete")!.Find("Score")!).Text;
            // Keeps the digits alone, so a label such as "12,340" is read as 12340.
            Assert.Equal(score, int.Parse(string.Concat(scoreText.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture));
            Assert.Equal(score, LevelManager.Score);
            Assert.Equal([stars, stars, stars],
                [CountLitStars(scenes.GetAllComponents<ProgressBarScript>()[0].Object), CountLitStars(scenes.FindObject("WonStage")!),
                    NewlyWonStars.StarCountWaitingForChest]);
            ((Button)scenes.FindObject("btn_next")!).ClickIfUsable();
        });
        game.World.RunForSeconds(0.3f);
        Assert.Equal(stars, game.RunInWorld(
            () => scenes.GetAllComponents<MapLevel>().Single(static component => component.Number == TestLevel.LevelNumber).StarsCount));
    }

    [Fact]
    public void The_score_bar_reaches_each_star_exactly_at_the_score_of_that_star()
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 300 950 1000\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}").Start();
        var bar = game.RunInWorld(() => (ProgressBar)game.World.Scenes.FindObject("ProgressBar")!);
        var previousStarX = bar.Width;
        // The scores add up to the star limits of the level: 300, 300 + 650 = 950, 950 + 50 =
        // 1000. The last two stars lie close together on purpose of the spacing check below.
        foreach (var (name, addedScore) in ((string, int)[])[("star_1", 300), ("star_2", 650), ("star_3", 50)])
        {
            game.RunInWorld(() => game.Manager.TryAddScore(addedScore));
            game.World.RunForSeconds(2);
            // Progress is the part still empty: at a width of 400 and a Progress of 0.7 the bar
            // ends at 400 * 0.3 = 120.
            var star = game.RunInWorld(() => (Element)bar.Find(name)!);
            // The end of the score bar must be within the width of the star just reached. At the third star, the bar may also be completely full.
            Assert.InRange(bar.Width * (1 - bar.Progress), name == "star_3" ? 0 : star.Offset.X - star.Width / 2, star.Offset.X + star.Width / 2);
            // Each star must lie at least its own width to the left of the next one reached, or of
            // the bar's end for the first, measured back from previousStarX.
            Assert.InRange(star.Offset.X, 0, previousStarX - star.Width);
            previousStarX = star.Offset.X;
        }
    }

    [Fact]
    public void The_banner_after_the_celebration_fades_out_if_the_celebration_ends_early()
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}").Start();
        game.LevelData.limit = 0;
        game.RunInWorld(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        var banner = game.Manager.preCompleteBanner!;
        Assert.True(game.World.RunUntil(() => banner.Active, 2));
        game.Manager.skipWin = true;
        game.World.RunForSeconds(0.4f);
        // The banner must outlast the skip by 0.4 seconds and be gone at 0.7, which tells a fade
        // from a sudden end.
        Assert.True(banner.Active);
        game.World.RunForSeconds(0.3f);
        Assert.False(banner.Active);
    }

    /// <summary>
    /// Goes down the tree and stops at an object named "lit", which counts 1 if active. Objects
    /// below it are not looked at.
    /// </summary>
    private static int CountLitStars(SceneObject parent) => parent.Name == "lit" ? (parent.Active ? 1 : 0) : parent.Children.Sum(CountLitStars);

    /// <summary>Replays a level with different random seeds until it is won. In some levels, skips the celebration, because players can do this too.</summary>
    private static TestLevel PlayUntilLevelIsWon(int levelNumber)
    {
        // The loop has no end condition of its own: it returns a won game or fails after the
        // attempt with seed 30.
        for (var seed = 1; ; seed++)
        {
            var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(levelNumber), seed).Start();
            game.RunInWorld(() =>
            {
                // Set before the automatic play starts, so that the level counts as the next one
                // to be won.
                Player.HighestLevel = TestLevel.LevelNumber - 1;
                LevelChest.AdjustNextRewardIndexToLevel();
                game.Manager.RunCoroutine(game.World.AutoPlayModesByName["win"]());
            });
            game.World.RunUntil(() => game.State is GameState.PreWinAnimations or GameState.BombFailed or GameState.GameOver, 600);
            game.World.RunForSeconds(0.9f);
            // Levels 20, 31 and 781 give 5, 7 and 195 after the division, all odd, and skip the
            // celebration. Levels 1 and 9 give 0 and 2 and watch it.
            game.Manager.skipWin |= levelNumber / 4 % 2 == 1;
            // The caller takes over the won game and must dispose it. Games that were not won are
            // disposed here before the next seed.
            if (game.WaitForState(GameState.Win, 5)) return game;
            game.Dispose();
            Assert.True(seed < 30, "the level was never won");
        }
    }
}
