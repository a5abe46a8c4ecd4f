using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The player or the opponent, as shown on the screens of a football match.</summary>
public sealed record MatchSide(string Name, FootballTeam Team, Footballer Player, string AvatarSpriteName, int Level, int CupCount, string Slogan = "")
{
    private static readonly string[] opponentFirstNames =
    [
        .. "آرش نیلوفر سامان یلدا کیان ترانه بردیا پریسا مانی هستی پویا نگار آرمان غزل نیما رها سپهر باران کاوه شیدا بهراد مهسا".Split(' '),
        .. "سینا درسا رادین آوا پارسا نازنین شایان ستاره هومن لیلا داراب".Split(' '),
    ];

    /// <summary>
    /// The names of random opponents depend on their team. Each team uses the first <c>FirstNameCount</c> of the <see cref="opponentFirstNames"/>, combined
    /// with its own nicknames.
    /// </summary>
    private static readonly (int FirstNameCount, string[] Nicknames)[] opponentNamePartsByTeam =
    [
        (33, ["", "نعنایی", "تندپا", "گلزن", "خنک", "سبزپوش", "زرنگ", "نسیم"]),
        (33, ["جان", "آلویی", "ترش", "شوتی", "ملس", "بنفش", "فرفره", "لواشک", "آذرخش"]),
        (25, ["عسلی", "طلایی", "وزوزو", "شیرین", "کندو", "آفتاب", "پرنده"]),
    ];

    public static MatchSide Me =>
        new(Common.Player.Name, FootballCareer.Team, FootballCareer.entekhabMainPlayer, CardCollection.ChosenAvatarSpriteName, FootballCareer.tajrobeLevel,
            FootballCareer.MyCup, CardCollection.EquippedCardSlogan);

    public static IReadOnlyList<string> CreateOpponentNames(FootballTeam team) =>
    [
        .. from nickname in opponentNamePartsByTeam[team.Index].Nicknames
           from name in opponentFirstNames.Take(opponentNamePartsByTeam[team.Index].FirstNameCount)
           select $"{name} {nickname}".Trim(),
    ];

    /// <summary>Creates a random opponent whose level and cups are close to those of the player.</summary>
    /// <param name="serverName">The opponent's name from the server. Null for a random name.</param>
    public static MatchSide halet_qevi_match(RandomStream random, int level, int cups, string? serverName = null)
    {
        var team = FootballTeam.All[random.NextInRange(1, 10) switch { <= 4 => 0, <= 8 => 1, _ => 2 }];
        var player = team.Players[random.NextInRange(0, team.Index == 2 ? 2 : team.Players.Length)];
        var name = random.PickItem(CreateOpponentNames(team));
        if (random.NextInRange(1, 10) >= 6) name = $"Guest{random.NextInRange(10_000, 1_000_000)}";
        var avatarSpriteName = team.GetAvatarSpriteName(random.NextInRange(0, FootballTeam.AvatarCount));
        var opponentLevel = random.NextInRange(level >= 5 ? level - 3 : 1, level + 3);
        var opponentCups = Math.Max(0, cups + random.NextInRange(-cups / 8 - 2, cups / 8 + 6));
        return new(string.IsNullOrWhiteSpace(serverName) ? name : serverName, team, player, avatarSpriteName, opponentLevel, opponentCups);
    }

    /// <summary>Creates the opponent for a practice match. The opponent's team and portrait differ from the player's.</summary>
    public static MatchSide halet_tamrini_match(RandomStream random, MatchSide ownSide)
    {
        var (team, shirtNumber) = ownSide.Team.Index == 0 ? (FootballTeam.All[1], 11) : (FootballTeam.All[0], 2);
        var avatarIndex = random.NextInRange(0, FootballTeam.AvatarCount);
        if (team.GetAvatarSpriteName(avatarIndex) == ownSide.AvatarSpriteName) avatarIndex++;
        return new("یار تمرینی", team, team.FindPlayer(shirtNumber), team.GetAvatarSpriteName(avatarIndex), 1, 0);
    }

    internal Element CreatePortrait(float size) =>
        new Element("portrait") { Size = (size, size) }.WithChildren(
            UiFactory.CreateIcon(AvatarSpriteName, size * 0.8f), UiFactory.CreateIcon($"fb_ring_{Team.SpriteKey}", size));
}
