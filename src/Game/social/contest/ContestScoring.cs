using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>The stars of a new win go to whatever runs at that moment, in the save of the win: so none counts twice, or late.</summary>
    public static void CountStarsFromWins(LevelSceneContext levelScene) => levelScene.Manager.SavingNewWin.Add(static gain => AddStars(gain.NewStars));

    public static void AddStars(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>A match in the stadium was won. The caller saves.</summary>
    public static void AddWonMatch() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>The same for a challenge: that of a day, or one of the ten steps.</summary>
    public static void AddWonChallenge() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestSaveData.Battle.AddToMetricIfRunning(metric, amount);
        ContestSaveData.MakersCup.AddToMetricIfRunning(metric, amount);
    }
}
