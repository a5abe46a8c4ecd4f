using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>One card of nine, once a day. The card and the day are stored in one save, so a day is either open or given.</summary>
public sealed class daily_Reward(Page page, new_sandoogh cards) : Component
{
    /// <summary>Under which the day of the year is stored on which a card was last taken.</summary>
    public const string DayKey = "last_Daily_Reward";

    /// <summary>Who has just begun has the start button to look at.</summary>
    public static bool IsOffered => Player.HighestLevel > 1 && CardDays.HasCard(Today);

    private static Store Store => World.Current.Store;
    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow);

    public static daily_Reward AddTo(Page page, Chests chests)
    {
        var daily = page.Add(new daily_Reward(page, chests.Cards));
        page.Add(new PageIcon("Panel_iconDailyReward_card", IconPlace.DailyReward, "gift", "جایزه", daily.Display_sandoogh_card_daily)
        {
            Needs = ["card_back", "card_front"], IsOpen = static () => IsOffered, Count = static () => 1,
        }).Picture.Add(new balaPaiinParidan());
        return daily;
    }

    public FreeReward AsFreeReward =>
        new("free_daily", "gift", DailyCards.Kind.Title, static () => "هر روز یک کارت", static () => IsOffered, Display_sandoogh_card_daily);

    public void Display_sandoogh_card_daily()
    {
        if (!IsOffered || page.Windows.IsOpen(DailyCards.Kind.Panel)) return;
        // Who picks just after midnight picks the card of the day on which they were laid.
        var day = Today;
        var drawn = DailyCards.Draw(World.Current.Rules, Player.HighestLevel).Select(static card => card.WithRoom(DailyCards.Kind));
        page.Windows.Open(new DailyTable([.. drawn], card => btn_SelectOption_new(card, day), Seen).Window);
        page.Sounds.Play(ui_sound.ChestOpens);
    }

    private Reward btn_SelectOption_new(Reward card, DateOnly day)
    {
        using (Store.Batch())
        {
            card = new_sandoogh.card_sandoogh_show(DailyCards.Kind, card)[0];
            DailyReward_card_done(day);
        }
        page.Counters.Coins.Await(CoinsOf(card));
        page.Profile.update_options_on_server_and_Read_bedoon_rangarang();
        return card;
    }

    private static void DailyReward_card_done(DateOnly day)
    {
        Store.Set(DayKey, day.DayOfYear);
        CardDays.Take(day);
    }

    private void Seen(Reward card, Image picture)
    {
        page.Rewards.run_animation_coin_almas_heart();
        page.Counters.Coins.Await(-CoinsOf(card));
        if (card.Booster != null) cards.SendToStart([picture]);
    }

    private static int CoinsOf(Reward card) => card.latin_Name == Reward.CoinKey ? card.Amount : 0;
}
