/*
 * Follows newly won stars from the store into the star chest of the main page. SetUpWin leaves
 * three stars waiting, a page shows them flying, and the tests then compare the chest, the waiting
 * stars and the visible counter. Several tests open a second page on the same store, since what
 * counts is that leaving, opening the chest or a crash neither loses a star nor gives it twice.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class AfterLevelTests
{
    private static void SetUpWin(Store store)
    {
        store.Set("akharinMarhale", 7);
        store.Set("afzayesh_star_level_morv", 3);
    }

    private static int StarsInChest(Store store) => store.Int("SandughSetare_Number");

    [Fact]
    public void Stars_fly_into_their_chest_one_by_one()
    {
        using var page = new Page(prepare: store =>
        {
            SetUpWin(store);
            store.Set("SandughSetare_Number", 4);
        });
        string Count() => page.TextOf("SandughSetare_counter/txt_count");
        page.World.Run(1);
        // Nothing has landed after one second. The first star is in at 2.2 seconds, all three at
        // 3.9, and the counter runs past the five needed: 4 + 3 gives 7/5.
        Assert.Equal(("4/5", true, true), (Count(), page.IsVisible("star_3"), page.IsVisible("blackBackgroungStarUI")));
        page.World.Run(1.2f);
        Assert.Equal("5/5", Count());
        page.World.Run(1.7f);
        Assert.Equal(("7/5", false, false), (Count(), page.IsVisible("star_3"), page.IsVisible("blackBackgroungStarUI")));
        page.World.Run(1);
        Assert.Equal((7, 0, true), (StarsInChest(page.Store), NewStarsOf(page.Store), page.IsVisible("SandughSetare_Open")));
        Assert.Empty(page.Errors);
    }

    private static int NewStarsOf(Store store) => store.Int("afzayesh_star_level_morv");

    [Fact]
    public void A_full_chest_takes_no_stars()
    {
        using var page = new Page(prepare: store =>
        {
            SetUpWin(store);
            store.Set("SandughSetare_Number", 5);
        });
        page.World.Run(1);
        // The three waiting stars are dropped, not kept for the next chest.
        Assert.Equal((5, 0, false), (StarsInChest(page.Store), NewStarsOf(page.Store), page.IsVisible("star_1")));
    }

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.3f)]
    [InlineData(2)]
    [InlineData(3.6f)]
    public void Who_leaves_during_the_show_gets_each_star_once(float seconds)
    {
        var store = new Store();
        using (var page = new Page(store, SetUpWin)) page.World.Run(seconds);
        // One more win before the page is seen again.
        using (var world = new World(new WorldSetup { Store = store }))
        {
            // NewStars takes no store, so the world that owns it has to be entered first.
            using var _ = world.Enter();
            NewStars.Add(1);
        }
        using (var page = new Page(store))
        {
            page.World.Run(5);
            // Three stars from the first win and one from the second make four, wherever the show
            // was cut off.
            Assert.Equal((4, 0, "4/5"), (StarsInChest(store), NewStarsOf(store), page.TextOf("SandughSetare_counter/txt_count")));
        }
    }

    [Fact]
    public void Stars_of_a_chest_that_was_opened_during_the_show_do_not_fly_into_the_next()
    {
        var store = new Store();
        using (var page = new Page(store, store =>
        {
            SetUpWin(store);
            store.Set("SandughSetare_Number", 5);
        }))
        {
            page.World.Run(0.3f);
            // The chest is full and is opened while the three stars still wait. The next page must
            // start from an empty chest and let nothing fly.
            page.PressButton("SandughSetare_Open", 0.05f);
        }
        using var next = new Page(store);
        next.World.Run(1);
        Assert.Equal((0, false), (StarsInChest(store), next.IsVisible("star_1")));
    }

    [Fact]
    public void Killed_at_any_save_the_game_credits_each_star_once()
    {
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 6))
        {
            using (var page = new Page(kill.Store, prepare: made =>
            {
                SetUpWin(made);
                // Counting starts after the setup, so the simulated crash falls on a save of the
                // page itself.
                kill.StartCounting();
            })) page.World.Run(6);
            using var next = new Page(kill.ReopenStore());
            next.World.Run(6);
            // SavesBeforeCrash stands on both sides, so it cannot fail, but a failure message then
            // tells which crash it was.
            Assert.Equal((kill.SavesBeforeCrash, 3, 0), (kill.SavesBeforeCrash, StarsInChest(next.Store), NewStarsOf(next.Store)));
        }
    }
}
