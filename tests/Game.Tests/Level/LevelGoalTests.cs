/*
 * Runs small text levels in a TestLevel and checks how goals are counted, ordered, shown and
 * completed. Each level test builds its level from text, starts it, changes the game inside
 * RunInWorld, and lets simulated time pass so that falls, flights and windows can finish before
 * the counts are read. Cells are addressed as column, then row, both from 0 at the top left. The
 * tests of goal progress and of reserved pieces use those classes directly, without a level.
 */
namespace Tarnvik.Game.Tests.Level;

public class LevelGoalTests
{
    /// <summary>
    /// The three "c" pieces are placed for two separate deliveries. One is already in the bottom
    /// row, at 0,3. The other two are stacked in column 1 at rows 1 and 2, held up only by the
    /// piece "4" at 1,3.
    /// </summary>
    private const string FruitGoalLevelText = """
        moves 9
        colours 5
        stars 10 20 30
        goal Cherries 2

        board
        cells  pieces
        ....   1012
        ....   0c23
        ....   1c34
        ....   c401
        """;

    /// <summary>
    /// The two "S" cells hold two layers each, so a SugarSquare goal without a number requires 2 x
    /// 2 = 4. Several goals can be passed in one string with line breaks between them, because the
    /// inserted text is not indented.
    /// </summary>
    private static string CreateLevelTextWithSugarBlocks(string goalLines) => $"""
        moves 9
        colours 5
        stars 100 200 300
        {goalLines}

        board
        cells   layer   pieces
        ......  ......  101234
        ......  ......  012340
        ......  .SS...  123401
        ......  ......  234012
        """;

    [Fact]
    public void The_star_that_the_goal_requires_pulses_on_the_score_bar()
    {
        using var game = new TestLevel($"moves 9\ncolours 6\nstars 100 200 300\ngoal Stars 2\n\n{TestLevel.DefaultBoardLayout}").Start();
        var star = game.RunInWorld(() => game.World.Scenes.FindObject("ProgressBar")!.Find("star_2")!);
        Assert.True(game.World.RunUntil(() => star.Scale.X > 1.1f, 7));
        // The window after a lost level shows the goal, too. If both make the star pulse at the same time, it must still return to its normal size.
        game.World.RunForSeconds(5.4f);
        // PreFailed opens the loss window while the star on the score bar may be in the middle of
        // a pulse.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.PreFailed);
        game.World.RunForSeconds(20);
        // A star that took an enlarged scale as its normal size would stay above 1.001, and this
        // wait would run out.
        Assert.True(game.World.RunUntil(() => star.Scale.X < 1.001f, 7));
    }

