using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>The big challenge of an event while levels are played: a win stores what was collected, a loss drops it.</summary>
public sealed class CashChallengeSession
{
    private const int StarChallengeStep = 1;
    private const int FlagChallengeStep = 7;
    private const int MapChallengeStep = 9;

    /// <summary>Under which the event that counts now is stored; empty for none.</summary>
    public const string CurrentEventIdKey = "cash_v2.ui_event";

    private readonly CashChallengeAttempt attempt = new();

    /// <summary>The level is won: nothing can cost it its flag any more.</summary>
    private bool isCurrentLevelWon;

    private static KeyValueStorage Store => World.Current.Store;

    /// <inheritdoc cref="LevelManager.ConfigureCashChallenge"/>
    internal Func<int> GetCurrentChallengeStep { get; set; } = static () => Player.TenStepChallengeStep;

    /// <summary>The event counts by itself; else the older counts of the level do.</summary>
    public bool Enabled => attempt.Enabled;

    public bool Open => attempt.Open;
    public uint Generation => attempt.Generation;

    /// <summary>Under which an event counts the won levels in a row toward its next flag.</summary>
    public static string FlagKey(string eventId) => $"cash_v2.{eventId}.flag_streak";

    /// <summary>Under which it notes that a flag was earned and not yet shown.</summary>
    public static string UnseenFlagKey(string eventId) => $"cash_v2.{eventId}.flag_ui_pending";

    /// <summary>Under which won levels leave what they have collected for a step, until the main page takes it in.</summary>
    public static string PendingStepCountKey(int step) => $"chbig_tedadBeforLevel_{step}";

    /// <summary>Won levels in a row toward the next flag.</summary>
    public int FlagStreak => attempt.EventId.Length > 0 ? Store.GetInt(FlagKey(attempt.EventId)) : 0;

    /// <summary>They end with this level, unless it is won.</summary>
    public bool CanLevelEndFlagStreak => attempt is { Open: true, Step: FlagChallengeStep } && !isCurrentLevelWon && FlagStreak > 0;

    public int Count(int step) => attempt.Count(step);
    public void Add(int step, int amount, uint generation) => attempt.Add(step, amount, generation);
    public void Discard() => attempt.Discard();

    public void Begin(LevelManager manager)
    {
        Fail();
        isCurrentLevelWon = false;
        attempt.Begin(manager.cashChallengeV2Enabled, manager.cashChallengeV2EventId, GetCurrentChallengeStep());
        Store.Set(CurrentEventIdKey, attempt.Enabled ? attempt.EventId : "");
        if (attempt is { Enabled: true, EventId: "" }) Log.Error("Cash challenge V2 requires an event ID; no new-event progress will be saved.");
    }

    public void Fail()
    {
        if (!attempt.Open) return;
        if (attempt.Step == FlagChallengeStep && !isCurrentLevelWon)
        {
            SaveFlagStreak(streak: 0, isFlagEarned: false);
            Store.TrySave();
        }
        attempt.Discard();
    }

    /// <summary>Stores what was counted since the last call: the celebration goes on counting.</summary>
    public void Win(LevelManager manager, SavedWinProgress winProgress)
    {
        if (!attempt.Open) return;
        isCurrentLevelWon = true;
        // The event or its step may have changed while the level was played. What the celebration adds belongs to the step of its win.
        if (!manager.cashChallengeV2Enabled || manager.cashChallengeV2EventId != attempt.EventId || (winProgress.IsFirstSave && GetCurrentChallengeStep() != attempt.Step))
        {
            attempt.Discard();
            return;
        }
        var count = attempt.Step switch
        {
            StarChallengeStep => winProgress.NewStars,
            FlagChallengeStep => winProgress.IsFirstSave ? WinFlag() : 0,
            MapChallengeStep => 0,
            _ => attempt.TakeCollectedCount(),
        };
        var pendingCountKey = PendingStepCountKey(attempt.Step);
        if (count > 0) Store.Set(pendingCountKey, Store.GetInt(pendingCountKey) + count);
        Store.TrySave();
    }

    private int WinFlag()
    {
        var isFlagEarned = CashChallengeRules.WinFlag(FlagStreak, out var streak);
        SaveFlagStreak(streak, isFlagEarned);
        return isFlagEarned ? 1 : 0;
    }

    private void SaveFlagStreak(int streak, bool isFlagEarned)
    {
        Store.Set(FlagKey(attempt.EventId), streak);
        Store.Set(UnseenFlagKey(attempt.EventId), isFlagEarned ? 1 : 0);
    }
}
