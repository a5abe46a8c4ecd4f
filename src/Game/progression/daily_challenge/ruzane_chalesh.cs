using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The challenge of the day as the store holds it. Won levels leave their units waiting; the main page takes them in.</summary>
public static class ruzane_chalesh
{
    public const int PrizeCoins = 100;

    /// <summary>Under which the day of the year is stored on which the last one began.</summary>
    public const string DayKey = "last_Daily_chalesh";

    private const string TaskKey = "chaleshRuzane_active", GoalKey = "chaleshTedad_lazem", ProgressKey = "ch_gerefteShodeTotal";
    private const string PendingProgressKey = "ch_tedadBeforLevel", PrizeTakenDayKey = "numChalesh_done";
    private const string MissedPrizesKey = "ch_prize_owed";

    /// <summary>No further digit would fit.</summary>
    private const int MissedPrizesLimit = 100_000_000;

    private const string PurchasesBeforeKey = "tedaKharidGhablChalesh";

    private static Store Store => World.Current.Store;
    private static DateTime Now => World.Current.Clock.LocalNow;

    /// <summary>Null before the first day has begun.</summary>
    public static DailyTask? CurrentTask => DailyTask.Week.ElementAtOrDefault(Store.Int(TaskKey) - 1);

    public static int Goal => Store.Int(GoalKey);
    public static int Progress => Store.Int(ProgressKey);
    public static float ProgressFraction => ChallengeUiParts.Fraction(Progress, Goal);
    public static int percent_Chalesh_progres_curr => Goal > 0 ? (int)Math.Round(Progress * 100.0 / Goal, MidpointRounding.ToEven) : 0;

    /// <summary>A challenge has begun, and its prize has not been taken.</summary>
    public static bool IsActive => Goal > 0 && Store.Int(TaskKey) > 0 && Store.Int(PrizeTakenDayKey) != Store.Int(DayKey);

    public static bool IsPrizeWaiting => IsActive && Progress >= Goal;

    /// <summary>The last challenge of an earlier day that was won, and whose prize was not taken on that day.</summary>
    public static DailyTask? MissedPrizeTask => DailyTask.Week.ElementAtOrDefault(Store.Int(MissedPrizesKey) % 10 - 1);

    public static bool IsOfToday => Store.Int(DayKey) == Now.DayOfYear;
    public static int PurchasesToday => group_mgr.PurchaseCount - Store.Int(PurchasesBeforeKey);

    /// <summary>Begins today's challenge unless it has begun; false when there is none to play. The caller saves.</summary>
    public static bool BeginDay()
    {
        if (Player.HighestLevel <= 0) return false;
        if (!IsOfToday)
        {
            // A digit for each: somebody may win day after day and never look at the page.
            if (IsActive && TotalCollected >= Goal && Store.Int(MissedPrizesKey) < MissedPrizesLimit) Store.Set(MissedPrizesKey, Store.Int(MissedPrizesKey) * 10 + CurrentTask!.StoredNumber);
            Store.Set(timer_chalesh.RunningKey, "true");
            Store.Set(DayKey, Now.DayOfYear);
            Store.Set(PurchasesBeforeKey, group_mgr.PurchaseCount);
            reset_ChaleshRuzane();
        }
        var kind = DailyTask.ForDay(Now.DayOfWeek);
        Store.Set(TaskKey, kind.StoredNumber);
        if (Goal <= 0) Store.Set(GoalKey, World.Current.GameRandom.Pick(kind.PossibleGoals(DailyGoals.Current)));
        return IsActive;
    }

    private static void reset_ChaleshRuzane()
    {
        foreach (var key in (ReadOnlySpan<string>)[PendingProgressKey, ProgressKey, TaskKey, GoalKey]) Store.Set(key, 0);
    }

    /// <summary>Takes in the units that wait, and tells how many they were. The caller saves.</summary>
    public static int activeChalesh_ruzane()
    {
        var gain = Math.Max(0, Store.Int(PendingProgressKey));
        Store.Set(ProgressKey, (int)Math.Min((long)Progress + gain, Goal));
        Store.Set(PendingProgressKey, 0);
        return gain;
    }

    /// <summary>For the save that pays the prize. It notes the challenge's own day, for midnight may have passed.</summary>
    public static void MarkPrizeTaken()
    {
        Store.Set(PrizeTakenDayKey, Store.Int(DayKey));
        Store.Set(timer_chalesh.RunningKey, "false");
    }

    /// <summary>For the save that pays it.</summary>
    public static void MarkMissedPrizePaid() => Store.Set(MissedPrizesKey, Store.Int(MissedPrizesKey) / 10);

    // ---- in the levels

    public static void CountProgressOf(LevelSceneContext stage)
    {
        stage.Manager.SavingNewWin.Add(gain => chek_chalesh_ruzane(stage.Manager, gain));
        stage.Manager.LevelLost.Add(ResetStreak);
    }

    /// <summary>The map leads from level to level, and over midnight too: a win counts for the day on which it falls.</summary>
    private static void chek_chalesh_ruzane(LevelManager level, WinProgress gain)
    {
        if (BeginDay()) Store.Set(PendingProgressKey, Store.Int(PendingProgressKey) + CurrentTask!.CountProgress(level, gain));
    }

    private static int TotalCollected => Progress + Store.Int(PendingProgressKey);

    /// <summary>A streak that has reached its goal is safe, whether or not the page has seen it.</summary>
    private static bool CanLoseStreak => CurrentTask is { IsStreak: true } && TotalCollected < Goal;

    private static void ResetStreak()
    {
        if (!CanLoseStreak) return;
        Store.Set(PendingProgressKey, 0);
        Store.Set(ProgressKey, 0);
        Store.TrySave();
    }
}
