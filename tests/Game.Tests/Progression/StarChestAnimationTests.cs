/*
 * Tests how newly won stars move into the star chest on the main page, also when the page is left,
 * restarted or crashes midway. StoreWinWithThreeStars puts three waiting stars in storage, and a
 * Page built on that storage plays the animation while its world runs. GetNewStars reads the
 * waiting stars and GetStarsInChest the filled chest, so a test can check both ends of the move.
 * Restart tests dispose the first Page and open another on the storage it left.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class StarChestAnimationTests
{
    private static void StoreWinWithThreeStars(KeyValueStorage storage)
    {
        storage.Set("akharinMarhale", 7);
        storage.Set("afzayesh_star_level_morv", 3);
    }

    private static int GetStarsInChest(KeyValueStorage storage) => storage.GetInt("SandughSetare_Number");

    [Fact]
    public void After_a_win_the_new_stars_fly_into_the_star_chest_one_by_one()
    {
        using var page = new Page(prepareStorage: storage =>
        {
            StoreWinWithThreeStars(storage);
            // Three stars join 4 of 5, so the text passes 5/5 and ends at 7/5: the goal doesn't
            // cap stars that arrive together.
            storage.Set("SandughSetare_Number", 4);
        });
        string GetCounterText() => page.GetLabelText("SandughSetare_counter/txt_count");
        page.World.RunForSeconds(1);
        Assert.Equal(("4/5", true, true), (GetCounterText(), page.IsVisible("star_3"), page.IsVisible("blackBackgroungStarUI")));
        page.World.RunForSeconds(1.2f);
        Assert.Equal("5/5", GetCounterText());
        page.World.RunForSeconds(1.7f);
        Assert.Equal(("7/5", false, false), (GetCounterText(), page.IsVisible("star_3"), page.IsVisible("blackBackgroungStarUI")));
        page.World.RunForSeconds(1);
        Assert.Equal((7, 0, true), (GetStarsInChest(page.Storage), GetNewStars(page.Storage), page.IsVisible("SandughSetare_Open")));
        Assert.Empty(page.LoggedErrors);
    }

    private static int GetNewStars(KeyValueStorage storage) => storage.GetInt("afzayesh_star_level_morv");

    [Fact]
    public void A_full_star_chest_accepts_no_more_stars()
    {
        using var page = new Page(prepareStorage: storage =>
        {
            StoreWinWithThreeStars(storage);
            // The chest is already full at 5, so the three waiting stars are dropped: their number
            // goes to 0 and the chest stays at 5.
            storage.Set("SandughSetare_Number", 5);
        });
        page.World.RunForSeconds(1);
        Assert.Equal((5, 0, false), (GetStarsInChest(page.Storage), GetNewStars(page.Storage), page.IsVisible("star_1")));
    }

    /// <summary>
    /// Wherever the flight is cut off, the 3 stars of the win and the 1 added between the visits
    /// must give 4.
    /// </summary>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.3f)]
    [InlineData(2)]
    [InlineData(3.6f)]
    public void Leaving_during_the_star_animation_still_adds_each_star_exactly_once(float secondsOnPage)
    {
        var storage = new KeyValueStorage();
        using (var page = new Page(storage, StoreWinWithThreeStars)) page.World.RunForSeconds(secondsOnPage);
        using (var world = new World(new WorldOptions { Storage = storage }))
        {
            // NewlyWonStars.Add takes no storage, so the world that has this storage is entered
            // first.
            using var _ = world.Enter();
            NewlyWonStars.Add(1);
        }
        using (var page = new Page(storage))
        {
            page.World.RunForSeconds(5);
            Assert.Equal((4, 0, "4/5"), (GetStarsInChest(storage), GetNewStars(storage), page.GetLabelText("SandughSetare_counter/txt_count")));
        }
    }

    [Fact]
    public void Opening_a_chest_during_the_star_animation_adds_no_stars_to_the_next_chest()
    {
        var storage = new KeyValueStorage();
        using (var page = new Page(storage, storage =>
        {
            StoreWinWithThreeStars(storage);
            storage.Set("SandughSetare_Number", 5);
        }))
        {
            page.World.RunForSeconds(0.3f);
            page.PressButton("SandughSetare_Open", 0.05f);
        }
        // Neither the 5 opened stars nor the 3 still waiting may turn up in the next chest after a
        // restart.
        using var restartedPage = new Page(storage);
        restartedPage.World.RunForSeconds(1);
        Assert.Equal((0, false), (GetStarsInChest(storage), restartedPage.IsVisible("star_1")));
    }

    [Fact]
    public void Stars_that_fly_after_a_full_chest_was_opened_are_counted_from_zero()
    {
        using var page = new Page(prepareStorage: storage =>
        {
            StoreWinWithThreeStars(storage);
            storage.Set("SandughSetare_Number", 5);
            // The stars wait until the page has shown these coins, so the player can open the chest first.
            storage.Set("animateCoins", 50);
        });
        page.PressButton("SandughSetare_Open", 5);
        page.PressButton("btn_edame");
        string GetCounterText() => page.GetLabelText("SandughSetare_counter/txt_count");
        // The next chest needs 10 stars. The run stops at the first change of the text, where a
        // count continued from the old 5 would show 6/10.
        Assert.True(page.World.RunUntil(() => GetCounterText() != "0/10", 10));
        Assert.Equal("1/10", GetCounterText());
    }

    [Fact]
    public void A_crash_during_the_star_animation_never_loses_or_duplicates_stars()
    {
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 6))
        {
            using (var page = new Page(crash.StorageBeforeCrash, prepareStorage: newStorage =>
            {
                StoreWinWithThreeStars(newStorage);
                // Counting starts after the win is stored, so the setup's own saves don't count as
                // crash points.
                crash.StartCountingSaves();
            })) page.World.RunForSeconds(6);
            using var restartedPage = new Page(crash.ReopenStorageAfterCrash());
            restartedPage.World.RunForSeconds(6);
            // SavesBeforeCrash is on both sides, so it can't fail the test, but it names the crash
            // point in a failure message.
            Assert.Equal((crash.SavesBeforeCrash, 3, 0), (crash.SavesBeforeCrash, GetStarsInChest(restartedPage.Storage), GetNewStars(restartedPage.Storage)));
        }
    }
}
