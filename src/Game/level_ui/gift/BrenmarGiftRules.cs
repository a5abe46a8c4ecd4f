using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

public enum GiftBooster
{
    StripedRandom,
    HorizontalStriped,
    VerticalStriped,
    Wrapped,
    ColorBomb,
    GummyBear,
}

public sealed record GiftReward(GiftBooster booster, int count = 1);

public sealed record GiftTier(string label, GiftReward[] rewards);

/// <summary>Defines the special pieces that the player gets for one, two, and three or more wins in a row.</summary>
public static class BrenmarGiftRules
{
    public const int MaxRewards = 64;

    public static GiftTier[] DefaultTiers =>
    [
        new("Gift 1", [new(GiftBooster.StripedRandom), new(GiftBooster.GummyBear)]),
        new("Gift 2", [new(GiftBooster.StripedRandom), new(GiftBooster.GummyBear), new(GiftBooster.Wrapped)]),
        new("Gift 3", [new(GiftBooster.StripedRandom), new(GiftBooster.GummyBear), new(GiftBooster.Wrapped), new(GiftBooster.ColorBomb)]),
    ];

    public static int ClampLevel(int value, GiftTier[] tiers) => Math.Clamp(value, 0, tiers.Length);

    /// <summary>Lists the special pieces of a gift one by one. For example, a reward with a count of three becomes three entries.</summary>
    /// <param name="level">The number of wins in a row. If it is 0, the returned list is empty.</param>
    public static List<GiftBooster> Expand(GiftTier[] tiers, int level)
    {
        level = ClampLevel(level, tiers);
        if (level == 0) return [];
        return
        [
            .. tiers[level - 1].rewards
                .Where(static reward => Enum.IsDefined(reward.booster))
                .SelectMany(static reward => Enumerable.Repeat(reward.booster, Math.Max(0, reward.count)))
                .Take(MaxRewards),
        ];
    }

    public static ItemsTypes ItemType(GiftBooster booster, RandomStream random) => booster switch
    {
        GiftBooster.StripedRandom => random.NextInRange(0, 2) == 0 ? ItemsTypes.HORIZONTAL_STRIPED : ItemsTypes.VERTICAL_STRIPED,
        GiftBooster.HorizontalStriped => ItemsTypes.HORIZONTAL_STRIPED,
        GiftBooster.VerticalStriped => ItemsTypes.VERTICAL_STRIPED,
        GiftBooster.Wrapped => ItemsTypes.PACKAGE,
        GiftBooster.ColorBomb => ItemsTypes.MULTICOLOR,
        GiftBooster.GummyBear => ItemsTypes.MARMALADE,
        _ => throw new ArgumentOutOfRangeException(nameof(booster)),
    };
}
