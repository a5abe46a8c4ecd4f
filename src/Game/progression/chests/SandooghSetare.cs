namespace Tarnvik.Progression;

/// <summary>
/// Shows the star chest on the main page. A click on the chest calls two methods in the same frame. <see cref="reset_Sandugh"/> empties the chest.
/// <see cref="TakeClaim89"/> then tells the code that gives the rewards that the chest was opened.
/// </summary>
public sealed class SandooghSetare(ChestView view) : Component
{
    /// <summary>
    /// The key for the level to which customer support has moved the player. The value is deleted when the chest has skipped the gifts for the levels in
    /// between.
    /// </summary>
    public const string Promotion89 = "Brenmar89.StarChest.PromotedTo";

    private const string FullChestCountedKey = "ejeze_chBig8_star";

    private static readonly PerWorldValue<Signal> progressChanged = new(() => new Signal());

    /// <summary>
    /// The proof that the player has opened a star chest that counts for the ten-step challenge. It can be used only once, and only for the event that was
    /// active when the chest was opened.
    /// </summary>
    public sealed class Receipt89(string eventId)
    {
        public string EventId => eventId;
        public bool Used { get; internal set; }
    }

    /// <summary>Raised when an opened star chest has added to the progress in the ten-step challenge.</summary>
    public static event Action StarProgressChanged89 { add => progressChanged.Value.Add(value); remove => progressChanged.Value.Remove(value); }

    /// <summary>Raised when the main page finds that the chest is full. A lesson then points at the chest.</summary>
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

    // ---- opening the chest

    /// <summary>Empties the chest if it is full. Doesn't save: the empty chest is saved together with the rewards, which are given in the same frame.</summary>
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

    /// <summary>Returns true if the player has opened the chest in this frame. Each opening can be used only once.</summary>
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

    /// <summary>
    /// Returns true if the stars of a new win fill the star chest to 30 stars, which counts for the ten-step challenge. Stores that this chest was counted, so
    /// that it doesn't count twice.
    /// </summary>
    /// <param name="newStars">The stars of the win. They must not have been added to <see cref="NewlyWonStars"/> yet.</param>
    public static bool TryCountFullChest(int newStars)
    {
        if (Store.GetInt(FullChestCountedKey) > 0 || StarChest.Stars + NewlyWonStars.StarsWaitingForChest + newStars < StarChest.openStar[^1]) return false;
        Store.Set(FullChestCountedKey, 1);
        return true;
    }

    /// <summary>
    /// Whether opening the chest counts for the ten-step challenge. If the chest already counted when it became full, it doesn't count again. An exception is
    /// made if the ninth step has no progress yet.
    /// </summary>
    private static bool ShouldCountForChallenge =>
        Store.GetInt(FullChestCountedKey) < 1
            || (Store.GetInt(TenStepChallengeProgress.GetPendingProgressKey(9)) <= 0 && TenStepChallengeProgress.GetProgress(9) <= 0);

    public static string? Step9Event89() =>
        Player.TenStepChallengeStep == 9 && TenStepChallengeSettings.Current is { cashChallengeV2Enabled: true } counting
            ? counting.cashChallengeV2EventId
            : null;

    /// <summary>Adds an opened chest to the progress in the ten-step challenge. Call this after the player has received the rewards from the chest.</summary>
    public static void FinishClaim89(Receipt89? receipt)
    {
        if (receipt is not { Used: false }) return;
        receipt.Used = true;
        var (goal, progress) = (TenStepChallengeProgress.GetGoal(9), TenStepChallengeProgress.GetProgress(9));
        if (Step9Event89() != receipt.EventId || goal <= 0 || progress >= goal) return;
        progress = Math.Max(progress, 0) + 1;
        Store.Set(TenStepChallengeProgress.GetProgressKey(9), progress);
        if (progress == goal) TenStepChallengeProgress.AdvanceStep();
        Store.TrySave();
        progressChanged.Value.Raise();
    }
}
