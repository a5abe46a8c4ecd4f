using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The stars that the player has won since the week began, for the table of the week.</summary>
public static class WeekStars
{
    private const string StarsKey = "cup_haftegi", WeekKey = "cup_haftegi_week";

    public static int cup_haftegi => Store.Int(WeekKey) == HSController.CurrentWeek ? Store.Int(StarsKey) : 0;

    private static Store Store => World.Current.Store;

    /// <summary>There is a table, and a server that keeps it.</summary>
    public static bool IsTableAvailable => ContestSettings.Current.starTable && ServerAddress.ScoresUrl.Length > 0;

    /// <summary>The caller saves.</summary>
    public static void AddStars(int stars)
    {
        if (!ContestSettings.Current.starTable) return;
        Store.Set(StarsKey, cup_haftegi + stars);
        Store.Set(WeekKey, HSController.CurrentWeek);
    }

    /// <summary>Sends both scores whenever the game's server has heard of the player's progress, too.</summary>
    public static void SendAfterSync(group_mgr server, HSController scores) => server.PlayerStateSent.Add(() =>
    {
        if (!IsTableAvailable) return;
        var map = new StoredMapProgressManager();
        var all = Enumerable.Range(1, Player.HighestLevel).Sum(map.LoadLevelStarsCount);
        var score = new HighScore(World.Current.DeviceId, Player.Name, all, cup_haftegi, Player.HighestLevel, Player.AvatarNumber);
        if (score.cup > 0) scores.startPostScores(score);
        if (score.cup_haftegi > 0) scores.startPostScores_haftegi(score);
    });
}
