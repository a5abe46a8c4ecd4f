using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Counts the progress in the ten-step challenge during a special event. Lost levels don't count.</summary>
public sealed class CashChallengeSession
{
    private const int StarChallengeStep = 1;
    private const int FlagChallengeStep = 7;
    private const int MapChallengeStep = 9;

    /// <summary>The storage key for the ID of the current special event. The stored ID is empty if no event is active.</summary>
    public const string CurrentEventIdKey = "cash_v2.ui_event";

    private readonly CashChallengeAttempt attempt = new();

    /// <summary>True after the level is won. The player can then leave the level without ending the streak of wins.</summary>
    private bool isCurrentLevelWon;

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Returns the first step of the ten-step challenge that the player hasn't completed yet. The next win counts towards this step.</summary>
    internal Func<int> GetCurrentChallengeStep { get; set; } = static () => Player.TenStepChallengeStep;

    /// <summary>True during a special event, when this class counts the challenge's progress. At other times, <see cref="LevelManager"/> counts it.</summary>
    public bool Enabled => attempt.Enabled;

    public bool Open => attempt.Open;
    public uint Generation => attempt.Generation;

    /// <summary>
    /// The storage key for the number of wins in a row. After three wins, the player gets a flag as a prize, and the number starts again at 0.
    /// </summary>
    public static string FlagKey(string eventId) => $"cash_v2.{eventId}.flag_streak";

    /// <summary>If the value under this key is 1, the game must still show the player a newly won flag. Flags are prizes for three wins in a row.</summary>
    public static string UnseenFlagKey(string eventId) => $"cash_v2.{eventId}.flag_ui_pending";

    /// <summary>The storage key for new progress in one step of the ten-step challenge. The main page later adds this progress to the step's total.</summary>
    public static string PendingStepCountKey(int step) => $"chbig_tedadBeforLevel_{step}";

    /// <summary>The number of wins in a row since the player's last flag. Every third win earns a flag.</summary>
    public int FlagStreak => attempt.EventId.Length > 0 ? Storage.GetInt(FlagKey(attempt.EventId)) : 0;

    /// <summary>True if losing or leaving this level would end the player's winning streak.</summary>
    public bool CanLevelEndFlagStreak => attempt is { Open: true, Step: FlagChallengeStep } && !isCurrentLevelWon && FlagStreak > 0;

    public int Count(int step) => attempt.Count(step);
    public void Add(int step, int amount, uint generation) => attempt.Add(step, amount, generation);
    public void Discard() => attempt.Discard();

    public void Begin(LevelManager manager)
    {
        Fail();
        isCurrentLevelWon = false;
        attempt.Begin(manager.cashChallengeV2Enabled, manager.cashChallengeV2EventId, GetCurrentChallengeStep());
        Storage.Set(CurrentEventIdKey, attempt.Enabled ? attempt.EventId : "");
        if (attempt is { Enabled: true, EventId: "" }) Log.Error("Cash challenge V2 requires an event ID; no new-event progress will be saved.");
    }

    public void Fail()
    {
        if (!attempt.Open) return;
        if (attempt.Step == FlagChallengeStep && !isCurrentLevelWon)
        {
            SaveFlagStreak(streak: 0, isFlagEarned: false);
            Storage.TrySave();
        }
        attempt.Discard();
    }

    /// <summary>
    /// Saves the challenge progress from the first win of a level or cup round. Called before the win celebration, and again afterwards, because the
    /// celebration can add progress.
    /// </summary>
    public void Win(LevelManager manager, StarGain winProgress)
    {
        if (!attempt.Open) return;
        isCurrentLevelWon = true;
        // Discard the progress if the event or the step changed during the level. Check the step only when the win is first saved, because this save can
        // complete the step.
        if (!manager.cashChallengeV2Enabled || manager.cashChallengeV2EventId != attempt.EventId
            || (winProgress.IsFirstSaveOfWin && GetCurrentChallengeStep() != attempt.Step))
        {
            attempt.Discard();
            return;
        }
        var count = attempt.Step switch
        {
            StarChallengeStep => winProgress.AddedStarCount,
            FlagChallengeStep => winProgress.IsFirstSaveOfWin ? WinFlag() : 0,
            MapChallengeStep => 0,
            _ => attempt.TakeCollectedCount(),
        };
        var pendingCountKey = PendingStepCountKey(attempt.Step);
        if (count > 0) Storage.Set(pendingCountKey, Storage.GetInt(pendingCountKey) + count);
        Storage.TrySave();
    }

    private int WinFlag()
    {
        var isFlagEarned = CashChallengeRules.WinFlag(FlagStreak, out var streak);
        SaveFlagStreak(streak, isFlagEarned);
        return isFlagEarned ? 1 : 0;
    }

    private void SaveFlagStreak(int streak, bool isFlagEarned)
    {
        Storage.Set(FlagKey(attempt.EventId), streak);
        Storage.Set(UnseenFlagKey(attempt.EventId), isFlagEarned ? 1 : 0);
    }
}
