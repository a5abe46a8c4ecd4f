/*
 * Builds the window that lists the story as cards, one for each chapter in a grid and a wide one
 * for the cup below. Build calls step_dastan and stepDastan_cup, and both hand their finished card
 * to AddClickAction, which decides what a click does. Whether a card is locked is settled while it
 * is built, but the mark of the newest chapter is watched and can move while the window is open.
 * The pages behind the cards come from ChapterWindow and are built only on a click.
 */
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The book: a card for each chapter, and one for the cup. Each looks at the player's level once, when it is built.</summary>
internal static class StoryView
{
    public static readonly string[] RequiredSheets = ["chapters", "story"];

    public static Window Build(WindowStack windows)
    {
        // Eight chapters in two columns make four rows: 4 × 220 + 3 × 12 = 916 high, so the grid
        // ends at 1004, just above the cup card at 1018. A fifth row would run into that card, so
        // adding a chapter means changing the layout too.
        var chapters = new Grid("chapters")
        {
            Anchor = Anchor.Top, Offset = (0, 88), Columns = 2, Cell = (290, 220), Gap = 12, FromRight = true,
            Children = [.. Chapters.steps_of_dastan.Select(chapter => step_dastan(chapter, windows))],
        };
        var window = new Window("MainDastan", Skin.WindowPanel)
        {
            Size = (668, 1196), Offset = (0, 24),
            Children = [Panels.Ribbon("داستان", width: 420, top: 22), chapters, stepDastan_cup(windows)],
        };
        window.Add(MenuParts.CloseButton(window.Close));
        return window;
    }

    private static Button step_dastan(Chapter chapter, WindowStack windows)
    {
        // A chapter opens on its first level: at level 61, chapter 3 (from 61) is open and chapter
        // 4 (from 121) is locked.
        var locked = Player.HighestLevel < chapter.FirstLevel;
        var picture = ChapterWindow.CreateFramedImage(chapter.CardSprite, (288, 172), locked);
        var fandogh = ChapterWindow.CreateMascot(120);
        picture.Add(fandogh);
        var caption = new Image("caption", locked ? "step_row_locked" : Skin.Row.SpriteName)
        {
            Anchor = Anchor.Bottom, Size = (288, 67), ScalesWithHeight = true,
            Children =
            [
                new Label("txt_title", chapter.Title, TextStyles.Body with { Size = 24 }) { Anchor = Anchor.Right, Offset = (-18, -3) },
                new Label("txt_number_levels", $"{chapter.FirstLevel} تا {chapter.LastLevel}", TextStyles.Secondary with { Size = 21 })
                {
                    Anchor = Anchor.Left, Offset = (16, -2),
                },
            ],
        };
        var node = new Image("node", locked ? "step_node_locked" : "step_node_done")
        {
            Anchor = Anchor.TopRight, Offset = (-4, 4), Size = (62, 62),
            Children = [new Label($"{chapter.Number}", TextStyles.Counter) { Offset = (0, -2) }],
        };
        var card = new Button($"{chapter.Number}", Skin.Row) { Sprite = null, Children = [picture, caption, node] };
        // Only unlocked cards get a watcher, so a locked card keeps its locked sprites and its
        // mascot stays hidden.
        if (locked) picture.Add(CreateLockIcon());
        else card.Add(new ValueWatcher<bool>(() => chapter == Chapters.NewestTold, ShowNewest));
        fandogh.Active = false;
        return AddClickAction(card, locked, () => windows.Open(ChapterWindow.CreateStoryPage(chapter)));

        // Fandogh stands in the newest chapter.
        void ShowNewest(bool isNewest)
        {
            fandogh.Active = isNewest;
            node.Show(isNewest ? "step_node_now" : "step_node_done");
            caption.Show((isNewest ? Skin.MyRow : Skin.Row).SpriteName);
        }
    }

    private static Button stepDastan_cup(WindowStack windows)
    {
        var from = World.Current.Store.Int(GameProperties_set.LevelCountKey);
        var locked = Player.HighestLevel < from;
        // The order matters: the lock is checked first, so the cup's step or starting level
        // appears only once the player has reached the level of the invitation.
        var when = locked ? $"دعوت در مرحله {from}"
            : Main_marhaleHA.HasCupBegun ? $"نوبت جام {Player.CupStep}"
            : $"شروع پس از مرحله {Main_marhaleHA.number_start_marhaleCup}";
        var card = new Button("stepDastan_cup", Skin.RedButton)
        {
            Anchor = Anchor.Top, Offset = (0, 1018), Size = (592, 136), ScalesWithHeight = false,
            Children =
            [
                new Image("cup", "cup") { Anchor = Anchor.Right, Offset = (-28, -5), Size = (100, 100) },
                new Label("فصل جام", TextStyles.PinkTitle with { Size = 38 }) { Anchor = Anchor.Right, Offset = (-148, -28) },
                new Label("txt_from", when, TextStyles.PinkTitle with { Size = 25, Outline = 3 })
                {
                    Anchor = Anchor.Right, Offset = (-148, 20),
                },
                new Image(locked ? "lockObject" : "activeObject", locked ? "lock" : "arrow_left")
                {
                    Anchor = Anchor.Left, Offset = (34, -6), Size = (76, 76),
                },
            ],
        };
        return AddClickAction(card, locked, () => windows.Open(ChapterWindow.CreateCupPage()));
    }

    private static Image CreateLockIcon() => new("lockObject", "lock") { Offset = (0, -6), Size = (88, 88) };

    private static Button AddClickAction(Button card, bool locked, Action open)
    {
        // A card gets exactly one action. A locked card refuses the click, and its page is never
        // built.
        card.Clicked.Add(locked ? card.Refuse : open);
        return card;
    }
}
