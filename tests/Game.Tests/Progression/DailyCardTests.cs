using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class DailyCardTests
{
    private const string CardIcon = "Panel_iconDailyReward_card";

    private static void SetThirtyLevelsWon(Store store) => store.Set("akharinMarhale", 30);

    /// <summary>All that cards can give, in one number that every card raises.</summary>
    private static int TotalOwned(Page page) =>
        page.Do(() => page.Coins + HeartSlots.FilledCount + Boosters.All.Sum(static one => Boosters.Count(one.Kind)));

    private static void PickCard(Page page, int card, float seconds = 0.1f)
    {
        page.Do(() => page.World.Scenes.Find($"card_{card}")!.Get<TouchEvents>()!.Click(default));
        page.World.Run(seconds);
    }

    [Theory]
    [InlineData(2, 4, 1)]
    [InlineData(21, 4, 1)]
    [InlineData(22, 3, 2)]
    public void Every_card_gives_something_that_the_player_can_use(int won, int coinCards, int heartCards)
    {
        var random = new RandomStream(1);
        var codes = DailyCards.DrawCodes(random, won);
        Assert.Equal((10, coinCards, heartCards), (codes.Length, codes.Count(code => code == 2500), codes.Count(code => code == 3500)));

        var cards = Enumerable.Range(0, 300).SelectMany(_ => DailyCards.Draw(random, won)).ToArray();
        Assert.All(cards, card => Assert.True(card.Amount >= 1 && (card.Booster is not { } kind || Boosters.Of(kind).OpensAfterLevel <= won)));
        var coins = cards.Where(card => card.latin_Name == "coinNumber").Select(card => card.Amount).ToArray();
        Assert.Equal([25, 50], coins.Distinct().Order());
        Assert.InRange(coins.Count(amount => amount == 25) / (float)coins.Length, 0.28f, 0.38f);
    }

    [Fact]
    public void Through_a_fortnight_there_is_one_card_a_day_however_the_window_is_left()
    {
        using var page = new Page(prepare: SetThirtyLevelsWon);
        page.World.Run(1);
        page.PressButton(CardIcon, 4.8f);
        var owned = TotalOwned(page);
        PickCard(page, 1, 0.3f);
        Assert.Equal(owned, TotalOwned(page)); // still shuffling
        page.PressButton("Panel_daily_Reward/btn_close");

        for (var day = 0; day < 14; day++)
        {
            page.PressButton(CardIcon, 0.1f);
            PickCard(page, 1 + day % 9);
            Assert.True(TotalOwned(page) > owned);
            owned = TotalOwned(page);
            PickCard(page, 1 + (day + 1) % 9, 2);
            if (day % 2 == 0) page.PressButton("btn_edame_select", 5);
            else page.Do(() => page.World.Scenes.Load(SceneIndex.Main));
            page.World.Run(5);
            Assert.Equal((owned, false, page.World.Clock.LocalNow.DayOfYear), (TotalOwned(page), page.IsVisible(CardIcon), page.Store.Int("last_Daily_Reward")));
            Assert.Equal($"{page.Coins}", page.TextOf("coins/txt_value"));
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
            page.World.Run(0.5f);
        }
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void A_clock_that_is_set_to_and_fro_brings_no_card_twice_and_takes_none_for_long()
    {
        using var page = new Page(prepare: SetThirtyLevelsWon);
        page.World.Run(1);
        // Each row: days that the clock is set by, and whether a card is there.
        foreach (var (days, offered) in ((int, bool)[])
        [
            (0, true), (-1, false), (1, false), (1, true), (-1, false), (1, false),
            (7, true), (-7, false), (7, false), (-6, false), (1, true), (365, true), (-364, false), (1, true),
        ])
        {
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(days));
            page.World.Run(0.5f);
            Assert.Equal((days, offered), (days, page.IsVisible(CardIcon)));
            if (!offered) continue;
            page.PressButton(CardIcon, 6);
            PickCard(page, 5, 3);
            page.PressButton("btn_edame_select");
        }
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void Killed_at_any_save_the_day_is_open_or_given()
    {
        var outcomes = new HashSet<bool>();
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 2))
        {
            int before;
            using (var page = new Page(kill.Store, SetThirtyLevelsWon))
            {
                page.PressButton(CardIcon, 6);
                before = TotalOwned(page);
                kill.StartCounting();
                PickCard(page, 5, 2);
            }
            using var next = new Page(kill.ReopenStore());
            next.World.Run(0.5f);
            Assert.Equal(next.IsVisible(CardIcon), TotalOwned(next) == before);
            outcomes.Add(next.IsVisible(CardIcon));
        }
        Assert.Equal(2, outcomes.Count);
    }
}
