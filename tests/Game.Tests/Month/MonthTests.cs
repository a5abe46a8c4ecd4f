namespace Tarnvik.Game.Tests.Month;

/// <summary>The whole game, day after day: no balance strays from the ledger, no error is logged, no window sticks or comes twice.</summary>
public class MonthTests
{
    [Fact]
    public void The_first_days_of_a_new_player_add_up() => PlayDays(new(Seed: 1, Days: 2, MinutesPerDay: 3, InterruptionRate: 0.25f));

    [Fact]
    public void Some_days_with_everything_open_add_up() => PlayDays(new(Seed: 2, Days: 3, MinutesPerDay: 7, LevelsWonAtStart: 40, InterruptionRate: 0.25f));

    /// <summary>
    /// MONTH_SEED chooses the player: even ones play well, odd ones are casual. With MONTH_CROSS they close
    /// every window by its cross; MONTH_PUZZLES=no keeps them from the three puzzles.
    /// </summary>
    [Fact(Explicit = true)]
    public void Thirty_days_add_up()
    {
        var seed = int.Parse(Environment.GetEnvironmentVariable("MONTH_SEED") ?? "1");
        PlayDays(new(seed, Days: 30)
        {
            MistakeRate = seed % 2 == 0 ? Forge.SimulatedPlayer.TypicalMistakeRate : 0.5f,
            UsesCloseButton = Environment.GetEnvironmentVariable("MONTH_CROSS") != null,
            PlaysPuzzles = Environment.GetEnvironmentVariable("MONTH_PUZZLES") != "no",
        });
    }

    private static void PlayDays(PlayerHabits habits)
    {
        var output = TestContext.Current.TestOutputHelper!;
        using var player = new DailyPlayer(habits, output.WriteLine);
        player.PlayAllDays();
        Assert.Equal(0, player.Events["faults"]);
        Assert.True(player.Events["wins"] > 0 && player.Events["kills"] > 0, $"too little has happened: {player.Events}");
    }
}
