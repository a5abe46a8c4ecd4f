using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The player's state in the national cup (a competition for stars), as stored on the device. After a change, the caller must save the store.
/// </summary>
public static class NationalCup
{
    private const string PlayerNumberInCupKey = GameProperties_set.NationalCupNumberKey, StarsKey = GameProperties_set.NationalCupStarsKey;
    private const string ReportedStarCountKey = StarsKey + "_updateServer";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>True if the server has enabled the national cup.</summary>
    public static bool IsRunning => Store.GetInt(GameProperties_set.NationalCupStatusKey) == 1;

    /// <summary>The player's number in the cup, assigned by the server. 0 if the player hasn't joined the cup.</summary>
    public static int PlayerNumberInCup => Store.GetInt(PlayerNumberInCupKey);

    public static bool HasJoined => PlayerNumberInCup > 0;

    public static int Stars => Store.GetInt(StarsKey);

    public static int ReportedStarCount
    {
        get => Store.GetInt(ReportedStarCountKey);
        set => Store.Set(ReportedStarCountKey, value);
    }

    public static void Join(int playerNumber)
    {
        Store.Set(PlayerNumberInCupKey, playerNumber);
        ReportedStarCount = 0;
    }

    /// <summary>Removes the player from a cup that has ended. The player starts the next cup without stars.</summary>
    public static void Leave()
    {
        Store.Set(PlayerNumberInCupKey, 0);
        Store.Set(StarsKey, 0);
        ReportedStarCount = 0;
    }

    public static void AddStars(int stars)
    {
        if (IsRunning && HasJoined) Store.Set(StarsKey, Stars + stars);
    }
}
