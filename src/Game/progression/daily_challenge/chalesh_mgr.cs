using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The daily challenge on the main page: its icon, its news after a win, and its prize.</summary>
public sealed class chalesh_mgr : Component, IUpdate
{
    /// <summary>Won levels from which its window opens at a tap, and up to which its prize points the way to the profile.</summary>
    public const int Opens = 6, LastOfNewcomer = 40;

    private readonly Page page;
    private readonly ChallengeRing ring;

    /// <summary>What the levels before this visit have brought, and whether the ring has yet to show it.</summary>
    private int gain;
    private bool ruzane_chalesh_animEjraShavad;

    /// <summary>Who has opened the window before the ring was through needn't be shown it again.</summary>
    private bool hasLooked;

    private chalesh_mgr(Page page)
    {
        this.page = page;
        var icon = new PageIcon("btn_daily_challenge", IconPlace.DailyChallenge, "challenge_daily", "چالش", show_chalesh_Ruzane)
        {
            Needs = ["daily_ring_back", "daily_ring_fill", "daily_ring_band", "coins_pile_3"],
            IsOpen = static () => ruzane_chalesh.IsOn,
            Count = () => ruzane_chalesh.PrizeWaits && !ruzane_chalesh_animEjraShavad ? RedBadge.Mark : 0,
        };
        ring = new ChallengeRing(page.Add(icon));
        page.Turns.Add(Turn.DailyChallenge, animIcon_chleshRuzane);
    }

    /// <summary>Within the save that pays the prize.</summary>
    public Signal Won { get; } = new();

    /// <summary>A new player has taken a prize, and with it a cup that stands in their profile.</summary>
    public Signal NewcomerWon { get; } = new();

    /// <summary>A beginner's wins count, too, and a prize is there for whoever has won it.</summary>
    private static bool IsOpen => Player.HighestLevel >= Opens || ruzane_chalesh.PrizeWaits;

    private static Store Store => World.Current.Store;

    public static chalesh_mgr AddTo(Page page) => page.Add(new chalesh_mgr(page));

    protected override void OnStart()
    {
        BeginDay();
        if (ruzane_chalesh.Owed != null) page.Windows.AnnounceOverdue(PayOwed);
        if (ruzane_chalesh.PrizeWaits && !ruzane_chalesh_animEjraShavad) page.Windows.AnnounceOverdue(UnseenPrize);
    }

    /// <summary>A window on a desk stays open over midnight. Only a prize that waits holds the new day up.</summary>
    public void Update()
    {
        if (!ruzane_chalesh.IsOfToday && ruzane_chalesh.Goal > 0 && !ruzane_chalesh.PrizeWaits && page.IsHome) BeginDay();
    }

    private void BeginDay()
    {
        var isOn = ruzane_chalesh.Begin();
        if (isOn) Log.Info($"dayOfweekCurrent:  {ruzane_chalesh.Kind!.Day}");
        var waited = ruzane_chalesh.PrizeWaits;
        ring.Show(ruzane_chalesh.Share);
        gain = isOn ? ruzane_chalesh.activeChalesh_ruzane() : 0;
        ruzane_chalesh_animEjraShavad = gain > 0 && !waited;
        if (!ruzane_chalesh_animEjraShavad) ring.Show(ruzane_chalesh.Share);
        Store.TrySave();
    }

    private IEnumerator animIcon_chleshRuzane()
    {
        if (!ruzane_chalesh_animEjraShavad) yield break;
        yield return ring.Tell(gain, ruzane_chalesh.Kind!.Picture, ruzane_chalesh.Share);
        ruzane_chalesh_animEjraShavad = false;
        if (ruzane_chalesh.PrizeWaits) page.Windows.Announce(UnseenPrize, hasIcon: true);
    }

    private Window? UnseenPrize() => ruzane_chalesh.PrizeWaits && !hasLooked ? Window() : null;

    public void show_chalesh_Ruzane() => page.Windows.Open(IsOpen
        ? Window()
        : Panels.Tell("Panel_tozih_Active_chalesh_Ruzane", DailyWindow.Title, $"بعد از بردن مرحله {Opens} باز میشود.\nبردهایت پیش از آن هم حساب میشوند."));

    private Window Window()
    {
        hasLooked = true;
        return DailyWindow.Build(ruzane_chalesh.Kind!, gain, daryaft_jayeze);
    }

    public void daryaft_jayeze()
    {
        if (!ruzane_chalesh.PrizeWaits || BalanceLine.Adding(Wallet.Coins.Key, ruzane_chalesh.Prize) is not { } coins) return;
        Payment.Settle(NoteAndReport, coins);
        page.Rewards.run_animation_coin_almas_heart();
        if (Player.HighestLevel <= LastOfNewcomer) NewcomerWon.Raise();
    }

    /// <summary>The day is over, but its challenge was won.</summary>
    private GiftWindow? PayOwed()
    {
        if (ruzane_chalesh.Owed is not { } kind || BalanceLine.Adding(Wallet.Coins.Key, ruzane_chalesh.Prize) is not { } coins) return null;
        Payment.Settle(() =>
        {
            ruzane_chalesh.MarkOwedPaid();
            Report(kind);
        }, coins);
        if (ruzane_chalesh.Owed != null) page.Windows.AnnounceOverdue(PayOwed);
        return new GiftWindow(new("panel_chalesh_owed", "جایزهٔ چالش قبلی", "coins_chest", ruzane_chalesh.Prize, []));
    }

    private void NoteAndReport()
    {
        ruzane_chalesh.MarkTaken();
        Won.Raise();
        Store.Set(PendingRewards.Coins, ruzane_chalesh.Prize);
        Report(ruzane_chalesh.Kind!);
    }

    private void Report(DailyKind kind)
    {
        Player.HasNews = true;
        var name = $"Chalesh_{kind.Day}";
        page.Server.start_Post_CreateTurChaleshResult(
            new ContestResult(name, Rank: 1, Hours: 24, Stars: -1, ruzane_chalesh.Prize, ruzane_chalesh.PurchasesToday));
    }
}
