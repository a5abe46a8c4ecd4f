/*
 * Builds the story window, with a grid of chapter cards and a separate card for the cup.
 * main_dastan builds and opens it, then announces newly reached chapters on top of it one by one.
 * Each announcement stores a new newest chapter, and the watchers on the unlocked cards move the
 * highlight to it while this window stays open. Locks and texts are fixed when the window is
 * built, so a new window is needed to refresh them. The WindowStack is passed down to the cards
 * because their clicks open further windows.
 */
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Creates the window in which players choose a chapter of the story to read. Chapters that they haven't reached are locked.</summary>
internal static class StoryWindow
{
    /// <summary>
    /// main_dastan gives these sheets to both of its story buttons to preload. The thumbnails on
    /// the cards have names that start with "chapters/".
    /// </summary>
    public static readonly string[] RequiredSpriteSheets = ["chapters", "story"];

    public static Window Build(WindowStack windows)
    {
        // Filling from the right puts chapter 1 at the top right and chapter 2 to its left, as
        // Persian is read. Two cells and the gap are 2 × 290 + 12 = 592 wide, the same as the cup
        // card.
        var chapters = new Grid("chapters")
        {
            Anchor = Anchor.Top, Offset = (0, 88), ColumnCount = 2, CellSize = (290, 220), ChildSpacing = 12, IsRightToLeft = true,
            Children = [.. StoryChapters.steps_of_dastan.Select(chapter => step_dastan(chapter, windows))],
        };
        var window = new Window("MainDastan", Skin.WindowPanel)
        {
            Size = (668, 1196), Offset = (0, 24),
            Children = [WindowBuilder.CreateTitleRibbon("داستان", width: 420, top: 22), chapters, stepDastan_cup(windows)],
        };
        window.Add(WindowParts.CreateCloseButton(window.Close));
        return window;
    }

    private static Button step_dastan(StoryChapter chapter, WindowStack windows)
    {
        // The lock marks chapters that the player hasn't reached yet. The lock isn't updated while the window is open.
        var isLocked = Player.HighestLevel < chapter.FirstLevel;
        var framedImage = StoryChapterWindow.CreateFramedImage(chapter.ThumbnailSpriteName, (288, 172), isLocked);
        var mascotImage = StoryChapterWindow.CreateMascot(120);
        framedImage.Add(mascotImage);
        // The image (172) and the caption (67) are together 19 higher than the cell (220), so the
        // caption, a later child, covers the image's lower edge.
        var caption = new Image("caption", isLocked ? "step_row_locked" : Skin.Row.SpriteName)
        {
            Anchor = Anchor.Bottom, Size = (288, 67), ScalesBordersWithHeight = true,
            Children =
            [
                new Label("txt_title", chapter.Title, TextStyles.BodyText with { FontSize = 24 }) { Anchor = Anchor.Right, Offset = (-18, -3) },
                new Label("txt_number_levels", $"{chapter.FirstLevel} تا {chapter.LastLevel}", TextStyles.SecondaryText with { FontSize = 21 })
                {
                    Anchor = Anchor.Left, Offset = (16, -2),
                },
            ],
        };
        var numberBadge = new Image("node", isLocked ? "step_node_locked" : "step_node_done")
        {
            Anchor = Anchor.TopRight, Offset = (-4, 4), Size = (62, 62),
            Children = [new Label($"{chapter.Number}", TextStyles.CounterNumber) { Offset = (0, -2) }],
        };
        // The button's own sprite is removed because the image and the caption already form the
        // visible card.
        var card = new Button($"{chapter.Number}", Skin.Row) { Sprite = null, Children = [framedImage, caption, numberBadge] };
        // StoryChapter is a record, so this compares the values of the chapters. The same level
        // condition unlocks a card and makes its chapter due, so a chapter announced over this
        // window has an unlocked card that can take the highlight.
        if (isLocked) framedImage.Add(CreateLockIcon());
        else card.Add(new ValueWatcher<bool>(() => chapter == StoryChapters.NewestShownChapter, ShowNewest));
        mascotImage.Active = false;
        return AddClickAction(card, isLocked, () => windows.Open(StoryChapterWindow.CreateChapterWindow(chapter)));

        // The mascot marks the latest chapter that was announced to the player.
        void ShowNewest(bool isNewest)
        {
            mascotImage.Active = isNewest;
            numberBadge.ShowSprite(isNewest ? "step_node_now" : "step_node_done");
            caption.ShowSprite((isNewest ? Skin.HighlightedRow : Skin.Row).SpriteName);
        }
    }

    private static Button stepDastan_cup(WindowStack windows)
    {
        // The level from which the cup's story can be read is taken from storage, unlike the level
        // at which the cup starts, which comes from Main_marhaleHA.
        var invitationLevel = World.Current.Storage.GetInt(GameProperties_set.LevelCountKey);
        var isLocked = Player.HighestLevel < invitationLevel;
        var cupStartText = isLocked ? $"دعوت در مرحله {invitationLevel}"
            : Main_marhaleHA.HasCupBegun ? $"نوبت جام {Player.CupRound}"
            : $"شروع پس از مرحله {Main_marhaleHA.number_start_marhaleCup}";
        var card = new Button("stepDastan_cup", Skin.RedButton)
        {
            Anchor = Anchor.Top, Offset = (0, 1018), Size = (592, 136), ScalesBordersWithHeight = false,
            Children =
            [
                new Image("cup", "cup") { Anchor = Anchor.Right, Offset = (-28, -5), Size = (100, 100) },
                new Label("فصل جام", TextStyles.TitleOnPink with { FontSize = 38 }) { Anchor = Anchor.Right, Offset = (-148, -28) },
                new Label("txt_from", cupStartText, TextStyles.TitleOnPink with { FontSize = 25, OutlineWidth = 3 })
                {
                    Anchor = Anchor.Right, Offset = (-148, 20),
                },
                new Image(isLocked ? "lockObject" : "activeObject", isLocked ? "lock" : "arrow_left")
                {
                    Anchor = Anchor.Left, Offset = (34, -6), Size = (76, 76),
                },
            ],
        };
        // The window is created on the click, so its text depends on whether the cup has begun at
        // that moment, not when the card was built.
        return AddClickAction(card, isLocked, () => windows.Open(StoryChapterWindow.CreateCupStoryWindow()));
    }

    private static Image CreateLockIcon() => new("lockObject", "lock") { Offset = (0, -6), Size = (88, 88) };

    private static Button AddClickAction(Button card, bool isLocked, Action onOpen)
    {
        // A locked card only shakes, so this check is what keeps players from reading chapters
        // that they haven't reached.
        card.OnClicked.Add(isLocked ? card.ShakeAsUnavailable : onOpen);
        return card;
    }
}
