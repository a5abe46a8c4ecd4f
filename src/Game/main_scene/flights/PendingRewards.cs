namespace Tarnvik.MainPage;

/// <summary>
/// Shows what was given elsewhere. It is in the player's possession already: the amounts that wait in the store are only
/// those that the page has not shown yet.
/// </summary>
public sealed class PendingRewards : Component
{
    /// <summary>Under which amounts wait. Whoever gives something sets one of them in the same save.</summary>
    public const string PendingCoinsKey = "animateCoins", PendingGemsKey = "animateGems", PendingHeartsKey = "animateHearts", PendingSpecialCoinsKey = "animateCoin_zur";

    /// <summary>Tag of the icon that hearts for the inbox fly to.</summary>
    public const string InboxIconTag = "iconInbox_mainPage";

    /// <summary>How many pieces each burst has.</summary>
    private static readonly int[] animateCoin = [6, 9, 13, 18, 24, 30, 36], animateGem = [3, 4, 5, 7];

    private readonly CurrencyBar counters;
    private readonly WindowStack windows;
    private int runningAnimationCount, flyingHeartCount, uncountedCoins;

    internal PendingRewards(CurrencyBar counters, WindowStack windows)
    {
        this.counters = counters;
        this.windows = windows;
    }

    /// <summary>Where the bursts fly.</summary>
    internal Element BurstLayer { get; } = new("Bursts") { Anchor = Anchor.Stretch, IsTouchable = false };

    /// <summary>Also while coins wait to set off: a window that came by itself then would hold them back.</summary>
    public bool IsAnimating => runningAnimationCount > 0 || uncountedCoins > 0;

    /// <summary>The hearts of the inbox as the page tells them: those that still fly in are not counted yet.</summary>
    public int ShownInboxHeartCount => Math.Max(0, HeartInboxSlots.FilledSlotCount - Store.GetInt(PendingHeartsKey) - flyingHeartCount);

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Shows all that waits, after a second and when nothing hides the counters.</summary>
    public void run_animation_coin_almas_heart() => RunCoroutine(animation_coin_almas_heart());

    /// <summary>The burst for an amount; -1 for none.</summary>
    public static int FindCoinBurstIndex(int amount) => amount switch
    {
        >= 2 and <= 15 => 0,
        >= 16 and <= 25 => 1,
        >= 26 and <= 50 => 2,
        100 => 3,
        250 => 4,
        500 => 5,
        1000 => 6,
        _ => -1,
    };

    private IEnumerator animation_coin_almas_heart()
    {
        yield return DelayCoinCounter();
        if (Store.GetInt(PendingCoinsKey) == 0 && Store.GetInt(PendingGemsKey) == 0 && Store.GetInt(PendingHeartsKey) == 0 && Store.GetInt(PendingSpecialCoinsKey) == 0) yield break;
        runningAnimationCount++;
        ShowCoins();
        ShowGems();
        yield return ShowHearts();
        var specialCoins = TakePendingAmount(PendingSpecialCoinsKey);
        if (specialCoins != 0) animateCoinsText_new(specialCoins, new CurrencyBurst("animateCoins_zur", "coin", 30, CurrencyBar.CoinIconTag, "coins"));
        yield return Wait.Seconds(2);
        runningAnimationCount--;
    }

    /// <summary>The counter must not begin with a number that it has to take back.</summary>
    private IEnumerator DelayCoinCounter()
    {
        SetUncountedCoins(Store.GetInt(PendingCoinsKey) + Store.GetInt(PendingSpecialCoinsKey));
        yield return Wait.Seconds(1);
        while (!windows.HasNoOpenWindow || !counters.IsShown) yield return null;
        SetUncountedCoins(0);
    }

    /// <summary>More may be given while an earlier show still waits behind a window.</summary>
    private void SetUncountedCoins(int coins)
    {
        counters.Coins.AddPendingAmount(coins - uncountedCoins);
        uncountedCoins = coins;
    }

    private void ShowCoins()
    {
        var amount = TakePendingAmount(PendingCoinsKey);
        if (amount == 0) return;
        var burstIndex = FindCoinBurstIndex(amount);
        animateCoinsText_new(amount, burstIndex < 0 ? null : new CurrencyBurst($"animateCoin_{burstIndex}", "coin", animateCoin[burstIndex], CurrencyBar.CoinIconTag, "coins"));
    }

    private void animateCoinsText_new(int amount, CurrencyBurst? burst)
    {
        if (burst != null) ShowBurst(burst, amount);
        counters.Coins.CountUp(amount, delaySeconds: 1.5f, steps: 20, stepSeconds: 0.03f);
    }

    private void ShowGems()
    {
        var gems = TakePendingAmount(PendingGemsKey);
        var burstIndex = Array.IndexOf(animateGem, gems);
        if (burstIndex >= 0) ShowBurst(new CurrencyBurst($"animateGem_{burstIndex}", "gem", gems, CurrencyBar.GemIconTag, "gem"), gems);
    }

    private IEnumerator ShowHearts()
    {
        const int MaxHearts = 5;
        var hearts = TakePendingAmount(PendingHeartsKey);
        if (hearts is < 1 or > MaxHearts) yield break;
        var targetTag = World.Current.Scenes.FindObjectByTag(InboxIconTag) is { IsActiveInHierarchy: true } ? InboxIconTag : CurrencyBar.HeartIconTag;
        ShowBurst(new CurrencyBurst($"animateHeart_{hearts - 1}", "heart_life", hearts, targetTag, "heart"), hearts);
        flyingHeartCount += hearts;
        for (var i = 0; i < hearts; i++)
        {
            yield return Wait.Seconds(0.5f);
            flyingHeartCount--;
        }
    }

    /// <summary>What has been shown is done with, and tells the server that something has changed.</summary>
    private static int TakePendingAmount(string amountKey)
    {
        var amount = Store.GetInt(amountKey);
        if (amount == 0) return 0;
        Store.Set(amountKey, 0);
        Player.HasUnsentChanges = true;
        Store.TrySave();
        return amount;
    }

    private void ShowBurst(CurrencyBurst burst, int amount)
    {
        const float BurstSpacing = 84;
        burst.Amount = amount;
        // A chest gives several things at once, and each amount wants to be read.
        burst.Offset = (0, BurstSpacing * BurstLayer.Children.Count);
        BurstLayer.Add(burst).Active = true;
        burst.Destroy(afterSeconds: 2);
    }
}

/// <summary>Begins the show when the main page opens, for all who have won a level.</summary>
public sealed class reward_mgr(PendingRewards pendingRewards) : Component
{
    protected override void OnStart()
    {
        if (Player.HighestLevel > 1) pendingRewards.run_animation_coin_almas_heart();
    }
}
