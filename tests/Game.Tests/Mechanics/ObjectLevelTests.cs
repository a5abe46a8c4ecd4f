/*
 * Plays the levels whose numbers start with 201 to a win and compares the progress reported on the
 * way with the goals set at the start. LevelNumbers finds them in the content, so a new level file
 * joins both tests by its name alone.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Each object in its own small level, with real moves.</summary>
public class ObjectLevelTests
{
    private static readonly Assets content = Assets.Open(AssetMode.NoPictures);

    /// <summary>
    /// The length check leaves exactly two characters after "Level_201", so a longer or shorter
    /// number is passed over.
    /// </summary>
    public static TheoryData<int> LevelNumbers => [.. content.ListTexts("Levels")
        .Where(static name => name.StartsWith("Level_201", StringComparison.Ordinal) && name.Length == "Level_20101".Length)
        .Select(static name => int.Parse(name["Level_".Length..]))];

    [Fact]
    public void Every_object_has_such_a_level_and_a_line_of_advice()
    {
        using var world = new World(new WorldSetup { Assets = content });
        using var _ = world.Enter();
        var placed = LevelNumbers.SelectMany(row => LoadingManager.LoadlLevel(row.Data).fields).SelectMany(static board => board.mechanics).ToList();
        Assert.Empty(MechanicAssets.DefinitionNames.Except(placed.Select(static one => one.definition!.name)));
        Assert.Empty(placed.Where(static one => AdviceTopics.TopicFor(one) == null).Select(static one => one.definition!.name).Distinct());
    }

    [Theory]
    [MemberData(nameof(LevelNumbers))]
    public void A_patient_player_wins_and_every_count_lands_once(int number)
    {
        using var game = new TestLevel(content.Text($"Levels/Level_{number}")!, number).Start();
        var counted = 0;
        // Subscribed before the first move, so that no change is missed.
        game.Do(() => MechanicBoard.Ensure(game.Manager.field!).Progressed += change => counted += change.TargetDelta);
        // Read before play, because Remaining is what is still to be collected.
        var wanted = game.Data.TargetCounters.Sum(static goal => goal.MechanicGoal?.Remaining ?? 0);
        Assert.True(wanted > 0);

        game.Data.limit = 3000;
        var end = game.PlayUntilDecided(number, 9000);
        Assert.True(end == GameState.Win, game.StateDescription);
        // A count reported twice or lost would make the sums differ.
        Assert.Equal(wanted, counted);
        Assert.Equal(0, game.Do(() => game.Manager.RepairCount));
        Assert.Empty(game.Errors);
    }
}
