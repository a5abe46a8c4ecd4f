using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.Progression;

/// <summary>What a step asks for.</summary>
/// <param name="Task">With {0} for the goal.</param>
public sealed record StepKind(string Picture, string Task)
{
    private static readonly StepKind stars = new("step_icon_1", "{0} ستاره جمع کن")
    {
        Collected = static (_, gain) => gain.NewStars,
    };

    private static readonly StepKind colourBombs = new("step_icon_2", "{0} بمب رنگی بساز یا بترکان")
    {
        Collected = static (level, _) => level.chaleshBig_multicolor,
    };

    private static readonly StepKind club = new("step_icon_10", "عضو باشگاه شدی!")
    {
        Ahead = "عضویت در باشگاه", Hint = "میتوانی پلهها را از نو بالا بروی",
    };

    private static readonly StepKind[] plain =
    [
        stars,
        colourBombs,
        new("step_icon_3", "{0} خرس را پرواز بده") { Collected = static (level, _) => level.chaleshBig_khersi },
        new("step_icon_4", "{0} گیلاس یا پسته پایین بیاور")
        {
            Collected = static (level, _) => level.chaleshRuzane_Ingredient_1 + level.chaleshBig_Ingredient_2,
        },
        new("step_icon_5", "{0} خانه را ژلهای کن") { Collected = static (level, _) => level.chaleshBig_jelly },
        Streak("step_icon_6"),
        new("step_icon_7", "{0} مهرهٔ قلبی راهراه بترکان") { Collected = static (level, _) => (int)level.chaleshBig_rahrah },
        new("step_icon_8", "صندوق ستاره را {0} بار پر کن")
        {
            Hint = "هر بار با 30 ستاره؛ صندوق پر را باز کن", Collected = static (_, gain) => SandooghSetare.FillsForStep8(gain.NewStars) ? 1 : 0,
        },
        Streak("step_icon_9"),
        club,
    ];

    /// <summary>An event counts by itself, in <see cref="Mechanics.CashChallengeSession"/> and at the star chest.</summary>
    private static readonly StepKind[] ofEvent =
    [
        stars,
        colourBombs,
        new("step_event_3", "{0} شیرینی جمع کن") { Hint = "تکهٔ گز، شیرینی گنجه و چرخفلک" },
        new("step_event_4", "{0} شکستنی را بشکن") { Hint = "گلدان چینی و شیشهٔ مربا" },
        new("step_event_5", "{0} ترکیب بزن") { Hint = "راهراه را با بستهای جابهجا کن" },
        new("step_event_6", "{0} بادبادک یا ستاره بفرست") { Hint = "از کارگاه بادبادک و صندوقچه" },
        new("step_event_7", "{0} پرچم پیروزی بگیر") { Hint = "هر سه برد پیاپی، یک پرچم", HasLights = true },
        new("step_event_8", "{0} جانور باغ را آزاد کن") { Hint = "پروانه، کفشدوزک و حلزون" },
        new("step_icon_8", "{0} صندوق ستاره باز کن") { Hint = "فقط صندوقی که 30 ستاره دارد" },
        club,
    ];

    /// <summary>For who hasn't come to it, where the task speaks to who has.</summary>
    public string? Ahead { get; private init; }

    /// <summary>A second line: what the task alone would leave in doubt.</summary>
    public string Hint { get; private init; } = "در بردهای تازه، از آغاز همین پله";

    /// <summary>What a won level adds, or its celebration, where no event counts.</summary>
    public Func<LevelManager, WinGain, int> Collected { get; private init; } = static (_, _) => 0;

    /// <summary>A lost level takes all progress away.</summary>
    public bool IsStreak { get; private init; }

    public bool HasLights { get; private init; }

    /// <param name="step">1 to 10.</param>
    public static StepKind Of(int step) => (StepSettings.Current.cashChallengeV2Enabled ? ofEvent : plain)[step - 1];

    public static string TaskOf(int step) => string.Format(CultureInfo.InvariantCulture, Of(step).Task, StepBook.Goal(step));

    private static StepKind Streak(string picture) => new(picture, "{0} مرحلهٔ تازه را پیاپی ببر")
    {
        Hint = "با هر باخت از نو شمرده میشود", IsStreak = true, Collected = static (_, gain) => gain.IsWin ? 1 : 0,
    };
}
