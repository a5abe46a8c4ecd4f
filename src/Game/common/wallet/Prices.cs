namespace Tarnvik.Common;

/// <summary>The prices of boosters, hearts and other purchases, in coins. Read from the settings file "Prices".</summary>
public sealed class Prices
{
    private static readonly SettingsFile<Prices> current = new("Prices");

    public static Prices Current => current.Value;

    /// <summary>Price for continuing a lost level.</summary>
    public int FailedCost { get; init; } = 150;

    public int ExtraFailedMoves { get; init; } = 5;
    public int ExtraFailedSecs { get; init; } = 30;

    /// <summary>Price for refilling all hearts.</summary>
    public int Hearts { get; init; } = 150;

    /// <summary>Price for one hour of infinite hearts. 0 if they aren't for sale.</summary>
    public int EndlessHearts { get; init; } = 300;

    /// <summary>The number of coins (not gems) that a new player starts with.</summary>
    public int FirstGems { get; init; } = 150;

    /// <summary>The number of boosters in a pack.</summary>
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

    public int GetBoosterPackPrice(BoostType booster) => booster switch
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
