using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The book: a card for each chapter, and one for the cup. Each looks at the player's level once, when it is built.</summary>
internal static class StoryView
{
    public static readonly string[] Sheets = ["chapters", "story"];

    public static Window Build(WindowStack windows)
    {
        var chapters = new Grid("chapters")
        {
            Anchor = Anchor.Top, Offset = (0, 88), Columns = 2, Cell = (290, 220), Gap = 12, FromRight = true,
            Children = [.. Chapters.steps_of_dastan.Select(chapter => step_dastan(chapter, windows))],
        };
        var window = new Window("MainDastan", Skin.Window)
        {
            Size = (668, 1196), Offset = (0, 24),
            Children = [Panels.Ribbon("داستان", width: 420, top: 22), chapters, stepDastan_cup(windows)],
        };
        window.Add(MenuParts.CloseButton(window.Close));
        return window;
    }

    private static Button step_dastan(Chapter chapter, WindowStack windows)
    {
        var locked = Player.HighestLevel < chapter.First;
        var picture = ChapterWindow.Framed(chapter.Card, (288, 172), locked);
        var fandogh = ChapterWindow.Fandogh(120);
        picture.Add(fandogh);
        var caption = new Image("caption", locked ? "step_row_locked" : Skin.Row.Picture)
        {
            Anchor = Anchor.Bottom, Size = (288, 67), KeepsHeight = true,
            Children =
            [
                new Label("txt_title", chapter.Title, Type.Body with { Size = 24 }) { Anchor = Anchor.Right, Offset = (-18, -3) },
                new Label("txt_number_levels", $"{chapter.First} تا {chapter.Last}", Type.Second with { Size = 21 })
                {
                    Anchor = Anchor.Left, Offset = (16, -2),
                },
            ],
        };
        var node = new Image("node", locked ? "step_node_locked" : "step_node_done")
        {
            Anchor = Anchor.TopRight, Offset = (-4, 4), Size = (62, 62),
            Children = [new Label($"{chapter.Number}", Type.Counter) { Offset = (0, -2) }],
        };
        var card = new Button($"{chapter.Number}", Skin.Row) { Sprite = null, Children = [picture, caption, node] };
        if (locked) picture.Add(Lock());
        else card.Add(new Following<bool>(() => chapter == Chapters.Newest, ShowNewest));
        fandogh.Active = false;
        return Leading(card, locked, () => windows.Open(ChapterWindow.Telling(chapter)));

        // Fandogh stands in the newest chapter.
        void ShowNewest(bool isNewest)
        {
            fandogh.Active = isNewest;
            node.Show(isNewest ? "step_node_now" : "step_node_done");
            caption.Show((isNewest ? Skin.MyRow : Skin.Row).Picture);
        }
    }

    private static Button stepDastan_cup(WindowStack windows)
    {
        var from = World.Current.Store.Int(GameProperties_set.LevelsKey);
        var locked = Player.HighestLevel < from;
        var when = locked ? $"دعوت در مرحله {from}"
            : Main_marhaleHA.IsCup ? $"نوبت جام {Player.CupStep}"
            : $"شروع پس از مرحله {Main_marhaleHA.number_start_marhaleCup}";
        var card = new Button("stepDastan_cup", Skin.Red)
        {
            Anchor = Anchor.Top, Offset = (0, 1018), Size = (592, 136), KeepsHeight = false,
            Children =
            [
                new Image("cup", "cup") { Anchor = Anchor.Right, Offset = (-28, -5), Size = (100, 100) },
                new Label("فصل جام", Type.PinkTitle with { Size = 38 }) { Anchor = Anchor.Right, Offset = (-148, -28) },
                new Label("txt_from", when, Type.PinkTitle with { Size = 25, Outline = 3 })
                {
                    Anchor = Anchor.Right, Offset = (-148, 20),
                },
                new Image(locked ? "lockObject" : "activeObject", locked ? "lock" : "arrow_left")
                {
                    Anchor = Anchor.Left, Offset = (34, -6), Size = (76, 76),
                },
            ],
        };
        return Leading(card, locked, () => windows.Open(ChapterWindow.Cup()));
    }

    private static Image Lock() => new("lockObject", "lock") { Offset = (0, -6), Size = (88, 88) };

    private static Button Leading(Button card, bool locked, Action open)
    {
        card.Click.Add(locked ? card.Refuse : open);
        return card;
    }
}
