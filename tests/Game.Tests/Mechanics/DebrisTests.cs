/*
 * Tests MechanicDebris, which turns a BreakInfo into a burst of flying pieces. The counting tests
 * pass the time to Emit, Active and Tick by hand, so they need no running clock. The drawing test
 * instead adds the debris to a scene, steps the world and reads the pixels of the target surface.
 */
using SkiaSharp;

namespace Tarnvik.Game.Tests.Mechanics;

public class DebrisTests
{
    private static readonly Sprite chipSprite = Sprite.Make("chip", new Vector2(64));

    /// <summary>
    /// One chip serves as both debris and sparkle. The null stands where the drawing test passes
    /// the sprite of the broken object.
    /// </summary>
    private static BreakInfo CreateBreak(MechanicBreakMaterial material, bool complete) =>
        new(new MechanicSkin { breakMaterial = material, debrisSprite = chipSprite, sparkleSprite = chipSprite }, 7, complete, null, default, (1, 1));

    /// <summary>
    /// More juice means fewer pieces: a completed solid break throws 16 at 1 but 12 at 1.2. One
    /// second after the burst none may be left.
    /// </summary>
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
        debris.Emit(CreateBreak(material, complete), 1, juice, now: 5);
        Assert.Equal((pieces, 0), (debris.Active(5), debris.Active(6)));
    }

    [Fact]
    public void What_one_frame_cannot_throw_waits_for_the_next_but_not_for_ever()
    {
        using var world = new World(new WorldSetup());
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        // Four bursts of 16 make 64 pieces, but one frame throws only 48, so the fourth burst
        // waits.
        for (var i = 0; i < 4; i++) debris.Emit(CreateBreak(MechanicBreakMaterial.Solid, true), 1, 1, now: 5);
        Assert.Equal((48, 1), (debris.Active(5), debris.Pending));
        debris.Tick(5.02f);
        Assert.Equal((64, 0), (debris.Active(5.02f), debris.Pending));

        // Three of the thirty bursts are thrown at once, and of the other 27 only 16 are kept
        // waiting.
        for (var i = 0; i < 30; i++) debris.Emit(CreateBreak(MechanicBreakMaterial.Solid, true), 1, 1, now: 9);
        Assert.Equal(16, debris.Pending);
        // After 0.2 seconds the queue is empty with just 48 pieces active, so the waiting bursts
        // were not all thrown late.
        debris.Tick(9.2f);
        Assert.Equal((0, 48), (debris.Pending, debris.Active(9.2f)));
    }

    /// <summary>Each kind of thing has its pictures on a sheet of its own.</summary>
    [Fact]
    public void Different_things_fall_into_shards_together()
    {
        using var picture = SKSurface.Create(new SKImageInfo(80, 40, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        using var _ = world.Enter();
        var debris = new MechanicDebris();
        world.Scenes.Root.Add(new SceneObject("camera") { Components = [new Camera { IsPreferredMain = true, Size = 2 }] });
        world.Scenes.Root.Add(new SceneObject("debris") { Components = [debris] });
        world.Stage.SetTarget(picture, null, new Vector2(80, 40));
        world.Step();
        // Makes sure that both halves are blank first, or the later check would prove nothing.
        Assert.False(IsAnythingSeen(0) || IsAnythingSeen(40));
        var now = (float)world.Clock.Time;
        // One thing breaks on each side of the centre, so each half of the picture answers for one
        // sprite.
        foreach (var (name, x) in ((string, float)[])[("item_01", -2), ("vase_body_0", 2)])
        {
            var broken = new BreakInfo(new MechanicSkin(), 7, IsDestroyed: true, world.Assets.Sprite(name), new Vector2(x, 0), (1, 1));
            debris.Emit(broken, 1, 1, now);
        }
        world.Run(0.1f);
        Assert.True(IsAnythingSeen(0) && IsAnythingSeen(40));

        // A half of 40 by 40 pixels in a single colour is empty; a second colour means that
        // something was drawn.
        bool IsAnythingSeen(int from)
        {
            using var seen = picture.Snapshot();
            using var pixels = seen.PeekPixels();
            return Enumerable.Range(0, 40 * 40).Select(i => pixels.GetPixelColor(from + i % 40, i / 40)).Distinct().Count() > 1;
        }
    }

    /// <summary>
    /// The stretch must be exactly zero at the start and at the full 0.16 seconds, negative early
    /// on and positive later.
    /// </summary>
    [Fact]
    public void A_hit_squashes_first_and_stretches_then() => Assert.Equal(
        [0, -1, 1, 0], new[] { 0, 0.02f, 0.1f, 0.16f }.Select(static elapsed => Math.Sign(MechanicDebris.HitStretch(elapsed, 0.16f))));
}
