using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>A step of the lessons.</summary>
/// <param name="marhale">The level at which it runs; -1 stands for a full star chest.</param>
/// <param name="Eg_stp">The screen that it belongs to.</param>
/// <param name="done">It runs while the stored progress is lower, and raises it to this.</param>
public sealed record eventEg_struc(int marhale, string Eg_stp, string eventEg, int done)
{
    /// <summary>From its four values with spaces between them.</summary>
    public static eventEg_struc Parse(string line) =>
        line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var level, var step, var name, var done]
            ? new(int.Parse(level, CultureInfo.InvariantCulture), step, name, int.Parse(done, CultureInfo.InvariantCulture))
            : throw new FormatException($"A lesson has a level, a screen, an event and a progress, but this is \"{line}\".");
}

/// <summary>The table that takes the place of the built-in one.</summary>
public sealed class LessonSettings
{
    public string[] MainPage { get; init; } = [];
    public string[] Football { get; init; } = [];
}

/// <summary>Leads a player through what is new: finds the step that is due, and hands it to the screen that teaches it.</summary>
public sealed class Engage_mgr(IReadOnlyList<eventEg_struc> lessons, string progressKey)
{
    public const string MainScreenStep = "mainScreen_stp", MissionsStep = "mamoriat_stp", SelectPlayerStep = "selectBazikon_stp";
    public const string FirstRoundStep = "learnOption_stp_aval_raand", LastRoundStep = "learnOption_stp";

    /// <summary>Under which the progress of the main page's lessons is stored.</summary>
    internal const string MainPageLessonProgressKey = "eventEg_arr.done";

    /// <summary>Holds where there are no settings. None of its steps is ever due.</summary>
    public static readonly eventEg_struc[] eventEg_arr =
    [
        new(0, MainScreenStep, "-", 0), new(0, MissionsStep, "1", 0), new(0, "moarefi_stp", "1", 0),
        new(0, LastRoundStep, "1", 0), new(0, "gamePlay_stp", "1", 0), new(0, "reload_stp", "1", 0),
    ];

    /// <summary>The screens that are there just now. A step for any other isn't run, and stays due.</summary>
    private readonly Dictionary<string, (Component Owner, Action<string> Run)> lessonHandlers = [];

    private static KeyValueStorage Store => World.Current.Store;

    public static Engage_mgr CreateForMainPage() => Load(static settings => settings.MainPage, MainPageLessonProgressKey);

    /// <summary>The stadium counts its own levels, and so its own progress: else either game's lessons would skip the other's.</summary>
    public static Engage_mgr CreateForStadium() => Load(static settings => settings.Football, "football_eventEg_arr.done");

    /// <summary>For as long as the component is active.</summary>
    public void RegisterLessonHandler(Component owner, string step, Action<string> handler) => lessonHandlers[step] = (owner, handler);

    public bool IsLessonDue(int level, string step) => FindDueLesson(level, step) != null;

    /// <summary>Of the steps that are due at any of some levels, the one that stands first: a later one would pass over it.</summary>
    public eventEg_struc? FindFirstDueLesson(string step, Func<int, bool> isLevelIncluded) =>
        lessons.FirstOrDefault(lesson => isLevelIncluded(lesson.marhale) && lesson.Eg_stp == step && lesson.done > Store.GetInt(progressKey));

    /// <summary>Steps that were put off, and have not run since.</summary>
    public IEnumerable<eventEg_struc> PostponedLessons => lessons.Where(lesson => PostponedLessonNames.Contains(lesson.eventEg));

    private string PostponedLessonsKey => progressKey + ".later";

    private string[] PostponedLessonNames => Store.GetText(PostponedLessonsKey).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public void cal_Eg_stp_va_event(int level, string step)
    {
        if (FindDueLesson(level, step) is { } lesson) RunLesson(lesson);
    }

    /// <summary>Runs a step, if its screen is there.</summary>
    public void RunLesson(eventEg_struc lesson)
    {
        if (!lessonHandlers.TryGetValue(lesson.Eg_stp, out var lessonHandler) || !lessonHandler.Owner.IsActive) return;
        using var _ = Store.BeginBatch();
        lessonHandler.Run(lesson.eventEg);
        // What happens in a level's last round happens again at each try.
        if (lesson.Eg_stp != LastRoundStep) MarkLessonDone(lesson);
    }

    public void MarkLessonDone(eventEg_struc lesson) => SaveProgress(lesson, PostponedLessonNames.Except([lesson.eventEg]));

    /// <summary>Those behind it may go on, and it can still come after them.</summary>
    public void PostponeLesson(eventEg_struc lesson) => SaveProgress(lesson, PostponedLessonNames.Union([lesson.eventEg]));

    private void SaveProgress(eventEg_struc lesson, IEnumerable<string> postponedNames)
    {
        Store.Set(progressKey, Math.Max(lesson.done, Store.GetInt(progressKey)));
        Store.Set(PostponedLessonsKey, string.Join(' ', postponedNames));
        Store.TrySave();
    }

    /// <summary>Offers the step of the foremost screen that is there.</summary>
    public void what_is_curr_stp(int level)
    {
        var step = Array.Find([MissionsStep, MainScreenStep, SelectPlayerStep],
            text => lessonHandlers.TryGetValue(text, out var lessonHandler) && lessonHandler.Owner.IsActive);
        if (step != null) cal_Eg_stp_va_event(level, step);
    }

    private static Engage_mgr Load(Func<LessonSettings, string[]> getLessonLines, string progressKey)
    {
        var settings = OptionalSettingsFile<LessonSettings>.Read("Settings/Lessons");
        return new(settings == null ? eventEg_arr : [.. getLessonLines(settings).Select(eventEg_struc.Parse)], progressKey);
    }

    private eventEg_struc? FindDueLesson(int level, string step) => FindFirstDueLesson(step, lessonLevel => lessonLevel == level);
}
