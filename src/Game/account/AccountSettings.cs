namespace Tarnvik.Account;

/// <summary>From "Settings/Account".</summary>
public sealed class AccountSettings
{
    private static readonly Tuned<AccountSettings> settings = new("Account");

    public static AccountSettings Current => settings.Value;

    /// <summary>What the credit badge opens.</summary>
    public CreditFace credit { get; set; }

    /// <summary>Looks are saved without a server, and forgotten with the page.</summary>
    public bool lookDemo { get; set; }
}

public enum CreditFace
{
    Window,

    /// <summary>The smaller panel of three pages.</summary>
    Panel,

    /// <summary>The window with figures of its own.</summary>
    Demo,
}
