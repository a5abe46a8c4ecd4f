using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Mechanics;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// The ten steps as the store holds them. Won levels leave their units waiting; the main page takes them in. The caller saves.
/// </summary>
public static class StepProgress
{
    /// <summary>The step that asks for nothing more.</summary>
    public const int LastStep = 10;

    /// <summary>Under which the step that the player had reached in the season before is stored.</summary>
    public const string PreviousSeasonStepKey = "karbar_activeinBeforNaghdi";

    private const string UnseenStepKey = "user_step_untold";

    private static Store Store => World.Current.Store;

    /// <summary>The player has reached a step, and has not seen it since.</summary>
    public static bool HasUnseenStep => Store.Int(UnseenStepKey) != 0;

    public static bool IsInProgress => Player.ChallengeStep is >= 1 and < LastStep;

    /// <summary>The server has ended the challenge for everybody.</summary>
    public static bool HasEnded => Store.Int(GameProperties_set.TenStepsStatusKey) == 25;

    public static string GoalKey(int step) => $"step{step}_param_ch_big";
    public static string ProgressKey(int step) => $"user_step_value_chbig_{step}";
    public static string PendingProgressKey(int step) => CashChallengeSession.PendingCountKey(step);

    public static int Goal(int step) => Store.Int(GoalKey(step));
    public static int[] Goals => [.. Enumerable.Range(1, LastStep).Select(Goal)];
    public static int Progress(int step) => Store.Int(ProgressKey(step));
    public static float ProgressFraction(int step) => step >= LastStep ? 1 : ChallengeUiParts.Fraction(Progress(step), Goal(step));

    /// <summary>
    /// Takes in what waits for the current step, and tells how much it was. It climbs one step at most, with what was won
    /// for the next since; what one win has brought too much is lost.
    /// </summary>
    public static int activeChalesh_big()
    {
        if (!IsInProgress) return 0;
        var step = Player.ChallengeStep;
        var gain = AddPendingProgress(step);
        if (!IsStepReached(step)) return gain;
        AdvanceStep();
        if (IsInProgress) AddPendingProgress(Player.ChallengeStep);
        return gain;
    }

    /// <summary>The caller saves.</summary>
    public static void AdvanceStep()
    {
        Player.ChallengeStep++;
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
        var gain = Math.Max(0, Store.Int(PendingProgressKey(step)));
        Store.Set(ProgressKey(step), (int)Math.Min((long)Progress(step) + gain, Goal(step) >= 1 ? Goal(step) : int.MaxValue));
        Store.Set(PendingProgressKey(step), 0);
        return gain;
    }

    // ---- beginning anew

    /// <summary>Each of these ended a season, once on every device. On a new one they bring the first goals.</summary>
    public static void Migrate()
    {
        if (IsDue("reset_user_step_num_chbig_8aban1405", below: 1))
        {
            Store.Set(PreviousSeasonStepKey, Math.Min(Player.ChallengeStep, LastStep - 1));
            Chalesh_Config.set_Chalesh_Config_offline();
            resetChaleshBigDVL_1_to_2();
            resetChaleshBigDVL_3_to_10();
        }
        if (IsDue("reset_user_step_num_chbig_4bahman1404", below: 1))
        {
            Chalesh_Config.set_Chalesh_Config_offline();
            resetChaleshBigDVL_1_to_2();
        }
        if (IsDue("resetChaleshBigDVL_3to10_ok_4bahman1404", below: 2)) resetChaleshBigDVL_3_to_10();

        static bool IsDue(string marker, int below)
        {
            if (Store.Int(marker) >= below) return false;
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
        Player.ChallengeStep = 0;
        Store.Set(UnseenStepKey, 0);
        ClearSteps(1, 2);
    }

    private static void resetChaleshBigDVL_3_to_10() => ClearSteps(3, LastStep - 1);

    private static void ClearSteps(int first, int last)
    {
        for (var step = first; step <= last; step++)
        {
            Store.Set(ProgressKey(step), 0);
            Store.Set(PendingProgressKey(step), 0);
        }
    }

    // ---- in the levels

    public static void CountProgressOf(LevelSceneContext stage)
    {
        var level = stage.Manager;
        level.ConfigureCashChallenge(StepSettings.Current.cashChallengeV2Enabled, StepSettings.Current.cashChallengeV2EventId, static () => StepForNewWins);
        var step = 0;
        level.SavingNewWin.Add(gain =>
        {
            // What the celebration adds belongs to the same step as its win.
            if (gain.IsFirstSave) step = StepForNewWins;
            chek_chalesh_Big(level, gain, step);
        });
        level.LevelLost.Add(ResetStreak);
    }

    private static void chek_chalesh_Big(LevelManager level, WinProgress gain, int step)
    {
        if (level.cashChallenge.Enabled) level.cashChallenge.Win(level, gain);
        else if (step is >= 1 and < LastStep) Store.Set(PendingProgressKey(step), Store.Int(PendingProgressKey(step)) + StepTask.ForStep(step).CountProgress(level, gain));
    }

    /// <summary>For which a win counts: the page may not have seen yet that those before it are reached.</summary>
    private static int StepForNewWins
    {
        get
        {
            var step = Player.ChallengeStep;
            while (step is >= 1 and < LastStep && IsStepReached(step)) step++;
            return step;
        }
    }

    private static bool IsStepReached(int step) => Goal(step) >= 1 && TotalCollected(step) >= Goal(step);

    /// <summary>Seen by the page or not.</summary>
    private static long TotalCollected(int step) => (long)Progress(step) + Store.Int(PendingProgressKey(step));

    private static bool CanLoseStreak => StepForNewWins is >= 1 and < LastStep and var step && StepTask.ForStep(step).IsStreak;

    /// <summary>A streak that has reached its goal is safe.</summary>
    private static void ResetStreak()
    {
        if (!CanLoseStreak) return;
        ClearSteps(StepForNewWins, StepForNewWins);
        Store.TrySave();
    }
}
