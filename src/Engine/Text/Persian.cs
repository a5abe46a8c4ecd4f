/*
 * Inserts zero-width non-joiners into known Persian words and keeps signed numbers in
 * left-to-right order. The word lists are expanded once into a lookup table, from the plain
 * spelling to the one with non-joiners. For each text, runs of Persian letters are looked up whole
 * in that table and other characters are copied as they are. A regular expression then wraps
 * numbers with signs in direction marks. The table isn't changed after it is built, so calls share
 * no other state.
 */
using System.Collections.Frozen;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>What a Persian text needs before it is laid out. Texts are written without non-joiners ("میشود"); here they get them.</summary>
public static partial class Persian
{
    private const char NonJoiner = '\u200C';
    private const char LeftToRight = '\u200E';

    /// <summary>Verbs after "می" and "نمی", by stem.</summary>
    private const string Stems =
        "شو کن خواه توان ده گیر رو آی بین دان گذار بر بازی رس پرس گوی گو مان زن خور یاب ساز سوز شکن فرست نویس خوان کش چین پر ریز انداز " +
        "شد کرد خواست توانست داد گرفت رفت آمد دید دانست گذاشت برد رسید پرسید گفت ماند زد خورد یافت ساخت سوخت شکست فرستاد نوشت خواند کشید چید پرید ریخت انداخت " +
        "باش بود دار داشت خر خرید فروش فروخت افت افتاد ایست ایستاد پذیر پذیرفت چرخ چرخید جنگ آور آورد بند بست گرد گشت گذر گذشت خند خندید خواب خوابید";

    /// <summary>
    /// "میشد" doesn't come from these, because none of them is empty; such bare forms must be
    /// listed in OtherVerbs.
    /// </summary>
    private const string Endings = "م ی د یم ید ند";

    /// <summary>Spoken and irregular forms after "می" and "نمی".</summary>
    private const string OtherVerbs = "شه شم شی شن شین کنه کنن کنین ده دن دم دی خوای خوام خواد خوایم خواین خوان تونی تونم تونه تونیم تونین تونن ره رم ری رن ریم رین گه گم گی گن گیم گین یاد یام یای یان توان شد کرد داد گرفت رفت آمد دید رسید گفت ماند زد خورد ساخت بود خواست توانست برد";

    /// <summary>Words that end in a plural or an ending which is written apart.</summary>
    private const string Nouns =
        "هدف کمکی چالش پاداش روز هفته گام سقف دستاورد فایده راه جایزه تندیس ایونت امتیاز افکت مرحله ماجرا فعالیت صندوق شیرینی سرنخ رویداد " +
        "رتبه جفت جایگاه برنامه بخش آبنبات کاپ جام ستاره سکه قلب جان دوست گروه جدول پیام مهره خانه بمب خرس میوه حرکت بازی بازیکن نفر هم تیمی " +
        "کلید کارت تیم رقیب نام هدیه بسته شکلات ژله قند سیم بلوک رنگ نوار ابزار تقویت کننده درخواست عضو پیغام خبر صدا تصویر سؤال سوال جواب کار چیز آن این بار زمان ثانیه دقیقه ساعت " +
        "الماس جعبه مسابقه لیگ قانون نقشه دنیا سرزمین درخت گل رکورد خرید تخفیف پیشنهاد محصول اشتباه تلاش برد باخت " +
        "پروانه کفشدوزک نامه شیشه بادبادک چراغ لیوان فانوس ترقه";

    /// <summary>
    /// Combined forms such as "هایش" are listed in full because the lookup matches whole words and
    /// strips no endings.
    /// </summary>
    private const string NounEndings = "ها های هایی هایت هایم هایش هایمان هایتان هایشان";

