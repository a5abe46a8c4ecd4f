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

    private const string UntoldKey = "user_step_untold";

    private static Store Store => World.Current.Store;

    /// <summary>The player has reached a step, and has not seen it since.</summary>
    public static bool IsUntold => Store.Int(UntoldKey) != 0;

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

    /// <summary>
    /// Takes in what waits for the current step, and tells how much it was. It climbs one step at most, with what was won
    /// for the next since; what one win has brought too much is lost.
    /// </summary>
    public static int activeChalesh_big()
    {
        if (!IsClimbing) return 0;
        var step = Player.ChallengeStep;
        var gain = TakeIn(step);
        if (!IsReached(step)) return gain;
        Climb();
        if (IsClimbing) TakeIn(Player.ChallengeStep);
        return gain;
    }

    /// <summary>The caller saves.</summary>
    public static void Climb()
    {
        Player.ChallengeStep++;
        Store.Set(UntoldKey, 1);
    }

    public static void MarkTold()
    {
        if (!IsUntold) return;
        Store.Set(UntoldKey, 0);
        Store.TrySave();
    }

    private static int TakeIn(int step)
    {
        var gain = Math.Max(0, Store.Int(WaitingKey(step)));
        Store.Set(ValueKey(step), (int)Math.Min((long)Value(step) + gain, Goal(step) >= 1 ? Goal(step) : int.MaxValue));
        Store.Set(WaitingKey(step), 0);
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
        Store.Set(UntoldKey, 0);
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
        var level = stage.Manager;
        level.JoinEvent(StepSettings.Current.cashChallengeV2Enabled, StepSettings.Current.cashChallengeV2EventId, static () => StepToClimb);
        var step = 0;
        level.StoringNewWin.Add(gain =>
        {
            // What the celebration adds belongs to the same step as its win.
            if (gain.IsWin) step = StepToClimb;
            chek_chalesh_Big(level, gain, step);
        });
        level.Lost.Add(BreakStreak);
    }

    private static void chek_chalesh_Big(LevelManager level, WinGain gain, int step)
    {
        if (level.cashChallenge.Enabled) level.cashChallenge.Win(level, gain);
        else if (step is >= 1 and < Top) Store.Set(WaitingKey(step), Store.Int(WaitingKey(step)) + StepKind.Of(step).Collected(level, gain));
    }

    /// <summary>For which a win counts: the page may not have seen yet that those before it are reached.</summary>
    private static int StepToClimb
    {
        get
        {
            var step = Player.ChallengeStep;
            while (step is >= 1 and < Top && IsReached(step)) step++;
            return step;
        }
    }

    private static bool IsReached(int step) => Goal(step) >= 1 && Collected(step) >= Goal(step);

    /// <summary>Seen by the page or not.</summary>
    private static long Collected(int step) => (long)Value(step) + Store.Int(WaitingKey(step));

    private static bool IsStreakOpen => StepToClimb is >= 1 and < Top and var step && StepKind.Of(step).IsStreak;

    /// <summary>A streak that has reached its goal is safe.</summary>
    private static void BreakStreak()
    {
        if (!IsStreakOpen) return;
        Clear(StepToClimb, StepToClimb);
        Store.TrySave();
    }
}
