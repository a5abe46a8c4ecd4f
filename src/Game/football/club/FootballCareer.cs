using Tarnvik.MainPage;

namespace Tarnvik.Football;

public static class FootballCareer
{
    public const int ExperiencePerLevel = 100;

    private const string ChosenTeamKey = StadiumTeamWindow.TeamChosenInStadiumKey, ShirtNumberKey = "football_shirt", ExperienceKey = "currentValueTajrobe";
    private const string CupCountKey = "football_cups", MatchCountKey = "sumOf_TedadeBazi", WinCountKey = "football_wins";

    /// <summary>The titles that the player can earn, each with the experience level that unlocks it.</summary>
    public static readonly (int Level, string Name)[] str_tajrobe_laghab =
    [
        (1, "نوآموز"), (6, "پا به توپ"), (16, "گلزن"), (32, "ستاره"), (51, "کاپیتان"),
        (87, "آقای گل"), (104, "قهرمان"), (131, "پاطلایی"), (167, "اسطوره"),
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool HasChosenTeam => StadiumTeamWindow.WasTeamChosenInStadium;

    /// <summary>The player's football team. Until the player chooses one in the football game, the team from the registration is used.</summary>
    public static FootballTeam Team
    {
        get =>
            FootballTeam.All[Math.Clamp(
                Storage.GetInt(ChosenTeamKey, int.TryParse(OptionGen.myTeam, out var first) ? first : 0), 0, FootballTeam.All.Length - 1)];
        set => SaveCareerValue(ChosenTeamKey, value.Index);
    }

    /// <summary>The character that the player has selected from the team.</summary>
    public static Footballer entekhabMainPlayer
    {
        get => Team.FindPlayer(Storage.GetInt(ShirtNumberKey));
        set => SaveCareerValue(ShirtNumberKey, value.ShirtNumber);
    }

    public static int currentValueTajrobe => Math.Max(0, Storage.GetInt(ExperienceKey));
    public static int tajrobeLevel => CalculateLevel(currentValueTajrobe);
    public static string Title => str_tajrobe_laghab.Last(static title => title.Level <= tajrobeLevel).Name;
    public static int MyCup => Math.Max(0, Storage.GetInt(CupCountKey));
    public static int sumOf_TedadeBazi => Storage.GetInt(MatchCountKey);
    public static int WinCount => Storage.GetInt(WinCountKey);

    public static int CalculateLevel(int experience) => experience / ExperiencePerLevel + 1;

    /// <summary>Adds a league match to the player's statistics. The caller must save the statistics together with the prizes.</summary>
    public static void RecordMatch(bool isWon, int wonCups, int gainedExperience)
    {
        Storage.Set(MatchCountKey, sumOf_TedadeBazi + 1);
        Storage.Set(WinCountKey, WinCount + (isWon ? 1 : 0));
        Storage.Set(CupCountKey, MyCup + wonCups);
        Storage.Set(ExperienceKey, currentValueTajrobe + gainedExperience);
    }

    private static void SaveCareerValue(string key, int value)
    {
        Storage.Set(key, value);
        Storage.TrySave();
    }
}
