namespace Tarnvik.Minigames;

/// <summary>A mission of the duck rescue: the player must collect a certain amount of energy before the time runs out.</summary>
public sealed record RescueMission(
    string id = "cindral_rescue_01", int seed = 7341, float seconds = 50, int goal = 45, int firstWinCoins = 50)
{
    public string? Validate() => this switch
    {
        _ when string.IsNullOrWhiteSpace(id) || id.Length > 80 => "Mission ID is required (max 80 characters).",
        { seconds: not (>= 5 and <= 300) } => "Time must be 5-300 seconds.",
        { goal: < 3 or > 300 } => "Goal must be 3-300.",
        { firstWinCoins: < 0 or > FirstWinRewards.MaxRewardCoins } => "Invalid reward.",
        _ => null,
    };
}
