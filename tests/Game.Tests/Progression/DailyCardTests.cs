/*
 * Checks the daily card: which rewards it can hold, that one is given per day, and what remains of
 * it after a change of the clock or a crash. The page tests open the window by its icon, choose
 * with PickCard and add up the player's goods with CountOwnedCardRewards. The icon is the sign
 * that a card is on offer, and last_Daily_Reward in the storage remembers the day of the last one.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class DailyCardTests
{
    private const string DailyCardIconName = "Panel_iconDailyReward_card";

    private static void SetThirtyLevelsWon(KeyValueStorage storage) => storage.Set("akharinMarhale", 30);

    /// <summary>Adds up the player's coins, hearts in the inbox, and boosters. A card contains one of these, so each received card increases the sum.</summary>
    private static int CountOwnedCardRewards(Page page) =>
        page.RunInWorld(() => page.Coins + ReceivedHeartSlots.FilledSlotCount + Boosters.AllBoosters.Sum(static booster => Boosters.Count(booster.Kind)));

    /// <summary>
    /// Clicks the card object itself, then lets time pass so that the pick can take effect. Whether
    /// the card accepts the click is up to the window.
    /// </summary>
    private static void PickCard(Page page, int cardNumber, float secondsAfter = 0.1f)
    {
        page.RunInWorld(() => page.World.Scenes.FindObject($"card_{cardNumber}")!.Get<TouchEvents>()!.Click(default));
        page.World.RunForSeconds(secondsAfter);
    }

    /// <summary>
    /// Of ten cards, four hold coins and one holds hearts up to level 21. From 22 on it is three
    /// and two.
    /// </summary>
    [Theory]
    [InlineData(2, 4, 1)]
    [InlineData(21, 4, 1)]
    [InlineData(22, 3, 2)]
    public void Every_daily_card_gives_a_reward_that_the_player_can_already_use(int highestWonLevel, int expectedCoinCards, int expectedHeartCards)
    {
        var random = new RandomStream(1);
        var codes = DailyCards.PickRandomCardCodes(random, highestWonLevel);
        Assert.Equal((10, expectedCoinCards, expectedHeartCards), (codes.Length, codes.Count(code => code == 2500), codes.Count(code => code == 3500)));

        var cards = Enumerable.Range(0, 300).SelectMany(_ => DailyCards.PickRandomRewards(random, highestWonLevel)).ToArray();
        // A booster may come up only if the highest won level has reached its RequiredLevel, even
        // for a player who has won just two.
        Assert.All(cards, card =>
            Assert.True(card.Amount >= 1 && (card.Booster is not { } kind || Boosters.GetBooster(kind).RequiredLevel <= highestWonLevel)));
        var coins = cards.Where(card => card.latin_Name == "coinNumber").Select(card => card.Amount).ToArray();
        Assert.Equal([25, 50], coins.Distinct().Order());
        // Coin cards bring 25 or 50, with 25 in about a third of them. The range leaves room for
        // chance in 300 draws.
        Assert.InRange(coins.Count(amount => amount == 25) / (float)coins.Length, 0.28f, 0.38f);
    }

    [Fact]
    public void The_player_gets_exactly_one_card_a_day_however_the_card_window_is_closed()
    {
        using var page = new Page(prepareStorage: SetThirtyLevelsWon);
        page.World.RunForSeconds(1);
        // Just short of the end of the shuffling, so that the pick on the next lines comes too
        // early. In the loop below the window takes a pick after 0.1 seconds.
        page.PressButton(DailyCardIconName, 4.8f);
        var rewardsBefore = CountOwnedCardRewards(page);
        PickCard(page, 1, 0.3f);
        Assert.Equal(rewardsBefore, CountOwnedCardRewards(page)); // The cards are still being shuffled, so none was picked.
        page.PressButton("Panel_daily_Reward/btn_close");

        for (var day = 0; day < 14; day++)
        {
            page.PressButton(DailyCardIconName, 0.1f);
            // Goes through cards 1 to 9 in turn: day 8 picks card 9, day 9 card 1 again.
            PickCard(page, 1 + day % 9);
            // The reward is in the storage right after the pick, before the window is closed.
            Assert.True(CountOwnedCardRewards(page) > rewardsBefore);
            rewardsBefore = CountOwnedCardRewards(page);
            // A second card on the same day must bring nothing, which the comparison with
            // rewardsBefore below would show.
            PickCard(page, 1 + (day + 1) % 9, 2);
            // Even days close the window by its button, odd days leave by loading the scene anew.
            // Neither may lose the reward or give it twice.
            if (day % 2 == 0) page.PressButton("btn_edame_select", 5);
            else page.RunInWorld(() => page.World.Scenes.LoadScene(SceneIndex.Main));
            page.World.RunForSeconds(5);
            Assert.Equal((rewardsBefore, false, page.World.Clock.LocalTime.DayOfYear),
                (CountOwnedCardRewards(page), page.IsVisible(DailyCardIconName), page.Storage.GetInt("last_Daily_Reward")));
            Assert.Equal($"{page.Coins}", page.GetLabelText("coins/txt_value"));
            // The page stays open while the day changes, so the icon has to come back without a
            // reload for the next round.
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
            page.World.RunForSeconds(0.5f);
        }
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void Changing_the_clock_gives_no_extra_daily_card_and_delays_the_next_one_at_most_a_day()
    {
        using var page = new Page(prepareStorage: SetThirtyLevelsWon);
        page.World.RunForSeconds(1);
        // Shifts add up, and a card is picked whenever one is offered. After a pick on day 8, days
        // 1, 8 and 2 offer none, but day 3 does, though it lies before day 8. So after a clock set
        // back the player waits for the next new day, not for the old date. The jump to day 368
        // and back to day 4 ends the same way on day 5.
        foreach (var (clockChangeDays, isCardOffered) in ((int, bool)[])
        [
            (0, true), (-1, false), (1, false), (1, true), (-1, false), (1, false),
            (7, true), (-7, false), (7, false), (-6, false), (1, true), (365, true), (-364, false), (1, true),
        ])
        {
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(clockChangeDays));
            page.World.RunForSeconds(0.5f);
            // The shift is on both sides so that a failure names its step.
            Assert.Equal((clockChangeDays, isCardOffered), (clockChangeDays, page.IsVisible(DailyCardIconName)));
            if (!isCardOffered) continue;
            // Six seconds are enough for the shuffling to end, so the pick counts.
            page.PressButton(DailyCardIconName, 6);
            PickCard(page, 5, 3);
            page.PressButton("btn_edame_select");
        }
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void After_a_crash_the_daily_card_is_either_still_available_or_its_reward_was_given()
    {
        var outcomes = new HashSet<bool>();
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 2))
        {
            int rewardsBefore;
            using (var page = new Page(crash.StorageBeforeCrash, SetThirtyLevelsWon))
            {
                page.PressButton(DailyCardIconName, 6);
                rewardsBefore = CountOwnedCardRewards(page);
                // Counts from here, so that the simulated crash falls on a save of the pick and
                // not of the opening.
                crash.StartCountingSaves();
                PickCard(page, 5, 2);
            }
            using var restartedPage = new Page(crash.ReopenStorageAfterCrash());
            restartedPage.World.RunForSeconds(0.5f);
            // Icon and reward exclude each other: with the icon the goods are unchanged, without
            // it they have grown.
            Assert.Equal(restartedPage.IsVisible(DailyCardIconName), CountOwnedCardRewards(restartedPage) == rewardsBefore);
            outcomes.Add(restartedPage.IsVisible(DailyCardIconName));
        }
        // Both outcomes must occur, which shows that the crashes fell before and after the save
        // that counts.
        Assert.Equal(2, outcomes.Count);
    }
}
