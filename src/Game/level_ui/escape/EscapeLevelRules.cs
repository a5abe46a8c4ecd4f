namespace Tarnvik.LevelUi;

/// <summary>The time limits of an escape level, in which the hero flees from rising syrup.</summary>
/// <param name="TotalSeconds">The time in which the player must win the level.</param>
/// <param name="LiquidDelaySeconds">The time before the syrup begins to rise.</param>
public readonly record struct EscapeLevelTimeLimits(int TotalSeconds, int LiquidDelaySeconds);

/// <summary>The rules and rewards of the escape, a timed level in which matched hearts save a hero from rising syrup.</summary>
public static class EscapeLevelRules
{
    public const int FirstEscapeLevelNumber = 10_002;
    public const int StairStepCount = 5, HeartsPerStep = 10, HeartsToEscape = StairStepCount * HeartsPerStep;
    public const int RewardCoins = 5;

    /// <summary>
    /// The first escape level of a day needs no wins. To unlock another one on the same day, the player must win this many new levels or cup rounds.
    /// </summary>
    public const int WinsToUnlockNextEscape = 3;

    /// <summary>Escape levels become available once the player has won this normal level.</summary>
    private const int EscapeUnlockLevel = 15;

    private static readonly EscapeLevelTimeLimits[] levelTimeLimits =
        [new(100, 18), new(90, 15), new(100, 18), new(90, 17), new(100, 18), new(90, 15), new(110, 23), new(90, 17), new(100, 18)];

    public static bool IsEscapeLevel(int level) => level >= FirstEscapeLevelNumber && level < FirstEscapeLevelNumber + levelTimeLimits.Length;

    public static EscapeLevelTimeLimits GetTimeLimits(int level) => levelTimeLimits[level - FirstEscapeLevelNumber];

    public static bool IsEscapeOffered(int highestLevel, int winsSinceEscape, int lastEscapeDay, int today) =>
        highestLevel >= EscapeUnlockLevel && (winsSinceEscape >= WinsToUnlockNextEscape || lastEscapeDay != today);

    public static int PickRandomLevel(RandomStream random, int previousLevel) =>
        random.PickItem([.. Enumerable.Range(FirstEscapeLevelNumber, levelTimeLimits.Length).Where(level => level != previousLevel)]);
}
