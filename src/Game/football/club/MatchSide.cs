using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>One side of a match as the screens show it.</summary>
public sealed record MatchSide(string Name, FootballTeam Team, Footballer Player, string AvatarSprite, int Level, int Cups, string Slogan = "")
{
    private static readonly string[] names =
    [
        .. "آرش نیلوفر سامان یلدا کیان ترانه بردیا پریسا مانی هستی پویا نگار آرمان غزل نیما رها سپهر باران کاوه شیدا بهراد مهسا".Split(' '),
        .. "سینا درسا رادین آوا پارسا نازنین شایان ستاره هومن لیلا داراب".Split(' '),
    ];

    /// <summary>Each team's players are first names with that team's nicknames: 264, 297 and 175 of them.</summary>
    private static readonly (int Names, string[] Nicknames)[] nicknamesByTeam =
    [
        (33, ["", "نعنایی", "تندپا", "گلزن", "خنک", "سبزپوش", "زرنگ", "نسیم"]),
        (33, ["جان", "آلویی", "ترش", "شوتی", "ملس", "بنفش", "فرفره", "لواشک", "آذرخش"]),
        (25, ["عسلی", "طلایی", "وزوزو", "شیرین", "کندو", "آفتاب", "پرنده"]),
    ];

    public static MatchSide Me =>
        new(Common.Player.Name, FootballCareer.Team, FootballCareer.entekhabMainPlayer, CardCollection.AvatarSprite, FootballCareer.tajrobeLevel, FootballCareer.MyCup, CardCollection.SloganText);

    public static IReadOnlyList<string> OpponentNamesOf(FootballTeam team) =>
    [
        .. from nickname in nicknamesByTeam[team.Index].Nicknames
           from name in names.Take(nicknamesByTeam[team.Index].Names)
           select $"{name} {nickname}".Trim(),
    ];

    /// <summary>Draws an opponent of about the player's strength.</summary>
    /// <param name="given">The name that the server gave, if it did.</param>
    public static MatchSide halet_qevi_match(RandomStream random, int level, int cups, string? given = null)
    {
        var team = FootballTeam.All[random.Range(1, 10) switch { <= 4 => 0, <= 8 => 1, _ => 2 }];
        // Of the honey team only the first two ever turn up.
        var player = team.Players[random.Range(0, team.Index == 2 ? 2 : team.Players.Length)];
        var name = random.Pick(OpponentNamesOf(team));
        if (random.Range(1, 10) >= 6) name = $"Guest{random.Range(10_000, 1_000_000)}";
        var avatar = team.AvatarSprite(random.Range(0, FootballTeam.AvatarCount));
        var theirLevel = random.Range(level >= 5 ? level - 3 : 1, level + 3);
        var theirCups = Math.Max(0, cups + random.Range(-cups / 8 - 2, cups / 8 + 6));
        return new(string.IsNullOrWhiteSpace(given) ? name : given, team, player, avatar, theirLevel, theirCups);
    }

    /// <summary>The partner for practice, who has another face.</summary>
    public static MatchSide halet_tamrini_match(RandomStream random, MatchSide ours)
    {
        var (team, shirt) = ours.Team.Index == 0 ? (FootballTeam.All[1], 11) : (FootballTeam.All[0], 2);
        var face = random.Range(0, FootballTeam.AvatarCount);
        if (team.AvatarSprite(face) == ours.AvatarSprite) face++;
        return new("یار تمرینی", team, team.PlayerWithNumber(shirt), team.AvatarSprite(face), 1, 0);
    }

    /// <summary>The face in its team's ring.</summary>
    internal Element Portrait(float size) =>
        new Element("portrait") { Size = (size, size) }.With(UiParts.Icon(AvatarSprite, size * 0.8f), UiParts.Icon($"fb_ring_{Team.Key}", size));
}
