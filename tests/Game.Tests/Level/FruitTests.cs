/*
 * Plays levels that contain fruit and checks two rules. Fruit that lies on the boards or flies off
 * must not outnumber what the ReachBottom goals still need, and fruit left over after the goal is
 * met must still leave the board. The first test lets the automatic player finish level files with
 * four seeds each and measures in between; the second uses one small board written by hand.
 */
namespace Tarnvik.Game.Tests.Level;

public class FruitTests
{
    /// <summary>Fruit by chance, from a chute, laid out on two boards, on the first of two, and under covers.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(191)]
    [InlineData(226)]
    [InlineData(694)]
    [InlineData(524)]
    [InlineData(758)]
    public void There_is_never_more_fruit_than_the_goal_needs(int number)
    {
        for (var seed = 1; seed <= 4; seed++)
        {
            using var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(number), seed).Start();
            game.Data.limit = 60;
            var (player, surplus) = (game.Do(() => game.World.AutoPlayer!(null)), 0);
            game.Do(() => game.Manager.RunCoroutine(player));
            game.World.RunUntil(() =>
            {
                // A goal drops only when a flight lands, so fruit in flight has to be added to the
                // fruit still lying.
                var lying = game.Manager.fieldBoards.Sum(static board =>
                    board.GetItems().Count(static piece => piece.currentType == ItemsTypes.INGREDIENT));
                var flying = game.Manager.animateItems.Count(static flight =>
                    flight.Get<SpriteRenderer>()?.Sprite?.Name.StartsWith("ingredient") == true);
                // Keeps the worst moment of the game. Two lying and one flying against a goal of 3
                // give 0; one more fruit gives 1.
                surplus = Math.Max(surplus,
                    lying + flying - game.Data.GetTargetsByAction(CollectingTypes.ReachBottom).Sum(static goal => goal.count));
                return game.State is GameState.PreWinAnimations or GameState.PreFailed;
            }, 200);
            Assert.Equal(0, surplus);
        }
    }

    [Fact]
    public void A_fruit_that_is_not_needed_leaves_at_an_exit_all_the_same()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Cherries 1\ngoal Hearts 90\n\nboard\npieces\n1012\n0123\n.c..\n.3c.\n").Start();
        game.Do(game.Manager.FindMatches);
        game.WaitUntilSettled();
        Assert.Equal(0, game.Data.TargetCounters[0].count);
        // The second fruit lies above this piece, at (1,2), and falls into the bottom row when the
        // goal is already at 0.
        game.Do(() => game.Manager.field!.GetSquare(1, 3)!.Item!.DestroyItem());
        game.WaitUntilSettled();
        Assert.DoesNotContain(game.Do(() => game.Manager.field!.GetItems()), static piece => piece.currentType == ItemsTypes.INGREDIENT);
    }
}
