namespace Tarnvik.Common;

/// <summary>The player's coins and gems. Their amounts are only kept in the store, so no scene can hold an outdated copy.</summary>
public static class Wallet
{
    public const string CoinBalanceKey = "coinNumber";

    public static readonly CurrencyBalance Coins = new(CoinBalanceKey);
    public static readonly CurrencyBalance Gems = new("gemNumber");
}
