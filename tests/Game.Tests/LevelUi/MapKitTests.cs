/*
 * Checks the living map's motion and its demonstration, the hill that the rolling map's road fades
 * over, and the rolling map's swipes and level choice. Tests with a scene enter a world and
 * advance it by hand, so time passes only where they say so. The using declarations end in reverse
 * order, which leaves the world before it is disposed. Motion and hill are computed from their
 * arguments and need no world.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class MapKitTests
{
    [Fact]
    public void Only_what_is_seen_lives_and_it_makes_no_garbage()
    {
        using var game = new TestLevel(SpecialPieceBoard.LevelFileText);
        using var _ = game.World.Enter();
        var map = game.World.Scenes.AllComponents<LivingMapController>().Single();
        // With motion off for a second the elements rest; one Update after switching it on must
        // already move those on tiles 1, 2 and 6, found in that order.
        map.SetMotion(false);
        game.World.Run(1);
        map.SetMotion(true);
        map.Update();
        Assert.Equal([1, 2, 6], Moved().Select(static element => element.tile).Distinct());

        // The counter covers this thread only, and the Update above has already run, so one-time
        // allocations of a first call stay out of the measure.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 600; frame++) map.Update();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        map.SetMotion(false);
        Assert.Empty(Moved());

        map.SetLowPowerMode(true);
        // A renderer is off exactly when its element is optional or is a drifting one at an odd
        // index: a drifting one at index 3 goes dark, at index 4 it stays unless optional.
        Assert.All(map.elements.Index(), static one => Assert.Equal(
            one.Item.optional || (one.Item.motion.kind == LivingMotionKind.Drift && one.Index % 2 == 1), !one.Item.renderer.Enabled));

        IEnumerable<LivingMapController.Element> Moved() =>
            map.elements.Where(static element => element.target.Position != element.restPosition || element.target.Rotation != 0);
    }

    [Fact]
    public void The_demonstration_fits_the_map_follows_one_finger_and_stops_its_life_with_two()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        Screen.Current.PixelSize = (1080, 1920);
        var camera = new Camera();
        var map = new LivingMapController(new LivingMapSettings(), camera) { backgrounds = [], elements = [] };
        var scene = world.Scenes.Add(new SceneObject("demo") { Components = [camera, map, new LivingMapDemo(map)] });
        world.Step();
        Assert.Equal(11.01f, camera.Size, 0.01f);
        Assert.Equal(camera.Size, scene.Position.Y);
        Assert.Equal(30, world.Stage.FrameRate);

        world.Input.PostPointer(new(500, 400));
        Touch(isDown: true);
        // Size is half the height of the view, so 960 of 1920 pixels move the scene by one Size,
        // from Size to twice Size.
        world.Input.PostPointer(new(500, 400 + 960));
        world.Step();
        Assert.Equal(camera.Size * 2, scene.Position.Y, 0.01f);

        // The second finger switches the motion off and keeps the pointer from dragging. Setting
        // it down anew switches the motion on again, and so does the space key in turn.
        Touch(isDown: true);
        world.Input.PostPointer(new(500, 400));
        world.Run(1);
        Assert.False(map.MotionEnabled);
        Assert.Equal(camera.Size * 2, scene.Position.Y, 0.01f);
        Touch(isDown: false);
        Touch(isDown: true);
        Assert.True(map.MotionEnabled);
        world.Input.PostKey("Space", isDown: true);
        world.Input.PostWheel(1000);
        world.Run(1);
        Assert.False(map.MotionEnabled);
        // The huge wheel turn is cut off where the upper edge of the view, one Size above the
        // scene, meets 184.32.
        Assert.Equal(184.32f - camera.Size, scene.Position.Y, 0.01f);

        scene.Destroy();
        Assert.Null(world.Stage.FrameRate);

        void Touch(bool isDown)
        {
            world.Input.PostFinger(isDown);
            if (isDown) world.Input.PostButton(PointerButton.Primary, isDown: true);
            world.Step();
        }
    }

    /// <summary>
    /// The offset runs evenly from -dy to dy and then starts over: 3 s of 4 give -2 + 4 × 3/4 = 1,
    /// and 5 s are 1 s into the second round, -2 + 4 × 1/4 = -1.
    /// </summary>
    [Theory]
    [InlineData(0, -2)]
    [InlineData(3, 1)]
    [InlineData(5, -1)]
    public void What_drifts_falls_its_way_once_a_period(double seconds, float down) =>
        Assert.Equal(down, new LivingMotion(LivingMotionKind.Drift, period: 4, dy: 2).PoseAt(seconds).Offset.Y, 0.001);

    [Theory]
    [InlineData(1750, false, 0)]
    [InlineData(1700, true, 0.21)]
    [InlineData(1600, true, 0.98)]
    public void The_road_fades_over_the_top_of_the_hill(float along, bool visible, float alpha)
    {
        var hill = new RollingHill(0, (600, 960), 1100, 0.86f);
        Assert.Equal(visible, hill.Visible(along));
        Assert.Equal(alpha, hill.FadeAt(along), 0.01);
    }

    [Fact]
    public void A_swipe_rolls_on_and_stops_and_only_open_levels_can_be_chosen()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        var map = RollingMap2D.Build(new RollingMapSettings(), 120);
        world.Scenes.Add(new Canvas("map") { Children = [map.Object] });
        Assert.Equal(220, map.Scroll);

        Swipe(100);
        // Where the roll ends is checked as a range, 840 to 910. The swipe back would carry on
        // past the start and must stop at exactly 0.
        Assert.InRange(map.Scroll, 440 + 400, 440 + 470);
        Assert.Equal(901 * 4, ((MapGroundGraphic)map.View.Children[0]).Mesh.VertexCount);
        Swipe(-400);
        Assert.Equal(0, map.Scroll);

        List<int> chosen = [];
        map.onLevelSelected.Add(chosen.Add);
        // 0 and 121 lie outside the 120 levels and 8 is not open yet; they must raise no event and
        // throw nothing.
        foreach (var level in (int[])[0, 7, 8, 121]) map.SelectLevel(level);
        Assert.Equal([7], chosen);

        void Swipe(float down)
        {
            map.DragBegin(new Touch((360, 600), (360, 600), default));
            map.Drag(new Touch((360, 600 + down), (360, 600), (0, down)));
            map.DragEnd(default);
            world.Run(3);
        }
    }
}
