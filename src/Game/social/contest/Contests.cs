using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class Contests
{
    /// <summary>The stars of a new win go to whatever runs at that moment, in the save of the win: so none counts twice, or late.</summary>
    public static void Join(LevelStage stage) => stage.Manager.StoringNewWin.Add(static gain => Count(gain.NewStars));

    public static void Count(int stars)
    {
        Tournament.Count(stars);
        CountInRaces(Metric.Stars, stars);
        NationalCup.Count(stars);
        WeekStars.Count(stars);
    }

    /// <summary>A match in the stadium was won. The caller saves.</summary>
    public static void CountMatch() => CountInRaces(Metric.Matches, 1);

    /// <summary>The same for a challenge: that of a day, or one of the ten steps.</summary>
    public static void CountChallenge() => CountInRaces(Metric.Challenges, 1);

    private static void CountInRaces(Metric metric, int amount)
    {
        RaceBook.Battle.Count(metric, amount);
        RaceBook.MakersCup.Count(metric, amount);
    }
}
