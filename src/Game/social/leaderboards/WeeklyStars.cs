using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Counts the stars that the player has won this week, for the weekly leaderboard.</summary>
public static class WeeklyStars
{
    private const string WeeklyStarsKey = "cup_haftegi", WeekNumberKey = "cup_haftegi_week";

    public static int cup_haftegi => Storage.GetInt(WeekNumberKey) == HSController.CurrentWeekNumber ? Storage.GetInt(WeeklyStarsKey) : 0;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool IsStarLeaderboardAvailable => ContestSettings.Current.starTable && ServerAddress.ScoreServerUrl.Length > 0;

    /// <summary>Adds stars that the player has just won. The caller must save the storage afterwards.</summary>
    public static void AddStars(int stars)
    {
        if (!ContestSettings.Current.starTable) return;
        Storage.Set(WeeklyStarsKey, cup_haftegi + stars);
        Storage.Set(WeekNumberKey, HSController.CurrentWeekNumber);
    }

    /// <summary>Sends the player's total and weekly stars to the high score server each time the game server has received the player's progress.</summary>
    public static void SendScoresAfterEachSync(group_mgr server, HSController scoreClient) => server.PlayerStateSent.Add(() =>
    {
        if (!IsStarLeaderboardAvailable) return;
        var mapProgress = new StoredMapProgressManager();
        var totalStars = Enumerable.Range(1, Player.HighestLevel).Sum(mapProgress.LoadLevelStarsCount);
        var score = new PlayerHighScore(World.Current.DeviceId, Player.Name, totalStars, cup_haftegi, Player.HighestLevel, Player.AvatarNumber);
        if (score.cup > 0) scoreClient.startPostScores(score);
        if (score.cup_haftegi > 0) scoreClient.startPostScores_haftegi(score);
    });
}
