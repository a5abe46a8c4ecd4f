namespace Tarnvik.Game.Tests.Month;

/// <summary>The whole game, day after day: no balance strays from the ledger, no error is logged, no window sticks or comes twice.</summary>
public class SimulatedDaysTests
{
    [Fact]
    public void Two_days_of_a_new_player_leave_the_expected_inventory_and_no_errors() => PlayDaysAndCheckInventory(new(Seed: 1, DaysToPlay: 2, MinutesPerDay: 3, InterruptionRate: 0.25f));

    [Fact]
    public void Three_days_with_all_features_unlocked_leave_the_expected_inventory_and_no_errors() => PlayDaysAndCheckInventory(new(Seed: 2, DaysToPlay: 3, MinutesPerDay: 7, LevelsWonAtStart: 40, InterruptionRate: 0.25f));

    /// <summary>
    /// MONTH_SEED chooses the player: even ones play well, odd ones are casual. With MONTH_CROSS they close
    /// every window by its cross; MONTH_PUZZLES=no keeps them from the three puzzles.
    /// </summary>
    [Fact(Explicit = true)]
    public void Thirty_days_leave_the_expected_inventory_and_no_errors()
    {
        var seed = int.Parse(Environment.GetEnvironmentVariable("MONTH_SEED") ?? "1");
        PlayDaysAndCheckInventory(new(seed, DaysToPlay: 30)
        {
            MistakeRate = seed % 2 == 0 ? Forge.SimulatedPlayer.TypicalMistakeRate : 0.5f,
            UsesCloseButton = Environment.GetEnvironmentVariable("MONTH_CROSS") != null,
            PlaysPuzzles = Environment.GetEnvironmentVariable("MONTH_PUZZLES") != "no",
        });
    }

    private static void PlayDaysAndCheckInventory(SimulatedPlayerHabits habits)
    {
        var output = TestContext.Current.TestOutputHelper!;
        using var player = new SimulatedDailyPlayer(habits, output.WriteLine);
        player.PlayAllDays();
        Assert.Equal(0, player.EventCounts["faults"]);
        Assert.True(player.EventCounts["wins"] > 0 && player.EventCounts["kills"] > 0, $"too little has happened: {player.EventCounts}");
    }
}
