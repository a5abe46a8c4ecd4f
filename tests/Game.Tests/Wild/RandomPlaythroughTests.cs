namespace Tarnvik.Game.Tests.Wild;

/// <summary>Somebody does anything at any moment, with a moody server and a clock that jumps.</summary>
public class RandomPlaythroughTests
{
    private const int StepsPerLongPlaythrough = 2500;

    /// <summary>A leader, changed settings, a newcomer, a guest, and one whose pictures are drawn.</summary>
    [Fact]
    public void Random_player_input_reaches_many_screens_and_causes_no_errors()
    {
        var visitedNames = new HashSet<string>();
        foreach (var (seed, steps) in ((int, int)[])[(4, 750), (3, 750), (5, 500), (7, 500), (41, 250)])
        {
            using var playthrough = new RandomPlaythrough(seed);
            if (playthrough.RunStepsUntilError(steps) is { } error) Assert.Fail(error);
            visitedNames.UnionWith(playthrough.VisitedWindowsAndScenes);
        }
        // Hands that are stuck somewhere find nothing either.
        Assert.Superset(new HashSet<string> { "loading", "main", "game", "football" }, visitedNames);
        Assert.True(visitedNames.Count > 30, $"They only saw {string.Join(' ', visitedNames)}");
    }

    /// <summary>For the long hunt, which <c>docs/testing.md</c> tells of.</summary>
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
            Console.WriteLine(error ?? $"Seed {seed}, step {playthrough.StepCount}: well");
            Console.WriteLine($"  new: {string.Join(' ', playthrough.VisitedWindowsAndScenes.Where(visitedNames.Add))}");
        }
        Assert.Equal(0, errorCount);
    }
}
