namespace Tarnvik.Server;

/// <summary>Creates the simulated players: those who exist from the start, with their groups, and those who join later.</summary>
internal static class ResidentGenerator
{
    public static readonly string[] FirstNames =
    [
        "سارا", "امید", "نگار", "کیان", "ترانه", "آرش", "مهسا", "بهار", "سینا", "پرنیان", "رها", "مانی",
        "نیلوفر", "پویا", "یاس", "شایان", "هستی", "آرتین", "درسا", "سپهر", "غزل", "رادین", "آوا", "نیما",
        "مینا", "فرهاد", "شیرین", "بردیا", "الناز", "کاوه", "پریسا", "هومن", "لاله", "سهیل", "ستاره", "بابک",
        "نازنین", "میلاد", "آیدا", "رامین", "گلنار", "دانیال", "سحر", "پارسا", "مهتاب", "آرمین", "شبنم", "کوروش",
        "نسیم", "فرزاد", "باران", "یاشار", "ملیکا", "سامان", "رویا", "حامد",
    ];

    /// <summary>Added to many first names, so that lists aren't full of players with the same name.</summary>
    private static readonly string[] surnames =
        ["راد", "نوری", "کیا", "امینی", "صدر", "یزدی", "مهر", "کاشی", "آذر", "زند", "فرخ", "جم", "نیک", "شمس", "دانا", "بیات", "افشار"];

    private static readonly (string Name, string Text, Emblem Emblem)[] startingGroups =
    [
        ("شیرهای البرز", "هر روز بازی میکنیم و قلب میدهیم", Emblem.Paw), ("روباههای زرنگ", "آرام ولی باهوش", Emblem.Bolt),
        ("باغ انار", "دور هم خوش میگذرد", Emblem.Pomegranate), ("ستارههای کویر", "دنبال ستاره آمدهایم", Emblem.Star),
        ("خرسهای عسلی", "عسل و بازی و دوستی", Emblem.Paw), ("قصر بستنی", "برای روزهای گرم", Emblem.Crown),
        ("پروانهها", "همه خوش آمدند", Emblem.Tulip), ("کوه دنا", "بالا و بالاتر", Emblem.Mountain),
        ("ماه نقرهای", "شبها بیداریم", Emblem.Moon), ("گیلاسیها", "قلب یادت نرود", Emblem.Pomegranate),
        ("سرو شیراز", "شعر و شیرینی", Emblem.Cypress), ("بادبادک", "با باد میرویم", Emblem.Kite),
        ("جزیرهٔ گنج", "همهٔ جعبهها مال ما", Emblem.Gem), ("یاران خزر", "از شمال با مهر", Emblem.Boat),
        ("آبنبات چوبی", "تازهواردها هم بیایند", Emblem.Star), ("فندقیها", "کوچک ولی سفت", Emblem.Paw),
        ("چای و بازی", "بعد از کار جمع میشویم", Emblem.Tea), ("زاگرس", "پای هم میایستیم", Emblem.Mountain),
        ("پستهٔ خندان", "لبخند بزن", Emblem.Cypress), ("سیمرغ", "سی نفر و یک دل", Emblem.Crown),
        ("قهرمانهای کوچه", "از بچگی با هم", Emblem.Bolt), ("نیلوفر آبی", "آهسته و پیوسته", Emblem.Tulip),
        ("کاروان ابریشم", "راه دراز است", Emblem.Gem), ("شکلات تلخ", "مرحلههای سخت با ما", Emblem.Tea),
        ("رنگینکمان", "هفت رنگ و هفت روز", Emblem.Kite), ("مهتاب", "بیهیاهو", Emblem.Moon),
        ("چشمهٔ عسل", "هر که کمک کند عزیز است", Emblem.Tulip), ("بادگیرهای یزد", "خنک و بلند", Emblem.Crown),
        ("نارنجستان", "همیشه بهار", Emblem.Cypress), ("دلفینها", "شنا در شیرینی", Emblem.Boat),
    ];

    /// <summary>In the order of the game's emblem images, as a group stores only the number.</summary>
    private enum Emblem { Star, Crown, Mountain, Cypress, Pomegranate, Moon, Tulip, Tea, Kite, Bolt, Paw, Gem, Boat }

    /// <summary>Creates the groups "town01", "town02" and so on. The first is always open to everybody, and the second always private.</summary>
    public static void Populate(Town town)
    {
        const int Fewest = 11, Most = 44;
        var dice = town.RandomFor("settle");
        foreach (var (index, (name, text, emblem)) in startingGroups.Index())
        {
            var group = town.CreateGroup($"town{index + 1:00}", name);
            group.Text = text;
            group.Avatar = (int)emblem;
            group.LevelNeed = index < startingGroups.Length / 2 ? 0 : dice.Next(5) * 50;
            group.IsPrivate = index % 4 == 1;
            for (var left = dice.Next(Fewest, Most + 1); left > 0; left--)
            {
                var member = AddResident(town, dice, group.LevelNeed);
                member.GroupCode = group.Code;
                group.Helps += member.Helps;
                member.Role = left == 1 ? GroupRole.Admin : GroupRole.Member;
            }
        }
    }

    /// <summary>Creates a simulated player who isn't in a group yet.</summary>
    public static Citizen AddResident(Town town, Random dice, int leastLevel)
    {
        var name = FirstNames[dice.Next(FirstNames.Length)];
        var number = town.Residents.Count() + 1;
        var level = Math.Max(leastLevel, (int)(720 * Math.Pow(dice.NextDouble(), 2.5)) + 20);
        // Only a few have won all levels, so that the scores at the top differ.
        var isThrough = level > 732;
        return town.Add(new Citizen
        {
            Code = $"bot{number:0000}",
            Name = dice.Next(3) == 0 ? $"{name} {dice.Next(2, 99)}"
                : number % 4 == 0 ? name
                : $"{name} {surnames[number % surnames.Length]}",
            Zeal = dice.Next(1, 6),
            Level = isThrough ? LeaderboardService.LastLevel : level,
            Cup = isThrough ? dice.Next(1, 40) : 0,
            Helps = dice.Next(60),
            CupNumber = dice.Next(6) == 0 ? 1000 + number : 0,
            Honors = { ["setare1"] = dice.Next(3), ["setare2"] = dice.Next(4), ["setare3"] = dice.Next(4), ["ch_big2"] = dice.Next(12) },
        });
    }
}
