using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's place in the national cup, as the store knows it. Whoever changes something saves.</summary>
public static class NationalCup
{
    private const string PlayerNumberKey = GameProperties_set.NationalCupNumberKey, StarsKey = GameProperties_set.NationalCupStarsKey;
    private const string SentStarsKey = StarsKey + "_updateServer";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The server's switch.</summary>
    public static bool IsRunning => Store.GetInt(GameProperties_set.NationalCupStatusKey) == 1;

    /// <summary>The player's number in the cup.</summary>
    public static int PlayerNumber => Store.GetInt(PlayerNumberKey);

    public static bool HasJoined => PlayerNumber > 0;

    public static int Stars => Store.GetInt(StarsKey);

    /// <summary>As many as the server has.</summary>
    public static int SentStars
    {
        get => Store.GetInt(SentStarsKey);
        set => Store.Set(SentStarsKey, value);
    }

    /// <summary>What was sent to an earlier cup has not reached this one.</summary>
    public static void Join(int playerNumber)
    {
        Store.Set(PlayerNumberKey, playerNumber);
        SentStars = 0;
    }

    /// <summary>The cup is over, and the next begins from nothing.</summary>
    public static void Leave()
    {
        Store.Set(PlayerNumberKey, 0);
        Store.Set(StarsKey, 0);
        SentStars = 0;
    }

    public static void AddStars(int stars)
    {
        if (IsRunning && HasJoined) Store.Set(StarsKey, Stars + stars);
    }
}
