/*
 * Picks the tip for a launch: LoadingBarScript passes its stored start count to ChooseTipNumber,
 * and the number it gets back to GetTipText. Start 26 leaves 26 % 17 = 9, which has no tip, so 10
 * is shown.
 */
namespace Tarnvik.MainPage;

public static class LoadingTips
{
    /// <summary>
    /// The highest key, 16, sets the modulus in ChooseTipNumber, and its switch skips the gaps at
    /// 9, 11, 13 and 14. Change them together.
    /// </summary>
    private static readonly Dictionary<int, string> tipsByNumber = new()
    {
        [0] = "چهار مهرهٔ همرنگ در یک خط، یک مهرهٔ راهراه میسازد.",
        [1] = "سه مهرهٔ همرنگ را کنار هم بیاور تا جور شوند.",
        [2] = "پنج مهرهٔ همرنگ در یک خط، یک بمب رنگی میسازد.",
        [3] = "چهار مهرهٔ همرنگ در یک مربع، یک خرس پرنده میسازد.",
        [4] = "دو مهرهٔ ویژه کنار هم؟ آنها را با هم جابهجا کن!",
        [5] = "اگر حرکتی پیدا نکردی، کمی صبر کن تا بازی نشانت دهد.",
        [6] = "هر بیست دقیقه یک قلب تازه میگیری؛ هر برد هم قلبت را پس میدهد.",
        [7] = "حرکتهای مانده در پایان مرحله، امتیاز بیشتری میدهند.",
        [8] = "ستارههای مرحلههای تازه، صندوق ستاره را پر میکنند.",
        [10] = "اول پایین صفحه را جور کن تا مهرههای بالا بیشتر بریزند.",
        [12] = "بمب رنگی را با هر مهرهای جابهجا کنی، همهٔ آن رنگ میترکد.",
        [15] = "پنج مهرهٔ همرنگ در دو خط که به هم میرسند، مهرهٔ بستهای میسازد.",
        [16] = "هر مرحله را میتوانی دوباره بازی کنی تا سه ستاره بگیری.",
    };

    /// <summary>Chooses a tip by how often the game has been started. A number without a tip is replaced by the next number that has one.</summary>
    public static int ChooseTipNumber(int gameStartCount) => (gameStartCount % 17) switch
    {
        < 0 => 1,
        9 => 10,
        11 => 12,
        13 or 14 => 15,
        var number => number,
    };

    /// <summary>
    /// Throws KeyNotFoundException for a number without a tip, such as 9, so pass a result of
    /// ChooseTipNumber.
    /// </summary>
    public static string GetTipText(int tipNumber) => tipsByNumber[tipNumber];
}
