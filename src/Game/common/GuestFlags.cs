namespace Tarnvik.Common;

/// <summary>Stored flags that say what is still missing until the player is fully registered. For a new player, all three are on.</summary>
public static class GuestFlags
{
    /// <summary>On while the player still has a generated name.</summary>
    public const string HasGeneratedNameKey = "Guest";

    /// <summary>On until the server has registered the name that the player chose.</summary>
    public const string NameNotRegisteredKey = "Guest2";

    /// <summary>On until the server has registered the player as a guest.</summary>
    public const string GuestNotRegisteredKey = "Guest3";

    /// <summary>The stored value of a flag that is on.</summary>
    public const string StoredOnValue = "ha";

    private const string StoredOffValue = "na";

    public static bool IsFlagOn(string flagKey) => World.Current.Store.GetText(flagKey) == StoredOnValue;

    public static void SwitchFlagOff(string flagKey) => World.Current.Store.Set(flagKey, StoredOffValue);
}
