using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>
    /// After each won level, adds the player's new stars to all running competitions. The stars are saved together with the win, so that none is lost or
    /// counted twice.
    /// </summary>
    public static void CountStarsFromWins(LevelSceneContext levelScene) => levelScene.Manager.SavingNewWin.Add(static gain => AddStars(gain.NewStars));

    public static void AddStars(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>
    /// Adds a won match of the football game to the player's scores in the running group battle and the maker's cup. The caller must save the store.
    /// </summary>
    public static void AddWonMatch() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>
    /// Adds a won challenge to the player's scores in the running group battle and the maker's cup. It can be a daily challenge or one of the "ten steps" (a
    /// series of ten tasks). The caller must save the store.
    /// </summary>
    public static void AddWonChallenge() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestSaveData.Battle.AddToScoreIfRunning(metric, amount);
        ContestSaveData.MakersCup.AddToScoreIfRunning(metric, amount);
    }
}
