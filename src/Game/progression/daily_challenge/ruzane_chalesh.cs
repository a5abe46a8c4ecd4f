using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Stores the state of the daily challenge. Progress from won levels is pending until the main page adds it to the challenge.</summary>
public static class ruzane_chalesh
{
    public const int PrizeCoins = 100;

    /// <summary>The key for the day of the year on which the latest challenge began.</summary>
    public const string ChallengeDayKey = "last_Daily_chalesh";

    private const string TaskNumberKey = "chaleshRuzane_active", GoalKey = "chaleshTedad_lazem", ProgressKey = "ch_gerefteShodeTotal";
    private const string PendingProgressKey = "ch_tedadBeforLevel", PrizeTakenDayKey = "numChalesh_done";
    private const string UnclaimedPrizesKey = "ch_prize_owed";

    /// <summary>Unclaimed prizes are stored as the digits of one number. From this value on, no digit is added, because the number could overflow.</summary>
    private const int MaxUnclaimedPrizesValue = 100_000_000;

    private const string PurchaseCountAtStartKey = "tedaKharidGhablChalesh";

    private static KeyValueStorage Storage => World.Current.Storage;
    private static DateTime Now => World.Current.Clock.LocalTime;

    /// <summary>The task of the current challenge. Null if no challenge has ever begun.</summary>
    public static DailyChallengeTask? CurrentTask => DailyChallengeTask.WeekTasks.ElementAtOrDefault(Storage.GetInt(TaskNumberKey) - 1);

    public static int Goal => Storage.GetInt(GoalKey);
    public static int Progress => Storage.GetInt(ProgressKey);
    public static float ProgressFraction => ChallengeUiParts.CalculateProgressFraction(Progress, Goal);
    public static int percent_Chalesh_progres_curr => Goal > 0 ? (int)Math.Round(Progress * 100.0 / Goal, MidpointRounding.ToEven) : 0;

    /// <summary>True if a challenge has begun and the player hasn't taken its prize yet.</summary>
    public static bool IsActive => Goal > 0 && Storage.GetInt(TaskNumberKey) > 0 && Storage.GetInt(PrizeTakenDayKey) != Storage.GetInt(ChallengeDayKey);

    public static bool IsPrizeWaiting => IsActive && Progress >= Goal;

    /// <summary>The latest task that the player has completed on an earlier day without taking the prize. Null if there is none.</summary>
    public static DailyChallengeTask? UnclaimedPrizeTask => DailyChallengeTask.WeekTasks.ElementAtOrDefault(Storage.GetInt(UnclaimedPrizesKey) % 10 - 1);

    public static bool HasBegunToday => Storage.GetInt(ChallengeDayKey) == Now.DayOfYear;
    public static int PurchasesToday => group_mgr.PurchaseCount - Storage.GetInt(PurchaseCountAtStartKey);

    /// <summary>Begins today's challenge, unless it has already begun. The caller must save the storage afterwards.</summary>
    /// <returns>False if the player has already taken today's prize, or is too new to have a challenge.</returns>
    public static bool TryBeginDay()
    {
        if (Player.HighestLevel <= 0) return false;
        if (!HasBegunToday)
        {
            // If the previous challenge's prize is still waiting, keep it for later. Each digit of the stored number is the weekday of one unclaimed prize.
            if (IsActive && TotalProgress >= Goal && Storage.GetInt(UnclaimedPrizesKey) < MaxUnclaimedPrizesValue)
                Storage.Set(UnclaimedPrizesKey, Storage.GetInt(UnclaimedPrizesKey) * 10 + CurrentTask!.WeekdayNumber);
            Storage.Set(timer_chalesh.IsTimerRunningKey, "true");
            Storage.Set(ChallengeDayKey, Now.DayOfYear);
            Storage.Set(PurchaseCountAtStartKey, group_mgr.PurchaseCount);
            reset_ChaleshRuzane();
        }
        var task = DailyChallengeTask.GetTaskForDay(Now.DayOfWeek);
        Storage.Set(TaskNumberKey, task.WeekdayNumber);
        if (Goal <= 0) Storage.Set(GoalKey, World.Current.GameplayRandom.PickItem(task.PossibleGoals(DailyChallengeGoals.Current)));
        return IsActive;
    }

    private static void reset_ChaleshRuzane()
    {
        foreach (var key in (ReadOnlySpan<string>)[PendingProgressKey, ProgressKey, TaskNumberKey, GoalKey]) Storage.Set(key, 0);
    }

    /// <summary>Adds the pending progress to the challenge, and returns how much progress was pending. The caller must save the storage afterwards.</summary>
    public static int activeChalesh_ruzane()
    {
        var gain = Math.Max(0, Storage.GetInt(PendingProgressKey));
        Storage.Set(ProgressKey, (int)Math.Min((long)Progress + gain, Goal));
        Storage.Set(PendingProgressKey, 0);
        return gain;
    }

    /// <summary>Marks the prize as taken. The caller must save this together with the prize.</summary>
    public static void MarkPrizeTaken()
    {
        // Store the day on which the challenge began, not today's date, because midnight may have passed since then.
        Storage.Set(PrizeTakenDayKey, Storage.GetInt(ChallengeDayKey));
        Storage.Set(timer_chalesh.IsTimerRunningKey, "false");
    }

    /// <summary>
    /// Removes the latest unclaimed prize, which is the last digit of the stored number. The caller must write this change to disk together with the player's
    /// new coins.
    /// </summary>
    public static void RemoveUnclaimedPrize() => Storage.Set(UnclaimedPrizesKey, Storage.GetInt(UnclaimedPrizesKey) / 10);

    // ---- in the levels

    public static void SubscribeToWins(LevelMapUi levelMapUi)
    {
        levelMapUi.Manager.SavingNewWin.Add(gain => chek_chalesh_ruzane(levelMapUi.Manager, gain));
        levelMapUi.Manager.LevelLost.Add(ResetStreak);
    }

    /// <summary>Stores the progress from a won level. If the player has continued to play after midnight, the win counts for the new day.</summary>
    private static void chek_chalesh_ruzane(LevelManager level, StarGain gain)
    {
        if (TryBeginDay()) Storage.Set(PendingProgressKey, Storage.GetInt(PendingProgressKey) + CurrentTask!.CalculateProgressFromWin(level, gain));
    }

    private static int TotalProgress => Progress + Storage.GetInt(PendingProgressKey);

    /// <summary>True if losing a level sets the progress to 0. Once the goal is reached, the progress stays.</summary>
    private static bool CanLoseStreak => CurrentTask is { IsWinStreakTask: true } && TotalProgress < Goal;

    private static void ResetStreak()
    {
        if (!CanLoseStreak) return;
        Storage.Set(PendingProgressKey, 0);
        Storage.Set(ProgressKey, 0);
        Storage.TrySave();
    }
}
