using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class DailyCardTests
{
    private const string Icon = "Panel_iconDailyReward_card";

    private static void Thirty(Store store) => store.Set("akharinMarhale", 30);

    /// <summary>All that cards can give, in one number that every card raises.</summary>
    private static int Owned(Page page) =>
        page.Do(() => page.Coins + HeartSlots.Full + Boosters.All.Sum(static one => Boosters.Count(one.Kind)));

    private static void Pick(Page page, int card, float seconds = 0.1f)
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
        var codes = DailyCards.Codes(random, won);
        Assert.Equal((10, coinCards, heartCards), (codes.Length, codes.Count(code => code == 2500), codes.Count(code => code == 3500)));

        var cards = Enumerable.Range(0, 300).SelectMany(_ => DailyCards.Draw(random, won)).ToArray();
        Assert.All(cards, card => Assert.True(card.Amount >= 1 && (card.Booster is not { } kind || Boosters.Of(kind).OpensAfter <= won)));
        var coins = cards.Where(card => card.latin_Name == "coinNumber").Select(card => card.Amount).ToArray();
        Assert.Equal([25, 50], coins.Distinct().Order());
        Assert.InRange(coins.Count(amount => amount == 25) / (float)coins.Length, 0.28f, 0.38f);
    }

    [Fact]
    public void Through_a_fortnight_there_is_one_card_a_day_however_the_window_is_left()
    {
        using var page = new Page(prepare: Thirty);
        page.World.Run(1);
        page.Press(Icon, 4.8f);
        var owned = Owned(page);
        Pick(page, 1, 0.3f);
        Assert.Equal(owned, Owned(page)); // still shuffling
        page.Press("Panel_daily_Reward/btn_close");

        for (var day = 0; day < 14; day++)
        {
            page.Press(Icon, 0.1f);
            Pick(page, 1 + day % 9);
            Assert.True(Owned(page) > owned);
            owned = Owned(page);
            Pick(page, 1 + (day + 1) % 9, 2);
            if (day % 2 == 0) page.Press("btn_edame_select", 5);
            else page.Do(() => page.World.Scenes.Load(SceneIndex.Main));
            page.World.Run(5);
            Assert.Equal((owned, false, page.World.Clock.LocalNow.DayOfYear), (Owned(page), page.Shows(Icon), page.Store.Int("last_Daily_Reward")));
            Assert.Equal($"{page.Coins}", page.Text("coins/txt_value"));
            page.World.Clock.Turn(TimeSpan.FromDays(1));
            page.World.Run(0.5f);
        }
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void A_clock_that_is_set_to_and_fro_brings_no_card_twice_and_takes_none_for_long()
    {
        using var page = new Page(prepare: Thirty);
        page.World.Run(1);
        // Each row: days that the clock is set by, and whether a card is there.
        foreach (var (days, offered) in ((int, bool)[])
        [
            (0, true), (-1, false), (1, false), (1, true), (-1, false), (1, false),
            (7, true), (-7, false), (7, false), (-6, false), (1, true), (365, true), (-364, false), (1, true),
        ])
        {
            page.World.Clock.Turn(TimeSpan.FromDays(days));
            page.World.Run(0.5f);
            Assert.Equal((days, offered), (days, page.Shows(Icon)));
            if (!offered) continue;
            page.Press(Icon, 6);
            Pick(page, 5, 3);
            page.Press("btn_edame_select");
        }
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void Killed_at_any_save_the_day_is_open_or_given()
    {
        var outcomes = new HashSet<bool>();
        foreach (var kill in Kill.AtEachSave(upTo: 2))
        {
            int before;
            using (var page = new Page(kill.Store, Thirty))
            {
                page.Press(Icon, 6);
                before = Owned(page);
                kill.Arm();
                Pick(page, 5, 2);
            }
            using var next = new Page(kill.Remains());
            next.World.Run(0.5f);
            Assert.Equal(next.Shows(Icon), Owned(next) == before);
            outcomes.Add(next.Shows(Icon));
        }
        Assert.Equal(2, outcomes.Count);
    }
}
