namespace Tarnvik.Game.Tests.Wild;

/// <summary>Somebody does anything at any moment, with a moody server and a clock that jumps.</summary>
public class WildTests
{
    private const int StepsPerRun = 2500;

    /// <summary>A leader, changed settings, a newcomer, a guest, and one whose pictures are drawn.</summary>
    [Fact]
    public void Wild_hands_get_everywhere_and_break_nothing()
    {
        var seen = new HashSet<string>();
        foreach (var (seed, steps) in ((int, int)[])[(4, 750), (3, 750), (5, 500), (7, 500), (41, 250)])
        {
            using var run = new RandomPlaythrough(seed);
            if (run.RunSteps(steps) is { } fault) Assert.Fail(fault);
            seen.UnionWith(run.SeenWindowsAndScenes);
        }
        // Hands that are stuck somewhere find nothing either.
        Assert.Superset(new HashSet<string> { "loading", "main", "game", "football" }, seen);
        Assert.True(seen.Count > 30, $"They only saw {string.Join(' ', seen)}");
    }

    /// <summary>For the long hunt, which <c>docs/testing.md</c> tells of.</summary>
    [Fact(Explicit = true)]
    public void Nor_do_they_in_the_long_run()
    {
        var seeds = Array.ConvertAll((Environment.GetEnvironmentVariable("SEEDS") ?? "1-400").Split('-'), int.Parse);
        var seen = new HashSet<string>();
        var faults = 0;
        for (var seed = seeds[0]; seed <= seeds[^1]; seed++)
        {
            using var run = new RandomPlaythrough(seed);
            var fault = run.RunSteps(StepsPerRun);
            if (fault != null) faults++;
            Console.WriteLine(fault ?? $"Seed {seed}, step {run.StepCount}: well");
            Console.WriteLine($"  new: {string.Join(' ', run.SeenWindowsAndScenes.Where(seen.Add))}");
        }
        Assert.Equal(0, faults);
    }
}
