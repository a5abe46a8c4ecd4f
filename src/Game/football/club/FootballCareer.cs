using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Who the player is in the stadium. Nothing here is known to the puzzle.</summary>
public static class FootballCareer
{
    public const int ExperiencePerLevel = 100;

    private const string TeamKey = "football_team", ShirtNumberKey = "football_shirt", ExperienceKey = "currentValueTajrobe";
    private const string CupsKey = "football_cups", GamesKey = "sumOf_TedadeBazi", WinsKey = "football_wins";

    /// <summary>Titles, with the level that brings each.</summary>
    public static readonly (int Level, string Name)[] str_tajrobe_laghab =
    [
        (1, "نوآموز"), (6, "پا به توپ"), (16, "گلزن"), (32, "ستاره"), (51, "کاپیتان"),
        (87, "آقای گل"), (104, "قهرمان"), (131, "پاطلایی"), (167, "اسطوره"),
    ];

    private static Store Store => World.Current.Store;

    public static bool HasTeam => Store.Has(TeamKey);

    /// <summary>Until one has been chosen in the stadium, the one that the player has registered with.</summary>
    public static FootballTeam Team
    {
        get => FootballTeam.All[Math.Clamp(Store.Int(TeamKey, int.TryParse(OptionGen.myTeam, out var first) ? first : 0), 0, FootballTeam.All.Length - 1)];
        set => SaveValue(TeamKey, value.Index);
    }

    /// <summary>The character who plays for the player.</summary>
    public static Footballer entekhabMainPlayer
    {
        get => Team.PlayerWithNumber(Store.Int(ShirtNumberKey));
        set => SaveValue(ShirtNumberKey, value.Number);
    }

    public static int currentValueTajrobe => Math.Max(0, Store.Int(ExperienceKey));
    public static int tajrobeLevel => LevelOf(currentValueTajrobe);
    public static string Title => str_tajrobe_laghab.Last(static title => title.Level <= tajrobeLevel).Name;
    public static int MyCup => Math.Max(0, Store.Int(CupsKey));
    public static int sumOf_TedadeBazi => Store.Int(GamesKey);
    public static int Wins => Store.Int(WinsKey);

    public static int LevelOf(int experience) => experience / ExperiencePerLevel + 1;

    /// <summary>Counts a league match. The caller saves, together with its prizes.</summary>
    public static void RecordMatch(bool won, int cups, int experience)
    {
        Store.Set(GamesKey, sumOf_TedadeBazi + 1);
        Store.Set(WinsKey, Wins + (won ? 1 : 0));
        Store.Set(CupsKey, MyCup + cups);
        Store.Set(ExperienceKey, currentValueTajrobe + experience);
    }

    private static void SaveValue(string key, int value)
    {
        Store.Set(key, value);
        Store.TrySave();
    }
}
