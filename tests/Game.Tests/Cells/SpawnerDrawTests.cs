/*
 * Checks how SpawnSelector.SelectNext turns one random number into a spawner kind. With two kinds
 * the shares lie end to end from zero, and a draw past both gives None. The ref argument carries
 * the last kind from draw to draw, which blocks a repeat only when the spawner has two kinds.
 */
namespace Tarnvik.Game.Tests.Cells;

public class SpawnerDrawTests
{
    /// <summary>The second pair of shares once met on one number: each kind must keep its own.</summary>
    [Theory]
    [InlineData(0.5f, 0.4999f, 0.2f, Spawners.TimeBomb)]
    [InlineData(0.5f, 0.4999f, 0.6f, Spawners.SpiralBlock)]
    [InlineData(0.5f, 0.5f, 0.99f, Spawners.SpiralBlock)]
    [InlineData(0.1f, 0.3f, 0.2f, Spawners.TimeBomb)]
    [InlineData(0.1f, 0.3f, 0.35f, Spawners.SpiralBlock)]
    [InlineData(0.1f, 0.3f, 0.45f, Spawners.None)]
    [InlineData(0f, 0f, 0f, Spawners.None)]
    public void The_higher_kind_has_the_first_share_and_the_lower_the_next(float spiral, float bomb, float random, Spawners expected)
    {
        var spawner = new SingleSpawn
        {
            SpawnersType = Spawners.SpiralBlock, SpawnPersentage = spiral, SpawnersType_2 = Spawners.TimeBomb, SpawnPersentage_2 = bomb,
        };
        var previous = Spawners.None;
        // TimeBomb lies first: with shares 0.1 and 0.3 it takes draws below 0.3, SpiralBlock the
        // stretch up to 0.4, and 0.45 gives None.
        Assert.Equal(expected, SpawnSelector.SelectNext(spawner, ref previous, random));
        // Drawn again and again it stays away until something else has come.
        Assert.Equal(Spawners.None, SpawnSelector.SelectNext(spawner, ref previous, random));
        // Tuple items are evaluated left to right, so previous is read after the call: a blocked
        // draw must not clear it.
        Assert.Equal((Spawners.None, expected), (SpawnSelector.SelectNext(spawner, ref previous, random), previous));
    }

    [Fact]
    public void A_spawner_of_one_kind_may_repeat_itself()
    {
        var spawner = new SingleSpawn { SpawnersType = Spawners.MULTICOLOR, SpawnPersentage = 1 };
        var previous = Spawners.MULTICOLOR;
        Assert.Equal(Spawners.MULTICOLOR, SpawnSelector.SelectNext(spawner, ref previous, 0.5f));
    }
}
