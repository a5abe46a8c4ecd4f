using SkiaSharp;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class LessonTests
{
    private static PlayedLevel Open(int number, string pieces, string layer, Action<Store>? prepare = null)
    {
        var rows = string.Concat(pieces.Split('/').Zip(layer.Split('/'), static (piece, cell) => $"{cell.Replace('j', '.')}  {cell}  {piece}\n"));
        var game = new PlayedLevel("");
        game.Do(() =>
        {
            game.World.Assets.Replace($"Levels/Level_{number}",
                $"moves 20\ncolours 4\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells    layer    pieces\n{rows}");
            game.World.Store.Set("OpenLevel", number);
            prepare?.Invoke(game.World.Store);
            Lessons.Register();
            Lessons.Register();
        });
        return game.Start();
    }

    private static SceneObject? Hand(PlayedLevel game) =>
        game.Do(() => game.World.Scenes.Everything().SingleOrDefault(thing => thing.Name == "SwipeHand" && thing.ActiveInHierarchy));

    private const string Jelly = "....jj./......./......./......./......./.......";

    [Fact]
    public void Level_11_shows_its_jelly_until_the_first_move()
    {
        using var game = Open(11, "2323110/3202021/0231310/1023102/2310231/3102310", Jelly);
        game.World.Run(0.1f);
        Assert.NotNull(Hand(game));
        game.Do(() => game.World.Clock.SetFactor("pause", 0));
        game.Do(() => game.Manager.GameStatus = GameState.Pause);
        game.World.Run(0.1f);
        Assert.Null(Hand(game));
        game.Do(() => game.World.Clock.SetFactor("pause", 1));
        game.Do(() => game.Manager.GameStatus = GameState.Playing);
        game.World.Run(0.1f);
        Assert.NotNull(Hand(game));

        game.Swap(6, 1, new(0, 1));
        game.World.Run(3);
        Assert.Null(Hand(game));
        Assert.Empty(game.Errors);
    }

    /// <summary>Else what it shows would be gone.</summary>
    [Fact]
    public void Until_its_swap_is_made_a_lesson_takes_no_other()
    {
        using var game = Open(11, "2323110/3202021/0231310/1023102/2310231/3102310", Jelly);
        game.World.Run(0.1f);
        // Another piece, and the shown one another way.
        foreach (var (col, row, way) in ((int, int, Vector2)[])[(4, 2, new(0, 1)), (6, 1, new(-1, 0)), (6, 1, new(0, -1))])
        {
            game.Swap(col, row, way);
            game.World.Run(1);
            Assert.Equal((0, true), (game.Manager.moveID, Hand(game) != null));
        }
        game.Swap(6, 0, new(0, -1));
        game.World.Run(3);
        Assert.Equal((1, false, null), (game.Manager.moveID, Hand(game) != null, game.Manager.Taught));
    }

    [Theory]
    [InlineData(11, "2323010/3202021/0231310/1023102/2310231/3102310", Jelly)] // other pieces
    [InlineData(12, "2323110/3202021/0231310/1023102/2310231/3102310", Jelly)] // another level
    public void Other_boards_have_no_jelly_to_show(int level, string pieces, string layer)
    {
        using var game = Open(level, pieces, layer);
        game.World.Run(0.1f);
        Assert.Null(Hand(game));
    }

    [Theory]
    [InlineData(1, 1, 0, true)] // a new player counts as one who has won the first level
    [InlineData(1, 1, 2, false)]
    [InlineData(2, 1, 2, true)]
    [InlineData(2, 2, 2, false)]
    public void The_first_levels_teach_until_they_are_won(int level, int won, int starsOfFirst, bool teaches)
    {
        using var game = Open(level, "0010230/1102323/2323010/3232101/2323232/3010101", Jelly.Replace('j', '.'), store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("Level.001.StarsCount", starsOfFirst);
        });
        game.World.Run(0.1f);
        Assert.Equal(teaches, Hand(game) != null);
    }

    [Fact]
    public void In_a_wide_window_the_line_stands_between_the_posts()
    {
        using var game = Open(1, "0010230/1102323/2323010/3232101/2323232/3010101", Jelly.Replace('j', '.'));
        game.Do(() => Screen.Current.Pixels = (1366, 768));
        game.World.Run(0.1f);
        game.Do(() =>
        {
            var line = ((Element)game.World.Scenes.Everything().Single(static thing => thing.Name == "Caption")).ScreenArea;
            var post = (1366 - Sides.Wide * Screen.Current.Factor) / 2;
            Assert.InRange(line.Left, post, 1366 / 2);
            Assert.InRange(line.Right, 1366 / 2, 1366 - post);
        });
    }

    [Fact]
    public void The_line_of_a_lesson_stays_in_the_picture()
    {
        var safe = new SKRect(0, 0, 720, 1280);
        var below = SwipeLayout.Of((600, 500), (600, 420), (360, 820), safe, 0);
        Assert.Equal((new Point(620.8f, 520), new Point(360, 820 + 52 + 58), new Point(600, 116)), (below.Hand, below.Caption, below.CaptionSize));
        var above = SwipeLayout.Of((600, 500), (600, 420), (360, 1240), safe, 1.4);
        Assert.Equal((new Point(620.8f, 440), 420 - 52 - 58f), (above.Hand, above.Caption.Y));
    }
}
