using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.Progression;

/// <summary>The task of one step of the ten-step challenge, for example to collect stars.</summary>
/// <param name="TaskText">The text that the player sees. If the text contains {0}, the goal is inserted there.</param>
public sealed record TenStepChallengeTask(string SpriteName, string TaskText)
{
    private static readonly TenStepChallengeTask starsTask = new("step_icon_1", "{0} ستاره جمع کن")
    {
        CalculateProgressFromWin = static (_, gain) => gain.AddedStarCount,
    };

    private static readonly TenStepChallengeTask colorBombsTask = new("step_icon_2", "{0} بمب رنگی بساز یا بترکان")
    {
        CalculateProgressFromWin = static (level, _) => level.chaleshBig_multicolor,
    };

    private static readonly TenStepChallengeTask clubMembershipTask = new("step_icon_10", "عضو باشگاه شدی!")
    {
        TextWhileLocked = "عضویت در باشگاه", Hint = "میتوانی پلهها را از نو بالا بروی",
    };

    private static readonly TenStepChallengeTask[] standardTasks =
    [
        starsTask,
        colorBombsTask,
        new("step_icon_3", "{0} خرس را پرواز بده") { CalculateProgressFromWin = static (level, _) => level.chaleshBig_khersi },
        new("step_icon_4", "{0} گیلاس یا پسته پایین بیاور")
        {
            CalculateProgressFromWin = static (level, _) => level.chaleshRuzane_Ingredient_1 + level.chaleshBig_Ingredient_2,
        },
        new("step_icon_5", "{0} خانه را ژلهای کن") { CalculateProgressFromWin = static (level, _) => level.chaleshBig_jelly },
        CreateStreakTask("step_icon_6"),
        new("step_icon_7", "{0} مهرهٔ قلبی راهراه بترکان") { CalculateProgressFromWin = static (level, _) => (int)level.chaleshBig_rahrah },
        new("step_icon_8", "صندوق ستاره را {0} بار پر کن")
        {
            Hint = "هر بار با 30 ستاره؛ صندوق پر را باز کن",
            CalculateProgressFromWin = static (_, gain) => SandooghSetare.TryCountFullChest(gain.AddedStarCount) ? 1 : 0,
        },
        CreateStreakTask("step_icon_9"),
        clubMembershipTask,
    ];

    /// <summary>
    /// During a special event, these tasks replace the standard tasks. <see cref="Mechanics.CashChallengeSession"/> counts their progress, except for opened
    /// star chests, which <see cref="SandooghSetare"/> counts.
    /// </summary>
    private static readonly TenStepChallengeTask[] specialEventTasks =
    [
        starsTask,
        colorBombsTask,
        new("step_event_3", "{0} شیرینی جمع کن") { Hint = "تکهٔ گز، شیرینی گنجه و چرخفلک" },
        new("step_event_4", "{0} شکستنی را بشکن") { Hint = "گلدان چینی و شیشهٔ مربا" },
        new("step_event_5", "{0} ترکیب بزن") { Hint = "راهراه را با بستهای جابهجا کن" },
        new("step_event_6", "{0} بادبادک یا ستاره بفرست") { Hint = "از کارگاه بادبادک و صندوقچه" },
        new("step_event_7", "{0} پرچم پیروزی بگیر") { Hint = "هر سه برد پیاپی، یک پرچم", ShowsWinStreak = true },
        new("step_event_8", "{0} جانور باغ را آزاد کن") { Hint = "پروانه، کفشدوزک و حلزون" },
        new("step_icon_8", "{0} صندوق ستاره باز کن") { Hint = "فقط صندوقی که 30 ستاره دارد" },
        clubMembershipTask,
    ];

    /// <summary>The text for players who haven't reached this step yet. If null, they see the usual task text.</summary>
    public string? TextWhileLocked { get; private init; }

    /// <summary>A second line of text that explains the task.</summary>
    public string Hint { get; private init; } = "در بردهای تازه، از آغاز همین پله";

    /// <summary>
    /// Returns the progress that a won level adds to this task. Called again after the win celebration, to add the progress made during the celebration.
    /// </summary>
    public Func<LevelManager, StarGain, int> CalculateProgressFromWin { get; private init; } = static (_, _) => 0;

    /// <summary>True if the player must win several levels in a row. Losing a level then sets the progress to 0.</summary>
    public bool IsWinStreakTask { get; private init; }

    public bool ShowsWinStreak { get; private init; }

    public static TenStepChallengeTask GetTaskForStep(int step) =>
        (TenStepChallengeSettings.Current.cashChallengeV2Enabled ? specialEventTasks : standardTasks)[step - 1];

    public static string FormatTaskText(int step) =>
        string.Format(CultureInfo.InvariantCulture, GetTaskForStep(step).TaskText, TenStepChallengeProgress.GetGoal(step));

    private static TenStepChallengeTask CreateStreakTask(string spriteName) => new(spriteName, "{0} مرحلهٔ تازه را پیاپی ببر")
    {
        Hint = "با هر باخت از نو شمرده میشود", IsWinStreakTask = true, CalculateProgressFromWin = static (_, gain) => gain.IsFirstSaveOfWin ? 1 : 0,
    };
}
