using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>A lesson: a hint that explains a control or a new feature, usually once.</summary>
/// <param name="marhale">The level at which the lesson is due. -1 means that it is due when the star chest is full.</param>
/// <param name="Eg_stp">The screen that shows the lesson.</param>
/// <param name="eventEg">The lesson's name.</param>
/// <param name="done">The progress number that is stored after the lesson. The lesson is due while the stored number is lower.</param>
public sealed record eventEg_struc(int marhale, string Eg_stp, string eventEg, int done)
{
    /// <summary>
    /// Reads a lesson from a line of the settings file: level, screen, event name and progress number. Once the player's progress reaches this number, the
    /// lesson isn't shown again.
    /// </summary>
    public static eventEg_struc Parse(string line) =>
        line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var level, var step, var name, var done]
            ? new(int.Parse(level, CultureInfo.InvariantCulture), step, name, int.Parse(done, CultureInfo.InvariantCulture))
            : throw new FormatException($"A lesson needs a level, a screen, an event and a progress number, but this is \"{line}\".");
}

/// <summary>The lessons from the settings file, which replace the built-in ones. Each text describes one lesson.</summary>
public sealed class LessonSettings
{
    public string[] MainPage { get; init; } = [];
    public string[] Football { get; init; } = [];
}

/// <summary>
/// Finds the lesson that is due at the player's level, and passes it to the screen that shows it. A lesson is a hint that explains something new.
/// </summary>
public sealed class Engage_mgr(IReadOnlyList<eventEg_struc> lessons, string progressKey)
{
    public const string MainScreenStep = "mainScreen_stp", MissionsStep = "mamoriat_stp", SelectPlayerStep = "selectBazikon_stp";
    public const string FirstRoundStep = "learnOption_stp_aval_raand", LastRoundStep = "learnOption_stp";

    internal const string MainPageLessonProgressKey = "eventEg_arr.done";

    /// <summary>
    /// Used if the settings file is missing. The game then shows no lessons, because the 0 at the end of each entry marks the lesson as done.
    /// </summary>
    public static readonly eventEg_struc[] eventEg_arr =
    [
        new(0, MainScreenStep, "-", 0), new(0, MissionsStep, "1", 0), new(0, "moarefi_stp", "1", 0),
        new(0, LastRoundStep, "1", 0), new(0, "gamePlay_stp", "1", 0), new(0, "reload_stp", "1", 0),
    ];

    /// <summary>Maps the name of each screen to the function that shows the screen's lessons. The function is only called while its owner is active.</summary>
    private readonly Dictionary<string, (Component Owner, Action<string> Run)> lessonHandlers = [];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static Engage_mgr CreateForMainPage() => Load(static settings => settings.MainPage, MainPageLessonProgressKey);

    /// <summary>
    /// Creates the lesson manager of the stadium, a separate game with its own levels. The progress of its lessons is stored separately, too.
    /// </summary>
    public static Engage_mgr CreateForStadium() => Load(static settings => settings.Football, "football_eventEg_arr.done");

    /// <summary>
    /// Registers the handler that shows the lessons of the screen named <paramref name="step"/>. The handler is only called while <paramref name="owner"/> is
    /// active.
    /// </summary>
    public void RegisterLessonHandler(Component owner, string step, Action<string> handler) => lessonHandlers[step] = (owner, handler);

    public bool IsLessonDue(int level, string step) => FindDueLesson(level, step) != null;

    /// <summary>Returns the first lesson that is due on a screen. Null if there is none.</summary>
    /// <param name="isLevelIncluded">Returns false for levels whose lessons are ignored.</param>
    public eventEg_struc? FindFirstDueLesson(string step, Func<int, bool> isLevelIncluded) =>
        // Show lessons in order: once a lesson has been shown, all earlier ones count as done.
        lessons.FirstOrDefault(lesson => isLevelIncluded(lesson.marhale) && lesson.Eg_stp == step && lesson.done > Storage.GetInt(progressKey));

    public IEnumerable<eventEg_struc> PostponedLessons => lessons.Where(lesson => PostponedLessonNames.Contains(lesson.eventEg));

    private string PostponedLessonsKey => progressKey + ".later";

    private string[] PostponedLessonNames => Storage.GetText(PostponedLessonsKey).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    public void cal_Eg_stp_va_event(int level, string step)
    {
        if (FindDueLesson(level, step) is { } lesson) RunLesson(lesson);
    }

    /// <summary>Shows a lesson if its screen is active. Otherwise, the lesson stays due.</summary>
    public void RunLesson(eventEg_struc lesson)
    {
        if (!lessonHandlers.TryGetValue(lesson.Eg_stp, out var lessonHandler) || !lessonHandler.Owner.IsActive) return;
        using var _ = Storage.BeginBatch();
        lessonHandler.Run(lesson.eventEg);
        // Don't mark the lesson of a football level's last round as done. The lesson must appear again if the player loses and retries the level.
        if (lesson.Eg_stp != LastRoundStep) MarkLessonDone(lesson);
    }

    public void MarkLessonDone(eventEg_struc lesson) => SaveProgress(lesson, PostponedLessonNames.Except([lesson.eventEg]));

    /// <summary>Skips the lesson for now and stores its name, so that the lesson can be shown later.</summary>
    public void PostponeLesson(eventEg_struc lesson) => SaveProgress(lesson, PostponedLessonNames.Union([lesson.eventEg]));

    private void SaveProgress(eventEg_struc lesson, IEnumerable<string> postponedNames)
    {
        Storage.Set(progressKey, Math.Max(lesson.done, Storage.GetInt(progressKey)));
        Storage.Set(PostponedLessonsKey, string.Join(' ', postponedNames));
        Storage.TrySave();
    }

    /// <summary>Shows the lesson that is due on the active screen. If several screens are active, the first one in this method's list is used.</summary>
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
