namespace Tarnvik.Account;

/// <summary>From "Settings/Account".</summary>
public sealed class AccountSettings
{
    private static readonly SettingsFile<AccountSettings> settings = new("Account");

    public static AccountSettings Current => settings.Value;

    /// <summary>What the credit badge opens.</summary>
    public CreditViewKind credit { get; set; }

    /// <summary>Looks are saved without a server, and forgotten with the page.</summary>
    public bool lookDemo { get; set; }
}

public enum CreditViewKind
{
    Window,

    /// <summary>The smaller panel of three pages.</summary>
    Panel,

    /// <summary>The window with figures of its own.</summary>
    Demo,
}
