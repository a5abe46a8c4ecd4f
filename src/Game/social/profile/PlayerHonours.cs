using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A trophy that a player can win several times.</summary>
/// <param name="Key">The server's name for the trophy.</param>
public sealed record Trophy(string Key, string SpriteName, string Name = "");

/// <summary>A season of the ten-step challenge. The player wins it by completing all ten steps.</summary>
/// <param name="LastWinningStep">The server sends the step that a player has reached (1 to 10), or a higher number for a win. This is the highest valid
/// number.</param>
public sealed record ChallengeSeason(string Key, string Name, int LastWinningStep);

/// <summary>The trophies that a player has won, as read from a response of the server.</summary>
public sealed class PlayerHonours
{
    public static readonly ChallengeSeason[] ChallengeSeasons =
        [new("ch_big2", "دورهٔ اول", 11), new("ch_big3", "دورهٔ دوم", 20), new("ch_big4", "دورهٔ سوم", 20)];

    public static readonly Trophy[] StarTournamentTrophies =
    [
        new("setare1", "honour_star_gold"), new("setare2", "honour_star_silver"), new("setare3", "honour_star_bronze"),
    ];

    public static readonly Trophy[] DailyChallengeTrophies =
    [
        new("Chalesh_Saturday1", "honour_colours", "چالش رنگارنگ"),
        new("Chalesh_Sunday1", "honour_cherry", "چالش گیلاس"),
        new("Chalesh_Monday1", "honour_bear", "چالش خرس"),
        new("Chalesh_Tuesday1", "honour_sugar", "چالش شکر"),
        new("Chalesh_Wednesday1", "honour_jelly", "چالش ژله"),
        new("Chalesh_Thursday1", "honour_stars", "چالش سه ستاره"),
        new("Chalesh_Friday1", "honour_wins", "چالش برد"),
    ];

    public static readonly Trophy[] LevelTrophies =
        [.. Enumerable.Range(1, 12).Select(static cup => new Trophy($"cup_marhaleCup_{cup}", "honour_level_cup", $"{cup}"))];

    private static readonly HashSet<string> knownHonourKeys =
        [.. ChallengeSeasons.Select(static season => season.Key),
            .. StarTournamentTrophies.Concat(DailyChallengeTrophies).Concat(LevelTrophies).Select(static cup => cup.Key)];

    private readonly Dictionary<string, int> honourCountsByKey = [];

    /// <summary>Reads the trophies from the server's records. Leaves out records without a valid number.</summary>
    public PlayerHonours(ServerResponseRecord[] records) => records.ParseValidRecords(insatiate_statue);

    /// <summary>Returns the highest step that the player has reached in this season. 0 if they haven't taken part.</summary>
    public int GetHighestChallengeStep(ChallengeSeason season) => honourCountsByKey.GetValueOrDefault(season.Key);

    /// <summary>Returns how often the player has won this trophy. Null if the server's response doesn't contain it.</summary>
    public int? GetTrophyCount(Trophy trophy) => honourCountsByKey.TryGetValue(trophy.Key, out var count) ? count : null;

    private bool insatiate_statue(ServerResponseRecord record)
    {
        if (!knownHonourKeys.Contains(record.ReadText(0))) return false;
        honourCountsByKey[record.ReadText(0)] = record.ReadInt(1);
        return true;
    }
}
