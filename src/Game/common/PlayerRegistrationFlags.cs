namespace Tarnvik.Common;

/// <summary>Stored flags for the steps of a new player's registration. Each flag is on until its step is done.</summary>
public static class PlayerRegistrationFlags
{
    public const string HasGeneratedNameKey = "Guest";

    /// <summary>Key of a flag that is on until the server has registered the name that the player chose.</summary>
    public const string NeedsNameRegistrationKey = "Guest2";

    /// <summary>Key of a flag that is on until the server has registered the player as a guest.</summary>
    public const string NeedsGuestRegistrationKey = "Guest3";

    public const string FlagOnValue = "ha";

    private const string FlagOffValue = "na";

    public static bool IsFlagOn(string flagKey) => World.Current.Storage.GetText(flagKey) == FlagOnValue;

    public static void SwitchFlagOff(string flagKey) => World.Current.Storage.Set(flagKey, FlagOffValue);
}
