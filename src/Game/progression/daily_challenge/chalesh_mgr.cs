using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Manages the daily challenge on the main page: shows its icon and new progress, and gives the player the prize.</summary>
public sealed class chalesh_mgr : Component, IUpdate
{
    public const int UnlockLevel = 6, LastNewPlayerLevel = 40;

    private readonly MainPageController page;
    private readonly ChallengeProgressRing progressRing;

    private int gainedProgress;

    /// <summary>True until the animation of the newly gained progress has been shown.</summary>
    private bool ruzane_chalesh_animEjraShavad;

    /// <summary>True if the challenge window was opened at least once since the main page appeared. After that, the window no longer opens by itself.</summary>
    private bool wasWindowOpened;

    private chalesh_mgr(MainPageController page)
    {
        this.page = page;
        var icon = new MainPageIcon("btn_daily_challenge", IconSlot.DailyChallenge, "challenge_daily", "چالش", show_chalesh_Ruzane)
        {
            SpriteSheetsToPreload = ["daily_ring_back", "daily_ring_fill", "daily_ring_band", "coins_pile_3"],
            IsAvailable = static () => ruzane_chalesh.IsActive,
            GetBadgeCount = () => ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad ? NotificationBadge.SpecialCountForExclamationMark : 0,
        };
        progressRing = new ChallengeProgressRing(page.Add(icon));
        page.LevelResultPresenter.Add(LevelResultOrder.DailyChallenge, animIcon_chleshRuzane);
    }

    /// <summary>Raised when the player takes the prize. Values that the event handlers store are saved together with the prize.</summary>
    public Signal PrizeTaken { get; } = new();

    /// <summary>
    /// Raised when a new player takes the prize for a challenge. The profile button then pulses, to teach new players that their profile shows the challenges
    /// they have won.
    /// </summary>
    public Signal NewPlayerTookPrize { get; } = new();

    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || ruzane_chalesh.IsPrizeWaiting;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static chalesh_mgr AddTo(MainPageController page) => page.Add(new chalesh_mgr(page));

    protected override void OnStart()
    {
        BeginDailyChallenge();
        if (ruzane_chalesh.UnclaimedPrizeTask != null) page.Windows.EnqueuePriorityWindow(PayUnclaimedPrize);
        if (ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad) page.Windows.EnqueuePriorityWindow(CreateUnseenPrizeWindow);
    }

    /// <summary>Begins the next challenge if the main page is still open after midnight. If a prize is waiting, the player must take it first.</summary>
    public void Update()
    {
        if (!ruzane_chalesh.HasBegunToday && ruzane_chalesh.Goal > 0 && !ruzane_chalesh.IsPrizeWaiting && page.IsHomeViewFullyVisible) BeginDailyChallenge();
    }

    private void BeginDailyChallenge()
    {
        var isActive = ruzane_chalesh.TryBeginDay();
        if (isActive) Log.Info($"dayOfweekCurrent:  {ruzane_chalesh.CurrentTask!.Day}");
        var wasPrizeWaiting = ruzane_chalesh.IsPrizeWaiting;
        progressRing.SetProgress(ruzane_chalesh.ProgressFraction);
        gainedProgress = isActive ? ruzane_chalesh.activeChalesh_ruzane() : 0;
        ruzane_chalesh_animEjraShavad = gainedProgress > 0 && !wasPrizeWaiting;
        if (!ruzane_chalesh_animEjraShavad) progressRing.SetProgress(ruzane_chalesh.ProgressFraction);
        Storage.TrySave();
    }

    private IEnumerator animIcon_chleshRuzane()
    {
        // The icon is already hidden if the player has opened the challenge and taken the prize before this animation.
        if (!ruzane_chalesh_animEjraShavad || !ruzane_chalesh.IsActive) yield break;
        yield return progressRing.AnimateProgressGain(gainedProgress, ruzane_chalesh.CurrentTask!.SpriteName, ruzane_chalesh.ProgressFraction);
        ruzane_chalesh_animEjraShavad = false;
        if (ruzane_chalesh.IsPrizeWaiting) page.Windows.EnqueueWindow(CreateUnseenPrizeWindow, canOpenWithIcon: true);
    }

    private Window? CreateUnseenPrizeWindow() => ruzane_chalesh.IsPrizeWaiting && !wasWindowOpened ? Window() : null;

    public void show_chalesh_Ruzane() => page.Windows.Open(IsUnlocked
        ? Window()
        : WindowBuilder.CreateMessageWindow(
            "Panel_tozih_Active_chalesh_Ruzane", DailyChallengeWindow.Title, $"بعد از بردن مرحله {UnlockLevel} باز میشود.\nبردهایت پیش از آن هم حساب میشوند."));

    private Window Window()
    {
        wasWindowOpened = true;
        return DailyChallengeWindow.Build(ruzane_chalesh.CurrentTask!, gainedProgress, daryaft_jayeze);
    }

    public void daryaft_jayeze()
    {
        if (!ruzane_chalesh.IsPrizeWaiting || BalanceChange.CreateIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins) return;
        ExactlyOncePayment.ApplyBalanceChanges(SaveTakenPrize, coins);
        page.Rewards.run_animation_coin_almas_heart();
        if (Player.HighestLevel <= LastNewPlayerLevel) NewPlayerTookPrize.Raise();
    }

    /// <summary>
    /// Gives the player the prize for a challenge that was won on an earlier day. Returns the window that shows the prize, or null if no prize is left.
    /// </summary>
    private GiftWindow? PayUnclaimedPrize()
    {
        if (ruzane_chalesh.UnclaimedPrizeTask is not { } task || BalanceChange.CreateIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins)
            return null;
        ExactlyOncePayment.ApplyBalanceChanges(() =>
        {
            ruzane_chalesh.RemoveUnclaimedPrize();
            PrizeTaken.Raise();
            ReportResultToServer(task);
        }, coins);
        if (ruzane_chalesh.UnclaimedPrizeTask != null) page.Windows.EnqueuePriorityWindow(PayUnclaimedPrize);
        return new GiftWindow(new("panel_chalesh_owed", "جایزهٔ چالش قبلی", "coins_chest", ruzane_chalesh.PrizeCoins, []));
    }

    private void SaveTakenPrize()
    {
        ruzane_chalesh.MarkPrizeTaken();
        PrizeTaken.Raise();
        Storage.Set(PendingRewards.PendingCoinsKey, ruzane_chalesh.PrizeCoins);
        ReportResultToServer(ruzane_chalesh.CurrentTask!);
    }

    private void ReportResultToServer(DailyChallengeTask task)
    {
        Player.HasUnsentChanges = true;
        var name = $"Chalesh_{task.Day}";
        page.ServerClient.start_Post_CreateTurChaleshResult(
            new ContestResult(name, Rank: 1, DurationHours: 24, Stars: -1, ruzane_chalesh.PrizeCoins, ruzane_chalesh.PurchasesToday));
    }
}
