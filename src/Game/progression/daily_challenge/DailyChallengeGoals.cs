namespace Tarnvik.Progression;

/// <summary>
/// The possible amounts for each task of the daily challenge, such as 3, 4 or 5 wins. Each day has one task, with a random amount from its list.
/// </summary>
public sealed class DailyChallengeGoals
{
    private static readonly SettingsFile<DailyChallengeGoals> settings = new("DailyChallenge");

    public static DailyChallengeGoals Current => settings.Value;

    public int[] rangarangCH { get; init; } = [10, 15, 17, 20];
    public int[] gilasiCH { get; init; } = [3, 4, 5];
    public int[] khersiCH { get; init; } = [20, 24, 27, 30];
    public int[] ghandiCH { get; init; } = [140, 170, 220];
    public int[] jellyCH { get; init; } = [100, 120, 160, 180];
    public int[] star3CH { get; init; } = [3, 4, 5];
    public int[] bordCH { get; init; } = [4, 5, 3];
}
