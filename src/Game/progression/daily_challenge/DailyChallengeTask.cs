using Tarnvik.Board;

namespace Tarnvik.Progression;

/// <summary>The task of the daily challenge for one day of the week.</summary>
/// <param name="TaskText">The text that the player sees. It contains {0} where the goal is inserted.</param>
/// <param name="CalculateProgressFromWin">Returns the progress from a win. Called when the level is won, and again after the win celebration, in which more
/// pieces explode.</param>
public sealed record DailyChallengeTask(
    DayOfWeek Day, string DayName, string SpriteName, string TaskText, Func<DailyChallengeGoals, int[]> PossibleGoals,
    Func<LevelManager, StarGain, int> CalculateProgressFromWin)
{
    public static readonly DailyChallengeTask[] WeekTasks =
    [
        new(DayOfWeek.Saturday, "شنبه", "multicolor", "در بردهای تازه {0} بمب رنگی بترکان",
            static goals => goals.rangarangCH, static (level, _) => level.chaleshRuzane_multicolor),
        new(DayOfWeek.Sunday, "یکشنبه", "ingredient_01", "در بردهای تازه {0} گیلاس یا پسته پایین بیاور",
            static goals => goals.gilasiCH, static (level, _) => level.chaleshRuzane_Ingredient_1 + level.chaleshRuzane_Ingredient_2),
        new(DayOfWeek.Monday, "دوشنبه", "item_01_bear", "در بردهای تازه {0} خرس را پرواز بده",
            static goals => goals.khersiCH, static (level, _) => level.chaleshRuzane_khersi),
        new(DayOfWeek.Tuesday, "سهشنبه", "goal_sugar", "در بردهای تازه {0} خانهٔ شکر را آب کن",
            static goals => goals.ghandiCH, static (level, _) => level.chaleshRuzane_SugarSquare),
        new(DayOfWeek.Wednesday, "چهارشنبه", "goal_jelly", "در بردهای تازه {0} خانه را ژلهای کن",
            static goals => goals.jellyCH, static (level, _) => level.chaleshRuzane_jelly),
        new(DayOfWeek.Thursday, "پنجشنبه", "goal_three_stars", "{0} مرحلهٔ تازه را با سه ستاره ببر",
            static goals => goals.star3CH, static (_, gain) => gain is { Stars: 3, PreviouslySavedStarCount: < 3 } ? 1 : 0),
        new(DayOfWeek.Friday, "جمعه", "goal_streak", "{0} مرحلهٔ تازه را بدون باخت ببر",
            static goals => goals.bordCH, static (_, gain) => gain.IsFirstSaveOfWin ? 1 : 0),
    ];

    /// <summary>The number of the weekday in saved games, from 1 (Saturday) to 7 (Friday).</summary>
    public int WeekdayNumber => Array.IndexOf(WeekTasks, this) + 1;

    /// <summary>True if the player must win several levels in a row. Losing a level then sets the progress to 0.</summary>
    public bool IsWinStreakTask => Day == DayOfWeek.Friday;

    public static DailyChallengeTask GetTaskForDay(DayOfWeek day) => WeekTasks.First(task => task.Day == day);
}
