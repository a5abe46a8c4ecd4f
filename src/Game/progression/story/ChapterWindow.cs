/*
 * Builds the windows that tell the story: the announcement of a new chapter, the page of a single
 * chapter and the page of the cup. Each goes through Build, which lays out the picture, ribbon,
 * heading, text and answer button; confetti or a trophy is added to the result afterwards. The
 * methods neither open the window nor store which chapter has been told, so both are left to the
 * caller. StoryView also uses the framed picture and the mascot for its cards.
 */
namespace Tarnvik.Progression;

/// <summary>A page of the story: its picture, and what happens there.</summary>
internal static class ChapterWindow
{
    public static Window CreateAnnouncement(Chapter chapter)
    {
        var window = Build("newStep_dastan", chapter, $"فصل {chapter.Number} آغاز شد!", "برویم!");
        // As the first child, the confetti lies behind the picture, the ribbon and the texts
        // instead of covering them.
        window.Add(new Confetti("confetti")).SiblingIndex = 0;
        return window;
    }

    public static Window CreateStoryPage(Chapter chapter) =>
        Build("part_dastan", chapter, $"فصل {chapter.Number}: مرحله {chapter.FirstLevel} تا {chapter.LastLevel}", "باشه");

    public static Window CreateCupPage()
    {
        var tale = Main_marhaleHA.HasCupBegun
            ? "فندق به جام رسید! حالا کنار قنادهای بزرگ گام به گام بالا میرود."
            : $"فندق به جام دعوت شده است! تا مرحله {Main_marhaleHA.number_start_marhaleCup} وقت دارد خودش را آماده کند.";
        // The copy changes only the title and the text, so the chapter in the array stays as it
        // is. Its Number is still 1, which gives the cup page the picture "chapter_01".
        var window = Build("part_dastan_cup", Chapters.steps_of_dastan[0] with { Title = "فصل جام", StoryText = tale }, "جام قنادها", "باشه");
        window.Add(new Image("cup", "trophy_gold") { Anchor = Anchor.Top, Offset = (0, 190), Size = (220, 220) });
        return window;
    }

    /// <summary>A picture in its frame, with what stands in it.</summary>
    public static Element CreateFramedImage(string picture, Point size, bool locked = false) => new("picture")
    {
        Anchor = Anchor.Top, Size = size,
        Children =
        [
            new Image("bg", picture)
            {
                Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 10), CropsToFill = true, Color = locked ? Color.Hex("#6A52A8") : Color.White,
            },
            new Image("frame", locked ? "story_frame_locked" : "story_frame") { Anchor = Anchor.Stretch },
        ],
    };

    public static Image CreateMascot(float side) => new("fandogh", "mascot_encourage_20")
    {
        Anchor = Anchor.BottomLeft, Offset = (12, -10), Size = (side, side),
    };

    private static Window Build(string name, Chapter chapter, string heading, string answer)
    {
        var picture = CreateFramedImage(chapter.SpriteName, (592, 340));
        picture.Offset = (0, 104);
        // Index 1 places the mascot between the background at 0 and the frame, so that the frame
        // overlaps the mascot's edge.
        picture.Add(CreateMascot(190)).SiblingIndex = 1;
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (668, 800), Offset = (0, -20),
            Children =
            [
                picture,
                Panels.Ribbon(chapter.Title),
                new Label("onvane_header", heading, TextStyles.Title with { Size = 36 }) { Anchor = Anchor.Top, Offset = (0, 456) },
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 520), Size = (592, 176),
                    Children = [new Label("txt_tale", chapter.StoryText, TextStyles.Body) { Size = (540, 144), Wraps = true, MinFontSize = 22 }],
                },
            ],
        };
        // The button comes after the initializer because its action needs the window that is being
        // closed.
        window.Add(MenuParts.MainButton("btn_ok", answer, window.Close));
        return window;
    }
}
