namespace Tarnvik.LevelUi;

/// <param name="TotalSeconds">How long the flight may last.</param>
/// <param name="LiquidDelaySeconds">So many of them pass before the syrup begins to rise.</param>
public readonly record struct EscapeTimes(int TotalSeconds, int LiquidDelaySeconds);

/// <summary>What an escape asks and gives. The forge grades the escape levels by the same figures.</summary>
public static class EscapeRules
{
    public const int FirstLevel = 10_002;
    public const int StepCount = 5, HeartsPerStep = 10, HeartsToEscape = StepCount * HeartsPerStep;
    public const int RewardCoins = 5;

    /// <summary>The new wins that earn another escape on the same day.</summary>
    public const int WinsForNextEscape = 3;

    /// <summary>The level that has to be won first.</summary>
    private const int UnlockLevel = 15;

    private static readonly EscapeTimes[] levelTimes =
        [new(100, 18), new(90, 15), new(100, 18), new(90, 17), new(100, 18), new(90, 15), new(110, 23), new(90, 17), new(100, 18)];

    public static bool IsEscapeLevel(int level) => level >= FirstLevel && level < FirstLevel + levelTimes.Length;

    public static EscapeTimes TimesOf(int level) => levelTimes[level - FirstLevel];

    public static bool IsOffered(int highestLevel, int winsSince, int lastDay, int today) =>
        highestLevel >= UnlockLevel && (winsSince >= WinsForNextEscape || lastDay != today);

    /// <summary>Any of the levels but the last one played.</summary>
    public static int PickRandomLevel(RandomStream random, int last) =>
        random.Pick([.. Enumerable.Range(FirstLevel, levelTimes.Length).Where(level => level != last)]);
}
