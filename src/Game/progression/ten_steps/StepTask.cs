/*
 * Defines what each of the ten steps asks of the player: picture, text, hint and how a win counts
 * towards it. Two tables of ten hold the tasks, and ForStep picks one by the
 * cashChallengeV2Enabled setting on every call, so the answer follows the setting. Where wins are
 * counted here, CountProgress turns a won level into an amount to add; tasks that don't set it add
 * 0. The goal isn't kept here but read from StepProgress when the text is formatted.
 */
using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.Progression;

/// <summary>What a step asks for.</summary>
/// <param name="TaskText">With {0} for the goal.</param>
public sealed record StepTask(string SpriteName, string TaskText)
{
    /// <summary>
    /// Both tables share this object. It must stay above them, as must the other two shared tasks:
    /// static fields are initialised in the order they are written, so a table placed earlier would
    /// hold null here.
    /// </summary>
    private static readonly StepTask stars = new("step_icon_1", "{0} ستاره جمع کن")
    {
        CountProgress = static (_, gain) => gain.NewStars,
    };

    private static readonly StepTask colourBombs = new("step_icon_2", "{0} بمب رنگی بساز یا بترکان")
    {
        CountProgress = static (level, _) => level.chaleshBig_multicolor,
    };

    /// <summary>
    /// The text has no {0}, so formatting leaves the goal out. CountProgress stays at its default,
    /// so wins add nothing to this step.
    /// </summary>
    private static readonly StepTask club = new("step_icon_10", "عضو باشگاه شدی!")
    {
        UpcomingText = "عضویت در باشگاه", Hint = "میتوانی پلهها را از نو بالا بروی",
    };

    /// <summary>
    /// The position is the step number minus one, so inserting or moving an entry changes the task
    /// of every step it shifts. Step 7 drops any fraction when it casts its count to int. Step 8
    /// adds at most 1 per call, however many stars came in.
    /// </summary>
    private static readonly StepTask[] standardTasks =
    [
        stars,
        colourBombs,
        new("step_icon_3", "{0} خرس را پرواز بده") { CountProgress = static (level, _) => level.chaleshBig_khersi },
        new("step_icon_4", "{0} گیلاس یا پسته پایین بیاور")
        {
            CountProgress = static (level, _) => level.chaleshRuzane_Ingredient_1 + level.chaleshBig_Ingredient_2,
        },
        new("step_icon_5", "{0} خانه را ژلهای کن") { CountProgress = static (level, _) => level.chaleshBig_jelly },
        CreateStreakTask("step_icon_6"),
        new("step_icon_7", "{0} مهرهٔ قلبی راهراه بترکان") { CountProgress = static (level, _) => (int)level.chaleshBig_rahrah },
        new("step_icon_8", "صندوق ستاره را {0} بار پر کن")
        {
            Hint = "هر بار با 30 ستاره؛ صندوق پر را باز کن", CountProgress = static (_, gain) => SandooghSetare.TryMarkFilled(gain.NewStars) ? 1 : 0,
        },
        CreateStreakTask("step_icon_9"),
        club,
    ];

    /// <summary>An event counts by itself, in <see cref="Mechanics.CashChallengeSession"/> and at the star chest.</summary>
    private static readonly StepTask[] eventTasks =
    [
        stars,
        colourBombs,
        new("step_event_3", "{0} شیرینی جمع کن") { Hint = "تکهٔ گز، شیرینی گنجه و چرخفلک" },
        new("step_event_4", "{0} شکستنی را بشکن") { Hint = "گلدان چینی و شیشهٔ مربا" },
        new("step_event_5", "{0} ترکیب بزن") { Hint = "راهراه را با بستهای جابهجا کن" },
        new("step_event_6", "{0} بادبادک یا ستاره بفرست") { Hint = "از کارگاه بادبادک و صندوقچه" },
        new("step_event_7", "{0} پرچم پیروزی بگیر") { Hint = "هر سه برد پیاپی، یک پرچم", HasWinLights = true },
        new("step_event_8", "{0} جانور باغ را آزاد کن") { Hint = "پروانه، کفشدوزک و حلزون" },
        new("step_icon_8", "{0} صندوق ستاره باز کن") { Hint = "فقط صندوقی که 30 ستاره دارد" },
        club,
    ];

    /// <summary>For who hasn't come to it, where the task speaks to who has.</summary>
    public string? UpcomingText { get; private init; }

    /// <summary>A second line: what the task alone would leave in doubt.</summary>
    public string Hint { get; private init; } = "در بردهای تازه، از آغاز همین پله";

    /// <summary>What a won level adds, or its celebration, where no event counts.</summary>
    public Func<LevelManager, WinProgress, int> CountProgress { get; private init; } = static (_, _) => 0;

    /// <summary>A lost level takes all progress away.</summary>
    public bool IsStreak { get; private init; }

    /// <summary>
    /// Independent of IsStreak: the two streak tasks leave this false, and the event task that sets
    /// it isn't marked as a streak.
    /// </summary>
    public bool HasWinLights { get; private init; }

    /// <param name="step">1 to 10.</param>
    public static StepTask ForStep(int step) => (StepSettings.Current.cashChallengeV2Enabled ? eventTasks : standardTasks)[step - 1];

    /// <summary>
    /// Step must be 1 to 10, or the table lookup throws. With a goal of 20, step 1 reads "20"
    /// followed by the star text.
    /// </summary>
    public static string FormatTask(int step) => string.Format(CultureInfo.InvariantCulture, ForStep(step).TaskText, StepProgress.Goal(step));

    /// <summary>
    /// Only the first save of a win adds 1; a further call for the same win adds 0, so the win
    /// isn't counted twice.
    /// </summary>
    private static StepTask CreateStreakTask(string picture) => new(picture, "{0} مرحلهٔ تازه را پیاپی ببر")
    {
        Hint = "با هر باخت از نو شمرده میشود", IsStreak = true, CountProgress = static (_, gain) => gain.IsFirstSave ? 1 : 0,
    };
}
