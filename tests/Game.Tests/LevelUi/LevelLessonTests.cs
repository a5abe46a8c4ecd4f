/*
 * Checks the lessons that show the player a swipe: when the hand is visible, which pieces can be
 * moved meanwhile, what ends the lesson and how hand and caption are laid out. OpenLevel starts a
 * level with a board made from strings, while the test of the locked pieces starts a level without
 * replacing its text. The tests then change the game with RunInWorld and Swap, run the world for a
 * moment and ask FindSwipeHintHand for the result. The safe area test needs no game, because it
 * passes plain numbers to SwipeLessonLayout.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class LevelLessonTests
{
    /// <summary>
    /// Everything that the level reads has to be in place before Start: the level text, the number
    /// in "OpenLevel" and whatever prepareStorage writes. Each text row holds the cells, the layer
    /// and the pieces. The cells column has no jelly marks, because each j becomes a dot there.
    /// </summary>
    private static TestLevel OpenLevel(int levelNumber, string pieceRows, string layerRows, Action<KeyValueStorage>? prepareStorage = null)
    {
        var rows = string.Concat(pieceRows.Split('/').Zip(layerRows.Split('/'), static (piece, cell) => $"{cell.Replace('j', '.')}  {cell}  {piece}\n"));
        var game = new TestLevel("");
        game.RunInWorld(() =>
        {
            game.World.Assets.OverwriteTextInMemory($"Levels/Level_{levelNumber}",
                $"moves 20\ncolours 4\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells    layer    pieces\n{rows}");
            game.World.Storage.Set("OpenLevel", levelNumber);
            prepareStorage?.Invoke(game.World.Storage);
            LevelLessons.Register();
            LevelLessons.Register();
        });
        return game.Start();
    }

    /// <summary>
    /// Returns null when no hand is active, also when one exists but is hidden. More than one
    /// active hand makes SingleOrDefault throw, so the tests that use this method also notice
    /// doubled lessons.
    /// </summary>
    private static SceneObject? FindSwipeHintHand(TestLevel game) =>
        game.RunInWorld(() => game.World.Scenes.GetAllObjects()
            .SingleOrDefault(sceneObject => sceneObject.Name == "SwipeHand" && sceneObject.IsActiveInHierarchy));

    /// <summary>
    /// The board has six rows of seven cells, with jelly only in columns 4 and 5 of the top row,
    /// counted from 0.
    /// </summary>
    private const string JellyLayerRows = "....jj./......./......./......./......./.......";

    [Theory]
    [InlineData(6, 1, 1)]
    [InlineData(2, 0, -1)] // a different swap than the one that the hand shows
    public void Level_11_points_at_its_jelly_until_the_first_move(int col, int row, int swipeY)
    {
        using var game = OpenLevel(11, "2323110/3202021/0231310/1023102/2310231/3102310", JellyLayerRows);
        game.World.RunForSeconds(0.1f);
        Assert.Equal((GameState.Playing, true), (game.State, FindSwipeHintHand(game) != null));
        // The pause consists of two parts, the time scale factor and the game status, and both
        // must be undone before the hand can be expected again. The hand hides during the pause
        // but the lesson goes on, since no move has been made.
        game.RunInWorld(() => game.World.Clock.SetTimeScaleFactor("pause", 0));
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Pause);
        game.World.RunForSeconds(0.1f);
        Assert.Null(FindSwipeHintHand(game));
        game.RunInWorld(() => game.World.Clock.SetTimeScaleFactor("pause", 1));
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Playing);
        game.World.RunForSeconds(0.1f);
        Assert.NotNull(FindSwipeHintHand(game));

        // Either swap makes a match: (6, 1) upwards lines up three 1s in the top row, and (2, 0)
        // downwards lines up three 2s in row 1. A swap without a match might not raise moveID to
        // 1.
        game.Swap(col, row, new(0, swipeY));
        game.World.RunForSeconds(3);
        Assert.Equal((1, false), (game.Manager.moveID, FindSwipeHintHand(game) != null));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(4), InlineData(5), InlineData(6), InlineData(7)]
    public void Only_the_pieces_of_the_lesson_can_be_moved_until_one_of_them_is_touched(int level)
    {
        using var game = new TestLevel("");
        var lessonEventCount = 0;
        // The handler is added before Start, so that an event raised while the level opens is
        // counted. The count must be exactly 1.
        game.RunInWorld(() => LevelManager.OnWaitForTutorial += () => lessonEventCount++);
        game.World.Storage.Set("OpenLevel", level);
        game.Start().World.RunForSeconds(0.1f);
        Assert.Equal((GameState.Tutorial, 1, true), (game.State, lessonEventCount, FindSwipeHintHand(game) != null));

        // The hint must suggest the same move as the tutorial hand.
        Assert.True(game.World.RunUntil(
            () => game.RunInWorld(static () => AI.THIS!.TipItem is { anim.CurrentClipName: PieceAnimations.HintAnimationName }), 5));
        var hint = game.RunInWorld(() => new PossibleMoveSearch().Find(game.Manager.field!)!.Value);
        var (from, swipe) = (hint.Pieces[0].square!, hint.Swipe);
        var to = game.Manager.field!.GetSquare(from.col + (int)swipe.X, from.row - (int)swipe.Y)!;
        Assert.True(from.Item!.tutorialUsableItem && to.Item!.tutorialUsableItem);

        // Swipes each locked piece to the right. The lesson must ignore all of these attempts: it
        // stays in the Tutorial state, and no move or running swap is counted.
        foreach (var cell in game.Manager.field!.squaresArray)
        {
            if (cell.Item is { tutorialUsableItem: false }) game.Swap(cell.col, cell.row, new(1, 0));
        }
        Assert.Equal((GameState.Tutorial, 0, 0), (game.State, game.Manager.moveID, game.Manager.activeSwaps67));

        // The player only touches a piece and doesn't swap it. The hand that shows the swap stays visible, but from now on all pieces can be moved.
        game.Swap(from.col, from.row, Vector2.Zero);
        game.World.RunForSeconds(0.1f);
        Assert.Equal((GameState.Playing, true), (game.State, FindSwipeHintHand(game) != null));

        game.Swap(from.col, from.row, swipe);
        Assert.True(game.World.RunUntil(() => game.Manager.moveID == 1, 1));
        game.WaitUntilBoardSettles();
        Assert.Null(FindSwipeHintHand(game));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(11, "2323010/3202021/0231310/1023102/2310231/3102310", JellyLayerRows)] // a board with one different piece
    [InlineData(12, "2323110/3202021/0231310/1023102/2310231/3102310", JellyLayerRows)] // the right board, but in level 12
    public void Levels_with_a_different_board_do_not_show_the_jelly_lesson(int level, string pieceRows, string layerRows)
    {
        using var game = OpenLevel(level, pieceRows, layerRows);
        game.World.RunForSeconds(0.1f);
        Assert.Null(FindSwipeHintHand(game));
    }

    /// <summary>
    /// Level 1 needs the star count as well as the highest won level: with 1 as the highest won
    /// level, it shows its lesson at 0 stars but not at 2. For level 2, the highest won level
    /// decides, as both of its cases have 2 stars.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, true)] // For a new player, level 1 counts as the highest won level, but has no stars.
    [InlineData(1, 1, 2, false)]
    [InlineData(2, 1, 2, true)]
    [InlineData(2, 2, 2, false)]
    public void The_first_levels_show_their_lesson_until_they_are_won(int level, int highestWonLevel, int starsOfFirstLevel, bool isLessonShown)
    {
        using var game = OpenLevel(level, "0010230/1102323/2323010/3232101/2323232/3010101", JellyLayerRows.Replace('j', '.'), storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set("Level.001.StarsCount", starsOfFirstLevel);
        });
        game.World.RunForSeconds(0.1f);
        Assert.Equal(isLessonShown, FindSwipeHintHand(game) != null);
    }

    [Fact]
    public void In_a_wide_app_window_the_lesson_text_avoids_the_side_borders_and_settings_button()
    {
        using var game = OpenLevel(1, "0010230/1102323/2323010/3232101/2323232/3010101", JellyLayerRows.Replace('j', '.'));
        // The window gets its size after the level has started, so the caption must adapt to a
        // change while the game is running.
        game.RunInWorld(() => Screen.Current.SizeInPixels = (1366, 768));
        game.World.RunForSeconds(0.1f);
        game.RunInWorld(() =>
        {
            var captionArea = ((Element)game.World.Scenes.GetAllObjects().Single(static sceneObject => sceneObject.Name == "Caption")).ScreenBounds;
            var borderWidth = (1366 - SideDecorations.WidthBetweenPillarsInLevel * Screen.Current.PixelsPerUnit) / 2;
            Assert.InRange(captionArea.Left, borderWidth, 1366 / 2);
            Assert.InRange(captionArea.Right, 1366 / 2, 1366 - borderWidth);
            Assert.False(captionArea.IntersectsWith(((Element)game.Manager.btn_setting_gamPlay!).ScreenBounds));
        });
    }

    [Fact]
    public void The_lesson_text_stays_inside_the_safe_area_of_the_screen()
    {
        var safeArea = new SKRect(0, 0, 720, 1280);
        var settingsButtonArea = new SKRect(30, 1000, 120, 1100);
        // The caption is 116 high, so its centre is 58 from its edges. A gap of 52 below 820 puts
        // the centre at 930 and the lower edge at 988, just above the button's top at 1000.
        var layoutBelow = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 820), safeArea, settingsButtonArea, 0);
        Assert.Equal((new Point(620.8f, 520), new Point(360, 820 + 52 + 58), new Point(600, 116)),
            (layoutBelow.HandPosition, layoutBelow.CaptionPosition, layoutBelow.CaptionSize));
        // There is no room for 52 + 116 between 1240 and the lower edge at 1280, so the caption
        // moves above 420: its centre is at 310 and its lower edge at 368.
        var layoutAbove = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 1240), safeArea, settingsButtonArea, 1.4);
        Assert.Equal((new Point(620.8f, 440), 420 - 52 - 58f), (layoutAbove.HandPosition, layoutAbove.CaptionPosition.Y));
        // Below 920, the caption reaches from 972 to 1088, level with the button. It must
        // therefore begin between 120, the button's right edge, and 160.
        var layoutBesideButton = SwipeLessonLayout.Calculate((600, 500), (600, 420), (360, 920), safeArea, settingsButtonArea, 0);
        Assert.InRange(layoutBesideButton.CaptionPosition.X - layoutBesideButton.CaptionSize.X / 2, settingsButtonArea.Right, settingsButtonArea.Right + 40);
    }
}
