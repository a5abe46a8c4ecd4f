using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's state in the national cup (a competition for stars). Changes are only in memory until the caller saves the storage.</summary>
public static class NationalCup
{
    private const string ParticipantIdKey = GameProperties_set.NationalCupNumberKey, StarsKey = GameProperties_set.NationalCupStarsKey;
    private const string StarsSentToServerKey = StarsKey + "_updateServer";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>True if the server has enabled the national cup.</summary>
    public static bool IsRunning => Storage.GetInt(GameProperties_set.NationalCupStatusKey) == 1;

    /// <summary>The player's number in the cup, assigned by the server. 0 if the player hasn't joined the cup.</summary>
    public static int ParticipantId => Storage.GetInt(ParticipantIdKey);

    public static bool HasJoined => ParticipantId > 0;

    public static int Stars => Storage.GetInt(StarsKey);

    public static int StarsSentToServer
    {
        get => Storage.GetInt(StarsSentToServerKey);
        set => Storage.Set(StarsSentToServerKey, value);
    }

    public static void Join(int participantId)
    {
        Storage.Set(ParticipantIdKey, participantId);
        StarsSentToServer = 0;
    }

    /// <summary>Removes the player from a cup that has ended. The player starts the next cup without stars.</summary>
    public static void Leave()
    {
        Storage.Set(ParticipantIdKey, 0);
        Storage.Set(StarsKey, 0);
        StarsSentToServer = 0;
    }

    public static void AddStars(int stars)
    {
        if (IsRunning && HasJoined) Storage.Set(StarsKey, Stars + stars);
    }
}
