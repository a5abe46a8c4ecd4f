using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The daily challenge on the main page: its icon, its news after a win, and its prize.</summary>
public sealed class chalesh_mgr : Component, IUpdate
{
    /// <summary>Won levels from which its window opens at a tap, and up to which its prize points the way to the profile.</summary>
    public const int UnlockLevel = 6, LastNewPlayerLevel = 40;

    private readonly Page page;
    private readonly ChallengeProgressRing progressRing;

    /// <summary>What the levels before this visit have brought, and whether the ring has yet to show it.</summary>
    private int gainedProgress;
    private bool ruzane_chalesh_animEjraShavad;

    /// <summary>Who has opened the window before the ring was through needn't be shown it again.</summary>
    private bool wasWindowOpened;

    private chalesh_mgr(Page page)
    {
        this.page = page;
        var icon = new PageIcon("btn_daily_challenge", IconSlot.DailyChallenge, "challenge_daily", "چالش", show_chalesh_Ruzane)
        {
            SpriteSheetsToPreload = ["daily_ring_back", "daily_ring_fill", "daily_ring_band", "coins_pile_3"],
            IsAvailable = static () => ruzane_chalesh.IsActive,
            GetBadgeCount = () => ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad ? NotificationBadge.ExclamationMarkCount : 0,
        };
        progressRing = new ChallengeProgressRing(page.Add(icon));
        page.LevelResults.Add(LevelResultOrder.DailyChallenge, animIcon_chleshRuzane);
    }

    /// <summary>Within the save that pays the prize.</summary>
    public Signal PrizeTaken { get; } = new();

    /// <summary>A new player has taken a prize, and with it a cup that stands in their profile.</summary>
    public Signal NewPlayerTookPrize { get; } = new();

    /// <summary>A beginner's wins count, too, and a prize is there for whoever has won it.</summary>
    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || ruzane_chalesh.IsPrizeWaiting;

    private static KeyValueStorage Store => World.Current.Store;

    public static chalesh_mgr AddTo(Page page) => page.Add(new chalesh_mgr(page));

    protected override void OnStart()
    {
        BeginDailyChallenge();
        if (ruzane_chalesh.MissedPrizeTask != null) page.Windows.EnqueueOverdueWindow(PayMissedPrize);
        if (ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad) page.Windows.EnqueueOverdueWindow(CreateUnseenPrizeWindow);
    }

    /// <summary>A window on a desk stays open over midnight. Only a prize that waits holds the new day up.</summary>
    public void Update()
    {
        if (!ruzane_chalesh.HasBegunToday && ruzane_chalesh.Goal > 0 && !ruzane_chalesh.IsPrizeWaiting && page.IsHomeViewUncovered) BeginDailyChallenge();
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
        Store.TrySave();
    }

    private IEnumerator animIcon_chleshRuzane()
    {
        if (!ruzane_chalesh_animEjraShavad) yield break;
        yield return progressRing.AnimateGain(gainedProgress, ruzane_chalesh.CurrentTask!.SpriteName, ruzane_chalesh.ProgressFraction);
        ruzane_chalesh_animEjraShavad = false;
        if (ruzane_chalesh.IsPrizeWaiting) page.Windows.EnqueueWindow(CreateUnseenPrizeWindow, hasIcon: true);
    }

    private Window? CreateUnseenPrizeWindow() => ruzane_chalesh.IsPrizeWaiting && !wasWindowOpened ? Window() : null;

    public void show_chalesh_Ruzane() => page.Windows.Open(IsUnlocked
        ? Window()
        : WindowBuilder.CreateMessageWindow("Panel_tozih_Active_chalesh_Ruzane", DailyChallengeWindow.Title, $"بعد از بردن مرحله {UnlockLevel} باز میشود.\nبردهایت پیش از آن هم حساب میشوند."));

    private Window Window()
    {
        wasWindowOpened = true;
        return DailyChallengeWindow.Build(ruzane_chalesh.CurrentTask!, gainedProgress, daryaft_jayeze);
    }

    public void daryaft_jayeze()
    {
        if (!ruzane_chalesh.IsPrizeWaiting || BalanceChange.CreateIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins) return;
        BalancePayment.ApplyBalanceChanges(SaveTakenPrize, coins);
        page.Rewards.run_animation_coin_almas_heart();
        if (Player.HighestLevel <= LastNewPlayerLevel) NewPlayerTookPrize.Raise();
    }

    /// <summary>The day is over, but its challenge was won.</summary>
    private GiftWindow? PayMissedPrize()
    {
        if (ruzane_chalesh.MissedPrizeTask is not { } task || BalanceChange.CreateIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins) return null;
        BalancePayment.ApplyBalanceChanges(() =>
        {
            ruzane_chalesh.RemoveMissedPrize();
            ReportResultToServer(task);
        }, coins);
        if (ruzane_chalesh.MissedPrizeTask != null) page.Windows.EnqueueOverdueWindow(PayMissedPrize);
        return new GiftWindow(new("panel_chalesh_owed", "جایزهٔ چالش قبلی", "coins_chest", ruzane_chalesh.PrizeCoins, []));
    }

    private void SaveTakenPrize()
    {
        ruzane_chalesh.SavePrizeTaken();
        PrizeTaken.Raise();
        Store.Set(PendingRewards.PendingCoinsKey, ruzane_chalesh.PrizeCoins);
        ReportResultToServer(ruzane_chalesh.CurrentTask!);
    }

    private void ReportResultToServer(DailyChallengeTask task)
    {
        Player.HasUnsentChanges = true;
        var name = $"Chalesh_{task.Day}";
        page.Server.start_Post_CreateTurChaleshResult(
            new ContestResult(name, Rank: 1, DurationHours: 24, Stars: -1, ruzane_chalesh.PrizeCoins, ruzane_chalesh.PurchasesToday));
    }
}
