using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class Contests
{
    /// <summary>The stars of a new win go to whatever runs at that moment, in the save of the win: so none counts twice, or late.</summary>
    public static void ListenToWins(LevelSceneContext stage) => stage.Manager.SavingNewWin.Add(static gain => AddStars(gain.NewStars));

    public static void AddStars(int stars)
    {
        Tournament.AddStars(stars);
        AddToRaces(RaceMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeekStars.AddStars(stars);
    }

    /// <summary>A match in the stadium was won. The caller saves.</summary>
    public static void AddWonMatch() => AddToRaces(RaceMetric.Matches, 1);

    /// <summary>The same for a challenge: that of a day, or one of the ten steps.</summary>
    public static void AddWonChallenge() => AddToRaces(RaceMetric.Challenges, 1);

    private static void AddToRaces(RaceMetric metric, int amount)
    {
        RaceData.Battle.AddIfRunning(metric, amount);
        RaceData.MakersCup.AddIfRunning(metric, amount);
    }
}
