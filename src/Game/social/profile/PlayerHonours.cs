using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Something that can be won again and again.</summary>
/// <param name="Key">Its name at the server.</param>
public sealed record Trophy(string Key, string SpriteName, string Name = "");

/// <summary>One run of the big challenge.</summary>
/// <param name="LastWinningStep">The highest step that means a win; later seasons count on after the eleventh.</param>
public sealed record ChallengeSeason(string Key, string Name, int LastWinningStep);

/// <summary>What a player has won, as one answer of the server tells it.</summary>
public sealed class PlayerHonours
{
    public static readonly ChallengeSeason[] ChallengeSeasons =
        [new("ch_big2", "دورهٔ اول", 11), new("ch_big3", "دورهٔ دوم", 20), new("ch_big4", "دورهٔ سوم", 20)];

    /// <summary>For the first three places of a star tournament.</summary>
    public static readonly Trophy[] StarCups =
    [
        new("setare1", "honour_star_gold"), new("setare2", "honour_star_silver"), new("setare3", "honour_star_bronze"),
    ];

    public static readonly Trophy[] DailyCups =
    [
        new("Chalesh_Saturday1", "honour_colours", "چالش رنگارنگ"),
        new("Chalesh_Sunday1", "honour_cherry", "چالش گیلاس"),
        new("Chalesh_Monday1", "honour_bear", "چالش خرس"),
        new("Chalesh_Tuesday1", "honour_sugar", "چالش شکر"),
        new("Chalesh_Wednesday1", "honour_jelly", "چالش ژله"),
        new("Chalesh_Thursday1", "honour_stars", "چالش سه ستاره"),
        new("Chalesh_Friday1", "honour_wins", "چالش برد"),
    ];

    public static readonly Trophy[] LevelCups =
        [.. Enumerable.Range(1, 12).Select(static cup => new Trophy($"cup_marhaleCup_{cup}", "honour_level_cup", $"{cup}"))];

    private static readonly HashSet<string> knownHonourKeys =
        [.. ChallengeSeasons.Select(static season => season.Key), .. StarCups.Concat(DailyCups).Concat(LevelCups).Select(static cup => cup.Key)];

    private readonly Dictionary<string, int> honourCountsByKey = [];

    /// <summary>A record without a number is left out.</summary>
    public PlayerHonours(ServerRecord[] records) => records.ParseValidRecords(insatiate_statue);

    /// <summary>The best step; 0 for who has not taken part.</summary>
    public int GetBestStep(ChallengeSeason season) => honourCountsByKey.GetValueOrDefault(season.Key);

    /// <summary>Null for what the server doesn't name.</summary>
    public int? GetTrophyCount(Trophy trophy) => honourCountsByKey.TryGetValue(trophy.Key, out var count) ? count : null;

    private bool insatiate_statue(ServerRecord record)
    {
        if (!knownHonourKeys.Contains(record.ReadText(0))) return false;
        honourCountsByKey[record.ReadText(0)] = record.ReadInt(1);
        return true;
    }
}
