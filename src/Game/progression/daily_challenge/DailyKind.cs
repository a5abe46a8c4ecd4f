using Tarnvik.Board;

namespace Tarnvik.Progression;

/// <summary>What a weekday asks for.</summary>
/// <param name="Task">With {0} for the goal.</param>
/// <param name="Collected">What a won level adds.</param>
public sealed record DailyKind(
    DayOfWeek Day, string DayName, string Picture, string Task, Func<DailyGoals, int[]> Goals, Func<LevelManager, int> Collected)
{
    public static readonly DailyKind[] Week =
    [
        new(DayOfWeek.Saturday, "شنبه", "multicolor", "{0} بمب رنگی بترکان",
            static goals => goals.rangarangCH, static level => level.chaleshRuzane_multicolor),
        new(DayOfWeek.Sunday, "یکشنبه", "ingredient_01", "{0} گیلاس یا پسته پایین بیاور",
            static goals => goals.gilasiCH, static level => level.chaleshRuzane_Ingredient_1 + level.chaleshRuzane_Ingredient_2),
        new(DayOfWeek.Monday, "دوشنبه", "item_01_bear", "{0} خرس را پرواز بده",
            static goals => goals.khersiCH, static level => level.chaleshRuzane_khersi),
        new(DayOfWeek.Tuesday, "سهشنبه", "goal_sugar", "{0} قند را آب کن",
            static goals => goals.ghandiCH, static level => level.chaleshRuzane_SugarSquare),
        new(DayOfWeek.Wednesday, "چهارشنبه", "goal_jelly", "{0} خانه را ژلهای کن",
            static goals => goals.jellyCH, static level => level.chaleshRuzane_jelly),
        new(DayOfWeek.Thursday, "پنجشنبه", "goal_three_stars", "{0} مرحلهٔ تازه را با سه ستاره ببر",
            static goals => goals.star3CH, static level => level.stars == 3 ? 1 : 0),
        new(DayOfWeek.Friday, "جمعه", "goal_streak", "{0} مرحلهٔ تازه را بدون باخت ببر",
            static goals => goals.bordCH, static _ => 1),
    ];

    /// <summary>As it is stored: 1 for Saturday to 7 for Friday.</summary>
    public int Number => Array.IndexOf(Week, this) + 1;

    /// <summary>A lost level takes all progress away.</summary>
    public bool IsStreak => Day == DayOfWeek.Friday;

    public static DailyKind Of(DayOfWeek day) => Week.First(kind => kind.Day == day);
}

/// <summary>The goals of which each day draws one. From "Settings/DailyChallenge".</summary>
public sealed class DailyGoals
{
    private static readonly Tuned<DailyGoals> current = new("DailyChallenge");

    public static DailyGoals Current => current.Value;

    public int[] rangarangCH { get; init; } = [10, 15, 17, 20];
    public int[] gilasiCH { get; init; } = [3, 4, 5];
    public int[] khersiCH { get; init; } = [20, 24, 27, 30];
    public int[] ghandiCH { get; init; } = [140, 170, 220];
    public int[] jellyCH { get; init; } = [100, 120, 160, 180];
    public int[] star3CH { get; init; } = [3, 4, 5];
    public int[] bordCH { get; init; } = [4, 5, 3];

    /// <summary>So many wins meet any goal: some stretches of the road hold nothing to collect. 0 switches that off.</summary>
    public int mostWins { get; init; }

    /// <summary>The icon shows before the challenge opens, and says when it will.</summary>
    public bool showsEarly { get; init; }
}
