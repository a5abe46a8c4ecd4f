/*
 * Turns codes and numbers into the Persian texts that the puzzle screens show.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

internal static class PuzzleTexts
{
    public const string PuzzleNotReadyMessage = "این بازی هنوز آماده نیست؛ بعداً سر بزن.";

    /// <summary>
    /// The view calls this for results that are not ok. A code without its own text gets the
    /// general message at the end.
    /// </summary>
    public static string GetRefusedActionMessage(string refusalCode) => refusalCode switch
    {
        "noCurrency" => "فرصت کافی نیست؛ یک مرحله ببر.",
        "duplicateGuess" => "این حدس قبلاً ثبت شده؛ فرصتی کم نشد.",
        "notAdjacent" => "ابتدا مسیر متصل را باز کن.",
        "expired" => "زمان ایونت تمام شده است.",
        "saveFailed" => "ذخیره انجام نشد؛ دوباره تلاش کن.",
        "notReady" => "سرویس یا ساعت سرور آماده نیست.",
        _ => "این اقدام فعلاً مجاز نیست.",
    };

    /// <summary>
    /// Numbers outside 1 to 5 stay as digits, so 7 gives "7".
    /// </summary>
    public static string FormatNumberInWords(int number) => number switch { 1 => "یک", 2 => "دو", 3 => "سه", 4 => "چهار", 5 => "پنج", _ => $"{number}" };

    public static string FormatGuessResult(int exactCount, int misplacedCount) => $"درست: {exactCount}     جای دیگر: {misplacedCount}";
}
