namespace Tarnvik.Account;

/// <summary>Options for the player's credit and appearance on the main page, read from Account.txt.</summary>
public sealed class AccountSettings
{
    private static readonly SettingsFile<AccountSettings> settings = new("Account");

    public static AccountSettings Current => settings.Value;

    /// <summary>The view that the credit button on the main page opens. Credit is a percentage bonus on cash prizes.</summary>
    public CreditViewKind credit { get; set; }

    /// <summary>If true, the player can change their appearance without a server. The change is lost when the main page closes.</summary>
    public bool lookDemo { get; set; }
}

public enum CreditViewKind
{
    Window,

    /// <summary>A small panel with three pages, instead of the credit window.</summary>
    Panel,

    /// <summary>Opens the window about the player's bonus on cash prizes, but with sample values. This needs no server.</summary>
    Demo,
}
