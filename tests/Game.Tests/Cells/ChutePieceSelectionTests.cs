namespace Tarnvik.Game.Tests.Cells;

public class ChutePieceSelectionTests
{
    /// <summary>
    /// Each case contains the probabilities of liquorice (SpiralBlock) and of a time bomb, a random value, and the piece type that this value selects.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0.4999f, 0.2f, Spawners.TimeBomb)]
    [InlineData(0.5f, 0.4999f, 0.6f, Spawners.SpiralBlock)]
    // In the next case, both types have the same probability. Random values below 0.5 select the time bomb, and higher values select liquorice (SpiralBlock).
    [InlineData(0.5f, 0.5f, 0.99f, Spawners.SpiralBlock)]
    [InlineData(0.1f, 0.3f, 0.2f, Spawners.TimeBomb)]
    [InlineData(0.1f, 0.3f, 0.35f, Spawners.SpiralBlock)]
    [InlineData(0.1f, 0.3f, 0.45f, Spawners.None)]
    [InlineData(0f, 0f, 0f, Spawners.None)]
    public void A_chute_selects_each_piece_type_with_its_own_probability(float liquoriceChance, float timeBombChance, float randomValue, Spawners expectedType)
    {
        var spawner = new SingleSpawn
        {
            SpawnersType = Spawners.SpiralBlock, SpawnPersentage = liquoriceChance, SpawnersType_2 = Spawners.TimeBomb, SpawnPersentage_2 = timeBombChance,
        };
        var previous = Spawners.None;
        Assert.Equal(expectedType, SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref previous, randomValue));
        // If the chute selects the same special kind several times in a row, it drops this kind only once, and plain pieces after that.
        Assert.Equal(Spawners.None, SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref previous, randomValue));
        Assert.Equal((Spawners.None, expectedType), (SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref previous, randomValue), previous));
    }

    [Fact]
    public void A_chute_with_only_one_piece_type_can_drop_it_repeatedly()
    {
        var spawner = new SingleSpawn { SpawnersType = Spawners.MULTICOLOR, SpawnPersentage = 1 };
        var previous = Spawners.MULTICOLOR;
        Assert.Equal(Spawners.MULTICOLOR, SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref previous, 0.5f));
    }
}
