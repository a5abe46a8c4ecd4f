namespace Tarnvik.Progression;

/// <summary>A page of the story: its picture, and what happens there.</summary>
internal static class ChapterWindow
{
    public static Window Announcing(Chapter chapter)
    {
        var window = Build("newStep_dastan", chapter, $"فصل {chapter.Number} آغاز شد!", "برویم!");
        window.Add(new Confetti("confetti")).SiblingIndex = 0;
        return window;
    }

    public static Window Telling(Chapter chapter) =>
        Build("part_dastan", chapter, $"فصل {chapter.Number}: مرحله {chapter.First} تا {chapter.Last}", "باشه");

    public static Window Cup()
    {
        var tale = Main_marhaleHA.IsCup
            ? "فندق به جام رسید! حالا کنار قنادهای بزرگ گام به گام بالا میرود."
            : $"فندق به جام دعوت شده است! تا مرحله {Main_marhaleHA.number_start_marhaleCup} وقت دارد خودش را آماده کند.";
        var window = Build("part_dastan_cup", Chapters.steps_of_dastan[0] with { Title = "فصل جام", Tale = tale }, "جام قنادها", "باشه");
        window.Add(new Image("cup", "trophy_gold") { Anchor = Anchor.Top, Offset = (0, 190), Size = (220, 220) });
        return window;
    }

    /// <summary>A picture in its frame, with what stands in it.</summary>
    public static Element Framed(string picture, Point size, bool locked = false) => new("picture")
    {
        Anchor = Anchor.Top, Size = size,
        Children =
        [
            new Image("bg", picture)
            {
                Anchor = Anchor.Stretch, Margin = new(9, 9, 9, 10), Covers = true, Color = locked ? Color.Hex("#6A52A8") : Color.White,
            },
            new Image("frame", locked ? "story_frame_locked" : "story_frame") { Anchor = Anchor.Stretch },
        ],
    };

    public static Image Fandogh(float side) => new("fandogh", "mascot_encourage_20")
    {
        Anchor = Anchor.BottomLeft, Offset = (12, -10), Size = (side, side),
    };

    private static Window Build(string name, Chapter chapter, string heading, string answer)
    {
        var picture = Framed(chapter.Picture, (592, 340));
        picture.Offset = (0, 104);
        picture.Add(Fandogh(190)).SiblingIndex = 1;
        var window = new Window(name, Skin.Window)
        {
            Size = (668, 800), Offset = (0, -20),
            Children =
            [
                picture,
                Panels.Ribbon(chapter.Title),
                new Label("onvane_header", heading, Type.Title with { Size = 36 }) { Anchor = Anchor.Top, Offset = (0, 456) },
                new Image("field", Skin.Inner.Picture)
                {
                    Anchor = Anchor.Top, Offset = (0, 520), Size = (592, 176),
                    Children = [new Label("txt_tale", chapter.Tale, Type.Body) { Size = (540, 144), Wraps = true, SmallestSize = 22 }],
                },
            ],
        };
        window.Add(MenuParts.MainButton("btn_ok", answer, window.Close));
        return window;
    }
}
