using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>Shows the current chapter of the story on the main page, and announces new chapters.</summary>
public sealed class main_dastan : Component
{
    /// <summary>The button for the story appears after the player has won this number of levels.</summary>
    private const int UnlockLevel = 4;

    private readonly MainPageController page;
    private readonly LevelOrCupStartButton startButton;
    private readonly Button chapterButton, storyBookButton;
    private readonly NotificationBadge badge = new() { Anchor = Anchor.Left, Offset = (-18, -20) };

    private main_dastan(MainPageController page, LevelOrCupStartButton startButton)
    {
        this.page = page;
        this.startButton = startButton;
        var buttonStyle = new PanelStyle(
            "chapter_plaque")
        { TextStyle = TextStyles.BodyText with { FontSize = 23, Color = Palette.Brown }, ScalesBordersWithHeight = true };
        storyBookButton = new Button(
            "book", "story_book")
        {
            Anchor = Anchor.Right, Offset = (6, -4), Size = (68, 68), OnClicked = { OpenStoryWindow },
            SpriteSheetsToPreload = StoryWindow.RequiredSpriteSheets
        };
        chapterButton = page.PlaceInGarden(GardenPosition.Chapter, new Button("btn_dastan", buttonStyle)
        {
            Size = (292, 56), OnClicked = { HandleChapterButtonClick }, SpriteSheetsToPreload = StoryWindow.RequiredSpriteSheets,
            Children = [storyBookButton, badge],
        });
        chapterButton.Label.Offset = (-26, -2);
        chapterButton.Label.Size = (200, 38);
        chapterButton.Label.MinFontSize = 16;
    }

    private static StoryChapter ReachedChapter => StoryChapters.GetChapterForLevel(Player.HighestLevel);

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>True while the player can choose between new levels and the cup, which repeats old levels.</summary>
    private static bool HasNewLevelsLeft => Main_marhaleHA.HasCupBegun && Main_marhaleHA.WonLevelCount < StoryChapters.LastStoryLevel;

    public static void AddTo(MainPageController page, LevelOrCupStartButton startButton) => page.Add(new main_dastan(page, startButton));

    protected override void OnStart()
    {
        page.ProgressChangedByServer.Add(change_partDastan);
        page.ProgressChangedByServer.Add(UpdateGardenLandscape);
        change_partDastan();
        UpdateGardenLandscape();
        // If the player comes from a won level, announce the new chapter now. Otherwise, the announcement waits until the player opens the story.
        if (NewlyWonStars.Count > 0 && StoryChapters.NextUnseenChapter != null) page.Windows.EnqueuePriorityWindow(CreateDueChapterAnnouncement);
    }

    /// <summary>
    /// Creates the window that announces the next unseen chapter. If the player has reached more unseen chapters, queues another announcement.
    /// </summary>
    private Window? CreateDueChapterAnnouncement()
    {
        var window = new_step_dastan();
        if (StoryChapters.NextUnseenChapter != null) page.Windows.EnqueuePriorityWindow(CreateDueChapterAnnouncement);
        return window;
    }

    private void HandleChapterButtonClick()
    {
        // Late in the game, the start button opens the cup, which repeats old levels. The chapter button then starts new levels, as long as some are left.
        if (HasNewLevelsLeft) startButton.StartNewLevel();
        else OpenStoryWindow();
    }

    private void OpenStoryWindow()
    {
        Storage.Set(StoryChapters.NewestShownChapterKey, StoryChapters.NewestShownChapter.Number);
        Storage.TrySave();
        page.Windows.Open(StoryWindow.Build(page.Windows));
        chek_fasl_dastan();
    }

    /// <summary>Announces all chapters that the player has newly reached, one window after the other.</summary>
    private void chek_fasl_dastan()
    {
        if (new_step_dastan() is { } window) RunCoroutine(CheckChaptersAfterClosed(page.Windows.Open(window)));
    }

    private IEnumerator CheckChaptersAfterClosed(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        chek_fasl_dastan();
    }

    private Window? new_step_dastan() => StoryChapters.NextUnseenChapter is { } chapter ? CreateChapterAnnouncement(chapter) : null;

    private Window CreateChapterAnnouncement(StoryChapter chapter)
    {
        Storage.Set(StoryChapters.NewestShownChapterKey, chapter.Number);
        Storage.TrySave();
        change_partDastan();
        Audio.Play("reward");
        return StoryChapterWindow.CreateAnnouncementWindow(chapter);
    }

    /// <summary>Changes the background of the main page to the current chapter's landscape, once no window covers the page.</summary>
    private void UpdateGardenLandscape()
    {
        if (page.Garden.Landscape.ChapterNumber == ReachedChapter.Number) return;
        page.Windows.EnqueuePriorityWindow(() =>
        {
            if (page.Garden.Landscape.ChapterNumber != ReachedChapter.Number)
                RunCoroutine(page.Garden.ChangeLandscape(GardenLandscape.FromChapterNumber(ReachedChapter.Number), OnLandscapeChanged));
            return null;
        });
    }

    private void OnLandscapeChanged()
    {
        page.Mascot.AnimationPlayer.PlayThenIdle("encourage");
        change_partDastan();
        chapterButton.PopIn();
    }

    private void change_partDastan()
    {
        chapterButton.Active = Player.HighestLevel >= UnlockLevel;
        var chapter = StoryChapters.FindByNumber(page.Garden.Landscape.ChapterNumber)!;
        chapterButton.Text = HasNewLevelsLeft ? $"مرحله {Main_marhaleHA.WonLevelCount + 1}" : $"فصل {chapter.Number}: {chapter.Title}";
        badge.Count = StoryChapters.NextUnseenChapter == null ? 0 : NotificationBadge.SpecialCountForExclamationMark;
    }
}
