using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// The plaque under the start button, which names the chapter and leads to the story, and the opening of new chapters.
/// While the start button is the cup's, the plaque leads on along the road, and only the book on it to the story.
/// </summary>
public sealed class main_dastan : Component
{
    /// <summary>Levels won before the plaque stands in the garden.</summary>
    private const int OpensAfter = 4;

    private readonly Page page;
    private readonly StartButton start;
    private readonly Button plaque, book;
    private readonly RedBadge badge = new() { Anchor = Anchor.Left, Offset = (-18, -20) };

    private main_dastan(Page page, StartButton start)
    {
        this.page = page;
        this.start = start;
        var look = new Look("chapter_plaque") { Text = Type.Body with { Size = 23, Color = Palette.Brown }, KeepsHeight = true };
        book = new Button("book", "story_book") { Anchor = Anchor.Right, Offset = (6, -4), Size = (68, 68), Click = { Open }, Needs = StoryView.Sheets };
        plaque = page.Put(Spot.Chapter, new Button("btn_dastan", look)
        {
            Size = (292, 56), Click = { GoOn }, Needs = StoryView.Sheets, Children = [book, badge],
        });
        plaque.Label.Offset = (-26, -2);
        plaque.Label.Size = (200, 38);
        plaque.Label.SmallestSize = 16;
    }

    private static Chapter Reached => Chapters.At(Player.HighestLevel);

    private static Store Store => World.Current.Store;

    /// <summary>Levels that nobody would come to by the start button.</summary>
    private static bool IsRoadAhead => Main_marhaleHA.IsCup && Main_marhaleHA.LevelsWon < Chapters.LastLevel;

    public static void AddTo(Page page, StartButton start) => page.Add(new main_dastan(page, start));

    protected override void OnStart()
    {
        page.Restored.Add(change_partDastan);
        page.Restored.Add(FollowRoad);
        change_partDastan();
        FollowRoad();
        // Who comes from a level is told of it in the garden. For everybody else it waits in the book.
        if (NewStars.Count > 0 && Chapters.Due != null) page.Windows.AnnounceOverdue(TellDue);
    }

    /// <summary>One chapter after the other: who was long on the map may have reached several.</summary>
    private Window? TellDue()
    {
        var window = new_step_dastan();
        if (Chapters.Due != null) page.Windows.AnnounceOverdue(TellDue);
        return window;
    }

    private void GoOn()
    {
        if (IsRoadAhead) start.FollowRoad();
        else Open();
    }

    private void Open()
    {
        Store.Set(Chapters.Key, Chapters.Newest.Number);
        Store.TrySave();
        page.Windows.Open(StoryView.Build(page.Windows));
        chek_fasl_dastan();
    }

    /// <summary>Opens one chapter; who has reached several hears the next when it is closed.</summary>
    private void chek_fasl_dastan()
    {
        if (new_step_dastan() is { } window) Run(CheckAfter(page.Windows.Open(window)));
    }

    private IEnumerator CheckAfter(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        chek_fasl_dastan();
    }

    private Window? new_step_dastan() => Chapters.Due is { } chapter ? Tell(chapter) : null;

    private Window Tell(Chapter chapter)
    {
        Store.Set(Chapters.Key, chapter.Number);
        Store.TrySave();
        change_partDastan();
        Audio.Play("reward");
        return ChapterWindow.Announcing(chapter);
    }

    /// <summary>The garden moves to the land that the player has reached, when nothing hides it.</summary>
    private void FollowRoad()
    {
        if (page.Garden.Land.Number == Reached.Number) return;
        page.Windows.AnnounceOverdue(() =>
        {
            if (page.Garden.Land.Number != Reached.Number) Run(page.Garden.Travel(Land.Of(Reached.Number), Arrive));
            return null;
        });
    }

    private void Arrive()
    {
        page.Companion.Player.PlayThenIdle("encourage");
        change_partDastan();
        plaque.Popping();
    }

    private void change_partDastan()
    {
        plaque.Active = Player.HighestLevel >= OpensAfter;
        var chapter = Chapters.Of(page.Garden.Land.Number)!;
        plaque.Text = IsRoadAhead ? $"مرحله {Main_marhaleHA.LevelsWon + 1}" : $"فصل {chapter.Number}: {chapter.Title}";
        badge.Count = Chapters.Due == null ? 0 : RedBadge.Mark;
    }
}
