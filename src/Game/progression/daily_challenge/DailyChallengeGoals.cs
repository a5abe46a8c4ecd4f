namespace Tarnvik.Progression;

/// <summary>The goals of which each day draws one. From "Settings/DailyChallenge".</summary>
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
