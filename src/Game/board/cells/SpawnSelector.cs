using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Which kind a spawner drops next.</summary>
public static class SpawnSelector
{
    /// <param name="previous">What a spawner of two kinds drew last: the same again is a plain piece, until something else is drawn.</param>
    /// <param name="random">From 0 up to 1.</param>
    /// <returns>None for a plain piece.</returns>
    public static Spawners SelectNext(SingleSpawn spawner, ref Spawners previous, float random)
    {
        var high = (Kind: spawner.SpawnersType, Share: spawner.SpawnPersentage);
        var low = (Kind: spawner.SpawnersType_2, Share: spawner.SpawnPersentage_2);
        if (high.Kind < low.Kind) (high, low) = (low, high);

        var kind = random < high.Share ? high.Kind : random < high.Share + low.Share ? low.Kind : Spawners.None;
        if (high.Kind == Spawners.None || low.Kind == Spawners.None) return kind;
        return kind == previous ? Spawners.None : previous = kind;
    }

    public static ItemsTypes ToItemType(Spawners kind) => kind switch
    {
        Spawners.SpiralBlock => ItemsTypes.SPIRAL,
        Spawners.TimeBomb => ItemsTypes.TimeBomb,
        Spawners.Ingredient => ItemsTypes.INGREDIENT,
        Spawners.HORIZONTAL_STRIPED => ItemsTypes.HORIZONTAL_STRIPED,
        Spawners.VERTICAL_STRIPED => ItemsTypes.VERTICAL_STRIPED,
        Spawners.MARMALADE => ItemsTypes.MARMALADE,
        Spawners.MULTICOLOR => ItemsTypes.MULTICOLOR,
        _ => ItemsTypes.NONE,
    };
}
