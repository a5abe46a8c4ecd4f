using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The daily challenge on the main page: its icon, its news after a win, and its prize.</summary>
public sealed class chalesh_mgr : Component, IUpdate
{
    /// <summary>Won levels from which its window opens at a tap, and up to which its prize points the way to the profile.</summary>
    public const int UnlockLevel = 6, LastNewcomerLevel = 40;

    private readonly Page page;
    private readonly ChallengeProgressRing ring;

    /// <summary>What the levels before this visit have brought, and whether the ring has yet to show it.</summary>
    private int gainedUnits;
    private bool ruzane_chalesh_animEjraShavad;

    /// <summary>Who has opened the window before the ring was through needn't be shown it again.</summary>
    private bool hasSeenWindow;

    private chalesh_mgr(Page page)
    {
        this.page = page;
        var icon = new PageIcon("btn_daily_challenge", IconSlot.DailyChallenge, "challenge_daily", "چالش", show_chalesh_Ruzane)
        {
            SheetsToPreload = ["daily_ring_back", "daily_ring_fill", "daily_ring_band", "coins_pile_3"],
            IsAvailable = static () => ruzane_chalesh.IsActive,
            BadgeCount = () => ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad ? NotificationBadge.ExclamationMark : 0,
        };
        ring = new ChallengeProgressRing(page.Add(icon));
        page.Results.Add(ResultOrder.DailyChallenge, animIcon_chleshRuzane);
    }

    /// <summary>Within the save that pays the prize.</summary>
    public Signal PrizeTaken { get; } = new();

    /// <summary>A new player has taken a prize, and with it a cup that stands in their profile.</summary>
    public Signal NewcomerWon { get; } = new();

    /// <summary>A beginner's wins count, too, and a prize is there for whoever has won it.</summary>
    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || ruzane_chalesh.IsPrizeWaiting;

    private static Store Store => World.Current.Store;

    public static chalesh_mgr AddTo(Page page) => page.Add(new chalesh_mgr(page));

    protected override void OnStart()
    {
        BeginDay();
        if (ruzane_chalesh.MissedPrizeTask != null) page.Windows.EnqueueOverdue(PayMissedPrize);
        if (ruzane_chalesh.IsPrizeWaiting && !ruzane_chalesh_animEjraShavad) page.Windows.EnqueueOverdue(CreateUnseenPrizeWindow);
    }

    /// <summary>A window on a desk stays open over midnight. Only a prize that waits holds the new day up.</summary>
    public void Update()
    {
        if (!ruzane_chalesh.IsOfToday && ruzane_chalesh.Goal > 0 && !ruzane_chalesh.IsPrizeWaiting && page.IsHomeUncovered) BeginDay();
    }

    private void BeginDay()
    {
        var isOn = ruzane_chalesh.BeginDay();
        if (isOn) Log.Info($"dayOfweekCurrent:  {ruzane_chalesh.CurrentTask!.Day}");
        var waited = ruzane_chalesh.IsPrizeWaiting;
        ring.SetProgress(ruzane_chalesh.ProgressFraction);
        gainedUnits = isOn ? ruzane_chalesh.activeChalesh_ruzane() : 0;
        ruzane_chalesh_animEjraShavad = gainedUnits > 0 && !waited;
        if (!ruzane_chalesh_animEjraShavad) ring.SetProgress(ruzane_chalesh.ProgressFraction);
        Store.TrySave();
    }

    private IEnumerator animIcon_chleshRuzane()
    {
        if (!ruzane_chalesh_animEjraShavad) yield break;
        yield return ring.AnimateGain(gainedUnits, ruzane_chalesh.CurrentTask!.SpriteName, ruzane_chalesh.ProgressFraction);
        ruzane_chalesh_animEjraShavad = false;
        if (ruzane_chalesh.IsPrizeWaiting) page.Windows.Enqueue(CreateUnseenPrizeWindow, hasIcon: true);
    }

    private Window? CreateUnseenPrizeWindow() => ruzane_chalesh.IsPrizeWaiting && !hasSeenWindow ? Window() : null;

    public void show_chalesh_Ruzane() => page.Windows.Open(IsUnlocked
        ? Window()
        : Panels.MessageWindow("Panel_tozih_Active_chalesh_Ruzane", DailyChallengeWindow.Title, $"بعد از بردن مرحله {UnlockLevel} باز میشود.\nبردهایت پیش از آن هم حساب میشوند."));

    private Window Window()
    {
        hasSeenWindow = true;
        return DailyChallengeWindow.Build(ruzane_chalesh.CurrentTask!, gainedUnits, daryaft_jayeze);
    }

    public void daryaft_jayeze()
    {
        if (!ruzane_chalesh.IsPrizeWaiting || BalanceLine.ForIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins) return;
        Payment.Settle(RecordPrize, coins);
        page.Rewards.run_animation_coin_almas_heart();
        if (Player.HighestLevel <= LastNewcomerLevel) NewcomerWon.Raise();
    }

    /// <summary>The day is over, but its challenge was won.</summary>
    private GiftWindow? PayMissedPrize()
    {
        if (ruzane_chalesh.MissedPrizeTask is not { } kind || BalanceLine.ForIncrease(Wallet.Coins.Key, ruzane_chalesh.PrizeCoins) is not { } coins) return null;
        Payment.Settle(() =>
        {
            ruzane_chalesh.MarkMissedPrizePaid();
            ReportResult(kind);
        }, coins);
        if (ruzane_chalesh.MissedPrizeTask != null) page.Windows.EnqueueOverdue(PayMissedPrize);
        return new GiftWindow(new("panel_chalesh_owed", "جایزهٔ چالش قبلی", "coins_chest", ruzane_chalesh.PrizeCoins, []));
    }

    private void RecordPrize()
    {
        ruzane_chalesh.MarkPrizeTaken();
        PrizeTaken.Raise();
        Store.Set(PendingRewards.CoinsKey, ruzane_chalesh.PrizeCoins);
        ReportResult(ruzane_chalesh.CurrentTask!);
    }

    private void ReportResult(DailyTask kind)
    {
        Player.HasUnsentChanges = true;
        var name = $"Chalesh_{kind.Day}";
        page.Server.start_Post_CreateTurChaleshResult(
            new ContestResult(name, Rank: 1, DurationHours: 24, Stars: -1, ruzane_chalesh.PrizeCoins, ruzane_chalesh.PurchasesToday));
    }
}
