namespace Tarnvik.Social;

/// <summary>What a place brings: coins or firecrackers.</summary>
public sealed record Prize(string Picture, int Coins = 0, int Boosters = 0)
{
    public const int LastPlace = 10;

    /// <summary>How it is paid. A balance that is full to the brim takes no more.</summary>
    public BalanceLine[] Lines =>
        [.. new[] { BalanceLine.ForIncrease(Wallet.Coins.Key, Coins), BalanceLine.ForIncrease(nameof(BoostType.ExplodeArea), Boosters) }.OfType<BalanceLine>()];

    public static Prize? Of(int place) => place switch
    {
        1 => new("prize_1", Coins: 1000),
        2 => new("prize_2", Coins: 500),
        3 => new("prize_3", Coins: 250),
        >= 4 and <= LastPlace => new("prize_4_10", Boosters: 3),
        _ => null,
    };
}
