using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>Adds the new stars of each won level to all running competitions, in the same save as the win.</summary>
    public static void CountStarsFromWins(LevelSceneContext levelScene) =>
        levelScene.Manager.SavingNewWin.Add(static gain => AddStarsToContests(gain.NewStarCount));

    public static void AddStarsToContests(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>Adds a won football match to the player's scores in the running competitions that count matches. The caller must save the store.</summary>
    public static void CountWonMatch() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>Adds a won challenge to the player's scores in the running competitions that count challenges. The caller must save the store.</summary>
    public static void CountWonChallenge() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestSaveData.Battle.AddToScoreIfRunning(metric, amount);
        ContestSaveData.MakersCup.AddToScoreIfRunning(metric, amount);
    }
}
