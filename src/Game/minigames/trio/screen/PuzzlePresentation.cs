/*
 * Holds the fixed texts and image names of each puzzle in one shared instance, which ForKind
 * selects. The lobby, the puzzle page, the view and the windows read them from here. The help
 * window passes each help line through string.Format, so a literal brace in a line must be
 * doubled.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The texts and images of one of the three puzzles.</summary>
/// <param name="HelpLines">{0} is replaced with the number of moves (or the energy) that the player gets for each won level.</param>
internal sealed record PuzzlePresentation(
    string Title, string TeaserText, string CurrencyName, string WinHeadline, string PresenterSpriteName, string ResultSpriteName, string BackgroundName,
    string[] HelpLines)
{
    /// <summary>
    /// No line here contains {0}, so the number passed to string.Format is ignored. Six lines fit
    /// the help panel: the last ends at 412 of 440, and a seventh would end at 477.
    /// </summary>
    private static readonly PuzzlePresentation SecretRecipePuzzle = new(
        "راز مروسکساز", "دستور پنهان را پیدا کن", "فرصت", "راز را پیدا کردی!", "chef", "chef", "level_bg_1",
    [
        "سه آبنبات متفاوت انتخاب کن.",
        "ترتیب جایگاهها از چپ به راست است.",
        "درست: نوع و جای آبنبات درست است.",
        "جای دیگر: نوع درست، جای نادرست است.",
        "هر آزمایش یک فرصت مصرف میکند.",
        "حدس ناقص و تکراری فرصت کم نمیکند.",
    ]);

    private static readonly PuzzlePresentation MemoryPuzzle = new(
        "حافظهٔ شیرین", "شش جفت، سه میز شیرین", "فرصت", "چه حافظهٔ شیرینی!", "guide", "guide", "level_bg_3",
    [
        "شش جفت آبنبات را پیدا کن.",
        "کارت اول یک فرصت مصرف میکند.",
        "کارت دوم هزینهٔ تازهای ندارد.",
        "جفت نادرست بعد از مکث بسته میشود.",
        "با خروج، همان کارت و چیدمان حفظ میشود.",
        "هر برد مرحله {0} فرصت میدهد.",
    ]);

    /// <summary>
    /// The friend presents this puzzle, but the guide appears in its result window.
    /// </summary>
    private static readonly PuzzlePresentation RescuePuzzle = new(
        "راه نجات", "کلید را بگیر و دوستت را نجات بده", "انرژی", "دوستت نجات پیدا کرد!", "friend", "guide", "level_bg_7",
    [
        "مانع متصل به مسیر روشن را انتخاب کن.",
        "هزینه را ببین؛ سپس حذف را تأیید کن.",
        "اول کلید را بگیر و بعد به در برس.",
        "حرکت روی مسیر باز، انرژی نمیخواهد.",
        "صندوقهای فرعی اختیاریاند.",
        "هر برد مرحله {0} انرژی میدهد.",
    ]);

    /// <summary>
    /// An unknown kind gets the rescue texts instead of an error.
    /// </summary>
    public static PuzzlePresentation ForKind(string kind) =>
        kind switch { PuzzleKind.SecretRecipe => SecretRecipePuzzle, PuzzleKind.Memory => MemoryPuzzle, _ => RescuePuzzle };
}
