namespace Tarnvik.MainPage;

/// <summary>
/// Shows what was given elsewhere. It is in the player's possession already: the amounts that wait in the store are only
/// those that the page has not shown yet.
/// </summary>
public sealed partial class btn_Handeler
{
    /// <summary>Under which amounts wait.</summary>
    internal const string PendingCoins = "animateCoins", PendingHearts = "animateHearts";

    private const string PendingGems = "animateGems", PendingSpecial = "animateCoin_zur";

    /// <summary>Bursts by the amount that they are made for.</summary>
    public CurrencyBurst[] animateCoin = [], animateGem = [], animateHeart = [];

    public CurrencyBurst? animateCoins_zur;

    /// <summary>Panels with cards: what these hold flies only when they have been seen.</summary>
    public SceneObject[] Panels_kart = [];

    private bool holdsNumber;

    /// <summary>Only on the main page; elsewhere everything goes on waiting.</summary>
    public void run_animation_coin_almas_heart()
    {
        if (World.Current.Scenes.ActiveIndex == MainScene.Index) Run(animation_coin_almas_heart());
    }

    /// <summary>The burst for an amount; -1 for none.</summary>
    public static int BurstForCoins(int amount) => amount switch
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

    /// <inheritdoc cref="BurstForCoins"/>
    public static int BurstForGems(int amount) => Array.IndexOf([3, 4, 5, 7], amount);

    private IEnumerator animation_coin_almas_heart()
    {
        yield return HoldNumber(1);
        while (Array.Exists(Panels_kart, static panel => panel.Active)) yield return null;
        ShowCoins(PendingCoins, static (hub, amount) => hub.animateCoin.ElementAtOrDefault(BurstForCoins(amount)));
        if (Take(PendingGems) is var gems and not 0) Show(animateGem.ElementAtOrDefault(BurstForGems(gems)), gems);
        yield return ShowHearts();
        ShowCoins(PendingSpecial, static (hub, _) => hub.animateCoins_zur);
        yield return Wait.Seconds(2);
        Hide([.. animateCoin, .. animateGem, .. animateHeart, animateCoins_zur]);
    }

    /// <summary>The counter must not begin with a number that it has to take back.</summary>
    private IEnumerator HoldNumber(float seconds)
    {
        var held = holdsNumber ? 0 : Store.Int(PendingCoins) + Store.Int(PendingSpecial);
        holdsNumber = true;
        optionGen_in_btnHandler.txt_coin?.Await(held);
        yield return Wait.Seconds(seconds);
        optionGen_in_btnHandler.txt_coin?.Await(-held);
        holdsNumber = false;
    }

    private void ShowCoins(string key, Func<btn_Handeler, int, CurrencyBurst?> burst)
    {
        if (Take(key) is not (not 0 and var amount)) return;
        Show(burst(this, amount), amount);
        optionGen_in_btnHandler.txt_coin?.CountUp(amount, delay: 1.5f, steps: 20, stepSeconds: 0.03f);
    }

    private IEnumerator ShowHearts()
    {
        var hearts = Take(PendingHearts);
        if (hearts == 0) yield break;
        Show(inboxList_in_btnHandler.img_notify_inbox);
        if (hearts < 1 || hearts > animateHeart.Length) yield break;
        Show(animateHeart[hearts - 1], hearts);
        for (var i = 0; i < hearts; i++)
        {
            yield return Wait.Seconds(0.5f);
            inboxList_in_btnHandler.Shown++;
        }
    }

    /// <summary>What has been shown is done with, and tells the server that something has changed.</summary>
    private static int Take(string key)
    {
        var amount = Store.Int(key);
        if (amount == 0) return 0;
        Store.Set(key, 0);
        Player.HasNews = true;
        Store.Save();
        return amount;
    }

    private static void Show(CurrencyBurst? burst, int amount)
    {
        if (burst == null) return;
        burst.Amount = amount;
        // One that is still there from before begins again.
        burst.Active = false;
        burst.Active = true;
    }
}

/// <summary>Begins the show when the main page opens, for all who have won a level.</summary>
public sealed class reward_mgr(btn_Handeler btn_Handeler_in_reward_mgr) : Component
{
    protected override void OnStart()
    {
        if (Player.HighestLevel > 1) btn_Handeler_in_reward_mgr.run_animation_coin_almas_heart();
    }
}
