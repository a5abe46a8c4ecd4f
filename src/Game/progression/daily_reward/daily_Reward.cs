using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>One card of nine, once a day. The card and the day are stored in one save, so a day is either open or given.</summary>
public sealed class daily_Reward(Page page, new_sandoogh cards) : Component
{
    /// <summary>Under which the day of the year is stored on which a card was last taken.</summary>
    public const string LastCardDayKey = "last_Daily_Reward";

    /// <summary>Who has just begun has the start button to look at.</summary>
    public static bool IsCardAvailable => Player.HighestLevel > 1 && DailyCardHistory.IsCardAvailable(Today);

    private static KeyValueStorage Store => World.Current.Store;
    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalTime);

    public static daily_Reward AddTo(Page page, MainPageChests chests)
    {
        var daily = page.Add(new daily_Reward(page, chests.CardRewards));
        page.Add(new PageIcon("Panel_iconDailyReward_card", IconSlot.DailyReward, "gift", "جایزه", daily.Display_sandoogh_card_daily)
        {
            SpriteSheetsToPreload = ["card_back", "card_front"], IsAvailable = static () => IsCardAvailable, GetBadgeCount = static () => 1,
        }).IconImage.Add(new balaPaiinParidan());
        return daily;
    }

    public FreeReward FreeRewardOffer =>
        new("free_daily", "gift", DailyCards.Kind.Title, static () => "هر روز یک کارت", static () => IsCardAvailable, Display_sandoogh_card_daily);

    public void Display_sandoogh_card_daily()
    {
        if (!IsCardAvailable || page.Windows.IsOpen(DailyCards.Kind.WindowName)) return;
        // Who picks just after midnight picks the card of the day on which they were laid.
        var day = Today;
        var drawn = DailyCards.Draw(World.Current.GameplayRandom, Player.HighestLevel).Select(static card => card.ReplaceIfInboxFull(DailyCards.Kind));
        page.Windows.Open(new DailyCardTable([.. drawn], card => btn_SelectOption_new(card, day), OnRewardSeen).Window);
        page.Sounds.Play(ui_sound.ChestOpeningSoundIndex);
    }

    private Reward btn_SelectOption_new(Reward card, DateOnly day)
    {
        using (Store.BeginBatch())
        {
            card = new_sandoogh.card_sandoogh_show(DailyCards.Kind, card)[0];
            DailyReward_card_done(day);
        }
        page.CurrencyBar.Coins.AddPendingAmount(GetCoinAmount(card));
        page.Profile.update_options_on_server_and_Read_bedoon_rangarang();
        return card;
    }

    private static void DailyReward_card_done(DateOnly day)
    {
        Store.Set(LastCardDayKey, day.DayOfYear);
        DailyCardHistory.MarkCardTaken(day);
    }

    private void OnRewardSeen(Reward card, Image boosterImage)
    {
        page.Rewards.run_animation_coin_almas_heart();
        page.CurrencyBar.Coins.AddPendingAmount(-GetCoinAmount(card));
        if (card.Booster != null) cards.FlyBoostersToStartButton([boosterImage]);
    }

    private static int GetCoinAmount(Reward card) => card.latin_Name == Reward.CoinKey ? card.Amount : 0;
}
