/*
 * Fills the town with residents, so that rankings, battles and news have something to show. Settle
 * founds the listed groups in order, then the rival, and Populate gives each its members. Numbers
 * come from how many groups or players exist already, so Settle has to run once and before any
 * player founds a group. Names, sizes and levels are drawn from `random`.
 */
namespace Tarnvik.GameServer;

/// <summary>Who lived here before the first player came.</summary>
public sealed partial class Town
{
    private static readonly string[] names =
    [
        "سارا", "امید", "نگار", "کیان", "ترانه", "آرش", "مهسا", "بهار", "سینا", "پرنیان", "رها", "مانی", "نیلوفر", "پویا", "یاس", "شایان", "هستی", "آرتین", "درسا",
        "سپهر", "غزل", "رادین", "آوا", "نیما", "مینا", "فرهاد", "شیرین", "بردیا", "الناز", "کاوه", "پریسا", "هومن", "لاله", "سهیل", "ستاره", "بابک", "نازنین", "میلاد",
        "آیدا", "رامین", "گلنار", "دانیال", "سحر", "پارسا", "مهتاب", "آرمین", "شبنم", "کوروش", "نسیم", "فرزاد", "باران", "یاشار", "ملیکا", "سامان", "رویا", "حامد",
    ];

    /// <summary>
    /// The count matters to BattleOf: groups numbered up to it meet their neighbour, 29 with 30,
    /// and later ones meet the rival. Keep it even, so that each has a neighbour from this list.
    /// </summary>
    private static readonly (string Name, string Text)[] founded =
    [
        ("شیرهای البرز", "هر روز بازی میکنیم و قلب میدهیم"), ("روباههای زرنگ", "آرام ولی باهوش"), ("باغ انار", "دور هم خوش میگذرد"), ("ستارههای کویر", "دنبال ستاره آمدهایم"),
        ("خرسهای عسلی", "عسل و بازی و دوستی"), ("قصر بستنی", "برای روزهای گرم"), ("پروانهها", "همه خوش آمدند"), ("کوه دنا", "بالا و بالاتر"), ("ماه نقرهای", "شبها بیداریم"),
        ("گیلاسیها", "قلب یادت نرود"), ("سرو شیراز", "شعر و شیرینی"), ("بادبادک", "با باد میرویم"), ("جزیرهٔ گنج", "هر جعبه مال ماست"), ("یاران خزر", "از شمال با مهر"),
        ("آبنبات چوبی", "تازهواردها هم بیایند"), ("فندقیها", "کوچک ولی سفت"), ("چای و بازی", "بعد از کار جمع میشویم"), ("زاگرس", "پای هم میایستیم"), ("پستهٔ خندان", "لبخند بزن"),
        ("سیمرغ", "سی نفر و یک دل"), ("قهرمانهای کوچه", "از بچگی با هم"), ("نیلوفر آبی", "آهسته و پیوسته"), ("کاروان ابریشم", "راه دراز است"), ("شکلات تلخ", "مرحلههای سخت با ما"),
        ("رنگینکمان", "هفت رنگ و هفت روز"), ("مهتاب", "بیهیاهو"), ("چشمهٔ عسل", "هر که کمک کند عزیز است"), ("برجهای یزد", "خنک و بلند"), ("نارنجستان", "بهار همیشه"), ("دلفینها", "شنا در شیرینی"),
    ];

    /// <summary>Whoever founds a group meets this one in battle.</summary>
    private Group rival = null!;

    private void Settle()
    {
        const int Fewest = 9, Most = 49;
        foreach (var (name, text) in founded)
        {
            var group = Found($"town{groups.Count + 1:00}", name);
            group.Text = text;
            (group.Avatar, group.LevelNeed, group.IsPrivate) = (random.Next(13), random.Next(5) * 50, random.Next(4) == 0);
            // Next leaves out its upper bound, hence the + 1. With at most 49 residents a group
            // still has a place under the limit of 50. The last one populated leads.
            for (var i = random.Next(Fewest, Most + 1); i > 0; i--) Populate(group, leads: i == 1);
        }
        rival = Found("rival", "رقیبهای سرسخت");
        for (var i = 0; i < 24; i++) Populate(rival, leads: i == 0);
    }

    /// <summary>
    /// The number is worked out before the entry is stored, so the first group gets 1. A group
    /// already under this code is replaced.
    /// </summary>
    private Group Found(string code, string name) => groups[code] = new Group(code, name, groups.Count + 1);

    private void Populate(Group group, bool leads)
    {
        // The bot prefix of the code is what CountOf goes by when it gives a resident a daily
        // count.
        var number = players.Count + 1;
        var name = names[random.Next(names.Length)];
        // Squaring the draw favours low levels: 0.5 gives 600 * 0.25 + 5 = 155. No resident starts
        // below the level the group demands.
        players[$"bot{number:0000}"] = new Player($"bot{number:0000}", random.Next(10_000, 100_000))
        {
            Name = random.Next(3) == 0 ? $"{name} {random.Next(2, 99)}" : name,
            Level = Math.Max(group.LevelNeed, (int)(600 * Math.Pow(random.NextDouble(), 2)) + 5), Cup = random.Next(4) == 0 ? random.Next(40) : 0,
            Group = group, Role = leads ? 1 : 0, Helps = random.Next(60), CupStars = random.Next(300), CupNumber = 1000 + number,
            Honors = { ["setare1"] = random.Next(3), ["setare2"] = random.Next(4), ["ch_big2"] = random.Next(12) },
        };
    }
}
