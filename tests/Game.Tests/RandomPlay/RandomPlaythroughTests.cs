namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>Plays with random input, while the server fails from time to time and the device's clock jumps.</summary>
public class RandomPlaythroughTests
{
    private const int StepsPerLongPlaythrough = 2500;

    [Fact]
    public void Random_player_input_reaches_many_screens_and_causes_no_errors()
    {
        var visitedNames = new HashSet<string>();
        // Each seed covers a different case: a group admin, a player with changed settings, a beginner, a guest, and a game with images.
        // The other games run without images, which is faster.
        foreach (var (seed, steps) in ((int, int)[])[(4, 750), (3, 750), (5, 500), (7, 500), (41, 250)])
        {
            using var playthrough = new RandomPlaythrough(seed);
            if (playthrough.RunStepsUntilError(steps) is { } error) Assert.Fail(error);
            visitedNames.UnionWith(playthrough.VisitedWindowsAndScenes);
        }
        // A simulated player who is stuck on one screen finds no errors. So check that the simulated players have visited many screens.
        Assert.Superset(new HashSet<string> { "loading", "main", "game", "football" }, visitedNames);
        Assert.True(visitedNames.Count > 30, $"The players only visited {string.Join(' ', visitedNames)}");
    }

    /// <summary>A long search for errors that only runs on request, as <c>docs/testing.md</c> explains.</summary>
    [Fact(Explicit = true)]
    public void Long_playthroughs_with_random_player_input_cause_no_errors()
    {
        var seeds = Array.ConvertAll((Environment.GetEnvironmentVariable("SEEDS") ?? "1-400").Split('-'), int.Parse);
        var visitedNames = new HashSet<string>();
        var errorCount = 0;
        for (var seed = seeds[0]; seed <= seeds[^1]; seed++)
        {
            using var playthrough = new RandomPlaythrough(seed);
            var error = playthrough.RunStepsUntilError(StepsPerLongPlaythrough);
            if (error != null) errorCount++;
            Console.WriteLine(error ?? $"Seed {seed}, step {playthrough.StepCount}: no errors");
            Console.WriteLine($"  new: {string.Join(' ', playthrough.VisitedWindowsAndScenes.Where(visitedNames.Add))}");
        }
        Assert.Equal(0, errorCount);
    }
}
