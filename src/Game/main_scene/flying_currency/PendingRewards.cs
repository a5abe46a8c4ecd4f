namespace Tarnvik.MainPage;

/// <summary>Animates newly received coins, gems and hearts that fly to their counters. The player's balance already contains them.</summary>
public sealed class PendingRewards : Component
{
    /// <summary>
    /// The keys that store how many newly received coins, gems and hearts must still be animated. Save them in the same batch as the player's new balance.
    /// </summary>
    public const string PendingCoinsKey = "animateCoins", PendingGemsKey = "animateGems", PendingHeartsKey = "animateHearts",
        PendingSpecialCoinsKey = "animateCoin_zur";

    /// <summary>The tag of the inbox icon. If the icon is visible, hearts fly there instead of to the heart counter.</summary>
    public const string InboxIconTag = "iconInbox_mainPage";

    /// <summary>How many coins or gems fly to their counter, for each size of reward from the smallest to the largest.</summary>
    private static readonly int[] animateCoin = [6, 9, 13, 18, 24, 30, 36], animateGem = [3, 4, 5, 7];

    private readonly CurrencyBar counters;
    private readonly WindowStack windows;
    private int runningAnimationCount, flyingHeartCount, uncountedCoins;

    internal PendingRewards(CurrencyBar counters, WindowStack windows)
    {
        this.counters = counters;
        this.windows = windows;
    }

    /// <summary>The layer in which coins, gems and hearts fly to their counters.</summary>
    internal Element BurstLayer { get; } = new("Bursts") { Anchor = Anchor.Stretch, IsTouchable = false };

    /// <summary>True while coins, gems or hearts are flying, or coins are waiting to fly. Windows don't open automatically during this time.</summary>
    public bool IsAnimating => runningAnimationCount > 0 || uncountedCoins > 0;

    /// <summary>The number of hearts to show in the inbox. Hearts that still have to fly there aren't counted.</summary>
    public int ShownInboxHeartCount => Math.Max(0, ReceivedHeartSlots.FilledSlotCount - Storage.GetInt(PendingHeartsKey) - flyingHeartCount);

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Animates all coins, gems and hearts that the player has newly received, as soon as no window hides the counters.</summary>
    public void run_animation_coin_almas_heart() => RunCoroutine(animation_coin_almas_heart());

    /// <summary>Returns the index of the animation for an amount of coins. -1 if this amount has none.</summary>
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
        if (Storage.GetInt(PendingCoinsKey) == 0 && Storage.GetInt(PendingGemsKey) == 0 && Storage.GetInt(PendingHeartsKey) == 0
            && Storage.GetInt(PendingSpecialCoinsKey) == 0) yield break;
        runningAnimationCount++;
        ShowCoins();
        ShowGems();
        yield return ShowHearts();
        var specialCoins = TakePendingAmount(PendingSpecialCoinsKey);
        if (specialCoins != 0) animateCoinsText_new(specialCoins, new CurrencyBurst("animateCoins_zur", "coin", 30, CurrencyBar.CoinIconTag, "coins"));
        yield return Wait.Seconds(2);
        runningAnimationCount--;
    }

    /// <summary>
    /// Keeps new coins out of the coin counter until their animation starts. Otherwise, the counter would show them too early, drop when the animation starts,
    /// and then rise again.
    /// </summary>
    private IEnumerator DelayCoinCounter()
    {
        SetUncountedCoins(Storage.GetInt(PendingCoinsKey) + Storage.GetInt(PendingSpecialCoinsKey));
        yield return Wait.Seconds(1);
        while (!windows.HasNoOpenWindow || !counters.IsShown) yield return null;
        SetUncountedCoins(0);
    }

    /// <summary>Sets how many of the player's coins the counter doesn't show yet.</summary>
    private void SetUncountedCoins(int coins)
    {
        // The counter adds each passed amount to the previous ones, so pass only the difference.
        counters.Coins.AddHiddenAmount(coins - uncountedCoins);
        uncountedCoins = coins;
    }

    private void ShowCoins()
    {
        var amount = TakePendingAmount(PendingCoinsKey);
        if (amount == 0) return;
        var burstIndex = FindCoinBurstIndex(amount);
        animateCoinsText_new(amount,
            burstIndex < 0 ? null : new CurrencyBurst($"animateCoin_{burstIndex}", "coin", animateCoin[burstIndex], CurrencyBar.CoinIconTag, "coins"));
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

    private static int TakePendingAmount(string amountKey)
    {
        var amount = Storage.GetInt(amountKey);
        if (amount == 0) return 0;
        Storage.Set(amountKey, 0);
        Player.HasUnsentChanges = true;
        Storage.TrySave();
        return amount;
    }

    private void ShowBurst(CurrencyBurst burst, int amount)
    {
        const float BurstSpacing = 84;
        burst.ShownAmount = amount;
        // A chest can give several rewards at once. Place their animations one below the other, so that each number is readable.
        burst.Offset = (0, BurstSpacing * BurstLayer.Children.Count);
        BurstLayer.Add(burst).Active = true;
        burst.Destroy(afterSeconds: 2);
    }
}

/// <summary>Animates newly received coins, gems and hearts when the main page opens. Skipped for players at the first level.</summary>
public sealed class reward_mgr(PendingRewards pendingRewards) : Component
{
    protected override void OnStart()
    {
        if (Player.HighestLevel > 1) pendingRewards.run_animation_coin_almas_heart();
    }
}
