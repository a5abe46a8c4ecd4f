namespace Tarnvik.Common;

/// <summary>
/// What the player owns. Everything that gives or takes coins and gems goes through here; the amounts live in the
/// store alone, so that no scene can hold an old one.
/// </summary>
public static class Wallet
{
    public const string CoinKey = "coinNumber";

    public static readonly Purse Coins = new(CoinKey);
    public static readonly Purse Gems = new("gemNumber");
}
