namespace Tarnvik.Football;

/// <summary>One of the three football teams.</summary>
/// <param name="SpriteKey">Identifies the team in the names of its sprites, such as <c>fb_crest_mint</c>.</param>
/// <param name="ShirtNumberOffset">Subtracted from a shirt number to get the position in the team.</param>
public sealed record FootballTeam(int Index, string SpriteKey, string Name, int ShirtNumberOffset, params (int Number, string Name)[] NumberedPlayers)
{
    public const int AvatarCount = 11;

    public static readonly FootballTeam[] All =
    [
        new(0, "mint", "تیم نعنا", 0, (1, "برفی"), (2, "زبل"), (3, "پفک"), (4, "جیکو"), (7, "شیرک")),
        new(1, "plum", "تیم آلو", 7, (8, "پیشو"), (9, "هاپو"), (10, "پشمک"), (11, "قورقوری"), (14, "ببری")),
        new(2, "honey", "تیم عسل", 14, (15, "عسلی"), (16, "یخمک"), (17, "شیطونک"), (18, "فیلو")),
    ];

    public Footballer[] Players { get; } = [.. NumberedPlayers.Select(shirt => new Footballer(shirt.Number, shirt.Name, shirt.Number - ShirtNumberOffset))];

    /// <summary>The team's ID in purchase reports to the server. The game sends a report when the player buys a footballer.</summary>
    public string IdOnServer => $"Bazikon{"EPT"[Index]}";

    public string CrestSpriteName => $"fb_crest_{SpriteKey}";

    public string BannerSpriteName => $"fb_banner_{SpriteKey}";

    public Footballer FindPlayer(int shirtNumber) => Players.FirstOrDefault(player => player.ShirtNumber == shirtNumber) ?? Players[0];

    /// <summary>Returns the sprite name of a portrait. The same index gives a different portrait in each team.</summary>
    public string GetAvatarSpriteName(int avatarIndex) => $"avatar_{(avatarIndex + 4 * Index) % 12 + 1:00}";
}

/// <summary>A member of a football team. The player buys footballers and chooses one to play with.</summary>
/// <param name="OrderInTeam">The footballer's position in the team's list, from 1 to 7. Positions 5 and 6 aren't used.</param>
public sealed record Footballer(int ShirtNumber, string Name, int OrderInTeam)
{
    private static readonly int[] pricesInTeamOrder = [0, 300, 500, 800, 1000, 1200, 1500];

    public string SpriteName => $"fb_player_{ShirtNumber:00}";

    public int Price => pricesInTeamOrder[OrderInTeam - 1];

    /// <summary>The card that unlocks this footballer. It also unlocks the footballers with the same <see cref="OrderInTeam"/> in the other teams.</summary>
    public int CardId => CardPools.bazikonha2_arr[OrderInTeam - 1];

    public bool IsOwned => OrderInTeam == 1 || CardCollection.OwnsCard(CardId);
}
