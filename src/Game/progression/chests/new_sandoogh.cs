using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>Gives the player the rewards from chests, and shows them as cards.</summary>
/// <param name="startButton">The start button on the main page, to which boosters from the chest fly.</param>
public sealed class new_sandoogh(MainPageController page, Element startButton)
{
    private static KeyValueStorage Storage => World.Current.Storage;

    internal void Display_sandoogh_card_setare(SandooghSetare chest)
    {
        if (!chest.TakeClaim89(out var receipt)) return;
        var cards = Read_sandoogh_properties_new(ChestKind.Star);
        // Save the empty chest together with the rewards, so that a crash can't lose the rewards or give them twice.
        using (Storage.BeginBatch())
        {
            cards = card_sandoogh_show(ChestKind.Star, cards);
            SandooghSetare.FinishClaim89(receipt);
        }
        ShowRewardCards(ChestKind.Star, cards, chest.View);
    }

    internal void OpenLevelChest91(SandooghMarhale chest)
    {
        // While the window still shows the last rewards, the chest can't be opened again.
        if (page.Windows.IsOpen(ChestKind.Level.WindowName)) return;
        if (chest.TakeClick91(out var index) && ClaimLevelChest(chest, index) is { } cards) ShowRewardCards(ChestKind.Level, cards, chest.View);
        chest.RefreshLevelChest91();
    }

    private static Reward[]? ClaimLevelChest(SandooghMarhale chest, int index)
    {
        var cards = Read_sandoogh_properties_new(ChestKind.Level);
        if (!CanStoreRewards(cards))
        {
            Log.Warning("Level chest: inventory unavailable; chest kept.");
            return null;
        }
        using var _ = Storage.BeginBatch();
        return chest.StageMilestone91(index) ? card_sandoogh_show(ChestKind.Level, cards) : null;
    }

    /// <summary>Returns random rewards for a chest.</summary>
    public static Reward[] Read_sandoogh_properties_new(ChestKind kind) =>
        [.. RewardCardPicker.DrawCardCodes(World.Current.GameplayRandom, Player.HighestLevel).Select(code => Reward.FromCardCode(code, kind))];

    private static bool CanStoreRewards(Reward[] cards) => cards.GroupBy(static card => card.latin_Name)
        .All(static same => Storage.GetInt(same.Key) + same.Sum(static card => (long)card.Amount) <= int.MaxValue);

    /// <summary>Gives these rewards to the player. Returns what the player really got, which can differ if the inbox has too little space for hearts.</summary>
    public static Reward[] card_sandoogh_show(ChestKind kind, params Reward[] cards)
    {
        using var _ = Storage.BeginBatch();
        var given = Array.ConvertAll(cards, card => GiveReward(card, kind));
        foreach (var (rewardKey, pending) in ((string, string)[])[
            (Reward.CoinKey, PendingRewards.PendingCoinsKey), (Reward.HeartKey, PendingRewards.PendingHeartsKey)])
        {
            // If the player opens two chests quickly, the rewards from the first one are still waiting for their animation.
            if (SumAmounts(given, rewardKey) is > 0 and var amount) Storage.Set(pending, Storage.GetInt(pending) + amount);
        }
        Player.HasUnsentChanges = true;
        Storage.TrySave();
        return given;
    }

    private static Reward GiveReward(Reward card, ChestKind chestKind)
    {
        card = card.ReplaceIfInboxFull(chestKind);
        if (card.Booster is { } booster) Boosters.Add(booster, card.Amount);
        else if (card.latin_Name == Reward.CoinKey) Wallet.Coins.Add(card.Amount);
        else return card with { Amount = ReceivedHeartSlots.StageLevelChestHearts91(card.Amount, chestKind.Name) };
        return card;
    }

    private static int SumAmounts(Reward[] cards, string rewardKey) => cards.Where(card => card.latin_Name == rewardKey).Sum(static card => card.Amount);

    /// <summary>Shows rewards that the player has already received. They then fly to their places, for example boosters to the start button.</summary>
    /// <param name="chestView">The chest on the main page that the rewards come from. Null if the main page shows only an icon for this chest.</param>
    public void ShowRewardCards(ChestKind kind, Reward[] cards, ChestView? chestView = null)
    {
        var unseen = SumAmounts(cards, Reward.CoinKey);
        page.CurrencyBar.Coins.AddHiddenAmount(unseen);
        page.Windows.Open(ChestRewardWindow.Build(kind, cards, isDroppedIn: chestView == null, boosters =>
        {
            page.Rewards.run_animation_coin_almas_heart();
            page.CurrencyBar.Coins.AddHiddenAmount(-unseen);
            FlyBoostersToStartButton(boosters);
        }));
        if (chestView != null) ChestFlightAnimation.Play(kind, chestView);
        page.Sounds.Play(ui_sound.ChestOpeningSoundIndex);
        page.PlayerDataSync.update_options_on_server_and_Read_bedoon_rangarang();
    }

    public void FlyBoostersToStartButton(IEnumerable<Image> boosterImages)
    {
        var flight = new BoosterFlightAnimation(startButton) { Anchor = Anchor.Stretch, IsTouchable = false };
        // Show the boosters in front of the main page, but behind its windows, because another window may open during the flight.
        World.Current.Scenes.Add(new Canvas("CanvasBoosters", Layers.Windows, -1) { Children = [flight] }).Destroy(afterSeconds: 3);
        flight.Launch(boosterImages);
    }
}
