using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>
    /// Adds the stars of each won level to all competitions that are running. They are saved together with the win, so that no star is lost or counted twice.
    /// </summary>
    public static void CountStarsFromWins(LevelSceneContext levelScene) => levelScene.Manager.SavingNewWin.Add(static gain => AddStars(gain.NewStars));

    public static void AddStars(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>Counts a match that the player has won in the stadium (the football game). The caller must save the store.</summary>
    public static void AddWonMatch() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>
    /// Counts a challenge that the player has won: a daily challenge or one of the "ten steps" (ten larger tasks). The caller must save the store.
    /// </summary>
    public static void AddWonChallenge() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestSaveData.Battle.AddToMetricIfRunning(metric, amount);
        ContestSaveData.MakersCup.AddToMetricIfRunning(metric, amount);
    }
}
