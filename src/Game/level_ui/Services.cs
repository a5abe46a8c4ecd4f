using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The present that may open a level.</summary>
public static partial class BrenmarStartGift
{
    /// <summary>True when the gift plays now and calls back when the level may begin.</summary>
    public static bool TryRunAtLevelStart(LevelManager manager, Action resume) => false;
}

/// <summary>The kinds of boosters. The name of a kind is also the key of its stored count.</summary>
public enum BoostType
{
    ExtraMoves,
    Packages,
    Stripes,
    ExtraTime,
    Bomb,
    MulticolorCandy,
    FreeMove,
    ExplodeArea,
    Marmalade,
    None,
}

/// <summary>Sells boosters where one is missing.</summary>
public abstract class BoostShop : Component
{
    /// <param name="kind">The missing booster.</param>
    /// <param name="bought">Called when it is there.</param>
    public abstract void SetBoost(BoostType kind, Action bought);
}

/// <summary>The escape game that runs beside an escape level.</summary>
public partial class farar_zur : Component
{
    /// <summary>One more heart was collected.</summary>
    public void afzayesh_ghalb()
    {
    }
}
