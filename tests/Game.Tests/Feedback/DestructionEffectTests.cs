/*
 * Checks four parts of the destruction feedback: how the strength climbs over a chain of impacts,
 * how the settings become one strength, how many particles a burst gets, and which cells a blast
 * covers. The chain and the blast shape are worked out from arguments alone. The other two read
 * state that belongs to the entered World, so each of those tests creates and enters its own
 * before touching the static classes.
 */
namespace Tarnvik.Game.Tests.Feedback;

public class DestructionEffectTests
{
    [Fact]
    public void Impacts_in_quick_succession_increase_the_effect_strength_step_by_step()
    {
        var timing = new DestructionJuiceTiming();
        // Each index serves as the frame number. The impact at 0.05 comes too soon to raise the
        // stage, those at 0.2 and 0.4 raise it to 2 and 3, and 1.6 starts again at 1 because 1.2
        // seconds exceed the window of 1.1.
        double[] times = [0, 0.05, 0.2, 0.4, 1.6];
        Assert.Equal([1, 1, 2, 3, 1], times.Select((time, frame) => timing.Register(time, frame, 1.1)));
        Assert.Equal(1, timing.Current(2, 1.1));
        // 1.4 seconds after the last impact the window has run out, so the stage reads 0 without a
        // new impact.
        Assert.Equal(0, timing.Current(3, 1.1));
        Assert.Equal([1, 1.12f, 1.48f, 1.48f], new[] { 1, 2, 5, 9 }.Select(stage => DestructionJuiceTiming.Gain(stage, 1)));
    }

    /// <summary>
    /// An intensity of 2 gives no more than the profile's 0.65 and a negative one gives 0, so the
    /// intensity is held between 0 and 1.
    /// </summary>
    [Theory]
    [InlineData(DestructionJuiceProfile.Off, 1, 0)]
    [InlineData(DestructionJuiceProfile.Balanced, 2, 0.65f)]
    [InlineData(DestructionJuiceProfile.Strong, -1, 0)]
    [InlineData(DestructionJuiceProfile.Strong, 0.5f, 0.5f)]
    public void The_effect_strength_is_calculated_from_the_profile_and_intensity_settings(
        DestructionJuiceProfile profile, float intensity, float expectedStrength)
    {
        using var world = new World();
        using var _ = world.Enter();
        DestructionJuice.Settings = new DestructionJuiceSettings { profile = profile, intensity = intensity };
        Assert.Equal((expectedStrength, expectedStrength > 0), (DestructionJuice.Strength, DestructionJuice.Enabled));
    }

    [Fact]
    public void Many_simultaneous_bursts_get_fewer_particles_each()
    {
        using var world = new World();
        using var _ = world.Enter();
        // ToArray makes the 14 calls at once and in order, all within the same moment of world
        // time.
        var bursts = Enumerable.Range(0, 14).Select(_ => SplashParticles.GetParticleCountsForNextBurst(isFractured: false)).ToArray();
        Assert.Equal((7, 2), bursts[3]);
        Assert.Equal((3, 0), bursts[4]);
        Assert.Equal((1, 0), bursts[13]);
        world.RunForSeconds(0.2f);
        Assert.Equal((7, 2), SplashParticles.GetParticleCountsForNextBurst(isFractured: false));
    }

    [Theory]
    [InlineData(0, true, 0)]
    [InlineData(1, true, 5)]
    [InlineData(1, false, 9)]
    [InlineData(2, true, 21)]
    [InlineData(4, true, 77)]
    public void A_blast_covers_the_expected_number_of_cells_for_its_radius(int radius, bool hasTrimmedCorners, int expectedCells)
    {
        // The grid from -5 to 5 reaches beyond the largest radius. Radius 4 fills 9 × 9 = 81
        // cells, less 4 corners = 77; at radius 0 the only cell is itself a corner, which leaves
        // 0.
        var offsets = Enumerable.Range(-5, 11).ToArray();
        Assert.Equal(expectedCells, offsets.Sum(y => offsets.Count(x => PowerUpTrialGeometry.InBlast(x, y, radius, hasTrimmedCorners))));
    }
}
