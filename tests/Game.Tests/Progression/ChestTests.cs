/*
 * Covers the star chest and the level chest: when they open, what their cards bring and which step
 * comes next. Tests with a Page press the real buttons and read store and screen, while the others
 * enter a bare World and call StarChest or LevelChest directly. Both chests keep their state in
 * the store, the stars under SandughSetare_Number and the steps under numberMatris_openStar and
 * numberMatris_sandughLevels. A restored game leaves a Promotion89 value there, which has to be
 * worked into the step.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class ChestTests
{
    private const string BoosterKeys = "Bomb FreeMove Stripes ExplodeArea ExtraMoves MulticolorCandy ExtraTime";

    /// <summary>
    /// Fills both chests at once: 30 levels won at level step 2, and 12 stars at star step 1.
    /// </summary>
    private static void SetFullChests(Store store)
    {
        store.Set("akharinMarhale", 30);
        store.Set("SandughSetare_Number", 12);
        store.Set("numberMatris_openStar", 1);
        store.Set("numberMatris_sandughLevels", 2);
    }

    /// <summary>Cards given so far, by what they have brought.</summary>
    private static (int Coins, int Others) CountCardGifts(Store store) =>
        ((store.Int("coinNumber") - 150) / 25, BoosterKeys.Split(' ').Sum(key => store.Int(key))
            + Enumerable.Range(1, 10).Count(slot => store.Text($"heart_id{slot}", "---") != "---") / 2);

    private static int CountCards(Store store) => CountCardGifts(store).Coins + CountCardGifts(store).Others;

    [Theory]
    [InlineData("SandughSetare_Open", "Panel_kart_setare")]
    [InlineData("SandughMarhale_Open", "Panel_kart_marhale")]
    public void A_full_chest_gives_three_cards_once_and_their_coins_fly_when_they_were_seen(string chest, string panel)
    {
        using var page = new Page(prepare: SetFullChests);
        // The page is still about to show what was won elsewhere.
        page.World.Run(0.3f);
        var button = page.Do(() => (Button)page.World.Scenes.Find(chest)!);
        page.Do(button.Press);
        page.Do(button.Press); // a second click in the same frame
        // The cards are already in the store, while the coin label still shows the old 150 until
        // the player has seen them.
        Assert.Equal((3, true, "150"), (CountCards(page.Store), page.IsVisible(panel), page.TextOf("coins/txt_value")));
        page.World.Run(3);
        page.Do(button.Press);
        // Three seconds later the button to go on is still hidden, and another press on the chest
        // gives nothing more.
        Assert.Equal((false, 3, "150"), (page.IsVisible("btn_edame"), CountCards(page.Store), page.TextOf("coins/txt_value")));
        // Coins that are owned but not yet shown wait under this key, and it is back at 0 once
        // they have flown.
        Assert.NotEqual(0, page.Store.Int("animateCoins"));
        page.World.Run(2);
        page.PressButton("btn_edame", 5);
        Assert.Equal((3, false, 0, $"{page.Coins}"),
            (CountCards(page.Store), page.IsVisible(panel), page.Store.Int("animateCoins"), page.TextOf("coins/txt_value")));
        // Opening the star chest empties its 12 stars and moves its step from 1 to 2. The level
        // chest moves from 2 to 3 and leaves the stars alone.
        Assert.Equal(chest == "SandughSetare_Open" ? (0, 2, 2) : (12, 1, 3), (
            page.Store.Int("SandughSetare_Number"), page.Store.Int("numberMatris_openStar"), page.Store.Int("numberMatris_sandughLevels")));
        Assert.Empty(page.Errors);
    }

    [Theory]
    [InlineData("SandughSetare_Open", "numberMatris_openStar")]
    [InlineData("SandughMarhale_Open", "numberMatris_sandughLevels")]
    public void Killed_at_any_save_a_chest_is_full_or_given(string chest, string stepKey)
    {
        var outcomes = new HashSet<int>();
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 4))
        {
            int step;
            using (var page = new Page(kill.Store, SetFullChests))
            {
                // Lets the page finish its opening before the counting starts, so that the saves
                // counted belong to the chest.
                page.World.Run(3);
                step = kill.Store.Int(stepKey);
                kill.StartCounting();
                page.PressButton(chest, 6);
                page.PressButton("btn_edame", 3);
            }
            using var next = new Page(kill.ReopenStore());
            next.World.Run(4);
            var opened = next.Store.Int(stepKey) - step;
            // Either the step has not moved and there are no cards, or it has moved by one and
            // there are three.
            Assert.Equal((kill.SavesBeforeCrash, opened * 3, 0), (kill.SavesBeforeCrash, CountCards(next.Store), next.Store.Int("animateCoins")));
            outcomes.Add(opened);
        }
        // Both outcomes must turn up, or the crashes all fell on one side of the save that gives
        // the cards.
        Assert.Equal([0, 1], outcomes.Order());
    }

    [Fact]
    public void A_level_chest_that_is_refused_shows_no_cards()
    {
        using var page = new Page(prepare: SetFullChests);
        page.World.Run(3);
        // Set only after the page has shown the chest as open. As long as this value is unworked
        // the level chest may not open, so the press must be refused.
        page.Store.Set(SandooghMarhale.Promotion89, 30);
        page.PressButton("SandughMarhale_Open", 0.1f);
        Assert.Equal((0, 2, false), (CountCards(page.Store), page.Store.Int("numberMatris_sandughLevels"), page.IsVisible("Panel_kart_marhale")));
    }

    [Fact]
    public void A_purse_without_room_keeps_the_level_chest_and_where_hearts_have_no_room_coins_lie()
    {
        using var page = new Page(prepare: store =>
        {
            SetFullChests(store);
            // One coin card of 25 would go over the largest int by one, so the chest has to stay
            // as it is.
            store.Set("coinNumber", int.MaxValue - 24);
        });
        page.World.Run(3);
        page.PressButton("SandughMarhale_Open", 0.1f);
        Assert.Equal((int.MaxValue - 24, 2, true), (page.Coins, page.Store.Int("numberMatris_sandughLevels"), page.IsVisible("SandughMarhale_Open")));

        // Fills nine of ten heart slots, so that a heart card finds room for one heart instead of
        // two.
        page.Do(() => Enumerable.Range(0, 9).All(static _ => HeartSlots.save_heart_in_myGame_sandoogh("friend")));
        // Cards are drawn at random, so the chest is filled and opened again until a heart card
        // turns up, at most 100 times. Purse and step are reset in each round, and the old panel
        // is removed before the next press.
        for (var i = 0; i < 100 && page.Store.Int("animateHearts") == 0; i++)
        {
            page.Store.Set("coinNumber", 0);
            page.Store.Set("numberMatris_sandughLevels", 2);
            page.Do(page.FindComponent<SandooghMarhale>().RefreshLevelChest91);
            page.Do(() => page.World.Scenes.Find("Panel_kart_marhale")?.Destroy());
            page.PressButton("SandughMarhale_Open", 0.1f);
        }
        // One heart went into the last slot, and the card must say +1, the number really given.
        Assert.Equal((1, 10), (page.Store.Int("animateHearts"), page.Do(() => HeartSlots.FilledCount)));
        Assert.Contains("+1", page.Do(() => page.World.Scenes.AllObjects().OfType<OptionClass>()
            .Where(static card => card.icon_img.Sprite!.Name == "heart_life")
            .Select(static card => ((Label)card.Find("txt_OptionValue")!).Text).ToArray()));
        var hearts = Reward.FromCode(RewardCardCodes.Hearts, ChestKind.Level);
        // With all ten slots filled, a heart code is turned into the coin reward.
        Assert.Equal([Reward.FromCode(RewardCardCodes.Coins, ChestKind.Level)], page.Do(() => new_sandoogh.card_sandoogh_show(ChestKind.Level, hearts)));
    }

    [Fact]
    public void Hearts_lie_in_chests_from_level_22_on_and_coins_in_all()
    {
        var random = new RandomStream(5);
        foreach (var (won, hearts) in ((int, bool)[])[(21, false), (22, true)])
        {
            var draws = Enumerable.Range(0, 300).Select(_ => RewardCardCodes.DrawCodes(random, won)).ToArray();
            Assert.All(draws, static draw => Assert.True(draw.Length == 3 && draw.Contains(RewardCardCodes.Coins)));
            // At 21 won levels there are no hearts and some draws hold two coin cards. From 22 on
            // hearts appear and no draw has a second coin card.
            Assert.Equal((hearts, !hearts), (
                draws.Any(static draw => draw.Contains(RewardCardCodes.Hearts)),
                draws.Any(static draw => draw.Count(static card => card == RewardCardCodes.Coins) == 2)));
        }
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(10, 2)]
    [InlineData(200, 9)]
    [InlineData(int.MaxValue, 9)]
    public void A_restored_game_goes_on_with_the_star_chest_of_its_level(int level, int tier)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Store.Set(SandooghSetare.Promotion89, level);
        world.Store.Set("SandughSetare_Number", 5);
        // A full chest is opened first.
        Assert.False(StarChest.RepairTier());
        Assert.Equal(5, StarChest.RequiredStars);
        StarChest.Empty();
        // Emptying the chest takes over the tier and removes the waiting value. Level 1 gives tier
        // 0, but the stored step is at least 1.
        Assert.Equal((Math.Max(1, tier), false), (world.Store.Int("numberMatris_openStar"), world.Store.Has(SandooghSetare.Promotion89)));
    }

    /// <summary>
    /// Without a stored index the won levels decide: 24 gives index 3, which opens at 30. A stored
    /// index stays, but is kept within 0 and 36, so -4 becomes 0 and 50 becomes 36. A restored
    /// level can raise it, from 3 to 9 at level 100, but does not lower a stored 12. Index 36 stays
    /// shut even at 760.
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
    public void The_level_chest_finds_its_next_opening(int won, int? stored, int restored, int index, int opensAt, bool open)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Store.Set("akharinMarhale", won);
        if (stored is { } old) world.Store.Set("numberMatris_sandughLevels", old);
        if (restored > 0) world.Store.Set(SandooghMarhale.Promotion89, restored);
        // A restored level that is still waiting keeps the chest shut until RepairIndex has run.
        Assert.False(restored > 0 && LevelChest.CanOpen(LevelChest.Index));
        LevelChest.RepairIndex();
        Assert.Equal((index, opensAt, open, open), (LevelChest.Index, LevelChest.OpensAtLevel, LevelChest.IsOpen, LevelChest.CanOpen(index)));
    }

    /// <summary>
    /// The won levels decide, not the index: 760 shows the cup even at index 35, and 759 does not
    /// at index 36.
    /// </summary>
    [Theory]
    [InlineData(759, 36, false)]
    [InlineData(760, 35, true)]
    public void The_trophy_takes_the_place_of_the_level_chest_with_the_cup(int won, int index, bool isCup)
    {
        using var page = new Page(prepare: store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("numberMatris_sandughLevels", index);
        });
        Assert.Equal((isCup, !isCup), (page.IsVisible("Panel_SandughMarhale_CUP"), page.IsVisible("SandughMarhale_counter")));
    }
}
