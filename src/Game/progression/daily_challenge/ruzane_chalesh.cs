using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The challenge of the day as the store holds it. Won levels leave their units waiting; the main page takes them in.</summary>
public static class ruzane_chalesh
{
    public const int Prize = 100;

    /// <summary>Under which the day of the year is stored on which the last one began.</summary>
    public const string DayKey = "last_Daily_chalesh";

    private const string KindKey = "chaleshRuzane_active", GoalKey = "chaleshTedad_lazem", ProgressKey = "ch_gerefteShodeTotal";
    private const string WaitingKey = "ch_tedadBeforLevel", TakenKey = "numChalesh_done";
    private const string OwedKey = "ch_prize_owed";

    /// <summary>No further digit would fit.</summary>
    private const int MostOwed = 100_000_000;

    private const string PurchasesBeforeKey = "tedaKharidGhablChalesh";

    private static Store Store => World.Current.Store;
    private static DateTime Now => World.Current.Clock.LocalNow;

    /// <summary>Null before the first day has begun.</summary>
    public static DailyKind? Kind => DailyKind.Week.ElementAtOrDefault(Store.Int(KindKey) - 1);

    public static int Goal => Store.Int(GoalKey);
    public static int Progress => Store.Int(ProgressKey);
    public static float Share => ChallengeParts.Share(Progress, Goal);
    public static int percent_Chalesh_progres_curr => Goal > 0 ? (int)Math.Round(Progress * 100.0 / Goal, MidpointRounding.ToEven) : 0;

    /// <summary>A challenge has begun, and its prize has not been taken.</summary>
    public static bool IsOn => Goal > 0 && Store.Int(KindKey) > 0 && Store.Int(TakenKey) != Store.Int(DayKey);

    public static bool PrizeWaits => IsOn && Progress >= Goal;

    /// <summary>The last challenge of an earlier day that was won, and whose prize was not taken on that day.</summary>
    public static DailyKind? Owed => DailyKind.Week.ElementAtOrDefault(Store.Int(OwedKey) % 10 - 1);

    public static bool IsOfToday => Store.Int(DayKey) == Now.DayOfYear;
    public static int PurchasesToday => group_mgr.Purchases - Store.Int(PurchasesBeforeKey);

    /// <summary>Begins today's challenge unless it has begun; false when there is none to play. The caller saves.</summary>
    public static bool Begin()
    {
        if (Player.HighestLevel <= 0) return false;
        if (!IsOfToday)
        {
            // A digit for each: somebody may win day after day and never look at the page.
            if (IsOn && Collected >= Goal && Store.Int(OwedKey) < MostOwed) Store.Set(OwedKey, Store.Int(OwedKey) * 10 + Kind!.Number);
            Store.Set(timer_chalesh.RunningKey, "true");
            Store.Set(DayKey, Now.DayOfYear);
            Store.Set(PurchasesBeforeKey, group_mgr.Purchases);
            reset_ChaleshRuzane();
        }
        var kind = DailyKind.Of(Now.DayOfWeek);
        Store.Set(KindKey, kind.Number);
        if (Goal <= 0) Store.Set(GoalKey, World.Current.Rules.Pick(kind.Goals(DailyGoals.Current)));
        return IsOn;
    }

    private static void reset_ChaleshRuzane()
    {
        foreach (var key in (ReadOnlySpan<string>)[WaitingKey, ProgressKey, KindKey, GoalKey]) Store.Set(key, 0);
    }

    /// <summary>Takes in the units that wait, and tells how many they were. The caller saves.</summary>
    public static int activeChalesh_ruzane()
    {
        var gain = Math.Max(0, Store.Int(WaitingKey));
        Store.Set(ProgressKey, (int)Math.Min((long)Progress + gain, Goal));
        Store.Set(WaitingKey, 0);
        return gain;
    }

    /// <summary>For the save that pays the prize. It notes the challenge's own day, for midnight may have passed.</summary>
    public static void MarkTaken()
    {
        Store.Set(TakenKey, Store.Int(DayKey));
        Store.Set(timer_chalesh.RunningKey, "false");
    }

    /// <summary>For the save that pays it.</summary>
    public static void MarkOwedPaid() => Store.Set(OwedKey, Store.Int(OwedKey) / 10);

    // ---- in the levels

    public static void Join(LevelStage stage)
    {
        stage.Manager.StoringNewWin.Add(gain => chek_chalesh_ruzane(stage.Manager, gain));
        stage.Manager.Lost.Add(BreakStreak);
    }

    /// <summary>The map leads from level to level, and over midnight too: a win counts for the day on which it falls.</summary>
    private static void chek_chalesh_ruzane(LevelManager level, WinGain gain)
    {
        if (Begin()) Store.Set(WaitingKey, Store.Int(WaitingKey) + Kind!.Collected(level, gain));
    }

    private static int Collected => Progress + Store.Int(WaitingKey);

    /// <summary>A streak that has reached its goal is safe, whether or not the page has seen it.</summary>
    private static bool IsStreakOpen => Kind is { IsStreak: true } && Collected < Goal;

    private static void BreakStreak()
    {
        if (!IsStreakOpen) return;
        Store.Set(WaitingKey, 0);
        Store.Set(ProgressKey, 0);
        Store.TrySave();
    }
}
