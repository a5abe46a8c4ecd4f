/*
 * Supplies the Persian texts for refusals, small numbers and guess results.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

internal static class TrioTexts
{
    public const string NotReadyMessage = "این بازی هنوز آماده نیست؛ بعداً سر بزن.";

    /// <summary>
    /// The codes must match those in the refused results exactly. An unlisted code gets the general
    /// message, so a new one works without a case but is not explained to the player.
    /// </summary>
    public static string RefusalMessage(string code) => code switch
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
    /// Only 1 to 5 have words. Other values appear as digits, so 6 gives "6".
    /// </summary>
    public static string NumberInWords(int count) => count switch { 1 => "یک", 2 => "دو", 3 => "سه", 4 => "چهار", 5 => "پنج", _ => $"{count}" };

    public static string FormatClue(int exact, int misplaced) => $"درست: {exact}     جای دیگر: {misplaced}";
}