    [Fact]
    public void The_loss_window_shows_the_missed_goals_in_the_same_order_as_above_the_board()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal Hearts 20\ngoal SugarSquare")).Start();
        // The order comes from the counts at the start, 4 sugar layers before 20 hearts. Lowering
        // a count to 1 during play must not reorder the icons in the loss window.
        game.LevelData.TargetCounters[0].count = 1;
        game.RunInWorld(() => game.Manager.GameStatus = GameState.GameOver);
        Assert.Equal(["block_sugar_2", "item_01"], game.RunInWorld(() => MenuReference.THIS!.MenuFailed!.Find("fields/goals")!.Get<TargetGUIGroup>()!.list
            .Select(static icon => icon.image!.Sprite!.Name).ToArray()));
    }

    /// <summary>
    /// The level text has no goal line, so the only goal comes from the nougat mechanic.
    /// </summary>
    [Fact]
    public void The_loss_window_shows_a_general_reason_and_the_icon_of_the_missed_goal()
    {
        using var game = new TestLevel("moves 9\ncolours 4\nstars 1 2 3\n\nboard\ncells\n......\n......\n......\n......\n\nmechanic 0,2 nougat\n").Start();
        game.RunInWorld(() => game.Manager.GameStatus = GameState.GameOver);
        game.World.RunForSeconds(0.5f);
        // If "reason" is missing or isn't a Label, the pattern gives null, and the assertion fails
        // instead of the test throwing an exception.
        Assert.Equal("به هدف نرسیدی", game.RunInWorld(() => MenuReference.THIS!.MenuFailed!.Find("reason") is Label { Text: var text } ? text : null));
        // The list can also hold icons that are switched off, so only the active ones are counted.
        Assert.Equal(1, game.RunInWorld(
            () => MenuReference.THIS!.MenuFailed!.Find("fields/goals")!.Get<TargetGUIGroup>()!.list.Count(icon => icon.Object.Active)));
    }

    /// <summary>
    /// In the second case, 4 hearts and 4 sugar layers tie, and the goal written first in the level
    /// text stays first. In the first case, the jelly goal moves ahead of the 20 hearts although it
    /// is written second.
    /// </summary>
    [Theory]
    [InlineData("goal Hearts 20\ngoal JellyBlock", "jj", "block_jelly", "item_01")]
    [InlineData("goal Hearts 4\ngoal SugarSquare", "SS", "item_01", "block_sugar_2")] // Both goals require 4.
    public void The_goals_have_the_same_order_in_the_start_window_and_above_the_board(string goalLines, string layers, params string[] expectedIconNames)
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks(goalLines).Replace("SS", layers));
        // The start window is opened before Start, so its icons are read before the level runs and
        // can then be compared with those above the board.
        game.RunInWorld(static () => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        Assert.Equal(expectedIconNames, GetGoalIconNames("MenuPlay", "fields/goals"));
        game.Start();
        Assert.Equal(expectedIconNames, GetGoalIconNames("TopPanel", "GoalTray/Goals"));

        // The order of the children in the row is the order being tested. A tile without an "icon"
        // image makes this throw, so a missing picture can't go unnoticed.
        string[] GetGoalIconNames(string parentName, string rowPath) => game.RunInWorld(
            () => game.World.Scenes.FindObject(parentName)!.Find(rowPath)!.Children.Select(static tile => ((Image)tile.Find("icon")!).Sprite!.Name).ToArray());
    }

    [Fact]
    public void Fruit_counts_when_it_reaches_the_goal_panel_unless_the_player_has_left_the_level()
    {
        using var game = new TestLevel(FruitGoalLevelText).Start();
        var goal = game.LevelData.TargetCounters[0];
        // This check finds the fruit in the bottom row and starts its flight. The count stays at 2
        // until the fruit lands, which happens between 0.6 and 0.9 seconds later.
        game.RunInWorld(game.Manager.CheckWinLose);
        Assert.Equal(2, goal.count);
        Assert.Single(game.Manager.animateItems);
        game.World.RunForSeconds(0.6f);
        Assert.Equal(2, goal.count);
        game.World.RunForSeconds(0.3f);
        Assert.Equal(1, goal.count);

        // The player leaves the level while the next fruit is flying to the goal panel. This fruit must not be counted.
        game.RunInWorld(() =>
        {
            // Removing the "4" at 1,3 lets both fruits in column 1 fall by one cell, so the lower
            // one reaches the bottom row.
            game.Manager.field!.GetSquare(1, 3)!.Item!.DestroyItem();
            game.Manager.FindMatches();
        });
        // The wait also ends if the count drops below 1. A fruit that is counted without a visible
        // flight then fails the last assertion instead of using up the whole wait.
        Assert.True(game.World.RunUntil(() => game.Manager.animateItems.Count > 0 || goal.count < 1, 20), game.StateDescription);
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        // Two seconds is more than twice the time that the first fruit needed, so a flight that
        // wasn't cancelled would have landed by now.
        game.World.RunForSeconds(2);
        Assert.Equal(1, goal.count);
    }

    [Fact]
    public void Each_layer_of_sugar_on_the_board_counts_exactly_once()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal SugarSquare")).Start();
        var goal = game.LevelData.TargetCounters[0];
        Assert.Equal(4, game.RunInWorld(() => goal.GetCountForSquares(false)));
        game.RunInWorld(() =>
        {
            var cell = game.Manager.field!.GetSquare(1, 2)!;
            // Nothing is removed between these two calls, so both report the same layer. The count
            // goes from 4 to 3, not to 2.
            game.LevelData.targetObject.CheckSquare(cell.GetSubSquare());
            game.LevelData.targetObject.CheckSquare(cell.GetSubSquare());
            Assert.Equal(3, goal.GetCountForSquares(false));
            // This removes the layer that was already counted above, so the count must stay at 3.
            cell.DestroyBlock();
            Assert.Equal(3, goal.GetCountForSquares(false));
        });
        game.World.RunForSeconds(1);
        // The second layer of the same cell hasn't been reported yet, so destroying it does count,
        // from 3 to 2.
        game.RunInWorld(() => game.Manager.field!.GetSquare(1, 2)!.DestroyBlock());
        Assert.Equal(2, game.RunInWorld(() => goal.GetCountForSquares(false)));
    }

    /// <summary>
    /// No cell in the level text holds a SolidBlock, so that goal could never be completed and is
    /// dropped. Hearts are pieces, not blocks, so their goal stays although it comes after the
    /// dropped one.
    /// </summary>
    [Fact]
    public void A_goal_with_no_matching_block_on_the_boards_is_removed()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal SugarSquare\ngoal SolidBlock\ngoal Hearts 5")).Start();
        Assert.Equal(["SugarSquare", "Hearts"], game.LevelData.TargetCounters.Select(goal => goal.GetTargetName()));
    }

    [Fact]
    public void A_piece_counts_once_for_a_goal_but_counts_again_after_it_is_recycled_as_a_new_piece()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal Hearts 5")).Start();
        var goal = game.LevelData.TargetCounters[0];
        game.RunInWorld(() =>
        {
            var heart = game.Manager.field!.GetSquare(1, 0)!.Item!;
            var other = game.Manager.field!.GetSquare(0, 0)!.Item!;
            // Only the heart lowers the count, from 5 to 4. The other piece has a different
            // colour, and the null entry is skipped.
            game.LevelData.targetObject.CheckItems([heart, other, null]);
            game.LevelData.targetObject.CheckItems([heart]);
            Assert.Equal(4, goal.count);
            // A new generation marks the same object as a new piece. Without this step, a recycled
            // piece would be mistaken for one that was already counted.
            heart.Juice24Generation++;
            game.LevelData.targetObject.CheckItems([heart]);
            Assert.Equal(3, goal.count);
        });
    }

    /// <summary>
    /// The level gives its stars at 100, 200 and 300 points. "Stars 2" starts with a count of 2
    /// stars, while "as-score" turns the same goal into the 200 points that the second star needs.
    /// </summary>
    [Theory]
    [InlineData("goal Stars 2", 2, 250)]
    [InlineData("goal Stars 3", 3, 300)]
    [InlineData("goal Stars 2 as-score", 200, 250)]
    public void Star_and_score_goals_are_reached_by_the_level_score(string goalLine, int initialCount, int score)
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks(goalLine)).Start();
        var goal = game.LevelData.TargetCounters[0];
        Assert.Equal(initialCount, game.RunInWorld(() => goal.GetCount(true)));
        game.RunInWorld(() =>
        {
            LevelManager.Score = score;
            // Setting the score alone isn't the whole step: CheckStars is called afterwards, as
            // the stars are worked out from the score.
            game.Manager.CheckStars();
        });
        // The count stops at 0. With 250 points for a goal of 200, it doesn't become -50.
        Assert.Equal(0, game.RunInWorld(() => goal.GetCount(true)));
        Assert.True(game.RunInWorld(goal.IsTotalTargetReached));
    }

    [Fact]
    public void Jelly_spreads_to_cells_where_pieces_are_matched_beside_it()
    {
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 100 200 300
            goal JellyBlock

            board
            cells   layer   pieces
            ......  j.....  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  234012
            """).Start();
        var goal = game.LevelData.TargetCounters[0];
        // The goal counts the cells that still have no jelly: 6 x 4 = 24 cells, minus the one that
        // starts with it.
        Assert.Equal(23, game.RunInWorld(() => goal.GetCount(true)));
        // Positive Y points up, so this swaps the "1" at 1,1 with the "0" at 1,0. The top row then
        // starts with 1 1 1, a match that includes the jelly cell at 0,0.
        game.Swap(1, 1, new Vector2(0, 1));
        game.World.RunForSeconds(1);
        game.WaitUntilBoardSettles();
        // The match spreads jelly to 1,0 and 2,0, which leaves 23 - 2 = 21. Pieces that fall
        // afterwards can match too and spread it further, so a lower count is also accepted.
        Assert.True(game.RunInWorld(() => goal.GetCount(true)) <= 21, game.StateDescription);
    }

    [Fact]
    public void Goals_for_board_objects_track_each_board_separately()
    {
        var progress = new MechanicGoalProgress("vase", [2, 3, -1]);
        // Board 0 needs only 2, so advancing it by 5 stops at 0 and the surplus doesn't reach
        // board 1. Board 7 doesn't exist, and advancing it changes nothing.
        progress.Advance(0, 5);
        progress.Advance(7, 1);
        // The total is 0 + 3, because the entry of -1 adds nothing. Asking for field -1 gives that
        // same total.
        Assert.Equal((3, 0, 3, 3), (progress.Remaining, progress.ForField(0), progress.ForField(1), progress.ForField(-1)));
    }

    // ---- collected pieces that fly to the goal panel

    [Fact]
    public void Each_collected_item_flies_to_its_goal_once_unless_the_player_leaves_the_level()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal Hearts 50")).Start();
        var (landedCount, cancelledCount) = (0, 0);
        var board = game.Manager.field!;
        void StartFlights(int count) => game.RunInWorld(() =>
        {
            for (var i = 0; i < count; i++)
            {
                MechanicBoard.Ensure(board)
                    .FlySprite(game.World.Assets.GetSprite("item_01"), default, Vector2.One, null, i, () => landedCount++, () => cancelledCount++);
            }
        });

        StartFlights(20);
        // Space for flights is allocated ahead of need: 24 for these 20.
        Assert.Equal(24, MechanicBoard.Ensure(board).CollectionFx.Allocated);
        game.World.RunForSeconds(1);
        // Every flight must end in exactly one of the two callbacks, and must also leave
        // animateItems, where a leftover entry would look like a flight in progress.
        Assert.Equal((20, 0, 0), (landedCount, cancelledCount, game.Manager.animateItems.Count));
        Assert.True(MechanicBoard.Ensure(board).CollectionFx.Allocated <= MechanicCollectionFx.Capacity);

        StartFlights(3);
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        game.World.RunForSeconds(1);
        // The second batch adds 3 cancellations and no landings, so the 20 earlier flights aren't
        // reported again.
        Assert.Equal((20, 3), (landedCount, cancelledCount));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Leaving_the_level_cancels_collected_items_that_are_still_flying()
    {
        using var game = new TestLevel(CreateLevelTextWithSugarBlocks("goal Hearts 50")).Start();
        var (landedCount, cancelledCount) = (0, 0);
        game.RunInWorld(() =>
        {
            for (var i = 0; i < 4; i++)
            {
                MechanicBoard.Ensure(game.Manager.field!)
                    .FlySprite(game.World.Assets.GetSprite("item_01"), default, Vector2.One, null, i, () =>
                {
                    landedCount++;
                    // The first landing leaves the level from inside its own callback, while the
                    // other three flights are still active. They must be cancelled without
                    // disturbing the landing being handled, which gives 1 landed and 3 cancelled.
                    game.Manager.GameStatus = GameState.Map;
                }, () => cancelledCount++);
            }
        });
        game.World.RunForSeconds(1);
        Assert.Equal((1, 3), (landedCount, cancelledCount));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_piece_can_be_reserved_for_a_goal_only_once_until_its_sprite_changes()
    {
        using var world = new World();
        using var _ = world.Enter();
        var reservedTargets = new MechanicPendingTargets();
        var renderer = new SpriteRenderer { Sprite = Sprite.Create("a", Vector2.One, sheet: null) };
        var reservation = reservedTargets.Reserve(renderer, null)!;
        Assert.Null(reservedTargets.Reserve(renderer, null));
        // A new sprite means that the renderer now shows another piece, so the old reservation no
        // longer applies to it.
        renderer.Sprite = Sprite.Create("b", Vector2.One, sheet: null);
        Assert.False(reservedTargets.Contains(renderer));
        // The tuple is evaluated from left to right. The outdated reservation can still be
        // released once, the second release returns false, and nothing remains in the count.
        Assert.Equal((true, false, 0), (reservedTargets.Release(reservation), reservedTargets.Release(reservation), reservedTargets.Count(null, false)));
    }
}
