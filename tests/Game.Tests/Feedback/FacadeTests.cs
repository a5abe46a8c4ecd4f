/*
 * Pins down the numbers behind the impact feedback by calling the static helpers directly: the
 * stage of an impact chain, the strength from profile and intensity, the thinning of crowded
 * bursts, and the cells of a blast. Strength and burst counts depend on the current World, so
 * those tests enter a fresh one that is left and disposed when the test ends.
 */
namespace Tarnvik.Game.Tests.Feedback;

public class FacadeTests
{
    [Fact]
    public void Quick_impacts_escalate_and_bursts_count_once()
    {
        // The stage lives in this object and builds up from call to call, so the times must be
        // registered in ascending order.
        var timing = new DestructionJuiceTiming();
        double[] times = [0, 0.05, 0.2, 0.4, 1.6];
        Assert.Equal([1, 1, 2, 3, 1], times.Select((time, frame) => timing.Register(time, frame, 1.1)));
        // At time 2 only 0.4 seconds have passed since the impact at 1.6, which is within 1.1, so
        // stage 1 still holds.
        Assert.Equal(1, timing.Current(2, 1.1));
        Assert.Equal(0, timing.Current(3, 1.1));
        // Stages 5 and 9 give the same 1.48: the gain has a ceiling that a long chain can't pass.
        Assert.Equal([1, 1.12f, 1.48f, 1.48f], new[] { 1, 2, 5, 9 }.Select(stage => DestructionJuiceTiming.Gain(stage, 1)));
    }

    [Theory]
    [InlineData(DestructionJuiceProfile.Off, 1, 0)]
    [InlineData(DestructionJuiceProfile.Balanced, 2, 0.65f)]
    [InlineData(DestructionJuiceProfile.Strong, -1, 0)]
    [InlineData(DestructionJuiceProfile.Strong, 0.5f, 0.5f)]
    public void Strength_is_profile_times_intensity(DestructionJuiceProfile profile, float intensity, float strength)
    {
        using var world = new World();
        using var _ = world.Enter();
        DestructionJuice.Settings = new DestructionJuiceSettings { profile = profile, intensity = intensity };
        // Enabled has to follow from the strength: an intensity of -1 switches the effects off
        // even under the Strong profile.
        Assert.Equal((strength, strength > 0), (DestructionJuice.Strength, DestructionJuice.Enabled));
    }

    [Fact]
    public void A_crowd_of_bursts_grows_thinner()
    {
        using var world = new World();
        using var _ = world.Enter();
        var bursts = Enumerable.Range(0, 14).Select(_ => SplashParticles.NextBurstStrength(fractured: false)).ToArray();
        Assert.Equal((7, 2), bursts[3]);
        // The fifth burst is the first to be cut, from (7, 2) to (3, 0); the fourteenth still gets
        // one particle.
        Assert.Equal((3, 0), bursts[4]);
        Assert.Equal((1, 0), bursts[13]);
        // World time must pass before the counts recover; 0.2 seconds are enough to return to the
        // full (7, 2).
        world.Run(0.2f);
        Assert.Equal((7, 2), SplashParticles.NextBurstStrength(fractured: false));
    }

    [Theory]
    [InlineData(0, true, 0)]
    [InlineData(1, true, 5)]
    [InlineData(1, false, 9)]
    [InlineData(2, true, 21)]
    [InlineData(4, true, 77)]
    public void Blasts_have_their_shape(int radius, bool trimmed, int cells)
    {
        var span = Enumerable.Range(-5, 11).ToArray();
        // Counts hits over all 121 offsets. Radius 2 covers 5 × 5 = 25 cells, and trimming the
        // corners leaves 21.
        Assert.Equal(cells, span.Sum(y => span.Count(x => PowerUpTrialGeometry.InBlast(x, y, radius, trimmed))));
    }
}
