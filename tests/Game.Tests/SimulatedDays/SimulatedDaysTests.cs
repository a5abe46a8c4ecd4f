namespace Tarnvik.Game.Tests.SimulatedDays;

/// <summary>
/// Plays the whole game for several days. The player's coins, stars and other items must match the rewards and prices that the game has shown.
/// No error may be logged, and no window may get stuck or open twice.
/// </summary>
public class SimulatedDaysTests
{
    [Fact]
    public void A_new_player_has_the_expected_items_and_no_errors_after_two_days() =>
        PlayDaysAndCheckInventory(new(Seed: 1, DaysToPlay: 2, MinutesPerDay: 3, InterruptionRate: 0.25f));

    [Fact]
    public void A_player_with_all_features_has_the_expected_items_and_no_errors_after_three_days() =>
        PlayDaysAndCheckInventory(new(Seed: 2, DaysToPlay: 3, MinutesPerDay: 7, LevelsWonAtStart: 40, InterruptionRate: 0.25f));

    /// <summary>
    /// The environment variable MONTH_SEED sets the random seed. With an odd seed, the player makes many mistakes.
    /// If MONTH_CROSS is set, the player closes windows with the cross in their corner.
    /// If MONTH_PUZZLES is "no", the player skips the three puzzles on the map.
    /// </summary>
    [Fact(Explicit = true)]
    public void A_new_player_has_the_expected_items_and_no_errors_after_thirty_days()
    {
        var seed = int.Parse(Environment.GetEnvironmentVariable("MONTH_SEED") ?? "1");
        PlayDaysAndCheckInventory(new(seed, DaysToPlay: 30)
        {
            MistakeRate = seed % 2 == 0 ? Forge.SimulatedPlayer.TypicalMistakeRate : 0.5f,
            UsesCloseButton = Environment.GetEnvironmentVariable("MONTH_CROSS") != null,
            PlaysPuzzleMinigames = Environment.GetEnvironmentVariable("MONTH_PUZZLES") != "no",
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
