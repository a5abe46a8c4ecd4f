/*
 * Holds the festival's wording in Persian and English as one table, built once and shared.
 * FestivalViewModel and FestivalReading each combine it with the usePersian setting, and their
 * members then look up a text by its key.
 */
namespace Tarnvik.Minigames;

/// <summary>
/// Keys are plain strings that the compiler can't check, so rename one only together with its
/// lookups, such as "left" in FestivalView.
/// </summary>
public static class FestivalText
{
    /// <summary>
    /// Each entry holds the key, the Persian text and the English text, in that order. StatusText
    /// appends the level number to "unlock", as in "Unlock at level 30", so that wording must still
    /// read well with a number after it. The icon's caption uses "completeShort" and
    /// "expiredShort", while the window uses the longer forms. Line breaks inside "rules" are part
    /// of the text.
    /// </summary>
    public static readonly TranslationTable Labels = new(
        ("upcoming", "جشن به زودی شروع میشود", "Festival starts soon"),
        ("title", "جشن شیرینی", "Sweet Festival"),
        ("intro", "مرحله ببر، شیرینی جمع کن، جایزه بگیر!", "Win levels. Collect sweets. Open gifts!"),
        ("stage", "جایزه", "Gift"),
        ("collect", "دریافت جایزه", "Collect reward"),
        ("play", "ادامه بازی", "Back to play"),
        ("close", "بستن", "Close"),
        ("complete", "همه جایزهها را گرفتی!", "You collected every gift!"),
        ("completeShort", "تکمیل شد", "Complete"),
        ("expired", "این جشن به پایان رسید", "This festival has ended"),
        ("expiredShort", "پایان", "Ended"),
        ("claimOnly", "زمان بازی تمام شد؛ جایزههای بازشده را بگیر", "Event ended. Claim unlocked gifts."),
        ("unlock", "شروع از مرحله", "Unlock at level"),
        ("lossSafe", "باخت، شیرینیهایت را کم نمیکند", "Losing never removes your sweets"),
        ("connect", "برای دریافت زمان، به اینترنت وصل شو", "Connect to sync event time"),
        ("error", "ذخیره رویداد نیاز به بررسی دارد", "Event save needs review"),
        ("test", "حالت تست ـ جایزهها آزمایشی هستند", "TEST MODE — isolated test rewards"),
        ("days", "روز", "days"),
        ("coins", "سکه", "coins"),
        ("boosters", "آپشن", "boosters"),
        ("ready", "آماده", "Ready"),
        ("received", "جایزه به موجودی اضافه شد!", "Reward added to your balance!"),
        ("left", "هدیهٔ جشن قبلی", "From the last festival"),
        ("ok", "فهمیدم", "Got it"),
        ("rules",
            """
            هر بردِ مرحله جدید، یک شیرینی دارد.
            باخت، پیشرفتت را پاک نمیکند.
            هر ظرف، جایزه خودش را دارد.
            قبل از پایان زمان، مرحله را ببر.
            بعد از جشن، برای دریافت جایزه مهلت داری.
            """,
            """
            Each new level win earns one sweet.
            Losses keep your progress.
            Each jar has its own reward.
            Win before the event timer ends.
            Unlocked gifts have a claim grace period.
            """));
}
