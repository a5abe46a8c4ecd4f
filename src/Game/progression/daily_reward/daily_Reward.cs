using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// The daily reward: once a day, the player picks one of nine cards. The reward and the day are saved together, so a crash can't lose the reward or give it
/// twice.
/// </summary>
public sealed class daily_Reward(MainPageController page, new_sandoogh cards) : Component
{
    /// <summary>The key for the day of the year on which the player took the latest card.</summary>
    public const string LastCardDayKey = "last_Daily_Reward";

    /// <summary>Whether the player can take a card today. New players get no card yet, so that nothing distracts them from the start button.</summary>
    public static bool IsCardAvailable => Player.HighestLevel > 1 && DailyCardHistory.CanTakeCardOnDay(Today);

    private static KeyValueStorage Storage => World.Current.Storage;
    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalTime);

    public static daily_Reward AddTo(MainPageController page, MainPageChests chests)
    {
        var daily = page.Add(new daily_Reward(page, chests.ChestRewardPresenter));
        page.Add(new MainPageIcon("Panel_iconDailyReward_card", IconSlot.DailyReward, "gift", "جایزه", daily.Display_sandoogh_card_daily)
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
        // The card counts for the day on which the window was opened, even if the player picks the card after midnight.
        var day = Today;
        var drawn = DailyCards.PickRandomRewards(World.Current.GameplayRandom, Player.HighestLevel)
            .Select(static card => card.ReplaceIfInboxFull(DailyCards.Kind));
        page.Windows.Open(new DailyCardPicker([.. drawn], card => btn_SelectOption_new(card, day), OnRewardSeen).Window);
        page.Sounds.Play(ui_sound.ChestOpeningSoundIndex);
    }

    private Reward btn_SelectOption_new(Reward card, DateOnly day)
    {
        using (Storage.BeginBatch())
        {
            card = new_sandoogh.card_sandoogh_show(DailyCards.Kind, card)[0];
            DailyReward_card_done(day);
        }
        page.CurrencyBar.Coins.AddHiddenAmount(GetCoinAmount(card));
        page.PlayerDataSync.update_options_on_server_and_Read_bedoon_rangarang();
        return card;
    }

    private static void DailyReward_card_done(DateOnly day)
    {
        Storage.Set(LastCardDayKey, day.DayOfYear);
        DailyCardHistory.MarkCardTaken(day);
    }

    private void OnRewardSeen(Reward card, Image boosterImage)
    {
        page.Rewards.run_animation_coin_almas_heart();
        page.CurrencyBar.Coins.AddHiddenAmount(-GetCoinAmount(card));
        if (card.Booster != null) cards.FlyBoostersToStartButton([boosterImage]);
    }

    private static int GetCoinAmount(Reward card) => card.latin_Name == Reward.CoinKey ? card.Amount : 0;
}
