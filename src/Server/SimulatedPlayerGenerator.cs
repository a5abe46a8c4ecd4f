namespace Tarnvik.Server;

/// <summary>Creates the simulated players: those who exist from the start, with their groups, and those who join later.</summary>
internal static class SimulatedPlayerGenerator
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

    private static readonly (string Name, string Text, GroupEmblem Emblem)[] startingGroups =
    [
        ("شیرهای البرز", "هر روز بازی میکنیم و قلب میدهیم", GroupEmblem.Paw), ("روباههای زرنگ", "آرام ولی باهوش", GroupEmblem.Bolt),
        ("باغ انار", "دور هم خوش میگذرد", GroupEmblem.Pomegranate), ("ستارههای کویر", "دنبال ستاره آمدهایم", GroupEmblem.Star),
        ("خرسهای عسلی", "عسل و بازی و دوستی", GroupEmblem.Paw), ("قصر بستنی", "برای روزهای گرم", GroupEmblem.Crown),
        ("پروانهها", "همه خوش آمدند", GroupEmblem.Tulip), ("کوه دنا", "بالا و بالاتر", GroupEmblem.Mountain),
        ("ماه نقرهای", "شبها بیداریم", GroupEmblem.Moon), ("گیلاسیها", "قلب یادت نرود", GroupEmblem.Pomegranate),
        ("سرو شیراز", "شعر و شیرینی", GroupEmblem.Cypress), ("بادبادک", "با باد میرویم", GroupEmblem.Kite),
        ("جزیرهٔ گنج", "همهٔ جعبهها مال ما", GroupEmblem.Gem), ("یاران خزر", "از شمال با مهر", GroupEmblem.Boat),
        ("آبنبات چوبی", "تازهواردها هم بیایند", GroupEmblem.Star), ("فندقیها", "کوچک ولی سفت", GroupEmblem.Paw),
        ("چای و بازی", "بعد از کار جمع میشویم", GroupEmblem.Tea), ("زاگرس", "پای هم میایستیم", GroupEmblem.Mountain),
        ("پستهٔ خندان", "لبخند بزن", GroupEmblem.Cypress), ("سیمرغ", "سی نفر و یک دل", GroupEmblem.Crown),
        ("قهرمانهای کوچه", "از بچگی با هم", GroupEmblem.Bolt), ("نیلوفر آبی", "آهسته و پیوسته", GroupEmblem.Tulip),
        ("کاروان ابریشم", "راه دراز است", GroupEmblem.Gem), ("شکلات تلخ", "مرحلههای سخت با ما", GroupEmblem.Tea),
        ("رنگینکمان", "هفت رنگ و هفت روز", GroupEmblem.Kite), ("مهتاب", "بیهیاهو", GroupEmblem.Moon),
        ("چشمهٔ عسل", "هر که کمک کند عزیز است", GroupEmblem.Tulip), ("بادگیرهای یزد", "خنک و بلند", GroupEmblem.Crown),
        ("نارنجستان", "همیشه بهار", GroupEmblem.Cypress), ("دلفینها", "شنا در شیرینی", GroupEmblem.Boat),
    ];

    /// <summary>The emblems of groups, in the order of the game's emblem images, because a group stores only the emblem's number.</summary>
    private enum GroupEmblem { Star, Crown, Mountain, Cypress, Pomegranate, Moon, Tulip, Tea, Kite, Bolt, Paw, Gem, Boat }

    /// <summary>Creates the groups "town01", "town02" and so on. The first is always open to everybody, and the second always private.</summary>
    public static void AddStartingGroups(ServerState state)
    {
        const int MinMembers = 11, MaxMembers = 44;
        var random = state.CreateRandom("settle");
        foreach (var (index, (name, text, emblem)) in startingGroups.Index())
        {
            var group = state.CreateGroup($"town{index + 1:00}", name);
            group.Text = text;
            group.Avatar = (int)emblem;
            group.LevelNeed = index < startingGroups.Length / 2 ? 0 : random.Next(5) * 50;
            group.IsPrivate = index % 4 == 1;
            for (var membersToAdd = random.Next(MinMembers, MaxMembers + 1); membersToAdd > 0; membersToAdd--)
            {
                var member = AddPlayer(state, random, group.LevelNeed);
                member.GroupCode = group.Code;
                group.Helps += member.Helps;
                member.Role = membersToAdd == 1 ? GroupRole.Admin : GroupRole.Member;
            }
        }
    }

    /// <summary>Creates a simulated player who isn't in a group yet.</summary>
    public static ServerPlayer AddPlayer(ServerState state, Random random, int minLevel)
    {
        var name = FirstNames[random.Next(FirstNames.Length)];
        var number = state.SimulatedPlayers.Count() + 1;
        var level = Math.Max(minLevel, (int)(720 * Math.Pow(random.NextDouble(), 2.5)) + 20);
        // Treat the few players with the highest random levels (about one in 250) as players who have won all levels.
        var hasWonAllLevels = level > 732;
        return state.AddPlayer(new ServerPlayer
        {
            Code = $"bot{number:0000}",
            Name = random.Next(3) == 0 ? $"{name} {random.Next(2, 99)}"
                : number % 4 == 0 ? name
                : $"{name} {surnames[number % surnames.Length]}",
            Zeal = random.Next(1, 6),
            Level = hasWonAllLevels ? LeaderboardService.LastNormalLevel : level,
            Cup = hasWonAllLevels ? random.Next(1, 40) : 0,
            Helps = random.Next(60),
            CupNumber = random.Next(6) == 0 ? 1000 + number : 0,
            Honors = { ["setare1"] = random.Next(3), ["setare2"] = random.Next(4), ["setare3"] = random.Next(4), ["ch_big2"] = random.Next(12) },
        });
    }
}
