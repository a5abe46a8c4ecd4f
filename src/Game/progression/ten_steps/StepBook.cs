using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Mechanics;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>
/// The ten steps as the store holds them. Won levels leave their units waiting; the main page takes them in. The caller saves.
/// </summary>
public static class StepBook
{
    /// <summary>The step that asks for nothing more.</summary>
    public const int Top = 10;

    /// <summary>Under which the step that the player had reached in the season before is stored.</summary>
    public const string ActivationKey = "karbar_activeinBeforNaghdi";

    private static Store Store => World.Current.Store;

    public static bool IsClimbing => Player.ChallengeStep is >= 1 and < Top;

    /// <summary>The server has ended the challenge for everybody.</summary>
    public static bool HasEnded => Store.Int(GameProperties_set.StepsKey) == 25;

    public static string GoalKey(int step) => $"step{step}_param_ch_big";
    public static string ValueKey(int step) => $"user_step_value_chbig_{step}";
    public static string WaitingKey(int step) => CashChallengeSession.WaitingKey(step);

    public static int Goal(int step) => Store.Int(GoalKey(step));
    public static int[] Goals => [.. Enumerable.Range(1, Top).Select(Goal)];
    public static int Value(int step) => Store.Int(ValueKey(step));
    public static float Share(int step) => step >= Top ? 1 : ChallengeParts.Share(Value(step), Goal(step));

    /// <summary>Takes in what waits for the current step, and tells how much it was. It climbs one step at most; what is over is lost.</summary>
    public static int activeChalesh_big()
    {
        if (!IsClimbing) return 0;
        var step = Player.ChallengeStep;
        var gain = Math.Max(0, Store.Int(WaitingKey(step)));
        var value = (int)Math.Min((long)Value(step) + gain, int.MaxValue);
        var isDone = Goal(step) >= 1 && value >= Goal(step);
        Store.Set(ValueKey(step), isDone ? Goal(step) : value);
        if (isDone) Player.ChallengeStep++;
        for (var one = 1; one < Top; one++) Store.Set(WaitingKey(one), 0);
        return gain;
    }

    // ---- beginning anew

    /// <summary>Each of these ended a season, once on every device. On a new one they bring the first goals.</summary>
    public static void Migrate()
    {
        if (IsDue("reset_user_step_num_chbig_8aban1405", below: 1))
        {
            Store.Set(ActivationKey, Math.Min(Player.ChallengeStep, Top - 1));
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
        Chalesh_Config.Forget();
        resetChaleshBigDVL_1_to_2();
        resetChaleshBigDVL_3_to_10();
    }

    private static void resetChaleshBigDVL_1_to_2()
    {
        Player.ChallengeStep = 0;
        Clear(1, 2);
    }

    private static void resetChaleshBigDVL_3_to_10() => Clear(3, Top - 1);

    private static void Clear(int first, int last)
    {
        for (var step = first; step <= last; step++)
        {
            Store.Set(ValueKey(step), 0);
            Store.Set(WaitingKey(step), 0);
        }
    }

    // ---- in the levels

    public static void Join(LevelStage stage)
    {
        stage.Streaks.Add(static () => IsStreakOpen && Collected > 0);
        var level = stage.Manager;
        level.cashChallengeV2Enabled = StepSettings.Current.cashChallengeV2Enabled;
        level.cashChallengeV2EventId = StepSettings.Current.cashChallengeV2EventId;
        level.StoringNewWin.Add(gain => chek_chalesh_Big(level, gain));
        level.Lost.Add(BreakStreak);
    }

    private static void chek_chalesh_Big(LevelManager level, WinGain gain)
    {
        var step = Player.ChallengeStep;
        if (level.cashChallenge.Enabled) level.cashChallenge.Win(level, gain);
        else if (IsClimbing) Store.Set(WaitingKey(step), Store.Int(WaitingKey(step)) + StepKind.Of(step).Collected(level, gain));
    }

    /// <summary>For the current step, seen or not.</summary>
    private static int Collected => Value(Player.ChallengeStep) + Store.Int(WaitingKey(Player.ChallengeStep));

    /// <summary>A streak that has reached its goal is safe, whether or not the page has seen it.</summary>
    private static bool IsStreakOpen => IsClimbing && StepKind.Of(Player.ChallengeStep).IsStreak && Collected < Goal(Player.ChallengeStep);

    private static void BreakStreak()
    {
        if (!IsStreakOpen) return;
        Clear(Player.ChallengeStep, Player.ChallengeStep);
        Store.TrySave();
    }
}
