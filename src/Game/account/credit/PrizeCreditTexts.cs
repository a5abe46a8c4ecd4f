/*
 * Turns numbers, dates and server codes into the Persian texts that the credit pages show. Numbers
 * are first written in a culture-independent form and then converted to Persian digits. Codes
 * without an entry get a general text, so a new server code needs no change here to be displayed.
 */
using System.Globalization;

namespace Tarnvik.Account;

/// <summary>Creates Persian texts for the window about the player's credit, a bonus on cash prizes.</summary>
public static class PrizeCreditTexts
{
    public const string PrizeDisclaimerText = "در این بازی پول نقد نمیگیری؛ این درصد یادگار همراهی توست.";

    public const string AccountNotReadyText = "تنظیمات ارتباط یا حساب آماده نیست";

    public static string Digits(string text) => NumberAndTimeFormat.ToPersianDigits(text);

    public static string FormatNumber(int value) => Digits(value.ToString(CultureInfo.InvariantCulture));

    public static string FormatPercent(int value) => FormatNumber(value) + "٪";

    public static string Money(long value) => NumberAndTimeFormat.ToPersianDigitsAndSeparators(NumberAndTimeFormat.FormatThousands(value));

    /// <summary>
    /// Puts a slash after the year, so "140307" becomes "1403/07" in Persian digits. Text of any
    /// other length keeps its form.
    /// </summary>
    public static string FormatMonth(string yearAndMonth) => Digits(yearAndMonth.Length == 6 ? yearAndMonth.Insert(4, "/") : yearAndMonth);

    /// <summary>
    /// Keeps the order of the arguments: 5 and 10 give "5 / 10" in Persian digits.
    /// </summary>
    public static string FormatNumberList(params int[] values) => string.Join(" / ", values.Select(FormatNumber));

    /// <summary>
    /// A null code also gets the general title.
    /// </summary>
    public static string SourceTitle(string? code) => code switch
    {
        "club_statue" => "تندیس همراهی کلاب",
        "club_cups" => "جام روزانهٔ کلاب",
        "cash_step" => "گام چالش نقدی",
        "active_day" => "روز فعال",
        "star_rank" => "رتبهٔ تورنومنت ستاره",
        "progress" => "مراحل و کاپهای تازه",
        "daily_win" => "برد چالش روزانه",
        _ => "افزایش اعتبار",
    };

    public static string ErrorText(string code) => code switch
    {
        "ui_disabled" => "نمایش اعتبار بهزودی فعال میشود",
        "legacy_not_ready" => "محاسبهٔ اعتبار هنوز آماده نیست",
        "credit_not_initialized" => "اعتبار این حساب هنوز ثبت نشده است",
        "invalid_hash" => "تأیید ارتباط انجام نشد؛ دوباره وارد بازی شوید",
        _ => "دریافت اعتبار انجام نشد؛ دوباره تلاش کنید",
    };
}
