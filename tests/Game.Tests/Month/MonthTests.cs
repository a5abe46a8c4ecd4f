namespace Tarnvik.Game.Tests.Month;

/// <summary>The whole game, day after day: no balance strays from the ledger, no error is logged, no window sticks or comes twice.</summary>
public class MonthTests
{
    [Fact]
    public void The_first_days_of_a_new_player_add_up() => Live(new(Seed: 1, Days: 2, Minutes: 3, Mishaps: 0.25f));

    [Fact]
    public void Some_days_with_everything_open_add_up() => Live(new(Seed: 2, Days: 3, Minutes: 7, Won: 40, Mishaps: 0.25f));

    /// <summary>
    /// MONTH_SEED chooses the player: even ones play well, odd ones are casual. With MONTH_CROSS they close
    /// every window by its cross; MONTH_PUZZLES=no keeps them from the three puzzles.
    /// </summary>
    [Fact(Explicit = true)]
    public void Thirty_days_add_up()
    {
        var seed = int.Parse(Environment.GetEnvironmentVariable("MONTH_SEED") ?? "1");
        Live(new(seed, Days: 30)
        {
            Mistakes = seed % 2 == 0 ? Forge.DecentPlayer.UsualMistakes : 0.5f,
            TakesCross = Environment.GetEnvironmentVariable("MONTH_CROSS") != null,
            Puzzles = Environment.GetEnvironmentVariable("MONTH_PUZZLES") != "no",
        });
    }

    private static void Live(Habits habits)
    {
        var output = TestContext.Current.TestOutputHelper!;
        using var player = new Regular(habits, output.WriteLine);
        player.Live();
        Assert.Equal(0, player.Diary["faults"]);
        Assert.True(player.Diary["wins"] > 0 && player.Diary["kills"] > 0, $"too little has happened: {player.Diary}");
    }
}
