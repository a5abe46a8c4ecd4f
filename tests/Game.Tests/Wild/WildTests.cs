namespace Tarnvik.Game.Tests.Wild;

/// <summary>Somebody does anything at any moment, with a moody server and a clock that jumps.</summary>
public class WildTests
{
    private const int StepsOfRun = 2500;

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Wild_hands_break_nothing(int seed)
    {
        using var run = new WildRun(seed);
        if (run.Go(1000) is { } fault) Assert.Fail(fault);
    }

    /// <summary>For the long hunt, which <c>docs/house.md</c> tells of.</summary>
    [Fact(Explicit = true)]
    public void Nor_do_they_in_the_long_run()
    {
        var seeds = Array.ConvertAll((Environment.GetEnvironmentVariable("SEEDS") ?? "1-400").Split('-'), int.Parse);
        var seen = new SortedSet<string>();
        var faults = 0;
        for (var seed = seeds[0]; seed <= seeds[^1]; seed++)
        {
            var t = System.Diagnostics.Stopwatch.StartNew();
            using var run = new WildRun(seed);
            var fault = run.Go(StepsOfRun);
            if (fault != null) faults++;
            Console.WriteLine(fault ?? $"Seed {seed}, step {run.Steps}: well {t.Elapsed.TotalSeconds:0}");
            Console.WriteLine($"  new: {string.Join(' ', run.Seen.Where(seen.Add))}");
        }
        Assert.Equal(0, faults);
    }
}
