namespace Tarnvik.Common;

/// <summary>What things cost, in coins, and what one gets for it. From "Settings/Prices".</summary>
public sealed class Prices
{
    private static readonly SettingsFile<Prices> current = new("Prices");

    public static Prices Current => current.Value;

    /// <summary>To go on when the moves have run out.</summary>
    public int FailedCost { get; init; } = 150;

    public int ExtraFailedMoves { get; init; } = 5;
    public int ExtraFailedSecs { get; init; } = 30;

    /// <summary>All hearts at once.</summary>
    public int Hearts { get; init; } = 150;

    /// <summary>An hour in which no heart is lost; at 0 it is not offered.</summary>
    public int EndlessHearts { get; init; } = 300;

    /// <summary>The first coins of a player.</summary>
    public int FirstGems { get; init; } = 150;

    /// <summary>How many boosters are sold together.</summary>
    public int BoosterPack { get; init; } = 3;

    public int ExtraMoves { get; init; } = 300;
    public int ExtraTime { get; init; } = 300;
    public int Stripes { get; init; } = 300;
    public int Packages { get; init; } = 390;
    public int MulticolorCandy { get; init; } = 450;
    public int Marmalade { get; init; } = 360;
    public int Bomb { get; init; } = 240;
    public int ExplodeArea { get; init; } = 360;
    public int FreeMove { get; init; } = 240;

    /// <summary>Of a pack of this booster.</summary>
    public int Of(BoostType booster) => booster switch
    {
        BoostType.ExtraMoves => ExtraMoves,
        BoostType.ExtraTime => ExtraTime,
        BoostType.Stripes => Stripes,
        BoostType.Packages => Packages,
        BoostType.MulticolorCandy => MulticolorCandy,
        BoostType.Marmalade => Marmalade,
        BoostType.Bomb => Bomb,
        BoostType.ExplodeArea => ExplodeArea,
        BoostType.FreeMove => FreeMove,
        _ => 0,
    };
}
