namespace Tarnvik.Account;

/// <summary>Settings for the player's appearance and "credit" (a bonus on cash prizes), read from Account.txt.</summary>
public sealed class AccountSettings
{
    private static readonly SettingsFile<AccountSettings> settings = new("Account");

    public static AccountSettings Current => settings.Value;

    /// <summary>The view that the credit button on the main page opens. Credit is a percentage bonus on cash prizes.</summary>
    public PrizeCreditViewKind credit { get; set; }

    /// <summary>If true, the player can change their appearance without a server. The change is lost when the main page closes.</summary>
    public bool lookDemo { get; set; }
}

public enum PrizeCreditViewKind
{
    Window,

    /// <summary>Opens a small panel that shows the player's bonus on cash prizes, how to increase it, and an example.</summary>
    Panel,

    /// <summary>Opens the window with sample values, so that it works without a server.</summary>
    Demo,
}
