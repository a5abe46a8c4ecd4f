using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Mechanics;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// The ten steps as the store holds them. Won levels leave their units waiting; the main page takes them in. The caller saves.
/// </summary>
public static class TenStepChallengeProgress
{
    /// <summary>The step that asks for nothing more.</summary>
    public const int LastStep = 10;

    /// <summary>Under which the step that the player had reached in the season before is stored.</summary>
    public const string PreviousSeasonStepKey = "karbar_activeinBeforNaghdi";

    private const string UnseenStepKey = "user_step_untold";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The player has reached a step, and has not seen it since.</summary>
    public static bool HasUnseenStep => Store.GetInt(UnseenStepKey) != 0;

    public static bool IsInProgress => Player.TenStepChallengeStep is >= 1 and < LastStep;

    /// <summary>The server has ended the challenge for everybody.</summary>
    public static bool HasChallengeEnded => Store.GetInt(GameProperties_set.TenStepChallengeStatusKey) == 25;

    public static string GetGoalKey(int step) => $"step{step}_param_ch_big";
    public static string GetProgressKey(int step) => $"user_step_value_chbig_{step}";
    public static string GetPendingProgressKey(int step) => CashChallengeSession.PendingStepCountKey(step);

    public static int GetGoal(int step) => Store.GetInt(GetGoalKey(step));
    public static int[] AllStepGoals => [.. Enumerable.Range(1, LastStep).Select(GetGoal)];
    public static int Progress(int step) => Store.GetInt(GetProgressKey(step));
    public static float GetProgressFraction(int step) => step >= LastStep ? 1 : ChallengeUiParts.CalculateFraction(Progress(step), GetGoal(step));

    /// <summary>
    /// Takes in what waits for the current step, and tells how much it was. It climbs one step at most, with what was won
    /// for the next since; what one win has brought too much is lost.
    /// </summary>
    public static int activeChalesh_big()
    {
        if (!IsInProgress) return 0;
        var step = Player.TenStepChallengeStep;
        var gain = AddPendingProgress(step);
        if (!IsStepCompleted(step)) return gain;
        AdvanceStep();
        if (IsInProgress) AddPendingProgress(Player.TenStepChallengeStep);
        return gain;
    }

    /// <summary>The caller saves.</summary>
    public static void AdvanceStep()
    {
        Player.TenStepChallengeStep++;
        Store.Set(UnseenStepKey, 1);
    }

    public static void MarkStepSeen()
    {
        if (!HasUnseenStep) return;
        Store.Set(UnseenStepKey, 0);
        Store.TrySave();
    }

    private static int AddPendingProgress(int step)
    {
        var gain = Math.Max(0, Store.GetInt(GetPendingProgressKey(step)));
        Store.Set(GetProgressKey(step), (int)Math.Min((long)Progress(step) + gain, GetGoal(step) >= 1 ? GetGoal(step) : int.MaxValue));
        Store.Set(GetPendingProgressKey(step), 0);
        return gain;
    }

    // ---- beginning anew

    /// <summary>Each of these ended a season, once on every device. On a new one they bring the first goals.</summary>
    public static void ApplySeasonResets()
    {
        if (IsDue("reset_user_step_num_chbig_8aban1405", requiredValue: 1))
        {
            Store.Set(PreviousSeasonStepKey, Math.Min(Player.TenStepChallengeStep, LastStep - 1));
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
            if (Store.GetInt(marker) >= requiredValue) return false;
            Store.Set(marker, 5);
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
        Store.Set(UnseenStepKey, 0);
        ClearStepProgress(1, 2);
    }

    private static void resetChaleshBigDVL_3_to_10() => ClearStepProgress(3, LastStep - 1);

    private static void ClearStepProgress(int firstStep, int lastStep)
    {
        for (var step = firstStep; step <= lastStep; step++)
        {
            Store.Set(GetProgressKey(step), 0);
            Store.Set(GetPendingProgressKey(step), 0);
        }
    }

    // ---- in the levels

    public static void SubscribeToWins(LevelSceneContext levelScene)
    {
        var level = levelScene.Manager;
        level.ConfigureCashChallenge(TenStepChallengeSettings.Current.cashChallengeV2Enabled, TenStepChallengeSettings.Current.cashChallengeV2EventId, static () => CurrentStepForWins);
        var step = 0;
        level.SavingNewWin.Add(gain =>
        {
            // What the celebration adds belongs to the same step as its win.
            if (gain.IsFirstSave) step = CurrentStepForWins;
            chek_chalesh_Big(level, gain, step);
        });
        level.LevelLost.Add(ResetStreak);
    }

    private static void chek_chalesh_Big(LevelManager level, SavedWinProgress gain, int step)
    {
        if (level.cashChallenge.Enabled) level.cashChallenge.Win(level, gain);
        else if (step is >= 1 and < LastStep) Store.Set(GetPendingProgressKey(step), Store.GetInt(GetPendingProgressKey(step)) + TenStepChallengeTask.GetTaskForStep(step).CountWinProgress(level, gain));
    }

    /// <summary>For which a win counts: the page may not have seen yet that those before it are reached.</summary>
    private static int CurrentStepForWins
    {
        get
        {
            var step = Player.TenStepChallengeStep;
            while (step is >= 1 and < LastStep && IsStepCompleted(step)) step++;
            return step;
        }
    }

    private static bool IsStepCompleted(int step) => GetGoal(step) >= 1 && GetTotalProgress(step) >= GetGoal(step);

    /// <summary>Seen by the page or not.</summary>
    private static long GetTotalProgress(int step) => (long)Progress(step) + Store.GetInt(GetPendingProgressKey(step));

    private static bool CanLoseStreak => CurrentStepForWins is >= 1 and < LastStep and var step && TenStepChallengeTask.GetTaskForStep(step).IsWinStreakTask;

    /// <summary>A streak that has reached its goal is safe.</summary>
    private static void ResetStreak()
    {
        if (!CanLoseStreak) return;
        ClearStepProgress(CurrentStepForWins, CurrentStepForWins);
        Store.TrySave();
    }
}
