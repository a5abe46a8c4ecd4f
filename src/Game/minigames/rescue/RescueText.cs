/*
 * Holds the wording of the rescue game as one table, from which RescueView takes texts by key, in
 * Persian or English according to the usePersian setting.
 */
namespace Tarnvik.Minigames;

public static class RescueText
{
    /// <summary>
    /// Each row is key, Persian, English. RescueView looks the keys up as plain strings, so a
    /// renamed key must change there too. "firstReward" must contain the exact text of "coins" in
    /// both languages, because RescueView replaces that part with the amount and the word: for 50
    /// coins, "First rescue reward: coins" becomes "First rescue reward: 50 coins". Without a match
    /// the amount would not appear. "cascade" is followed by a multiplier, as in "Cascade ×2" for
    /// the second wave. "freeRetry" is shown after a loss, and also in place of a reward when the
    /// mission pays 0 coins.
    /// </summary>
    public static readonly TranslationTable Labels = new(
        ("title", "نجات از سیلاب مروسک", "Cindral Rescue"),
        ("rescue", "نجات دوست", "Rescue"),
        ("lift", "بالابر را به خروجی برسان!", "Power the rescue lift!"),
        ("introTitle", "دوستت را نجات بده!", "Rescue your friend!"),
        ("intro",
            "مروسک دارد بالا میآید!\nسه المان همشکل را کنار هم بگذار.\nهر ترکیب، بالابر را جلو میبرد.",
            "Cindral is rising!\nSwap two pieces to match three.\nEvery match powers the rescue lift."),
        ("match", "دو خانه را بکش یا پشت سر هم لمس کن", "Swipe, or tap two neighboring pieces"),
        ("noMatch", "سه المان همشکل را کنار هم بگذار", "Make a line of three matching pieces"),
        ("start", "شروع نجات", "Start rescue"),
        ("back", "بازگشت", "Back"),
        ("pause", "توقف کوتاه", "Paused"),
        ("pauseBody", "وقتت محفوظ است.\nهر وقت آماده بودی، ادامه بده.", "Your timer is paused.\nContinue when you are ready."),
        ("resume", "ادامه نجات", "Continue rescue"),
        ("leave", "خروج از مأموریت", "Leave mission"),
        ("retry", "دوباره بازی کن", "Play again"),
        ("win", "نجاتش دادی!", "You saved your friend!"),
        ("winBody", "بالابر به خروجی رسید.\nچه نجات شیرینی!", "The lift reached the exit.\nThat was a sweet rescue!"),
        ("lose", "یک بار دیگر امتحان کن", "Try once more"),
        ("loseBody",
            "این بار وقت تمام شد.\nدوستت منتظر یک تلاش دیگر است.",
            "Time ran out this time.\nYour friend is waiting for another try."),
        ("freeRetry", "تلاش دوباره، بدون کمشدن جان", "Retry freely. No lives lost."),
        ("firstReward", "جایزه اولین نجات: سکه", "First rescue reward: coins"),
        ("practice", "حالت تست", "PRACTICE"),
        ("practiceReward", "جایزه آزمایشی؛ موجودی اصلی تغییر نمیکند", "Practice reward. Your real balance is unchanged."),
        ("alreadyReward", "جایزه این مأموریت را قبلاً گرفتهای", "You already received this mission reward"),
        ("coins", "سکه", "coins"),
        ("rewardError", "ثبت جایزه نیاز به بررسی دارد", "Reward save needs review"),
        ("cascade", "زنجیره", "Cascade"),
        ("shuffle", "یک چیدمان تازه برای ادامه", "Fresh board! Keep going"));
}
