/*
 * Checks how goals count: what they start with, what lowers them, and what must not be counted
 * twice. Most tests write a small level as text, start it, act on the running game inside Do and
 * then read the goal's counter. Collected things fly before they count, so several tests let the
 * world run for a measured time between an action and its assertion. The last tests follow the
 * flights themselves, which end by landing or by being cancelled when the level is left.
 */
namespace Tarnvik.Game.Tests.Level;

public class GoalTests
{
    /// <summary>
    /// Three fruits lie here for a goal of two. The one in column 0 is already in the bottom row
    /// and leaves at the first check. The lower one in column 1 needs the piece at (1,3) destroyed
    /// before it can follow.
    /// </summary>
    private const string FruitLevel = """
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
    /// Each S stands for two layers of sugar, so the two squares at (1,2) and (2,2) make a count of
    /// 4. Tests with other goals use the same board for its known pieces.
    /// </summary>
    private static string SugarLevel(string goal) => $"""
        moves 9
        colours 5
        stars 100 200 300
        {goal}

        board
        cells   layer   pieces
        ......  ......  101234
        ......  ......  012340
        ......  .SS...  123401
        ......  ......  234012
        """;

    [Fact]
    public void The_star_that_is_asked_for_pulses()
    {
        using var game = new TestLevel($"moves 9\ncolours 6\nstars 100 200 300\ngoal Stars 2\n\n{TestLevel.BoardText}").Start();
        var star = game.Do(() => game.World.Scenes.Find("ProgressBar")!.Find("star_2")!);
        // Waits for a moment above 1.1 instead of reading a single frame, because a pulsing star
        // is at its normal size part of the time.
        Assert.True(game.World.RunUntil(() => star.Scale.X > 1.1f, 7));
    }

    [Fact]
    public void A_goal_that_is_written_as_a_task_is_no_reason_for_a_loss()
    {
        // There is no goal line here; the nougat object is what gives the level its task.
        using var game = new TestLevel("moves 9\ncolours 4\nstars 1 2 3\n\nboard\ncells\n......\n......\n......\n......\n\nmechanic 0,2 nougat\n").Start();
        game.Do(() => game.Manager.GameStatus = GameState.GameOver);
        game.World.Run(0.5f);
        // The Persian text says that the goal was not reached, so the loss is explained by the
        // goal although it was written as an object.
        Assert.Equal("به هدف نرسیدی", game.Do(() => MenuReference.THIS!.MenuFailed!.Find("reason") is Label { Text: var text } ? text : null));
        // Inactive icons stay in the list, so the active ones are counted: one, for the nougat.
        Assert.Equal(1, game.Do(() => MenuReference.THIS!.MenuFailed!.Find("fields/goals")!.Get<TargetGUIGroup>()!.list.Count(icon => icon.Object.Active)));
    }

    [Fact]
    public void Fruit_counts_when_its_flight_lands_and_never_after_the_level_was_left()
    {
        using var game = new TestLevel(FruitLevel).Start();
        var goal = game.Data.TargetCounters[0];
        game.Do(game.Manager.CheckWinLose);
        // The check has sent the fruit of the bottom row on its way, but the goal keeps its 2
        // until the landing, which comes between 0.6 and 0.9 seconds later.
        Assert.Equal(2, goal.count);
        Assert.Single(game.Manager.animateItems);
        game.World.Run(0.6f);
        Assert.Equal(2, goal.count);
        game.World.Run(0.3f);
        Assert.Equal(1, goal.count);

        // The next one is on its way when the level is started again.
        game.Do(() =>
        {
            // With the 4 at (1,3) gone, the fruit above it falls into the bottom row and starts
            // the second flight.
            game.Manager.field!.GetSquare(1, 3)!.Item!.DestroyItem();
            game.Manager.FindMatches();
        });
        // The second condition ends the wait if the fruit has landed already; the goal would then
        // be 0 and the last assertion would fail.
        Assert.True(game.World.RunUntil(() => game.Manager.animateItems.Count > 0 || goal.count < 1, 20), game.StateDescription);
        game.Do(() => game.Manager.GameStatus = GameState.Map);
        // Two seconds are longer than a whole flight, so a landing that still counted after
        // leaving would show up as 0.
        game.World.Run(2);
        Assert.Equal(1, goal.count);
    }

    [Fact]
    public void What_lies_on_the_boards_is_counted_layer_by_layer_and_once()
    {
        using var game = new TestLevel(SugarLevel("goal SugarSquare")).Start();
        var goal = game.Data.TargetCounters[0];
        Assert.Equal(4, game.Do(() => goal.GetCountForSquares(false)));
        game.Do(() =>
        {
            var cell = game.Manager.field!.GetSquare(1, 2)!;
            // The first call takes one layer from the count, 4 to 3. The second finds the same
            // layer already counted and changes nothing.
            game.Data.targetObject.CheckSquare(cell.GetSubSquare());
            game.Data.targetObject.CheckSquare(cell.GetSubSquare());
            Assert.Equal(3, goal.GetCountForSquares(false));
            cell.DestroyBlock();
            // DestroyBlock removes the layer that CheckSquare has counted before, so the count
            // must stay at 3.
            Assert.Equal(3, goal.GetCountForSquares(false));
        });
        game.World.Run(1);
        // This call takes the second layer of the same square, which has not been counted yet, so
        // 3 becomes 2.
        game.Do(() => game.Manager.field!.GetSquare(1, 2)!.DestroyBlock());
        Assert.Equal(2, game.Do(() => goal.GetCountForSquares(false)));
    }

    [Fact]
    public void A_goal_without_anything_on_the_boards_is_no_goal()
    {
        using var game = new TestLevel(SugarLevel("goal SugarSquare\ngoal SolidBlock\ngoal Hearts 5")).Start();
        // SolidBlock has no number and nothing on the board to count, so it is dropped. Hearts
        // stays because its 5 is written in the level.
        Assert.Equal(["SugarSquare", "Hearts"], game.Data.TargetCounters.Select(goal => goal.GetTargetName()));
    }

    [Fact]
    public void Pieces_count_once_in_each_use()
    {
        using var game = new TestLevel(SugarLevel("goal Hearts 5")).Start();
        var goal = game.Data.TargetCounters[0];
        game.Do(() =>
        {
            var heart = game.Manager.field!.GetSquare(1, 0)!.Item!;
            var other = game.Manager.field!.GetSquare(0, 0)!.Item!;
            // The piece of colour 0 at (1,0) is a heart and brings 5 down to 4. The other has
            // colour 1, and the null entry is passed over.
            game.Data.targetObject.CheckItems([heart, other, null]);
            game.Data.targetObject.CheckItems([heart]);
            Assert.Equal(4, goal.count);
            // A raised number marks a new use of the same object. Without it the heart stays
            // counted, as the call before has shown; with it the goal falls to 3.
            heart.Juice24Generation++;
            game.Data.targetObject.CheckItems([heart]);
            Assert.Equal(3, goal.count);
        });
    }

    /// <summary>
    /// The stars lie at 100, 200 and 300 points, so 250 points earn two stars and 300 earn the
    /// third. With as-score the same goal counts points: two stars become the 200 points of the
    /// second star. The 50 points too many must leave a remainder of 0, not -50.
    /// </summary>
    [Theory]
    [InlineData("goal Stars 2", 2, 250)]
    [InlineData("goal Stars 3", 3, 300)]
    [InlineData("goal Stars 2 as-score", 200, 250)]
    public void Stars_and_points_are_met_by_what_was_earned(string text, int start, int score)
    {
        using var game = new TestLevel(SugarLevel(text)).Start();
        var goal = game.Data.TargetCounters[0];
        Assert.Equal(start, game.Do(() => goal.GetCount(true)));
        game.Do(() =>
        {
            LevelManager.Score = score;
            game.Manager.CheckStars();
        });
        Assert.Equal(0, game.Do(() => goal.GetCount(true)));
        Assert.True(game.Do(goal.IsTotalTargetReached));
    }

    [Fact]
    public void Jelly_spreads_where_something_bursts_beside_it()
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
        var goal = game.Data.TargetCounters[0];
        // The board has 24 squares and one of them starts with jelly, which leaves 23 to cover.
        Assert.Equal(23, game.Do(() => goal.GetCount(true)));
        // The direction (0, 1) points up, so the pieces at (1,1) and (1,0) change places and row 0
        // begins with 1 1 1. That line bursts on the jelly at (0,0) and on two squares without
        // any, which must bring the 23 down to 21 or less.
        game.Swap(1, 1, new Vector2(0, 1));
        game.World.Run(1);
        game.WaitUntilSettled();
        Assert.True(game.Do(() => goal.GetCount(true)) <= 21, game.StateDescription);
    }

    [Fact]
    public void Goals_of_objects_count_board_by_board()
    {
        var progress = new MechanicGoalProgress("vase", [2, 3, -1]);
        progress.Advance(0, 5);
        progress.Advance(7, 1);
        // Board 0 had 2 and stops at 0 although it was advanced by 5. Board 7 doesn't exist and is
        // ignored. The -1 adds nothing to the sum, so 0 and 3 remain, and asking for board -1
        // gives that same total of 3.
        Assert.Equal((3, 0, 3, 3), (progress.Remaining, progress.ForField(0), progress.ForField(1), progress.ForField(-1)));
    }

    // ---- flights and sparkles

    [Fact]
    public void Flights_land_once_are_cancelled_with_their_board_and_share_their_sparkles()
    {
        using var game = new TestLevel(SugarLevel("goal Hearts 50")).Start();
        var (landed, cancelled) = (0, 0);
        var board = game.Manager.field!;
        void Fly(int count) => game.Do(() =>
        {
            for (var i = 0; i < count; i++)
            {
                MechanicBoard.Ensure(board)
                    .FlySprite(game.World.Assets.Sprite("item_01"), default, Vector2.One, null, i, () => landed++, () => cancelled++);
            }
        });

        Fly(20);
        Assert.Equal(24, MechanicBoard.Ensure(board).CollectionFx.Allocated);
        game.World.Run(1);
        Assert.Equal((20, 0, 0), (landed, cancelled, game.Manager.animateItems.Count));
        Assert.True(MechanicBoard.Ensure(board).CollectionFx.Allocated <= MechanicCollectionFx.Capacity);

        Fly(3);
        // The level is left before any time has passed, so none of the three new flights can land.
        // Each must end through its cancel callback, and landed stays at 20.
        game.Do(() => game.Manager.GameStatus = GameState.Map);
        game.World.Run(1);
        Assert.Equal((20, 3), (landed, cancelled));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_landing_may_end_the_level_and_with_it_all_other_flights()
    {
        using var game = new TestLevel(SugarLevel("goal Hearts 50")).Start();
        var (landed, cancelled) = (0, 0);
        game.Do(() =>
        {
            for (var i = 0; i < 4; i++)
            {
                MechanicBoard.Ensure(game.Manager.field!)
                    .FlySprite(game.World.Assets.Sprite("item_01"), default, Vector2.One, null, i, () =>
                {
                    landed++;
                    // Leaving the level inside a landing cancels the other flights while the
                    // flights are still being handled. Each of the four must end exactly once: one
                    // lands and three are cancelled.
                    game.Manager.GameStatus = GameState.Map;
                }, () => cancelled++);
            }
        });
        game.World.Run(1);
        Assert.Equal((1, 3), (landed, cancelled));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_piece_in_flight_is_reserved_until_it_shows_another_picture()
    {
        using var world = new World();
        using var _ = world.Enter();
        var pending = new MechanicPendingTargets();
        var renderer = new SpriteRenderer { Sprite = Sprite.Make("a", Vector2.One, sheet: null) };
        var ticket = pending.Reserve(renderer, null)!;
        // The renderer is already reserved, so a second request gets null instead of another
        // ticket.
        Assert.Null(pending.Reserve(renderer, null));
        // A reservation holds for the picture that the renderer showed at the time. Another sprite
        // ends it without a call to Release.
        renderer.Sprite = Sprite.Make("b", Vector2.One, sheet: null);
        Assert.False(pending.Contains(renderer));
        // The tuple is evaluated from left to right: the first Release still accepts the ticket,
        // the second refuses it, and nothing is left to count.
        Assert.Equal((true, false, 0), (pending.Release(ticket), pending.Release(ticket), pending.Count(null, false)));
    }
}
