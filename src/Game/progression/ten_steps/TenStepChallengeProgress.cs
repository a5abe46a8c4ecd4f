using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Mechanics;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// Stores the player's progress in the ten-step challenge. Progress from won levels is pending until the main page adds it to the current step.
/// </summary>
public static class TenStepChallengeProgress
{
    /// <summary>The last step. It has no task: a player who reaches it has finished the challenge.</summary>
    public const int LastStep = 10;

    public const string PreviousSeasonStepKey = "karbar_activeinBeforNaghdi";

    private const string HasNewStepToShowKey = "user_step_untold";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>True if the player has reached a new step that must still be announced. After the end of the challenge, steps aren't announced.</summary>
    public static bool HasNewStepToShow => Storage.GetInt(HasNewStepToShowKey) != 0 && !HasChallengeEnded;

    public static bool IsPlayerTakingPart => Player.TenStepChallengeStep is >= 1 and < LastStep;

    /// <summary>True if the server has ended the challenge for all players.</summary>
    public static bool HasChallengeEnded => Storage.GetInt(GameProperties_set.TenStepChallengeStatusKey) == 25;

    public static string GetGoalStorageKey(int step) => $"step{step}_param_ch_big";
    public static string GetProgressStorageKey(int step) => $"user_step_value_chbig_{step}";
    public static string GetPendingProgressStorageKey(int step) => CashChallengeSession.PendingStepCountKey(step);

    public static int GetGoal(int step) => Storage.GetInt(GetGoalStorageKey(step));
    public static int[] AllStepGoals => [.. Enumerable.Range(1, LastStep).Select(GetGoal)];
    public static int GetProgress(int step) => Storage.GetInt(GetProgressStorageKey(step));
    public static float GetProgressFraction(int step) => step >= LastStep ? 1 : ChallengeUiParts.CalculateProgressFraction(GetProgress(step), GetGoal(step));

    /// <summary>
    /// Adds the progress from newly won levels to the current step. If the step is then complete, begins the next one. The caller must save the storage
    /// afterwards.
    /// </summary>
    /// <returns>The progress from the newly won levels, even if the step needed less.</returns>
    public static int activeChalesh_big()
    {
        if (!IsPlayerTakingPart) return 0;
        var step = Player.TenStepChallengeStep;
        var gain = ApplyPendingProgress(step);
        if (!IsStepCompleted(step)) return gain;
        AdvanceStep();
        // The player may have won more levels after completing the old step. Add their progress to the new step, which has just begun.
        if (IsPlayerTakingPart) ApplyPendingProgress(Player.TenStepChallengeStep);
        return gain;
    }

    /// <summary>Begins the next step of the challenge. The caller must save the storage afterwards.</summary>
    public static void AdvanceStep()
    {
        Player.TenStepChallengeStep++;
        Storage.Set(HasNewStepToShowKey, 1);
    }

    public static void MarkNewStepShown()
    {
        if (!HasNewStepToShow) return;
        Storage.Set(HasNewStepToShowKey, 0);
        Storage.TrySave();
    }

    private static int ApplyPendingProgress(int step)
    {
        var gain = Math.Max(0, Storage.GetInt(GetPendingProgressStorageKey(step)));
        Storage.Set(GetProgressStorageKey(step), (int)Math.Min((long)GetProgress(step) + gain, GetGoal(step) >= 1 ? GetGoal(step) : int.MaxValue));
        Storage.Set(GetPendingProgressStorageKey(step), 0);
        return gain;
    }

    // ---- starting again

    /// <summary>Resets the challenge and stores the default goals, once after each season. Also does this at the first start on a new device.</summary>
    public static void ApplySeasonResets()
    {
        if (IsDue("reset_user_step_num_chbig_8aban1405", requiredValue: 1))
        {
            Storage.Set(PreviousSeasonStepKey, Math.Min(Player.TenStepChallengeStep, LastStep - 1));
            Chalesh_Config.set_Chalesh_Config_offline();
            resetChaleshBigDVL_1_to_2();
            resetChaleshBigDVL_3_to_10();
        }
        if (IsDue("reset_user_step_num_chbig_4bahman1404", requiredValue: 1))
        {
            Chalesh_Config.set_Chalesh_Config_offline();
            resetChaleshBigDVL_1_to_2();
        }
        if (IsDue("resetChaleshBigDVL_3to10_ok_4bahman1404", requiredValue: 2)) resetChaleshBigDVL_3_to_10();

        static bool IsDue(string marker, int requiredValue)
        {
            if (Storage.GetInt(marker) >= requiredValue) return false;
            Storage.Set(marker, 5);
            return true;
        }
    }

    public static void reset_ChaleshBig()
    {
        Chalesh_Config.Clear();
        resetChaleshBigDVL_1_to_2();
        resetChaleshBigDVL_3_to_10();
    }

    private static void resetChaleshBigDVL_1_to_2()
    {
        Player.TenStepChallengeStep = 0;
        Storage.Set(HasNewStepToShowKey, 0);
        ClearStepProgress(1, 2);
    }

    private static void resetChaleshBigDVL_3_to_10() => ClearStepProgress(3, LastStep - 1);

    private static void ClearStepProgress(int firstStep, int lastStep)
    {
        for (var step = firstStep; step <= lastStep; step++)
        {
            Storage.Set(GetProgressStorageKey(step), 0);
            Storage.Set(GetPendingProgressStorageKey(step), 0);
        }
    }

    // ---- in the levels

    public static void StartCountingProgressFromWins(LevelMapUi levelMapUi)
    {
        var level = levelMapUi.Manager;
        level.ConfigureCashChallenge(
            TenStepChallengeSettings.Current.cashChallengeV2Enabled, TenStepChallengeSettings.Current.cashChallengeV2EventId, static () => FirstIncompleteStep);
        var step = 0;
        level.SavingNewWin.Add(gain =>
        {
            // This event handler runs before and after the win celebration. Both runs count for the same step, even if the first run completes this step.
            if (gain.IsFirstSaveOfWin) step = FirstIncompleteStep;
            chek_chalesh_Big(level, gain, step);
        });
        level.LevelLost.Add(ResetWinStreak);
    }

    private static void chek_chalesh_Big(LevelManager level, StarGain gain, int step)
    {
        if (level.cashChallenge.Enabled) level.cashChallenge.Win(level, gain);
        else if (step is >= 1 and < LastStep)
            Storage.Set(GetPendingProgressStorageKey(step),
                Storage.GetInt(GetPendingProgressStorageKey(step)) + TenStepChallengeTask.GetTaskForStep(step).CalculateProgressFromWin(level, gain));
    }

    /// <summary>The step for which the next win counts. It can be later than the stored step, which advances only on the main page.</summary>
    private static int FirstIncompleteStep
    {
        get
        {
            var step = Player.TenStepChallengeStep;
            while (step is >= 1 and < LastStep && IsStepCompleted(step)) step++;
            return step;
        }
    }

    private static bool IsStepCompleted(int step) => GetGoal(step) >= 1 && GetTotalProgress(step) >= GetGoal(step);

    private static long GetTotalProgress(int step) => (long)GetProgress(step) + Storage.GetInt(GetPendingProgressStorageKey(step));

    private static bool IsWinStreakTaskActive =>
        FirstIncompleteStep is >= 1 and < LastStep and var step && TenStepChallengeTask.GetTaskForStep(step).IsWinStreakTask;

    private static void ResetWinStreak()
    {
        if (!IsWinStreakTaskActive) return;
        ClearStepProgress(FirstIncompleteStep, FirstIncompleteStep);
        Storage.TrySave();
    }
}
