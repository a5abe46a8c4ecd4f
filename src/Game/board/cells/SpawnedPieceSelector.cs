using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Chooses at random what a spawner drops next: one of its special pieces or a plain piece.</summary>
public static class SpawnedPieceSelector
{
    /// <param name="previous">The kind that was chosen last. If a spawner with two kinds chooses the same kind again, it drops a plain piece instead.</param>
    /// <param name="randomValue">A random number, at least 0 and less than 1.</param>
    /// <returns>The kind of the next piece. <see cref="Spawners.None"/> stands for a plain piece.</returns>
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
