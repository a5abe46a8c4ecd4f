namespace Tarnvik.Progression;

/// <summary>
/// The star chest on the main page. Its button calls <see cref="reset_Sandugh"/> and, in the same click, the cards: only
/// then do they get what is in it.
/// </summary>
public sealed class SandooghSetare(ChestView view) : Component
{
    /// <summary>The level at which the server has restored this player's game; waits for the chest.</summary>
    public const string Promotion89 = "Brenmar89.StarChest.PromotedTo";

    private const string FullChestCountedKey = "ejeze_chBig8_star";

    private static readonly PerWorldValue<Signal> progressChanged = new(() => new Signal());

    /// <summary>An opened chest of thirty stars that counts for the big challenge: for the event that ran at the click, and once.</summary>
    public sealed class Receipt89(string eventId)
    {
        public string EventId => eventId;
        public bool Used { get; internal set; }
    }

    /// <summary>The big challenge has gone on by a chest.</summary>
    public static event Action StarProgressChanged89 { add => progressChanged.Value.Add(value); remove => progressChanged.Value.Remove(value); }

    /// <summary>The chest has been found full: for the lesson that points at it.</summary>
    public Signal FullChestFound { get; } = new();

    private long claimFrame89 = -1;
    private string? claimEvent89;

    private static KeyValueStorage Store => World.Current.Store;
    private static long Frame => World.Current.Clock.FrameNumber;

    public ChestView View => view;

    protected override void OnStart() => Refresh();

    public void Refresh()
    {
        SyncStarTier89(saveNow: true);
        Show();
        if (!StarChest.IsFull) return;
        FullChestFound.Raise();
        if (LegacyStep8ReadyFlag89) Store.Set(FullChestCountedKey, 1);
    }

    private void Show() => view.SetState(StarChest.IsFull, StarChest.Stars, StarChest.RequiredStars);

    public void SyncStarTier89(bool saveNow)
    {
        if (StarChest.TryRepairTier() && saveNow) Store.TrySave();
    }

    // ---- opening it

    /// <summary>Empties a full chest for the cards of the same click, which also save it.</summary>
    public void reset_Sandugh()
    {
        (claimFrame89, claimEvent89) = (-1, null);
        SyncStarTier89(saveNow: true);
        if (!StarChest.IsFull) return;
        if (StarChest.RequiredStars == StarChest.openStar[^1] && ShouldCountForChallenge) claimEvent89 = Step9Event89();
        claimFrame89 = Frame;
        Store.DeleteKey(FullChestCountedKey);
        StarChest.EmptyChest();
        NewlyWonStars.HandleChestEmptied();
        Show();
    }

    /// <summary>Hands the opened chest over, once.</summary>
    public bool TakeClaim89(out Receipt89? receipt)
    {
        var isClaimable = claimFrame89 == Frame;
        receipt = isClaimable && !string.IsNullOrEmpty(claimEvent89) ? new Receipt89(claimEvent89) : null;
        (claimFrame89, claimEvent89) = (-1, null);
        return isClaimable;
    }

    // ---- the steps of the big challenge that count full chests: the eighth, or the ninth of an event

    private static bool LegacyStep8ReadyFlag89 => Player.TenStepChallengeStep == 8 && !TenStepChallengeSettings.Current.cashChallengeV2Enabled;

    /// <summary>Whether a win with these stars, which are not on their way yet, fills a chest that has not been counted. Notes it.</summary>
    public static bool TryCountFullChest(int newStars)
    {
        if (Store.GetInt(FullChestCountedKey) > 0 || StarChest.Stars + NewlyWonStars.PendingForChestCount + newStars < StarChest.openStar[^1]) return false;
        Store.Set(FullChestCountedKey, 1);
        return true;
    }

    /// <summary>Unless a chest that was full before the step has been counted already.</summary>
    private static bool ShouldCountForChallenge =>
        Store.GetInt(FullChestCountedKey) < 1 || (Store.GetInt(TenStepChallengeProgress.GetPendingProgressKey(9)) <= 0 && TenStepChallengeProgress.Progress(9) <= 0);

    public static string? Step9Event89() =>
        Player.TenStepChallengeStep == 9 && TenStepChallengeSettings.Current is { cashChallengeV2Enabled: true } counting ? counting.cashChallengeV2EventId : null;

    /// <summary>Counts an opened chest, after everything in it was given.</summary>
    public static void FinishClaim89(Receipt89? receipt)
    {
        if (receipt is not { Used: false }) return;
        receipt.Used = true;
        var (goal, progress) = (TenStepChallengeProgress.GetGoal(9), TenStepChallengeProgress.Progress(9));
        if (Step9Event89() != receipt.EventId || goal <= 0 || progress >= goal) return;
        progress = Math.Max(progress, 0) + 1;
        Store.Set(TenStepChallengeProgress.GetProgressKey(9), progress);
        if (progress == goal) TenStepChallengeProgress.AdvanceStep();
        Store.TrySave();
        progressChanged.Value.Raise();
    }
}
