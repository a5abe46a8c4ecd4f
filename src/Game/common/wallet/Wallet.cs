namespace Tarnvik.Common;

/// <summary>The player's coins and gems. Their amounts are only kept in the store, so no scene can hold an outdated copy.</summary>
public static class Wallet
{
    public const string CoinKey = "coinNumber";

    public static readonly Purse Coins = new(CoinKey);
    public static readonly Purse Gems = new("gemNumber");
}
