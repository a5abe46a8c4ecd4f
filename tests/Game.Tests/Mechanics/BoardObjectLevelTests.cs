/*
 * Plays the numbered test levels to a win and checks that they cover the built-in objects.
 * TestLevelNumbers feeds both tests: one compares the objects placed in those levels with the
 * registry and the guide topics, the other lets random moves finish each level while it sums the
 * progress that MechanicBoard reports. All level texts come from one shared Assets opened without
 * images.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Plays the test levels for board objects, such as vases and cages. Most kinds of objects have a small level of their own.</summary>
public class BoardObjectLevelTests
{
    private static readonly Assets content = Assets.Open(AssetLoadingMode.NoImages);

    /// <summary>
    /// The length check demands exactly two characters after Level_201, so Level_20134 gives 20134
    /// while Level_2010 would be skipped. Those two must be digits, or int.Parse throws.
    /// </summary>
    public static TheoryData<int> TestLevelNumbers => [.. content.ListTextNames("Levels")
        .Where(static name => name.StartsWith("Level_201", StringComparison.Ordinal) && name.Length == "Level_20101".Length)
        .Select(static name => int.Parse(name["Level_".Length..]))];

    [Fact]
    public void Every_board_object_has_a_test_level_and_a_guide_text()
    {
        using var world = new World(new WorldOptions { Assets = content });
        using var _ = world.Enter();
        var placedObjects = TestLevelNumbers.SelectMany(row => LoadingManager.LoadlLevel(row.Data).fields).SelectMany(static board => board.mechanics)
            .ToList();
        Assert.Empty(BoardObjectRegistry.BuiltInObjectNames.Except(placedObjects.Select(static placement => placement.definition!.name)));
        Assert.Empty(placedObjects.Where(static placement => GameplayAdviceTopics.GetTopic(placement) == null)
            .Select(static placement => placement.definition!.name)
            .Distinct());
    }

    [Theory]
    [MemberData(nameof(TestLevelNumbers))]
    public void Each_test_level_can_be_won_and_every_goal_object_counts_exactly_once(int levelNumber)
    {
        using var game = new TestLevel(content.FindText($"Levels/Level_{levelNumber}")!, levelNumber).Start();
        var collectedCount = 0;
        // The handler must be attached before play begins, and the required count is read before
        // it too, because Remaining shrinks as objects are hit.
        game.RunInWorld(() => MechanicBoard.Ensure(game.Manager.field!).Progressed += change => collectedCount += change.TargetDelta);
        var requiredCount = game.LevelData.TargetCounters.Sum(static goal => goal.MechanicGoal?.Remaining ?? 0);
        Assert.True(requiredCount > 0);

        // Random moves waste many turns, so the limit is raised to keep the level from being lost
        // for want of moves.
        game.LevelData.limit = 3000;
        var finalState = game.PlayRandomlyUntilLevelEnds(levelNumber, 9000);
        Assert.True(finalState == GameState.Win, game.StateDescription);
        // An object counted twice would make the sum too large, and a missed one would make it too
        // small.
        Assert.Equal(requiredCount, collectedCount);
        Assert.Equal(0, game.RunInWorld(() => game.Manager.StuckCellCount));
        Assert.Empty(game.LoggedErrors);
    }
}
