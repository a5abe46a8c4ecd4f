/*
 * Checks the fragments that fly off a hit object, first by counting them and then by looking at
 * rendered pixels. The counting tests drive a MechanicDebris by hand: Emit asks for a burst at a
 * given time, Tick moves waiting bursts along, and the counts are read for an explicit time. The
 * drawing test instead puts the component into a scene and lets the world's clock run it. Each
 * test enters its own World before it creates the debris.
 */
using SkiaSharp;

namespace Tarnvik.Game.Tests.Mechanics;

public class ObjectDebrisTests
{
    private static readonly Sprite chipSprite = Sprite.Create("chip", new Vector2(64));

    private static BreakEffectInfo CreateBreakInfo(MechanicBreakMaterial material, bool isDestroyed) =>
        new(new MechanicSkin { breakMaterial = material, debrisSprite = chipSprite, sparkleSprite = chipSprite }, 7, isDestroyed, null, default, (1, 1));

    [Theory]
    [InlineData(MechanicBreakMaterial.Solid, true, 1f, 16)]
    [InlineData(MechanicBreakMaterial.Soft, false, 1f, 6)]
    [InlineData(MechanicBreakMaterial.Solid, true, 1.2f, 12)]
    [InlineData(MechanicBreakMaterial.Wood, false, 1.2f, 5)]
    public void The_amount_of_debris_depends_on_material_and_damage_and_it_disappears_in_a_second(
        MechanicBreakMaterial material, bool isDestroyed, float effectStrength, int expectedParticles)
    {
        using var world = new World(new WorldOptions());
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        // Strength lowers the amount as well as material and damage: a destroyed Solid object
        // gives 16 pieces at strength 1 but 12 at 1.2.
        debris.Emit(CreateBreakInfo(material, isDestroyed), 1, effectStrength, now: 5);
        Assert.Equal((expectedParticles, 0), (debris.CountActivePieces(5), debris.CountActivePieces(6)));
    }

    [Fact]
    public void Debris_that_exceeds_the_limit_per_frame_appears_in_the_next_frame_or_expires()
    {
        using var world = new World(new WorldOptions());
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        for (var i = 0; i < 4; i++) debris.Emit(CreateBreakInfo(MechanicBreakMaterial.Solid, true), 1, 1, now: 5);
        // Three bursts of 16 start at once, which makes 48, and the fourth waits for a Tick.
        Assert.Equal((48, 1), (debris.CountActivePieces(5), debris.PendingBurstCount));
        debris.Tick(5.02f);
        Assert.Equal((64, 0), (debris.CountActivePieces(5.02f), debris.PendingBurstCount));

        for (var i = 0; i < 30; i++) debris.Emit(CreateBreakInfo(MechanicBreakMaterial.Solid, true), 1, 1, now: 9);
        Assert.Equal(16, debris.PendingBurstCount);
        debris.Tick(9.2f);
        // Sixteen bursts were waiting, yet only 48 pieces are active after 0.2 seconds, so waiting
        // bursts that come too late are dropped, not shown.
        Assert.Equal((0, 48), (debris.PendingBurstCount, debris.CountActivePieces(9.2f)));
    }

    /// <summary>The images of sweets and vases are on different sprite sheets, which are drawn separately.</summary>
    [Fact]
    public void Debris_of_objects_from_different_sprite_sheets_is_drawn_in_the_same_frame()
    {
        using var surface = SKSurface.Create(new SKImageInfo(80, 40, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        // A half height of 2 shows 4 units on 40 pixels, so x = -2 and x = 2 land at pixels 20 and
        // 60, the middles of the two halves.
        world.Scenes.Root.Add(new SceneObject("camera") { Components = [new Camera { IsPreferredMainCamera = true, HalfHeight = 2 }] });
        world.Scenes.Root.Add(new SceneObject("debris") { Components = [debris] });
        world.WorldRenderer.SetSurface(surface, null, new Vector2(80, 40));
        world.RunFrame();
        // Both halves must be plain before the bursts, or the later check would prove nothing.
        Assert.False(IsAnythingDrawn(0) || IsAnythingDrawn(40));
        var now = (float)world.Clock.GameTime;
        foreach (var (name, x) in ((string, float)[])[("item_01", -2), ("vase_body_0", 2)])
        {
            var breakInfo = new BreakEffectInfo(new MechanicSkin(), 7, IsCompletelyDestroyed: true, world.Assets.GetSprite(name), new Vector2(x, 0), (1, 1));
            debris.Emit(breakInfo, 1, 1, now);
        }
        world.RunForSeconds(0.1f);
        Assert.True(IsAnythingDrawn(0) && IsAnythingDrawn(40));

        bool IsAnythingDrawn(int left)
        {
            using var image = surface.Snapshot();
            using var pixels = image.PeekPixels();
            // A half counts as drawn when its 40 by 40 pixels hold more than one colour, so the
            // background colour needn't be known.
            return Enumerable.Range(0, 40 * 40).Select(i => pixels.GetPixelColor(left + i % 40, i / 40)).Distinct().Count() > 1;
        }
    }

    [Fact]
    public void A_hit_object_is_first_squashed_and_then_stretched() => Assert.Equal(
        [0, -1, 1, 0], new[] { 0, 0.02f, 0.1f, 0.16f }.Select(static elapsed => Math.Sign(MechanicDebris.HitStretch(elapsed, 0.16f))));
}
