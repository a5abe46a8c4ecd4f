/*
 * Checks that the amount of fruit on the boards follows the goal, and that surplus fruit can still
 * leave. The first test lets the automatic player run real levels and records the largest surplus
 * seen on the way. The second uses a tiny board with two cherries and a goal of one.
 */
namespace Tarnvik.Game.Tests.Level;

public class FruitGoalTests
{
    /// <summary>These levels get their fruit in different ways, such as at random or from a chute.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(191)]
    [InlineData(226)]
    [InlineData(694)]
    [InlineData(524)]
    [InlineData(758)]
    public void The_board_never_gets_more_fruit_than_the_goal_still_needs(int levelNumber)
    {
        for (var seed = 1; seed <= 4; seed++)
        {
            using var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(levelNumber), seed).Start();
            game.LevelData.limit = 60;
            var (player, surplus) = (game.RunInWorld(() => game.World.PlayMovesAutomatically!(null)), 0);
            game.RunInWorld(() => game.Manager.RunCoroutine(player));
            // The condition also does the measuring: each time it is checked it updates surplus,
            // and its result only decides when to stop.
            game.World.RunUntil(() =>
            {
                var fruitOnBoards = game.Manager.fieldBoards.Sum(static board =>
                    board.GetItems().Count(static piece => piece.currentType == ItemsTypes.INGREDIENT));
                var fruitInFlight = game.Manager.animateItems.Count(static flight =>
                    flight.Get<SpriteRenderer>()?.Sprite?.Name.StartsWith("ingredient") == true);
                // Fruit in flight counts as well as fruit on the boards. With 3 still needed, 2 on
                // the boards and 1 in flight give 0, and another one would give 1. Max keeps the
                // highest value, so a surplus that later disappears still fails the test.
                surplus = Math.Max(surplus,
                    fruitOnBoards + fruitInFlight - game.LevelData.GetTargetsByAction(CollectingTypes.ReachBottom).Sum(static goal => goal.count));
                return game.State is GameState.PreWinAnimations or GameState.PreFailed;
            }, 200);
            Assert.Equal(0, surplus);
        }
    }

    [Fact]
    public void Fruit_that_the_goal_no_longer_needs_still_leaves_the_board_at_an_exit()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Cherries 1\ngoal Hearts 90\n\nboard\npieces\n1012\n0123\n.c..\n.3c.\n").Start();
        game.RunInWorld(game.Manager.FindMatches);
        game.WaitUntilBoardSettles();
        Assert.Equal(0, game.LevelData.TargetCounters[0].count);
        // The cherry at (2,3) lies in the bottom row and has already met the goal. Destroying the
        // piece at (1,3) lets the other cherry fall from (1,2) to the bottom, where it must leave
        // too.
        game.RunInWorld(() => game.Manager.field!.GetSquare(1, 3)!.Item!.DestroyItem());
        game.WaitUntilBoardSettles();
        Assert.DoesNotContain(game.RunInWorld(() => game.Manager.field!.GetItems()), static piece => piece.currentType == ItemsTypes.INGREDIENT);
    }
}
