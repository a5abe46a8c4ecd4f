/*
 * Fills a town with invented groups and their members, and creates single residents on request.
 * Settle walks through the founded list, sets up each group, then calls MoveIn for every member
 * and fills in the group code and role that MoveIn leaves unset. Both methods draw from the one
 * Random passed along, so adding, removing or reordering a draw shifts all values drawn after it.
 */
namespace Tarnvik.Server;

/// <summary>Who lived here before the first player came, and who moves in later.</summary>
internal static class Settlers
{
    public static readonly string[] Names =
    [
        "سارا", "امید", "نگار", "کیان", "ترانه", "آرش", "مهسا", "بهار", "سینا", "پرنیان", "رها", "مانی",
        "نیلوفر", "پویا", "یاس", "شایان", "هستی", "آرتین", "درسا", "سپهر", "غزل", "رادین", "آوا", "نیما",
        "مینا", "فرهاد", "شیرین", "بردیا", "الناز", "کاوه", "پریسا", "هومن", "لاله", "سهیل", "ستاره", "بابک",
        "نازنین", "میلاد", "آیدا", "رامین", "گلنار", "دانیال", "سحر", "پارسا", "مهتاب", "آرمین", "شبنم", "کوروش",
        "نسیم", "فرزاد", "باران", "یاشار", "ملیکا", "سامان", "رویا", "حامد",
    ];

    /// <summary>
    /// The position in this list decides a group's code, whether it is private and whether it can
    /// require a level, so moving an entry changes more than the order.
    /// </summary>
    private static readonly (string Name, string Text)[] founded =
    [
        ("شیرهای البرز", "هر روز بازی میکنیم و قلب میدهیم"), ("روباههای زرنگ", "آرام ولی باهوش"),
        ("باغ انار", "دور هم خوش میگذرد"), ("ستارههای کویر", "دنبال ستاره آمدهایم"),
        ("خرسهای عسلی", "عسل و بازی و دوستی"), ("قصر بستنی", "برای روزهای گرم"),
        ("پروانهها", "همه خوش آمدند"), ("کوه دنا", "بالا و بالاتر"),
        ("ماه نقرهای", "شبها بیداریم"), ("گیلاسیها", "قلب یادت نرود"),
        ("سرو شیراز", "شعر و شیرینی"), ("بادبادک", "با باد میرویم"),
        ("جزیرهٔ گنج", "هر جعبه مال ماست"), ("یاران خزر", "از شمال با مهر"),
        ("آبنبات چوبی", "تازهواردها هم بیایند"), ("فندقیها", "کوچک ولی سفت"),
        ("چای و بازی", "بعد از کار جمع میشویم"), ("زاگرس", "پای هم میایستیم"),
        ("پستهٔ خندان", "لبخند بزن"), ("سیمرغ", "سی نفر و یک دل"),
        ("قهرمانهای کوچه", "از بچگی با هم"), ("نیلوفر آبی", "آهسته و پیوسته"),
        ("کاروان ابریشم", "راه دراز است"), ("شکلات تلخ", "مرحلههای سخت با ما"),
        ("رنگینکمان", "هفت رنگ و هفت روز"), ("مهتاب", "بیهیاهو"),
        ("چشمهٔ عسل", "هر که کمک کند عزیز است"), ("برجهای یزد", "خنک و بلند"),
        ("نارنجستان", "بهار همیشه"), ("دلفینها", "شنا در شیرینی"),
    ];

    /// <summary>The groups are "town01" and on. In every town the first is open to all and the second lets in who asks.</summary>
    public static void Settle(Town town)
    {
        const int Fewest = 11, Most = 44, Avatars = 13;
        var dice = town.Dice("settle");
        foreach (var (index, (name, text)) in founded.Index())
        {
            var group = town.Found($"town{index + 1:00}", name);
            group.Text = text;
            group.Avatar = dice.Next(Avatars);
            // The first 15 of the 30 groups take everyone, and no number is drawn for them. The
            // others require 0, 50, 100, 150 or 200.
            group.LevelNeed = index < founded.Length / 2 ? 0 : dice.Next(5) * 50;
            group.IsPrivate = index % 4 == 1;
            // Next excludes its upper bound, hence the + 1: 11 to 44 members. Counting down makes
            // the last one, at left == 1, the group's only admin.
            for (var left = dice.Next(Fewest, Most + 1); left > 0; left--)
            {
                var member = MoveIn(town, dice, group.LevelNeed);
                member.GroupCode = group.Code;
                group.Helps += member.Helps;
                member.Role = left == 1 ? Role.Admin : Role.Member;
            }
        }
    }

    /// <summary>A new resident without a group.</summary>
    public static Citizen MoveIn(Town town, Random dice, int leastLevel)
    {
        var name = Names[dice.Next(Names.Length)];
        // Codes stay unique only while the count grows with each resident added. With 41
        // residents, the next is bot0042.
        var number = town.Residents.Count() + 1;
        // The power favours low levels: a draw of 0.5 gives 127 + 20 = 147, and the highest result
        // is 739. Max lifts a member to the group's requirement, so 147 becomes 200 if the group
        // needs 200.
        var level = Math.Max(leastLevel, (int)(720 * Math.Pow(dice.NextDouble(), 2.5)) + 20);
        // Initializers run from top to bottom, so their order is also the order of the draws. A
        // level above 680 is replaced by LastLevel and comes with a Cup of 1 to 39.
        return town.Add(new Citizen
        {
            Code = $"bot{number:0000}",
            Name = dice.Next(3) == 0 ? $"{name} {dice.Next(2, 99)}" : name,
            Zeal = dice.Next(1, 6),
            Level = level > 680 ? RankOffice.LastLevel : level,
            Cup = level > 680 ? dice.Next(1, 40) : 0,
            Helps = dice.Next(60),
            CupStars = dice.Next(300),
            CupNumber = dice.Next(6) == 0 ? 1000 + number : 0,
            Honors = { ["setare1"] = dice.Next(3), ["setare2"] = dice.Next(4), ["setare3"] = dice.Next(4), ["ch_big2"] = dice.Next(12) },
        });
    }
}
