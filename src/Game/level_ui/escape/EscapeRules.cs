namespace Tarnvik.LevelUi;

/// <param name="Seconds">How long the flight may last.</param>
/// <param name="LiquidDelay">So many of them pass before the syrup begins to rise.</param>
public readonly record struct EscapeTimes(int Seconds, int LiquidDelay);

/// <summary>What an escape asks and gives. The forge grades the escape levels by the same figures.</summary>
public static class EscapeRules
{
    public const int FirstLevel = 10_002;
    public const int Steps = 5, HeartsForStep = 10, Hearts = Steps * HeartsForStep;
    public const int Coins = 5;

    /// <summary>The new wins that earn another escape on the same day.</summary>
    public const int WinsForAnother = 3;

    /// <summary>The level that has to be won first.</summary>
    private const int OpensAfter = 15;

    private static readonly EscapeTimes[] times =
        [new(100, 18), new(90, 15), new(100, 18), new(90, 17), new(100, 18), new(90, 15), new(110, 23), new(90, 17), new(100, 18)];

    public static bool IsEscape(int level) => level >= FirstLevel && level < FirstLevel + times.Length;

    public static EscapeTimes TimesOf(int level) => times[level - FirstLevel];

    public static bool IsOffered(int highestLevel, int winsSince, int lastDay, int today) =>
        highestLevel >= OpensAfter && (winsSince >= WinsForAnother || lastDay != today);

    /// <summary>Any of the levels but the last one played.</summary>
    public static int DrawLevel(RandomStream random, int last) =>
        random.Pick([.. Enumerable.Range(FirstLevel, times.Length).Where(level => level != last)]);
}
