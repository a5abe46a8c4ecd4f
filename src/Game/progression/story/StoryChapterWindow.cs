/*
 * Creates the story windows that show one picture with a text: a chapter's announcement, a chapter
 * to read again, and the story of the cup. They share the layout in Build and differ in name,
 * heading, button text and added decoration. main_dastan queues or opens the announcements, while
 * StoryWindow opens the other two when a card is clicked and borrows the framed image and the
 * mascot for the cards.
 */
namespace Tarnvik.Progression;

internal static class StoryChapterWindow
{
    /// <summary>
    /// Doesn't record that the chapter was shown. main_dastan stores the chapter's number before it
    /// calls this.
    /// </summary>
    public static Window CreateAnnouncementWindow(StoryChapter chapter)
    {
        var window = Build("newStep_dastan", chapter, $"فصل {chapter.Number} آغاز شد!", "برویم!");
        window.Add(new Confetti("confetti")).SiblingIndex = 0;
        return window;
    }

    /// <summary>
    /// The heading gives the range of levels. Chapter 2 shows 21 to 60, because chapter 3 starts at
    /// 61; chapter 8 has no successor and ends at LastStoryLevel, 800.
    /// </summary>
    public static Window CreateChapterWindow(StoryChapter chapter) =>
        Build("part_dastan", chapter, $"فصل {chapter.Number}: مرحله {chapter.FirstLevel} تا {chapter.LastLevel}", "باشه");

    public static Window CreateCupStoryWindow()
    {
        var storyText = Main_marhaleHA.HasCupBegun
            ? "فندق به جام رسید! حالا کنار قنادهای بزرگ گام به گام بالا میرود."
            : $"فندق به جام دعوت شده است! تا مرحله {Main_marhaleHA.number_start_marhaleCup} وقت دارد خودش را آماده کند.";
        var window = Build("part_dastan_cup", StoryChapters.steps_of_dastan[0] with { Title = "فصل جام", StoryText = storyText }, "جام قنادها", "باشه");
        // The framed image reaches from 104 to 444 below the window's top. The trophy reaches from
        // 190 to 410, so it stays inside the image and clear of the heading at 456.
        window.Add(new Image("cup", "trophy_gold") { Anchor = Anchor.Top, Offset = (0, 190), Size = (220, 220) });
        return window;
    }

    public static Element CreateFramedImage(string spriteName, Point size, bool isLocked = false) => new("picture")
    {
        Anchor = Anchor.Top, Size = size,
        Children =
        [
            new Image("bg", spriteName)
            {
                // The margins keep the image inside the border of the frame, which is stretched
                // over the full size.
                Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 10), CropsToFill = true, Color = isLocked ? Color.FromHex("#6A52A8") : Color.White,
            },
            new Image("frame", isLocked ? "story_frame_locked" : "story_frame") { Anchor = Anchor.Stretch },
        ],
    };

    public static Image CreateMascot(float size) => new("fandogh", "mascot_encourage_20")
    {
        Anchor = Anchor.BottomLeft, Offset = (12, -10), Size = (size, size),
    };

    private static Window Build(string name, StoryChapter chapter, string heading, string buttonText)
    {
        var framedImage = CreateFramedImage(chapter.SpriteName, (592, 340));
        framedImage.Offset = (0, 104);
        framedImage.Add(CreateMascot(190)).SiblingIndex = 1;
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (668, 800), Offset = (0, -20),
            Children =
            [
                framedImage,
                WindowBuilder.CreateTitleRibbon(chapter.Title),
                new Label("onvane_header", heading, TextStyles.Title with { FontSize = 36 }) { Anchor = Anchor.Top, Offset = (0, 456) },
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 520), Size = (592, 176),
                    Children = [new Label("txt_tale", chapter.StoryText, TextStyles.BodyText) { Size = (540, 144), WrapsLines = true, MinFontSize = 22 }],
                },
            ],
        };
        window.Add(WindowParts.CreateMainButton("btn_ok", buttonText, window.Close));
        return window;
    }
}
