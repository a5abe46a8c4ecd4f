/*
 * Checks the star chest and the level chest: when they open, which cards they give and that a
 * payout happens exactly once. Some tests click through a real page with both chests full, others
 * call the chest rules directly inside a bare world. Opening a chest saves its cards at once,
 * while the visible coin counter lags behind; the difference waits in animateCoins until the card
 * window is closed. Tests therefore compare stored rewards and the label separately.
 * CountReceivedCards turns the stored rewards back into a number of cards.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class RewardChestTests
{
    private const string SpaceSeparatedBoosterKeys = "Bomb FreeMove Stripes ExplodeArea ExtraMoves MulticolorCandy ExtraTime";

    /// <summary>
    /// Both chests can be opened in this state, at index 1 for stars and index 2 for levels. Tests
    /// compare with these numbers to see which chest has moved on.
    /// </summary>
    private static void StoreFullChests(KeyValueStorage storage)
    {
        storage.Set("akharinMarhale", 30);
        storage.Set("SandughSetare_Number", 12);
        storage.Set("numberMatris_openStar", 1);
        storage.Set("numberMatris_sandughLevels", 2);
    }

    /// <summary>Counts the received reward cards. A card contains 25 coins, one booster or two hearts. The player starts with 150 coins.</summary>
    private static (int CoinCards, int OtherCards) CountCoinCardsAndOthers(KeyValueStorage storage) =>
        ((storage.GetInt("coinNumber") - 150) / 25, SpaceSeparatedBoosterKeys.Split(' ').Sum(key => storage.GetInt(key))
            + Enumerable.Range(1, 10).Count(slot => storage.GetText($"heart_id{slot}", "---") != "---") / 2);

    /// <summary>
    /// With 175 coins, one booster and two filled heart slots the sum is 1 + 1 + 1 = 3 cards. It is
    /// only right if the player began with 150 coins, no boosters and an empty heart inbox, and if
    /// no rewards were spent.
    /// </summary>
    private static int CountReceivedCards(KeyValueStorage storage) => CountCoinCardsAndOthers(storage).CoinCards + CountCoinCardsAndOthers(storage).OtherCards;

    [Theory]
    [InlineData("SandughSetare_Open", "Panel_kart_setare")]
    [InlineData("SandughMarhale_Open", "Panel_kart_marhale")]
    public void Opening_a_full_chest_gives_three_reward_cards_once_and_then_animates_the_coins(string chestButton, string cardWindow)
    {
        using var page = new Page(prepareStorage: StoreFullChests);
        // The page hasn't finished its opening animations yet, but the chest can already be opened.
        page.World.RunForSeconds(0.3f);
        // Holds on to the button itself, so that two clicks can follow each other without the
        // world running in between.
        var button = page.RunInWorld(() => (Button)page.World.Scenes.FindObject(chestButton)!);
        page.RunInWorld(button.ClickIfUsable);
        page.RunInWorld(button.ClickIfUsable); // a second click in the same frame
        // The cards are already saved here, but the label still shows the old 150 coins because
        // their flight hasn't begun.
        Assert.Equal((3, true, "150"), (CountReceivedCards(page.Storage), page.IsVisible(cardWindow), page.GetLabelText("coins/txt_value")));
        page.World.RunForSeconds(3);
        page.RunInWorld(button.ClickIfUsable);
        Assert.Equal((false, 3, "150"), (page.IsVisible("btn_edame"), CountReceivedCards(page.Storage), page.GetLabelText("coins/txt_value")));
        // Never 0 at this point, because each draw contains a coin card.
        Assert.NotEqual(0, page.Storage.GetInt("animateCoins"));
        page.World.RunForSeconds(2);
        page.PressButton("btn_edame", 5);
        Assert.Equal((3, false, 0, $"{page.Coins}"),
            (CountReceivedCards(page.Storage), page.IsVisible(cardWindow), page.Storage.GetInt("animateCoins"), page.GetLabelText("coins/txt_value")));
        // Only the opened chest changes. The star chest drops from 12 stars to 0 and moves to
        // index 2; the level chest moves from 2 to 3 and leaves the stars alone.
        Assert.Equal(chestButton == "SandughSetare_Open" ? (0, 2, 2) : (12, 1, 3), (
            page.Storage.GetInt("SandughSetare_Number"), page.Storage.GetInt("numberMatris_openStar"), page.Storage.GetInt("numberMatris_sandughLevels")));
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void The_coins_from_two_quickly_opened_chests_fly_to_their_counter_together()
    {
        using var page = new Page(prepareStorage: StoreFullChests);
        page.World.RunForSeconds(3);
        page.PressButton("SandughSetare_Open", 6);
        page.PressButton("btn_edame", 0.5f);
        // Pressed half a second after the first window closes, before its coins have flown. The
        // amounts must add up instead of replacing each other.
        page.PressButton("SandughMarhale_Open", 6);
        page.PressButton("btn_edame", 0.1f);
        Assert.Equal((page.Coins - 150, "150"), (page.Storage.GetInt("animateCoins"), page.GetLabelText("coins/txt_value")));
        page.World.RunForSeconds(5);
        Assert.Equal($"{page.Coins}", page.GetLabelText("coins/txt_value"));
    }

    [Theory]
    [InlineData("SandughSetare_Open", "numberMatris_openStar")]
    [InlineData("SandughMarhale_Open", "numberMatris_sandughLevels")]
    public void After_a_crash_while_opening_a_chest_it_is_either_still_full_or_fully_paid_out(string chestButton, string chestIndexKey)
    {
        var outcomes = new HashSet<int>();
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 4))
        {
            int indexBefore;
            using (var page = new Page(crash.StorageBeforeCrash, StoreFullChests))
            {
                page.World.RunForSeconds(3);
                indexBefore = crash.StorageBeforeCrash.GetInt(chestIndexKey);
                // Starts the count right before the click, so that the crash points fall into the
                // opening of the chest and not into the preparation.
                crash.StartCountingSaves();
                page.PressButton(chestButton, 6);
                page.PressButton("btn_edame", 3);
            }
            // No preparation is passed here, because it would fill the chests again and hide what
            // the crash left behind.
            using var restartedPage = new Page(crash.ReopenStorageAfterCrash());
            restartedPage.World.RunForSeconds(4);
            var openedChests = restartedPage.Storage.GetInt(chestIndexKey) - indexBefore;
            // The save count stands on both sides only so that a failure message tells which crash
            // point broke. An opened chest must have given 3 cards, an unopened one none, and no
            // coins may still wait for their animation.
            Assert.Equal((crash.SavesBeforeCrash, openedChests * 3, 0),
                (crash.SavesBeforeCrash, CountReceivedCards(restartedPage.Storage), restartedPage.Storage.GetInt("animateCoins")));
            outcomes.Add(openedChests);
        }
        // Requires both a chest that stayed full and one that was paid out, so the crash points
        // must lie on both sides of the payment.
        Assert.Equal([0, 1], outcomes.Order());
    }

    [Fact]
    public void A_level_chest_that_cannot_be_opened_shows_no_reward_cards()
    {
        using var page = new Page(prepareStorage: StoreFullChests);
        page.World.RunForSeconds(3);
        // A restored level that hasn't been applied yet blocks the chest, even though its button
        // is still on the page.
        page.Storage.Set(SandooghMarhale.Promotion89, 30);
        page.PressButton("SandughMarhale_Open", 0.1f);
        Assert.Equal((0, 2, false),
            (CountReceivedCards(page.Storage), page.Storage.GetInt("numberMatris_sandughLevels"), page.IsVisible("Panel_kart_marhale")));
    }

    [Fact]
    public void A_level_chest_gives_only_rewards_that_the_player_has_room_for()
    {
        using var page = new Page(prepareStorage: storage =>
        {
            StoreFullChests(storage);
            // A coin card adds 25, which would be one more than an int can hold. The chest must
            // then stay closed and full instead of losing the coins.
            storage.Set("coinNumber", int.MaxValue - 24);
        });
        page.World.RunForSeconds(3);
        page.PressButton("SandughMarhale_Open", 0.1f);
        Assert.Equal((int.MaxValue - 24, 2, true), (page.Coins, page.Storage.GetInt("numberMatris_sandughLevels"), page.IsVisible("SandughMarhale_Open")));

        // Nine of the ten heart slots are filled, so a card with two hearts has room for only one.
        page.RunInWorld(() => Enumerable.Range(0, 9).All(static _ => ReceivedHeartSlots.save_heart_in_myGame_sandoogh("friend")));
        // Cards are drawn at random, so the chest is opened again until a heart card turns up, at
        // most 100 times.
        for (var i = 0; i < 100 && page.Storage.GetInt("animateHearts") == 0; i++)
        {
            // Makes room for coins again and puts the chest back to index 2, since each opening
            // changes both.
            page.Storage.Set("coinNumber", 0);
            page.Storage.Set("numberMatris_sandughLevels", 2);
            page.RunInWorld(page.FindComponent<SandooghMarhale>().RefreshLevelChest91);
            page.RunInWorld(() => page.World.Scenes.FindObject("Panel_kart_marhale")?.Destroy());
            page.PressButton("SandughMarhale_Open", 0.1f);
        }
        // One heart was added, not two, and the inbox is now full. The card has to show the
        // reduced amount as well.
        Assert.Equal((1, 10), (page.Storage.GetInt("animateHearts"), page.RunInWorld(() => ReceivedHeartSlots.FilledSlotCount)));
        Assert.Contains("+1", page.RunInWorld(() => page.World.Scenes.GetAllObjects().OfType<OptionClass>()
            .Where(static card => card.icon_img.Sprite!.Name == "heart_life")
            .Select(static card => ((Label)card.Find("txt_OptionValue")!).Text).ToArray()));
        // With no free slot left, a heart reward is exchanged for a coin reward.
        var hearts = Reward.FromCardCode(RewardCardPicker.HeartsCardCode, ChestKind.Level);
        Assert.Equal([Reward.FromCardCode(RewardCardPicker.CoinsCardCode, ChestKind.Level)],
            page.RunInWorld(() => new_sandoogh.card_sandoogh_show(ChestKind.Level, hearts)));
    }

    [Fact]
    public void Every_chest_contains_coins_and_chests_from_level_22_on_can_contain_hearts()
    {
        // The fixed seed makes the 300 draws the same in each run, so the checks on rare cards
        // don't fail by chance.
        var random = new RandomStream(5);
        foreach (var (highestWonLevel, canContainHearts) in ((int, bool)[])[(21, false), (22, true)])
        {
            var draws = Enumerable.Range(0, 300).Select(_ => RewardCardPicker.DrawCardCodes(random, highestWonLevel)).ToArray();
            Assert.All(draws, static draw => Assert.True(draw.Length == 3 && draw.Contains(RewardCardPicker.CoinsCardCode)));
            // Level 21 has no heart cards, and some of its draws hold two coin cards. At level 22
            // hearts appear and no draw has coins twice.
            Assert.Equal((canContainHearts, !canContainHearts), (
                draws.Any(static draw => draw.Contains(RewardCardPicker.HeartsCardCode)),
                draws.Any(static draw => draw.Count(static card => card == RewardCardPicker.CoinsCardCode) == 2)));
        }
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(10, 2)]
    [InlineData(200, 9)]
    [InlineData(int.MaxValue, 9)]
    public void A_restored_game_continues_with_the_star_chest_that_fits_its_level(int restoredLevel, int expectedTier)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Storage.Set(SandooghSetare.Promotion89, restoredLevel);
        world.Storage.Set("SandughSetare_Number", 5);
        // The current chest is full, so the player can still open it unchanged. The level that customer support has set only affects the next chest.
        Assert.False(StarChest.RaiseOpenedChestCountToMatchLevel());
        Assert.Equal(5, StarChest.RequiredStarCount);
        StarChest.EmptyChest();
        // Opening the current chest already counts as one, so the result is at least 1 even for
        // tier 0. Level 10 gives 2, and 200 gives 9, which even the largest int doesn't exceed.
        // The restored level is used up by this.
        Assert.Equal((Math.Max(1, expectedTier), false), (world.Storage.GetInt("numberMatris_openStar"), world.Storage.HasKey(SandooghSetare.Promotion89)));
    }

    /// <summary>
    /// A missing index is worked out from the level: 24 gives index 3, which opens at 30. A stored
    /// index is kept, so 100 with index 3 stays there, and a restored level can raise it but not
    /// lower it. Values outside the range end at 0 or 36. From level 760 on, no chest opens.
    /// </summary>
    [Theory]
    [InlineData(4, null, 0, 0, 5, false)]
    [InlineData(5, null, 0, 0, 5, true)]
    [InlineData(24, null, 0, 3, 30, false)]
    [InlineData(100, 3, 0, 3, 30, true)]
    [InlineData(101, 3, 101, 10, 115, false)]
    [InlineData(100, 3, 100, 9, 100, true)]
    [InlineData(100, 12, 100, 12, 145, false)]
    [InlineData(50, -4, 0, 0, 5, true)]
    [InlineData(759, 50, 0, 36, 760, false)]
    [InlineData(760, 35, 0, 35, 730, false)]
    [InlineData(760, null, 0, 36, 760, false)]
    public void The_highest_won_level_determines_which_level_chest_comes_next(
        int highestWonLevel, int? storedIndex, int restoredLevel, int expectedIndex, int expectedOpeningLevel, bool isOpen)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Storage.Set("akharinMarhale", highestWonLevel);
        // A null case leaves the key out completely, which isn't the same as storing 0.
        if (storedIndex is { } old) world.Storage.Set("numberMatris_sandughLevels", old);
        if (restoredLevel > 0) world.Storage.Set(SandooghMarhale.Promotion89, restoredLevel);
        // While a restored level is waiting, the chest can't be opened. The next line applies that
        // level and lifts the block.
        Assert.False(restoredLevel > 0 && LevelChest.CanOpen(LevelChest.NextRewardIndex));
        LevelChest.AdjustNextRewardIndexToLevel();
        Assert.Equal((expectedIndex, expectedOpeningLevel, isOpen, isOpen),
            (LevelChest.NextRewardIndex, LevelChest.NextRewardLevel, LevelChest.IsOpen, LevelChest.CanOpen(expectedIndex)));
    }

    /// <summary>
    /// Index 35 opens at level 730, so in the second case the player still has an unopened chest,
    /// and the trophy replaces it anyway.
    /// </summary>
    [Theory]
    [InlineData(759, 36, false)]
    [InlineData(760, 35, true)]
    public void After_level_760_a_cup_trophy_is_shown_instead_of_the_level_chest(int highestWonLevel, int levelChestIndex, bool isTrophyShown)
    {
        using var page = new Page(prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set("numberMatris_sandughLevels", levelChestIndex);
        });
        Assert.Equal((isTrophyShown, !isTrophyShown), (page.IsVisible("Panel_SandughMarhale_CUP"), page.IsVisible("SandughMarhale_counter")));
    }
}
