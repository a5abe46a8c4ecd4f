using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The challenge of the day as the store holds it. Won levels leave their units waiting; the main page takes them in.</summary>
public static class ruzane_chalesh
{
    public const int PrizeCoins = 100;

    /// <summary>Under which the day of the year is stored on which the last one began.</summary>
    public const string ChallengeDayKey = "last_Daily_chalesh";

    private const string TaskNumberKey = "chaleshRuzane_active", GoalKey = "chaleshTedad_lazem", ProgressKey = "ch_gerefteShodeTotal";
    private const string PendingProgressKey = "ch_tedadBeforLevel", PrizeTakenDayKey = "numChalesh_done";
    private const string MissedPrizesKey = "ch_prize_owed";

    /// <summary>No further digit would fit.</summary>
    private const int MaxMissedPrizesValue = 100_000_000;

    private const string PurchaseCountAtStartKey = "tedaKharidGhablChalesh";

    private static KeyValueStorage Store => World.Current.Store;
    private static DateTime Now => World.Current.Clock.LocalTime;

    /// <summary>Null before the first day has begun.</summary>
    public static DailyChallengeTask? CurrentTask => DailyChallengeTask.WeekTasks.ElementAtOrDefault(Store.GetInt(TaskNumberKey) - 1);

    public static int Goal => Store.GetInt(GoalKey);
    public static int Progress => Store.GetInt(ProgressKey);
    public static float ProgressFraction => ChallengeUiParts.CalculateFraction(Progress, Goal);
    public static int percent_Chalesh_progres_curr => Goal > 0 ? (int)Math.Round(Progress * 100.0 / Goal, MidpointRounding.ToEven) : 0;

    /// <summary>A challenge has begun, and its prize has not been taken.</summary>
    public static bool IsActive => Goal > 0 && Store.GetInt(TaskNumberKey) > 0 && Store.GetInt(PrizeTakenDayKey) != Store.GetInt(ChallengeDayKey);

    public static bool IsPrizeWaiting => IsActive && Progress >= Goal;

    /// <summary>The last challenge of an earlier day that was won, and whose prize was not taken on that day.</summary>
    public static DailyChallengeTask? MissedPrizeTask => DailyChallengeTask.WeekTasks.ElementAtOrDefault(Store.GetInt(MissedPrizesKey) % 10 - 1);

    public static bool HasBegunToday => Store.GetInt(ChallengeDayKey) == Now.DayOfYear;
    public static int PurchasesToday => group_mgr.PurchaseCount - Store.GetInt(PurchaseCountAtStartKey);

    /// <summary>Begins today's challenge unless it has begun; false when there is none to play. The caller saves.</summary>
    public static bool TryBeginDay()
    {
        if (Player.HighestLevel <= 0) return false;
        if (!HasBegunToday)
        {
            // A digit for each: somebody may win day after day and never look at the page.
            if (IsActive && TotalProgress >= Goal && Store.GetInt(MissedPrizesKey) < MaxMissedPrizesValue) Store.Set(MissedPrizesKey, Store.GetInt(MissedPrizesKey) * 10 + CurrentTask!.StoredWeekdayNumber);
            Store.Set(timer_chalesh.IsTimerRunningKey, "true");
            Store.Set(ChallengeDayKey, Now.DayOfYear);
            Store.Set(PurchaseCountAtStartKey, group_mgr.PurchaseCount);
            reset_ChaleshRuzane();
        }
        var task = DailyChallengeTask.ForDay(Now.DayOfWeek);
        Store.Set(TaskNumberKey, task.StoredWeekdayNumber);
        if (Goal <= 0) Store.Set(GoalKey, World.Current.GameplayRandom.PickItem(task.PossibleGoals(DailyChallengeGoals.Current)));
        return IsActive;
    }

    private static void reset_ChaleshRuzane()
    {
        foreach (var key in (ReadOnlySpan<string>)[PendingProgressKey, ProgressKey, TaskNumberKey, GoalKey]) Store.Set(key, 0);
    }

    /// <summary>Takes in the units that wait, and tells how many they were. The caller saves.</summary>
    public static int activeChalesh_ruzane()
    {
        var gain = Math.Max(0, Store.GetInt(PendingProgressKey));
        Store.Set(ProgressKey, (int)Math.Min((long)Progress + gain, Goal));
        Store.Set(PendingProgressKey, 0);
        return gain;
    }

    /// <summary>For the save that pays the prize. It notes the challenge's own day, for midnight may have passed.</summary>
    public static void SavePrizeTaken()
    {
        Store.Set(PrizeTakenDayKey, Store.GetInt(ChallengeDayKey));
        Store.Set(timer_chalesh.IsTimerRunningKey, "false");
    }

    /// <summary>For the save that pays it.</summary>
    public static void RemoveMissedPrize() => Store.Set(MissedPrizesKey, Store.GetInt(MissedPrizesKey) / 10);

    // ---- in the levels

    public static void SubscribeToWins(LevelSceneContext levelScene)
    {
        levelScene.Manager.SavingNewWin.Add(gain => chek_chalesh_ruzane(levelScene.Manager, gain));
        levelScene.Manager.LevelLost.Add(ResetStreak);
    }

    /// <summary>The map leads from level to level, and over midnight too: a win counts for the day on which it falls.</summary>
    private static void chek_chalesh_ruzane(LevelManager level, SavedWinProgress gain)
    {
        if (TryBeginDay()) Store.Set(PendingProgressKey, Store.GetInt(PendingProgressKey) + CurrentTask!.CountWinProgress(level, gain));
    }

    private static int TotalProgress => Progress + Store.GetInt(PendingProgressKey);

    /// <summary>A streak that has reached its goal is safe, whether or not the page has seen it.</summary>
    private static bool CanLoseStreak => CurrentTask is { IsWinStreakTask: true } && TotalProgress < Goal;

    private static void ResetStreak()
    {
        if (!CanLoseStreak) return;
        Store.Set(PendingProgressKey, 0);
        Store.Set(ProgressKey, 0);
        Store.TrySave();
    }
}
