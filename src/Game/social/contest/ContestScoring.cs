using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class ContestScoring
{
    /// <summary>
    /// When the player wins a new level or a cup round, adds the new stars to all current competitions. These stars are saved together with the win.
    /// </summary>
    public static void StartCountingStarsFromWins(LevelMapUi levelMapUi) =>
        levelMapUi.Manager.SavingNewWin.Add(static gain => AddStarsToContests(gain.AddedStarCount));

    public static void AddStarsToContests(int stars)
    {
        Tournament.AddStars(stars);
        AddToRunningContests(ContestMetric.Stars, stars);
        NationalCup.AddStars(stars);
        WeeklyStars.AddStars(stars);
    }

    /// <summary>
    /// Adds a won football match to the player's scores in the current group battle and monthly cup. The caller must save the storage afterwards.
    /// </summary>
    public static void AddWonMatchToContests() => AddToRunningContests(ContestMetric.Matches, 1);

    /// <summary>Adds a won challenge to the player's scores in the current group battle and monthly cup. The caller must save the storage afterwards.</summary>
    public static void AddWonChallengeToContests() => AddToRunningContests(ContestMetric.Challenges, 1);

    private static void AddToRunningContests(ContestMetric metric, int amount)
    {
        ContestRepository.Battle.AddToScoreIfRunning(metric, amount);
        ContestRepository.MonthlyMakersCup.AddToScoreIfRunning(metric, amount);
    }
}