    /// <summary>Single words, with a bar where the non-joiner stands.</summary>
    private const string Words =
        "راه|راه خوشمزه|ای تازه|ای گرفته|ای هم|تیمی هم|گروهی هم|زمان به|زودی به|راحتی به|سرعت بی|نهایت بی|پایان رنگ|رنگی شگفت|انگیز هیجان|انگیز جایزه|ای هفته|ای مرحله|ای " +
        "رفته|ای برده|ای شده|ای کرده|ای داده|ای رسیده|ای آمده|ای دیده|ای خریده|ای زده|ای ساخته|ای مانده|ای نشده|ای نکرده|ای شده|اید کرده|اید داده|اید رسیده|اید گرفته|اید رفته|اید برده|اید " +
        "تقویت|کننده حمایت|کننده شرکت|کننده شرکت|کنندگان دنبال|کننده پیش|بینی پیش|نیاز صرفه|جویی نیمه|نهایی یک|چهارم گل|ها " +
        "مروسک|ساز قدیمی|تر اختیاری|اند محفوظ|اند گرفته|شده " +
        "خامه|ای فیروزه|ای بسته|ای مهره|ای بالایی|ها گل|گلی چرخ|فلک کله|قند لاک|پشت پیک|نیک هم|شکل کم|شدن";

    private static readonly FrozenDictionary<string, string> Table = MakeTable();

    /// <summary>
    /// Persian digits (U+06F0 to U+06F9) are excluded, but punctuation in the first range, such as
    /// "،", still counts.
    /// </summary>
    public static bool IsPersian(char letter) => letter is >= '\u0600' and <= '\u06FF' and not (>= '\u06F0' and <= '\u06F9') or >= '\uFB50' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC';

    /// <summary>With the non-joiners of its words, and signs kept on the left of their numbers.</summary>
    public static string ForDrawing(string text)
    {
        if (text.Length == 0) return text;
        var result = new StringBuilder(text.Length + 8);
        var at = 0;
        while (at < text.Length)
        {
            var end = at;
            while (end < text.Length && IsLetter(text[end])) end++;
            if (end > at)
            {
                var word = text[at..end];
                // A word that isn't in the table stays unchanged, and so does a known one with
                // another letter attached, since the whole run is the key.
                result.Append(Table.GetValueOrDefault(word, word));
                at = end;
                continue;
            }
            result.Append(text[at++]);
        }
        // "+5", "3/10" and "20%" get a mark on both sides, while a plain "25" matches no
        // alternative and stays as it is.
        return Figures().Replace(result.ToString(), static match => LeftToRight + match.Value + LeftToRight);
    }

    /// <summary>
    /// The second check leaves out punctuation, so that "میشود،" is looked up without its comma.
    /// </summary>
    private static bool IsLetter(char letter) => IsPersian(letter) && char.IsLetter(letter);

    /// <summary>Figures with a sign before or after them, or joined by signs.</summary>
    [GeneratedRegex(@"[+\-−×][\s]?[\d][\d.,:/٫٬]*|[\d][\d.,:٫٬]*(?:\s*[/×:\-–]\s*[\d][\d.,:٫٬]*)+[+%٪]?|[\d][\d.,:٫٬]*[+×%٪]")]
    private static partial Regex Figures();

    private static FrozenDictionary<string, string> MakeTable()
    {
        var table = new Dictionary<string, string>();
        foreach (var word in Words.Split(' ')) Add(word);
        foreach (var noun in Nouns.Split(' '))
        {
            foreach (var ending in NounEndings.Split(' ')) Add(noun + "|" + ending);
        }
        foreach (var prefix in (string[])["می|", "نمی|"])
        {
            foreach (var verb in OtherVerbs.Split(' ')) Add(prefix + verb);
            foreach (var stem in Stems.Split(' '))
            {
                // The stem "شو" with the ending "د" gives "می|شود", which is stored under "میشود".
                foreach (var ending in Endings.Split(' ')) Add(prefix + stem + ending);
            }
        }
        return table.ToFrozenDictionary();

        // The indexer lets a repeated word overwrite its entry. "گل|ها", for example, comes from
        // both Words and Nouns, and Dictionary.Add would throw on it.
        void Add(string word) => table[word.Replace("|", "")] = word.Replace('|', NonJoiner);
    }
}
