using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>The big challenge of an event while levels are played: a win stores what was collected, a loss drops it.</summary>
public sealed class CashChallengeSession
{
    private const int StarStep = 1;
    private const int FlagStep = 7;
    private const int MapStep = 9;

    /// <summary>Under which the event that counts now is stored; empty for none.</summary>
    public const string EventKey = "cash_v2.ui_event";

    private readonly CashChallengeAttempt attempt = new();

    /// <summary>The level is won: nothing can cost it its flag any more.</summary>
    private bool isLevelWon;

    private static Store Store => World.Current.Store;

    /// <inheritdoc cref="LevelManager.ConfigureCashChallenge"/>
    internal Func<int> GetCurrentStep { get; set; } = static () => Player.ChallengeStep;

    /// <summary>The event counts by itself; else the older counts of the level do.</summary>
    public bool Enabled => attempt.Enabled;

    public bool Open => attempt.Open;
    public uint Generation => attempt.Generation;

    /// <summary>Under which an event counts the won levels in a row toward its next flag.</summary>
    public static string FlagKey(string eventId) => $"cash_v2.{eventId}.flag_streak";

    /// <summary>Under which it notes that a flag was earned and not yet shown.</summary>
    public static string NewFlagKey(string eventId) => $"cash_v2.{eventId}.flag_ui_pending";

    /// <summary>Under which won levels leave what they have collected for a step, until the main page takes it in.</summary>
    public static string PendingCountKey(int step) => $"chbig_tedadBeforLevel_{step}";

    /// <summary>Won levels in a row toward the next flag.</summary>
    public int FlagStreak => attempt.EventId.Length > 0 ? Store.Int(FlagKey(attempt.EventId)) : 0;

    /// <summary>They end with this level, unless it is won.</summary>
    public bool IsStreakAtStake => attempt is { Open: true, Step: FlagStep } && !isLevelWon && FlagStreak > 0;

    public int Count(int step) => attempt.Count(step);
    public void Add(int step, int amount, uint generation) => attempt.Add(step, amount, generation);
    public void Discard() => attempt.Discard();

    public void Begin(LevelManager manager)
    {
        Fail();
        isLevelWon = false;
        attempt.Begin(manager.cashChallengeV2Enabled, manager.cashChallengeV2EventId, GetCurrentStep());
        Store.Set(EventKey, attempt.Enabled ? attempt.EventId : "");
        if (attempt is { Enabled: true, EventId: "" }) Log.Error("Cash challenge V2 requires an event ID; no new-event progress will be saved.");
    }

    public void Fail()
    {
        if (!attempt.Open) return;
        if (attempt.Step == FlagStep && !isLevelWon)
        {
            StoreFlagStreak(streak: 0, earned: false);
            Store.TrySave();
        }
        attempt.Discard();
    }

    /// <summary>Stores what was counted since the last call: the celebration goes on counting.</summary>
    public void Win(LevelManager manager, WinProgress gain)
    {
        if (!attempt.Open) return;
        isLevelWon = true;
        // The event or its step may have changed while the level was played. What the celebration adds belongs to the step of its win.
        if (!manager.cashChallengeV2Enabled || manager.cashChallengeV2EventId != attempt.EventId || (gain.IsFirstSave && GetCurrentStep() != attempt.Step))
        {
            attempt.Discard();
            return;
        }
        var count = attempt.Step switch
        {
            StarStep => gain.NewStars,
            FlagStep => gain.IsFirstSave ? WinFlag() : 0,
            MapStep => 0,
            _ => attempt.TakeCount(),
        };
        var total = PendingCountKey(attempt.Step);
        if (count > 0) Store.Set(total, Store.Int(total) + count);
        Store.TrySave();
    }

    private int WinFlag()
    {
        var earned = CashChallengeRules.WinFlag(FlagStreak, out var streak);
        StoreFlagStreak(streak, earned);
        return earned ? 1 : 0;
    }

    private void StoreFlagStreak(int streak, bool earned)
    {
        Store.Set(FlagKey(attempt.EventId), streak);
        Store.Set(NewFlagKey(attempt.EventId), earned ? 1 : 0);
    }
}
