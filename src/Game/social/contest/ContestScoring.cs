using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>Whenever the player wins a level, adds the new stars to all current competitions. These stars are saved together with the win.</summary>
    public static void StartCountingStarsFromWins(LevelMapUi levelMapUi) =>
        levelMapUi.Manager.SavingNewWin.Add(static gain => AddStarsToContests(gain.AddedStarCount));

    public static void AddStarsToContests(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>Counts a won football match in the player's current competitions. The caller must call Storage.Save() afterwards.</summary>
    public static void CountWonMatch() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>Counts a won challenge in the player's current competitions. The caller must call Storage.Save() afterwards.</summary>
    public static void CountWonChallenge() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestRepository.Battle.AddToScoreIfRunning(metric, amount);
        ContestRepository.MonthlyMakersCup.AddToScoreIfRunning(metric, amount);
    }
}
