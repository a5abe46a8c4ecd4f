namespace Tarnvik.LevelUi;

/// <param name="TotalSeconds">How long the flight may last.</param>
/// <param name="LiquidDelaySeconds">So many of them pass before the syrup begins to rise.</param>
public readonly record struct EscapeLevelTimes(int TotalSeconds, int LiquidDelaySeconds);

/// <summary>What an escape asks and gives. The forge grades the escape levels by the same figures.</summary>
public static class EscapeLevelRules
{
    public const int FirstEscapeLevel = 10_002;
    public const int StepCount = 5, HeartsPerStep = 10, HeartsToEscape = StepCount * HeartsPerStep;
    public const int RewardCoins = 5;

    /// <summary>The new wins that earn another escape on the same day.</summary>
    public const int WinsForNextEscape = 3;

    /// <summary>The level that has to be won first.</summary>
    private const int UnlockLevel = 15;

    private static readonly EscapeLevelTimes[] levelTimes =
        [new(100, 18), new(90, 15), new(100, 18), new(90, 17), new(100, 18), new(90, 15), new(110, 23), new(90, 17), new(100, 18)];

    public static bool IsEscapeLevel(int level) => level >= FirstEscapeLevel && level < FirstEscapeLevel + levelTimes.Length;

    public static EscapeLevelTimes GetTimes(int level) => levelTimes[level - FirstEscapeLevel];

    public static bool IsOffered(int highestLevel, int winsSinceEscape, int lastEscapeDay, int today) =>
        highestLevel >= UnlockLevel && (winsSinceEscape >= WinsForNextEscape || lastEscapeDay != today);

    /// <summary>Any of the levels but the last one played.</summary>
    public static int PickRandomLevel(RandomStream random, int previousLevel) =>
        random.PickItem([.. Enumerable.Range(FirstEscapeLevel, levelTimes.Length).Where(level => level != previousLevel)]);
}
