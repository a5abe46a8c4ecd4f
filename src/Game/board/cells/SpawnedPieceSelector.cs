using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Which kind a spawner drops next.</summary>
public static class SpawnedPieceSelector
{
    /// <param name="previous">What a spawner of two kinds drew last: the same again is a plain piece, until something else is drawn.</param>
    /// <param name="randomValue">From 0 up to 1.</param>
    /// <returns>None for a plain piece.</returns>
    public static Spawners SelectNextSpawnKind(SingleSpawn spawner, ref Spawners previous, float randomValue)
    {
        var first = (Kind: spawner.SpawnersType, Chance: spawner.SpawnPersentage);
        var second = (Kind: spawner.SpawnersType_2, Chance: spawner.SpawnPersentage_2);
        if (first.Kind < second.Kind) (first, second) = (second, first);

        var kind = randomValue < first.Chance ? first.Kind : randomValue < first.Chance + second.Chance ? second.Kind : Spawners.None;
        if (first.Kind == Spawners.None || second.Kind == Spawners.None) return kind;
        return kind == previous ? Spawners.None : previous = kind;
    }

    public static ItemsTypes ToItemType(Spawners spawnKind) => spawnKind switch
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
