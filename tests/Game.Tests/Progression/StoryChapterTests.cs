/*
 * Tests when the main page announces a new story chapter and what the story button does. Each test
 * stores the highest won level, and mostly the newest announced chapter, before the page opens,
 * then runs the world or presses buttons and compares the stored chapter number with the visible
 * windows. That number moves on when a window appears, and confirming the window lets the next
 * missed chapter follow.
 */
using Page = Tarnvik.Game.Tests.MainScene.MainPage;

namespace Tarnvik.Game.Tests.Progression;

public class StoryChapterTests
{
    [Theory]
    [InlineData(20, 1, 1)]
    [InlineData(21, 1, 2)]
    [InlineData(21, 0, 2)] // the player has never opened the story
    [InlineData(350, 1, 2)] // several chapters are new, and the first of them is announced
    [InlineData(750, 8, 8)]
    [InlineData(750, 99, 99)]
    public void Reaching_the_first_level_of_a_story_chapter_announces_that_chapter(int highestWonLevel, int lastAnnouncedChapter, int expectedChapter)
    {
        using var page = new Page(prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set(StoryChapters.NewestShownChapterKey, lastAnnouncedChapter);
            NewlyWonStars.Add(1);
        });
        page.World.RunForSeconds(12);
        // The window is expected just where the chapter number changes. The highest won level is
        // compared too, because an announcement must not alter it.
        Assert.Equal((expectedChapter, highestWonLevel, expectedChapter != lastAnnouncedChapter),
            (page.Storage.GetInt(StoryChapters.NewestShownChapterKey), page.Storage.GetInt("akharinMarhale"), page.IsVisible("newStep_dastan")));
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void Several_new_story_chapters_are_announced_one_after_the_other()
    {
        using var page = new Page(prepareStorage: static storage =>
        {
            // Level 61 is the first of chapter 3, so chapters 2 and 3 are both due.
            storage.Set("akharinMarhale", 61);
            NewlyWonStars.Add(1);
        });
        foreach (var chapter in (int[])[2, 3])
        {
            Assert.True(page.World.RunUntil(() => page.IsVisible("newStep_dastan"), 12));
            // The chapter is already stored while its window is open, before the button is
            // pressed.
            Assert.Equal(($"فصل {chapter} آغاز شد!", chapter),
                (page.GetLabelText("newStep_dastan/onvane_header"), page.Storage.GetInt(StoryChapters.NewestShownChapterKey)));
            page.PressButton("newStep_dastan/btn_ok");
        }
    }

    /// <summary>
    /// During the cup, the large start button replays old levels for players who have won level 760. They start new levels with the story button.
    /// </summary>
    [Theory]
    [InlineData(760, "btn_dastan", 761)]
    [InlineData(760, "btnStart_CUP", 674)]
    [InlineData(800, "btn_dastan", 0)]
    public void During_the_cup_the_story_button_starts_the_next_unplayed_level(int highestWonLevel, string buttonName, int expectedLevel)
    {
        // Chapter 8 covers levels 501 to 800, so storing it as announced keeps a chapter window
        // from appearing in these cases.
        using var page = new Page(
            prepareStorage: storage => storage.Set(
                ("akharinMarhale", highestWonLevel), (Player.GetLevelStarsKey(highestWonLevel), 3), (StoryChapters.NewestShownChapterKey, 8),
                ("ejazeShowInterCUP", 0), ("start_lvl1_newInstall", 1)));
        page.World.RunForSeconds(1);
        page.PressButton(buttonName);
        page.World.RunForSeconds(4);
        Assert.Equal((expectedLevel, expectedLevel == 0), (page.Storage.GetInt("OpenLevel"), page.IsVisible("MainDastan")));
        // With 0 the story window is already open. Otherwise the main scene is loaded again to
        // check that the book on the same button still opens it.
        if (expectedLevel == 0) return;
        page.RunInWorld(() => page.World.Scenes.LoadScene("main"));
        page.World.RunForSeconds(1);
        page.PressButton("btn_dastan/book");
        Assert.True(page.IsVisible("MainDastan"));
    }

    [Fact]
    public void The_story_window_announces_missed_chapters_and_has_a_chapter_for_every_level()
    {
        // Level 121 belongs to chapter 4, so three announcements follow each other, chapter 4 ends
        // up unlocked and chapter 5 stays locked.
        using var page = new Page(prepareStorage: static storage => storage.Set("akharinMarhale", 121));
        page.PressButton("btn_dastan");
        for (var chapter = 2; chapter <= 4; chapter++)
        {
            Assert.Equal(chapter, page.Storage.GetInt(StoryChapters.NewestShownChapterKey));
            page.PressButton("newStep_dastan/btn_ok");
        }
        Assert.Equal((false, false, true), (page.IsVisible("newStep_dastan"), page.IsVisible("4/picture/lockObject"), page.IsVisible("5/picture/lockObject")));
        Assert.Equal(("21 تا 60", "501 تا 800"), (page.GetLabelText("2/caption/txt_number_levels"), page.GetLabelText("8/caption/txt_number_levels")));
        // LastStoryLevel must match the level assets exactly, so adding a level without extending
        // the story fails here.
        Assert.NotNull(page.World.Assets.FindText($"Levels/Level_{StoryChapters.LastStoryLevel}"));
        Assert.Null(page.World.Assets.FindText($"Levels/Level_{StoryChapters.LastStoryLevel + 1}"));
    }
}
