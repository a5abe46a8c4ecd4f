namespace Tarnvik.Game.Tests.Mechanics;

public class DebrisTests
{
    private static readonly Sprite chip = Sprite.Make("chip", new Vector2(64));

    private static MechanicBreak Broken(MechanicBreakMaterial material, bool complete) =>
        new(new MechanicSkin { breakMaterial = material, debrisSprite = chip, sparkleSprite = chip }, 7, complete, null, default, (1, 1));

    [Theory]
    [InlineData(MechanicBreakMaterial.Solid, true, 1f, 16)]
    [InlineData(MechanicBreakMaterial.Soft, false, 1f, 6)]
    [InlineData(MechanicBreakMaterial.Solid, true, 1.2f, 12)]
    [InlineData(MechanicBreakMaterial.Wood, false, 1.2f, 5)]
    public void A_burst_has_so_many_pieces_and_ends(MechanicBreakMaterial material, bool complete, float juice, int pieces)
    {
        using var world = new World(new WorldSetup());
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        debris.Emit(Broken(material, complete), 1, juice, now: 5);
        Assert.Equal((pieces, 0), (debris.Active(5), debris.Active(6)));
    }

    [Fact]
    public void What_one_frame_cannot_throw_waits_for_the_next_but_not_for_ever()
    {
        using var world = new World(new WorldSetup());
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        for (var i = 0; i < 4; i++) debris.Emit(Broken(MechanicBreakMaterial.Solid, true), 1, 1, now: 5);
        Assert.Equal((48, 1), (debris.Active(5), debris.Pending));
        debris.Tick(5.02f);
        Assert.Equal((64, 0), (debris.Active(5.02f), debris.Pending));

        for (var i = 0; i < 30; i++) debris.Emit(Broken(MechanicBreakMaterial.Solid, true), 1, 1, now: 9);
        Assert.Equal(16, debris.Pending);
        debris.Tick(9.2f);
        Assert.Equal((0, 48), (debris.Pending, debris.Active(9.2f)));
    }

    [Fact]
    public void A_hit_squashes_first_and_stretches_then() => Assert.Equal(
        [0, -1, 1, 0], new[] { 0, 0.02f, 0.1f, 0.16f }.Select(static elapsed => Math.Sign(MechanicDebris.HitStretch(elapsed, 0.16f))));
}
