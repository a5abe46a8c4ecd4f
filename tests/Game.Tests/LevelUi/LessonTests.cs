/*
 * Plays levels in a TestLevel and checks when the swipe hand of a lesson appears, which pieces the
 * lesson lets the player move and where its caption stands. OpenLevel writes a level text from
 * rows of digits, registers the lessons and starts the game, and FindSwipeHand then tells whether
 * the hand is visible. The game tests let the world run for a moment after a change before they
 * look again. The layout test calls SwipeLessonLayout directly, without a game.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class LessonTests
{
    /// <summary>
    /// Joins the two slash-separated strings row by row. The cells column is the layer row with its
    /// j turned into dots, so the first row of level 11 becomes ".......  ....jj.  2323110". Zip
    /// stops at the shorter string, so both need the same number of rows.
    /// </summary>
    private static TestLevel OpenLevel(int number, string pieces, string layer, Action<Store>? prepare = null)
    {
        var rows = string.Concat(pieces.Split('/').Zip(layer.Split('/'), static (piece, cell) => $"{cell.Replace('j', '.')}  {cell}  {piece}\n"));
        var game = new TestLevel("");
        game.Do(() =>
        {
            game.World.Assets.ReplaceText($"Levels/Level_{number}",
                $"moves 20\ncolours 4\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells    layer    pieces\n{rows}");
            game.World.Store.Set("OpenLevel", number);
            prepare?.Invoke(game.World.Store);
            // Registering again must not bring a second hand: with two active ones,
            // SingleOrDefault in FindSwipeHand throws.
            LevelLessons.Register();
            LevelLessons.Register();
        });
        return game.Start();
    }

    private static SceneObject? FindSwipeHand(TestLevel game) =>
        game.Do(() => game.World.Scenes.AllObjects().SingleOrDefault(thing => thing.Name == "SwipeHand" && thing.ActiveInHierarchy));

    private const string JellyLayer = "....jj./......./......./......./......./.......";

    /// <summary>
    /// The first case moves the 1 in column 6 of row 1 up, which completes 1 1 1 in columns 4 to 6
    /// of the top row, across both jelly cells. The second moves the 2 at the top of column 2 down
    /// and completes 2 2 2 in row 1, so a move that the hand doesn't show ends the lesson too.
    /// </summary>
    [Theory]
    [InlineData(6, 1, 1)]
    [InlineData(2, 0, -1)] // another swap than the hand's
    public void Level_11_shows_its_jelly_until_the_first_move(int col, int row, int up)
    {
        using var game = OpenLevel(11, "2323110/3202021/0231310/1023102/2310231/3102310", JellyLayer);
        game.World.Run(0.1f);
        Assert.Equal((GameState.Playing, true), (game.State, FindSwipeHand(game) != null));
        game.Do(() => game.World.Clock.SetTimeFactor("pause", 0));
        game.Do(() => game.Manager.GameStatus = GameState.Pause);
        game.World.Run(0.1f);
        Assert.Null(FindSwipeHand(game));
        game.Do(() => game.World.Clock.SetTimeFactor("pause", 1));
        game.Do(() => game.Manager.GameStatus = GameState.Playing);
        game.World.Run(0.1f);
        Assert.NotNull(FindSwipeHand(game));

        game.Swap(col, row, new(0, up));
        game.World.Run(3);
        Assert.Equal((1, false), (game.Manager.moveID, FindSwipeHand(game) != null));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(4), InlineData(5), InlineData(6), InlineData(7)]
    public void A_lesson_holds_all_but_its_own_pieces_until_one_of_them_is_touched(int level)
    {
        using var game = new TestLevel("");
        var waits = 0;
        game.Do(() => LevelManager.OnWaitForTutorial += () => waits++);
        game.World.Store.Set("OpenLevel", level);
        game.Start().World.Run(0.1f);
        Assert.Equal((GameState.Tutorial, 1, true), (game.State, waits, FindSwipeHand(game) != null));

        // What is hinted is what the hand shows.
        Assert.True(game.World.RunUntil(() => game.Do(static () => AI.THIS!.TipItem is { anim.CurrentClipName: PieceAnimations.Hint }), 5));
        var hint = game.Do(() => new MoveSearch().Find(game.Manager.field!)!.Value);
        var (from, way) = (hint.Items[0].square!, hint.Swipe);
        // Rows count downwards but a swipe's Y points up, so Y is subtracted: the swipe (0, 1)
        // from row 1 leads to row 0.
        var to = game.Manager.field!.GetSquare(from.col + (int)way.X, from.row - (int)way.Y)!;
        Assert.True(from.Item!.tutorialUsableItem && to.Item!.tutorialUsableItem);

        foreach (var cell in game.Manager.field!.squaresArray)
        {
            if (cell.Item is { tutorialUsableItem: false }) game.Swap(cell.col, cell.row, new(1, 0));
        }
        Assert.Equal((GameState.Tutorial, 0, 0), (game.State, game.Manager.moveID, game.Manager.activeSwaps67));

        // A slip: the hand stays, and everything may be touched.
        game.Swap(from.col, from.row, Vector2.Zero);
        game.World.Run(0.1f);
        Assert.Equal((GameState.Playing, true), (game.State, FindSwipeHand(game) != null));

        game.Swap(from.col, from.row, way);
        Assert.True(game.World.RunUntil(() => game.Manager.moveID == 1, 1));
        game.WaitUntilSettled();
        Assert.Null(FindSwipeHand(game));
        Assert.Empty(game.Errors);
    }

    /// <summary>
    /// The first case differs from the lesson's board only in column 4 of the top row, 0 instead of
    /// 1, so the lesson's swap would line up just two 1s.
    /// </summary>
    [Theory]
    [InlineData(11, "2323010/3202021/0231310/1023102/2310231/3102310", JellyLayer)] // other pieces
    [InlineData(12, "2323110/3202021/0231310/1023102/2310231/3102310", JellyLayer)] // another level
    public void Other_boards_have_no_jelly_to_show(int level, string pieces, string layer)
    {
        using var game = OpenLevel(level, pieces, layer);
        game.World.Run(0.1f);
        Assert.Null(FindSwipeHand(game));
    }

    [Theory]
    [InlineData(1, 1, 0, true)] // a new player counts as one who has won the first level
    [InlineData(1, 1, 2, false)]
    [InlineData(2, 1, 2, true)]
    [InlineData(2, 2, 2, false)]
    public void The_first_levels_teach_until_they_are_won(int level, int won, int starsOfFirst, bool teaches)
    {
        using var game = OpenLevel(level, "0010230/1102323/2323010/3232101/2323232/3010101", JellyLayer.Replace('j', '.'), store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("Level.001.StarsCount", starsOfFirst);
        });
        game.World.Run(0.1f);
        Assert.Equal(teaches, FindSwipeHand(game) != null);
    }

    [Fact]
    public void In_a_wide_window_the_line_stands_between_the_posts_and_beside_the_gear()
    {
        using var game = OpenLevel(1, "0010230/1102323/2323010/3232101/2323232/3010101", JellyLayer.Replace('j', '.'));
        game.Do(() => Screen.Current.PixelSize = (1366, 768));
        game.World.Run(0.1f);
        game.Do(() =>
        {
            var line = ((Element)game.World.Scenes.AllObjects().Single(static thing => thing.Name == "Caption")).ScreenArea;
            // The width outside the opening is split evenly between the two sides. The caption
            // must contain the middle of the window, at 683, and stay out of both side strips.
            var post = (1366 - SideBorders.LevelOpeningWidth * Screen.Current.PixelsPerUnit) / 2;
            Assert.InRange(line.Left, post, 1366 / 2);
            Assert.InRange(line.Right, 1366 / 2, 1366 - post);
            Assert.False(line.IntersectsWith(((Element)game.Manager.btn_setting_gamPlay!).ScreenArea));
        });
    }

    [Fact]
    public void The_line_of_a_lesson_stays_in_the_picture()
    {
        var safe = new SKRect(0, 0, 720, 1280);
        var gear = new SKRect(30, 1000, 120, 1100);
        // The caption's centre lies 52 plus half of its height of 116 below 820, so it covers 872
        // to 988 and ends above the gear, which starts at 1000.
        var below = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 820), safe, gear, 0);
        Assert.Equal((new Point(620.8f, 520), new Point(360, 820 + 52 + 58), new Point(600, 116)), (below.HandPosition, below.CaptionPosition, below.CaptionSize));
        // Below 1240, the caption would end at 1240 + 52 + 116 = 1408, outside the 1280 of the
        // safe area, so it goes above 420 instead. With 1.4 as the last argument, the hand has
        // moved from the first point to the second.
        var above = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 1240), safe, gear, 1.4);
        Assert.Equal((new Point(620.8f, 440), 420 - 52 - 58f), (above.HandPosition, above.CaptionPosition.Y));
        // Here the caption would cover 972 to 1088 and start at X 60, on top of the gear, so its
        // left edge must move to the right of the gear.
        var beside = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 920), safe, gear, 0);
        Assert.InRange(beside.CaptionPosition.X - beside.CaptionSize.X / 2, gear.Right, gear.Right + 40);
    }
}
