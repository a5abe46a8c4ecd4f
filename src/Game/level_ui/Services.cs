namespace Tarnvik.LevelUi;

/// <summary>The record of one try at a level, for the people who design levels.</summary>
public static partial class BrenmarLevelTelemetry
{
    public static void Begin(LevelManager manager)
    {
    }

    public static void Finish(string outcome, string reason, int remaining)
    {
    }

    public static void MarkTest()
    {
    }

    public static void MoveUsed()
    {
    }

    public static void SecondUsed()
    {
    }

    public static void ExtraGranted(int units)
    {
    }

    public static void PaidContinue(int cost)
    {
    }

    public static void ContinueGranted(int units)
    {
    }
}

/// <summary>The server may give a level more or fewer moves than its file.</summary>
public static partial class BrenmarRemoteMoves
{
    public static (int Moves, string Revision) ResolveInitialMoves(int level, int assetMoves, bool moveLimited) =>
        (assetMoves, moveLimited ? "asset" : "not_move_limited");
}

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
