namespace Tarnvik.Common;

/// <summary>In what the player is still a guest. A new player has all three marks.</summary>
public static class GuestFlags
{
    /// <summary>They have no name but the one that the game gave them.</summary>
    public const string Unnamed = "Guest";

    /// <summary>The server doesn't know them by a name that they have chosen.</summary>
    public const string NameNotRegistered = "Guest2";

    /// <summary>The server has not taken them in as a guest.</summary>
    public const string NotRegistered = "Guest3";

    /// <summary>How a mark is stored while it stands.</summary>
    public const string On = "ha";

    private const string Off = "na";

    public static bool IsOn(string mark) => World.Current.Store.Text(mark) == On;

    public static void Remove(string mark) => World.Current.Store.Set(mark, Off);
}
