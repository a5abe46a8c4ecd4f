namespace Tarnvik.Common;

/// <summary>Stored flags for the ways in which the player is still a guest. For a new player, all three are on.</summary>
public static class GuestFlags
{
    /// <summary>On while the player still has a generated name.</summary>
    public const string Unnamed = "Guest";

    /// <summary>On until the server has registered the name that the player chose.</summary>
    public const string NameNotRegistered = "Guest2";

    /// <summary>On until the server has registered the player as a guest.</summary>
    public const string NotRegistered = "Guest3";

    /// <summary>The stored value of a flag that is on.</summary>
    public const string On = "ha";

    private const string Off = "na";

    public static bool IsOn(string mark) => World.Current.Store.Text(mark) == On;

    public static void Remove(string mark) => World.Current.Store.Set(mark, Off);
}
