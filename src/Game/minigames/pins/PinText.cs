/*
 * Looks up the pin game's texts by key in one fixed table and picks the Persian or the English
 * half of the entry. Get returns whole phrases, while Number only changes the digits of a text
 * that is already built. Both take the language on each call and remember nothing, so a change of
 * language shows only when the caller asks again. Some keys are composed in code: PinStages makes
 * stage3 and tip3 from a stage number, and the chamber views use the lower-case name of a chamber
 * kind, such as waste.
 */
namespace Tarnvik.Minigames;

/// <summary>What the pin game says, in Persian and English.</summary>
public static class PinText
{
    /// <summary>
    /// The entries are set through the indexer, so a key written twice does not fail: the later
    /// entry silently replaces the earlier one. Lookup is case-sensitive, so Get would not find
    /// "Tank" and would return it unchanged, although "tank" is here. A new chamber kind or stage
    /// needs its entries in this table, or the raw key appears as the text. A null key gives an
    /// empty text instead of an exception. The \n inside an entry is a line break, placed
    /// separately for each language.
    /// </summary>
    private static readonly Dictionary<string, (string Persian, string English)> Labels = new()
    {
        ["title"] = ("پل مروسکی", "Cindral Bridge"),
        ["milk"] = ("شیر خنک", "COOL MILK"),
        ["hot"] = ("مروسک داغ", "HOT CINDRAL"),
        ["solid"] = ("پل امن", "SAFE BRIDGE"),
        ["exit"] = ("خروج", "EXIT"),
        ["tank"] = ("مخزن", "TANK"),
        ["bridge"] = ("پل", "BRIDGE"),
        ["waste"] = ("تخلیه", "WASTE"),
        ["danger"] = ("خطر", "DANGER"),
        ["hint"] = ("راهنمایی", "Hint"),
        ["restart"] = ("شروع دوباره", "Restart"),
        ["hintMessage"] = ("این میله را بکش:", "Pull this pin:"),
        ["start"] = ("شروع", "Start"),
        ["back"] = ("بازگشت", "Back"),
        ["paused"] = ("توقف", "Paused"),
        ["pauseBody"] = ("هر وقت آماده بودی ادامه بده.", "Continue when you are ready."),
        ["resume"] = ("ادامه", "Continue"),
        ["practice"] = ("حالت آزمایشی", "PRACTICE"),
        ["free"] = ("تلاش مجدد رایگان", "Free retries"),
        ["practiceReward"] = ("جایزه آزمایشی است؛ سکه اصلی تغییر نمیکند.", "Practice reward; your real coins are unchanged."),
        ["firstReward"] = ("جایزه اولین نجات، سکه:", "First rescue, coins:"),
        ["readyBridge"] = ("پل آماده است! میله کنار اردک را بکش.", "Bridge ready! Pull the pin next to the duck."),
        ["rule"] = (
            "شیر و مروسک را در حوضچه پل ترکیب کن.\nبعد میله کنار اردک را بکش.",
            "Mix milk and cindral in the bridge tray.\nThen pull the pin next to the duck."),
        ["cooled"] = ("مروسک خنک شد!", "Cindral cooled!"),
        ["win"] = ("نجاتش دادی!", "You saved our friend!"),
        ["lost"] = ("دوباره امتحان کن", "Try again"),
        ["winBody"] = ("چه پل خوشمزهای! مسیر امن شد.", "A delicious bridge! Our friend is safe."),
        ["lostIngredients"] = (
            "مواد لازم از دست رفت یا در مخزن سفت شد.\nاول مسیر درست را آماده کن.",
            "The ingredients drained away or hardened upstream.\nSet the right route before mixing."),
        ["lostHot"] = (
            "مروسک داغ وارد مسیر خطر شد.\nاین بار راه امن را انتخاب کن.",
            "Hot cindral reached the danger chute.\nTry the safe route this time."),
        ["lostTime"] = ("زمان تمام شد؛ دوباره امتحان کن.", "Time is up. Give it another try."),
        ["lostBridge"] = (
            "هنوز پل آماده نبود.\nاول همه بخشهای پل را خنک کن.",
            "The bridge was not ready.\nCool every bridge section before opening the exit."),
        ["next"] = ("مرحله بعد", "Next stage"),
        ["retry"] = ("تلاش دوباره", "Try again"),
        ["coins"] = ("سکه", "Coins"),
        ["already"] = ("جایزه این مرحله قبلاً دریافت شده.", "This stage reward was already collected."),
        ["rewardError"] = ("ثبت جایزه نیاز به بررسی دارد.", "Reward save needs review."),
        ["moves"] = ("حرکت", "Moves"),
        ["stage1"] = ("اولین پل", "The first bridge"),
        ["stage2"] = ("دو ماده", "Two ingredients"),
        ["stage3"] = ("راه درست", "Choose a route"),
        ["stage4"] = ("قبل از مخلوط شدن", "Before they mix"),
        ["stage5"] = ("دو مسیر", "Twin channels"),
        ["stage6"] = ("مسیر خطر", "The danger chute"),
        ["stage7"] = ("دریچه درست", "The right outlet"),
        ["stage8"] = ("پل دوتکه", "A bridge for two"),
        ["tip1"] = (
            "میله زیر شیر را لمس کن یا افقی بکش.\nبعد از سفت شدن پل، راه اردک را باز کن.",
            "Tap a pin or drag it sideways.\nCool the cindral, then open the duck gate."),
        ["tip2"] = (
            "شیر و مروسک را به حوضچه پل برسان.\nهر دو ماده برای ساخت پل لازم است.",
            "Send milk and cindral into the bridge tray.\nBoth ingredients are needed."),
        ["tip3"] = (
            "شیر را به پل برسان، نه محل تخلیه.\nاز هر مخزن فقط یک مسیر را میتوان باز کرد.",
            "Send milk to the bridge, not the waste chute.\nOnly one outlet per tank can be selected."),
        ["tip4"] = (
            "دریچه مخزن میانی را به موقع باز کن.\nمواد نباید داخل آن سفت شوند.",
            "Open the middle outlet in time.\nDo not let the ingredients harden upstream."),
        ["tip5"] = (
            "دو مسیر جدا را کامل کن.\nپل به شیر و مروسک هر دو نیاز دارد.",
            "Complete both separate channels.\nThe bridge needs milk and cindral."),
        ["tip6"] = (
            "مروسک داغ را از مسیر خطر دور نگه دار.\nآن را به پل برسان.",
            "Keep hot cindral out of the danger chute.\nRoute it into the bridge tray."),
        ["tip7"] = (
            "مسیر پل را باز کن، نه مسیر تخلیه.\nشیر و مروسک فقط در پل ترکیب شوند.",
            "Choose the bridge outlet, not the drain.\nMix the ingredients only in the bridge tray."),
        ["tip8"] = (
            "هر بخش پل یک مخزن شیر نیاز دارد.\nهر دو مخزن را به یک بخش نفرست!",
            "Each half of the bridge needs one milk tank.\nDo not send both tanks to the same half."),
    };

    /// <summary>A key that the table lacks stands for itself.</summary>
    public static string Get(string? key, bool persian) =>
        key != null && Labels.TryGetValue(key, out var texts) ? persian ? texts.Persian : texts.English : key ?? "";

    /// <summary>
    /// The ten Persian digits follow one another in Unicode just as 0 to 9 do in ASCII, so a
    /// digit's distance from '0' is added to '۰': '7' is 7 away and becomes '۷'. The sum is an int,
    /// hence the cast back to char. Other signs pass through and the order stays, so "12/30"
    /// becomes "۱۲/۳۰". Persian digits are not ASCII digits, so converting a text twice does no
    /// harm. For English the text is returned as it is.
    /// </summary>
    public static string Number(string text, bool persian) =>
        persian ? string.Concat(text.Select(static sign => char.IsAsciiDigit(sign) ? (char)(sign - '0' + '۰') : sign)) : text;
}
