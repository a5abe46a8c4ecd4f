namespace Tarnvik.Progression;

/// <summary>Shows the star chest on the main page. The player fills it with stars from won levels, and can then open it for random rewards.</summary>
public sealed class SandooghSetare(ChestView view) : Component
{
    /// <summary>
    /// The storage key for the player's new level after customer support has raised it. The star chest uses this level to update the number of stars that it
    /// needs.
    /// </summary>
    public const string Promotion89 = "Brenmar89.StarChest.PromotedTo";

    private const string FullChestCountedKey = "ejeze_chBig8_star";

    private static readonly PerWorldValue<Signal> progressChanged = new(() => new Signal());

    /// <summary>
    /// Created when the player opens a star chest that counts for the ten-step challenge. <see cref="Used"/> prevents the chest from counting twice.
    /// </summary>
    public sealed class Receipt89(string eventId)
    {
        public string EventId => eventId;
        public bool Used { get; internal set; }
    }

    /// <summary>Raised when opening a star chest has advanced the ten-step challenge.</summary>
    public static event Action StarProgressChanged89 { add => progressChanged.Value.Add(value); remove => progressChanged.Value.Remove(value); }

    /// <summary>Raised when the chest on the main page is full, so that a tutorial can point at it.</summary>
    public Signal FullChestFound { get; } = new();

    private long claimFrame89 = -1;
    private string? claimEvent89;

    private static KeyValueStorage Storage => World.Current.Storage;
    private static long Frame => World.Current.Clock.FrameNumber;

    public ChestView View => view;

    protected override void OnStart() => Refresh();

    public void Refresh()
    {
        SyncStarTier89(saveNow: true);
        Show();
        if (!StarChest.IsFull) return;
        FullChestFound.Raise();
        if (LegacyStep8ReadyFlag89) Storage.Set(FullChestCountedKey, 1);
    }

    private void Show() => view.ShowProgress(StarChest.IsFull, StarChest.Stars, StarChest.RequiredStarCount);

    public void SyncStarTier89(bool saveNow)
    {
        if (StarChest.RaiseOpenedChestCountToMatchLevel() && saveNow) Storage.TrySave();
    }

    // ---- opening the chest: a click calls reset_Sandugh, then TakeClaim89

    /// <summary>Empties the chest if it is full. The caller must save this change together with the rewards.</summary>
    public void reset_Sandugh()
    {
        (claimFrame89, claimEvent89) = (-1, null);
        SyncStarTier89(saveNow: true);
        if (!StarChest.IsFull) return;
        if (StarChest.RequiredStarCount == StarChest.openStar[^1] && ShouldCountForChallenge) claimEvent89 = Step9Event89();
        claimFrame89 = Frame;
        Storage.DeleteKey(FullChestCountedKey);
        StarChest.EmptyChest();
        NewlyWonStars.ForgetStarsSentToChest();
        Show();
    }

    /// <summary>
    /// Returns true if the player has opened the chest in this frame. A second call returns false, so that the player gets the rewards only once.
    /// </summary>
    /// <param name="receipt">Null if the chest doesn't count for the ten-step challenge.</param>
    public bool TakeClaim89(out Receipt89? receipt)
    {
        var isClaimable = claimFrame89 == Frame;
        receipt = isClaimable && !string.IsNullOrEmpty(claimEvent89) ? new Receipt89(claimEvent89) : null;
        (claimFrame89, claimEvent89) = (-1, null);
        return isClaimable;
    }

    // ---- counting full chests for the ten-step challenge: in its eighth step, or in the ninth during an event

    private static bool LegacyStep8ReadyFlag89 => Player.TenStepChallengeStep == 8 && !TenStepChallengeSettings.Current.cashChallengeV2Enabled;

    /// <summary>Returns true if the new stars bring the chest to 30 stars, as the ten-step challenge requires. Each chest counts only once.</summary>
    /// <param name="newStars">The stars from the latest win, before they are added to <see cref="NewlyWonStars"/>.</param>
    public static bool TryCountFullChest(int newStars)
    {
        if (Storage.GetInt(FullChestCountedKey) > 0 || StarChest.Stars + NewlyWonStars.StarCountWaitingForChest + newStars < StarChest.openStar[^1])
            return false;
        Storage.Set(FullChestCountedKey, 1);
        return true;
    }

    private static bool ShouldCountForChallenge =>
        Storage.GetInt(FullChestCountedKey) < 1
            || (Storage.GetInt(TenStepChallengeProgress.GetPendingProgressStorageKey(9)) <= 0 && TenStepChallengeProgress.GetProgress(9) <= 0);

    public static string? Step9Event89() =>
        Player.TenStepChallengeStep == 9 && TenStepChallengeSettings.Current is { cashChallengeV2Enabled: true } counting
            ? counting.cashChallengeV2EventId
            : null;

    /// <summary>Counts an opened chest for the ten-step challenge. Call this after giving the player the rewards.</summary>
    public static void FinishClaim89(Receipt89? receipt)
    {
        if (receipt is not { Used: false }) return;
        receipt.Used = true;
        var (goal, progress) = (TenStepChallengeProgress.GetGoal(9), TenStepChallengeProgress.GetProgress(9));
        if (Step9Event89() != receipt.EventId || goal <= 0 || progress >= goal) return;
        progress = Math.Max(progress, 0) + 1;
        Storage.Set(TenStepChallengeProgress.GetProgressStorageKey(9), progress);
        if (progress == goal) TenStepChallengeProgress.AdvanceStep();
        Storage.TrySave();
        progressChanged.Value.Raise();
    }
}
