namespace Tarnvik.Common;

/// <summary>The player's coins and gems. The amounts are always read from the saved data, so that no scene can show an outdated copy.</summary>
public static class Wallet
{
    public const string CoinBalanceKey = "coinNumber";

    public static readonly CurrencyBalance Coins = new(CoinBalanceKey);
    public static readonly CurrencyBalance Gems = new("gemNumber");
}
