using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// The plaque under the start button, which names the chapter and leads to the story, and the opening of new chapters.
/// While the start button is the cup's, the plaque leads on along the road, and only the book on it to the story.
/// </summary>
public sealed class main_dastan : Component
{
    /// <summary>Levels won before the plaque stands in the garden.</summary>
    private const int UnlockLevel = 4;

    private readonly Page page;
    private readonly StartButton startButton;
    private readonly Button plaque, bookButton;
    private readonly NotificationBadge badge = new() { Anchor = Anchor.Left, Offset = (-18, -20) };

    private main_dastan(Page page, StartButton start)
    {
        this.page = page;
        this.startButton = start;
        var look = new PanelStyle("chapter_plaque") { TextStyle = TextStyles.Body with { Size = 23, Color = Palette.Brown }, ScalesWithHeight = true };
        bookButton = new Button("book", "story_book") { Anchor = Anchor.Right, Offset = (6, -4), Size = (68, 68), Clicked = { OpenStory }, SheetsToPreload = StoryView.RequiredSheets };
        plaque = page.PlaceInGarden(GardenPosition.Chapter, new Button("btn_dastan", look)
        {
            Size = (292, 56), Clicked = { OnPlaqueClicked }, SheetsToPreload = StoryView.RequiredSheets, Children = [bookButton, badge],
        });
        plaque.Label.Offset = (-26, -2);
        plaque.Label.Size = (200, 38);
        plaque.Label.MinFontSize = 16;
    }

    private static Chapter ReachedChapter => Chapters.ForLevel(Player.HighestLevel);

    private static Store Store => World.Current.Store;

    /// <summary>Levels that nobody would come to by the start button.</summary>
    private static bool HasRoadLevelsLeft => Main_marhaleHA.HasCupBegun && Main_marhaleHA.LevelsWon < Chapters.LastLevel;

    public static void AddTo(Page page, StartButton start) => page.Add(new main_dastan(page, start));

    protected override void OnStart()
    {
        page.ProgressRestored.Add(change_partDastan);
        page.ProgressRestored.Add(UpdateGardenLand);
        change_partDastan();
        UpdateGardenLand();
        // Who comes from a level is told of it in the garden. For everybody else it waits in the book.
        if (NewStars.Count > 0 && Chapters.NextReached != null) page.Windows.EnqueueOverdue(AnnounceDueChapter);
    }

    /// <summary>One chapter after the other: who was long on the map may have reached several.</summary>
    private Window? AnnounceDueChapter()
    {
        var window = new_step_dastan();
        if (Chapters.NextReached != null) page.Windows.EnqueueOverdue(AnnounceDueChapter);
        return window;
    }

    private void OnPlaqueClicked()
    {
        if (HasRoadLevelsLeft) startButton.StartRoadLevel();
        else OpenStory();
    }

    private void OpenStory()
    {
        Store.Set(Chapters.NewestToldKey, Chapters.NewestTold.Number);
        Store.TrySave();
        page.Windows.Open(StoryView.Build(page.Windows));
        chek_fasl_dastan();
    }

    /// <summary>Opens one chapter; who has reached several hears the next when it is closed.</summary>
    private void chek_fasl_dastan()
    {
        if (new_step_dastan() is { } window) RunCoroutine(CheckAfterClosed(page.Windows.Open(window)));
    }

    private IEnumerator CheckAfterClosed(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        chek_fasl_dastan();
    }

    private Window? new_step_dastan() => Chapters.NextReached is { } chapter ? AnnounceChapter(chapter) : null;

    private Window AnnounceChapter(Chapter chapter)
    {
        Store.Set(Chapters.NewestToldKey, chapter.Number);
        Store.TrySave();
        change_partDastan();
        Audio.Play("reward");
        return ChapterWindow.CreateAnnouncement(chapter);
    }

    /// <summary>The garden moves to the land that the player has reached, when nothing hides it.</summary>
    private void UpdateGardenLand()
    {
        if (page.Garden.Land.Number == ReachedChapter.Number) return;
        page.Windows.EnqueueOverdue(() =>
        {
            if (page.Garden.Land.Number != ReachedChapter.Number) RunCoroutine(page.Garden.ChangeLand(GardenLand.FromNumber(ReachedChapter.Number), OnLandChanged));
            return null;
        });
    }

    private void OnLandChanged()
    {
        page.Mascot.Animation.PlayThenIdle("encourage");
        change_partDastan();
        plaque.PopIn();
    }

    private void change_partDastan()
    {
        plaque.Active = Player.HighestLevel >= UnlockLevel;
        var chapter = Chapters.FromNumber(page.Garden.Land.Number)!;
        plaque.Text = HasRoadLevelsLeft ? $"مرحله {Main_marhaleHA.LevelsWon + 1}" : $"فصل {chapter.Number}: {chapter.Title}";
        badge.Count = Chapters.NextReached == null ? 0 : NotificationBadge.ExclamationMark;
    }
}
