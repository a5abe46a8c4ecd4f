/*
 * Tests that the story's chapters open in order as levels are won, and that the plaque button
 * leads either to a level or to the book. The progress is written to the store before the page
 * opens; the tests then run the world, press buttons and compare Chapters.NewestToldKey with what
 * is visible. A chapter counts as told when its window appears, and the OK button makes room for
 * the next one.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class StoryTests
{
    [Theory]
    [InlineData(20, 1, 1)]
    [InlineData(21, 1, 2)]
    [InlineData(21, 0, 2)] // the book was never opened
    [InlineData(350, 1, 2)] // and no other before it
    [InlineData(750, 8, 8)]
    [InlineData(750, 99, 99)]
    public void A_win_at_its_first_level_opens_the_next_chapter_and_leaves_the_progress_alone(int won, int before, int after)
    {
        using var page = new Page(prepare: store =>
        {
            store.Set("akharinMarhale", won);
            store.Set(Chapters.NewestToldKey, before);
            // Adds a star as a win would, so the page opens with something new to show.
            NewStars.Add(1);
        });
        page.World.Run(12);
        Assert.Equal((after, won, after != before), (page.Store.Int(Chapters.NewestToldKey), page.Store.Int("akharinMarhale"), page.IsVisible("newStep_dastan")));
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void Chapters_that_were_reached_together_are_told_one_after_the_other()
    {
        using var page = new Page(prepare: static store =>
        {
            store.Set("akharinMarhale", 61);
            NewStars.Add(1);
        });
        // Level 61 starts chapter 3, so the windows must come as 2 and then 3. Pressing OK inside
        // the loop is what allows the second one to appear.
        foreach (var chapter in (int[])[2, 3])
        {
            Assert.True(page.World.RunUntil(() => page.IsVisible("newStep_dastan"), 12));
            Assert.Equal(($"فصل {chapter} آغاز شد!", chapter), (page.TextOf("newStep_dastan/onvane_header"), page.Store.Int(Chapters.NewestToldKey)));
            page.PressButton("newStep_dastan/btn_ok");
        }
    }

    /// <summary>The large button is the cup's there.</summary>
    [Theory]
    [InlineData(760, "btn_dastan", 761)]
    [InlineData(760, "btnStart_CUP", 674)]
    [InlineData(800, "btn_dastan", 0)]
    public void From_the_first_cup_on_the_plaque_leads_on_along_the_road(int won, string button, int offered)
    {
        // Chapter 8 is stored as told, since its window would otherwise be due at levels 760 and
        // 800.
        using var page = new Page(prepare: store => store.Set(("akharinMarhale", won), (Player.StarsKey(won), 3), (Chapters.NewestToldKey, 8), ("ejazeShowInterCUP", 0), ("start_lvl1_newInstall", 1)));
        page.World.Run(1);
        page.PressButton(button);
        page.World.Run(4);
        Assert.Equal((offered, offered == 0), (page.Store.Int("OpenLevel"), page.IsVisible("MainDastan")));
        if (offered == 0) return;
        // The button has led away to a level, so the main scene is loaded again before the book is
        // tried.
        page.Do(() => page.World.Scenes.Load("main"));
        page.World.Run(1);
        page.PressButton("btn_dastan/book");
        Assert.True(page.IsVisible("MainDastan"));
    }

    [Fact]
    public void The_book_tells_what_was_missed_and_reaches_to_the_last_level()
    {
        using var page = new Page(prepare: static store => store.Set("akharinMarhale", 121));
        page.PressButton("btn_dastan");
        // Chapters 2, 3 and 4 are due at level 121, and the stored number rises by one with each
        // window.
        for (var chapter = 2; chapter <= 4; chapter++)
        {
            Assert.Equal(chapter, page.Store.Int(Chapters.NewestToldKey));
            page.PressButton("newStep_dastan/btn_ok");
        }
        Assert.Equal((false, false, true), (page.IsVisible("newStep_dastan"), page.IsVisible("4/picture/lockObject"), page.IsVisible("5/picture/lockObject")));
        Assert.Equal(("21 تا 60", "501 تا 800"), (page.TextOf("2/caption/txt_number_levels"), page.TextOf("8/caption/txt_number_levels")));
        // Ties the constant to the assets: the text of LastLevel must exist and that of the level
        // after it must not.
        Assert.NotNull(page.World.Assets.Text($"Levels/Level_{Chapters.LastLevel}"));
        Assert.Null(page.World.Assets.Text($"Levels/Level_{Chapters.LastLevel + 1}"));
    }
}
