namespace Tarnvik.Social;

/// <summary>The prize for a final rank in the tournament or a cup: coins or firecrackers (a booster).</summary>
public sealed record ContestPrize(string SpriteName, int Coins = 0, int Boosters = 0)
{
    public const int LastRewardedRank = 10;

    /// <summary>The changes to the player's balances. A change that would exceed the largest possible balance is left out.</summary>
    public BalanceChange[] BalanceLines =>
        [.. new[] { BalanceChange.CreateIncrease(Wallet.Coins.Key, Coins),
            BalanceChange.CreateIncrease(nameof(BoostType.ExplodeArea), Boosters) }.OfType<BalanceChange>()];

    public static ContestPrize? GetPrizeForRank(int rank) => rank switch
    {
        1 => new("prize_1", Coins: 1000),
        2 => new("prize_2", Coins: 500),
        3 => new("prize_3", Coins: 250),
        >= 4 and <= LastRewardedRank => new("prize_4_10", Boosters: 3),
        _ => null,
    };
}
