/*
 * Tests the animated map at several levels: the controller that moves decorations, the demo that
 * steers it by touch and keys, and the calculations for drifting, fading and scrolling. The larger
 * tests build a world, enter it and advance it by hand, so input has an effect once frames have
 * run. The smaller ones call the motion or projection directly with fixed numbers.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class AnimatedMapTests
{
    [Fact]
    public void Only_visible_map_decorations_move_and_they_allocate_no_memory()
    {
        using var game = new TestLevel(SpecialPieceTestBoard.LevelFileText);
        using var _ = game.World.Enter();
        var map = game.World.Scenes.GetAllComponents<LivingMapController>().Single();
        // Motion is stopped and started again so that the following Update is the one whose effect
        // is measured from the rest positions.
        map.SetMotion(false);
        game.World.RunForSeconds(1);
        map.SetMotion(true);
        map.Update();
        Assert.Equal([1, 2, 6], FindMovedElements().Select(static element => element.tile).Distinct());

        // Update has already run once, so work done on its first call stays out of the
        // measurement. The 600 calls together must not allocate a single byte on this thread.
        var allocatedBytesBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 600; frame++) map.Update();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - allocatedBytesBefore);

        map.SetMotion(false);
        Assert.Empty(FindMovedElements());

        map.SetLowPowerMode(true);
        // The renderer must be off exactly for optional elements and for drifting ones at odd
        // indices: a drifting element that isn't optional is hidden at index 3 but shown at index
        // 2.
        Assert.All(map.elements.Index(), static candidate => Assert.Equal(
            candidate.Item.optional || (candidate.Item.motion.kind == SceneryMotionKind.Drift && candidate.Index % 2 == 1), !candidate.Item.renderer.Enabled));

        IEnumerable<LivingMapController.Element> FindMovedElements() =>
            map.elements.Where(static element => element.target.Position != element.restPosition || element.target.Rotation != 0);
    }

    [Fact]
    public void In_the_map_demo_one_finger_scrolls_and_two_fingers_stop_the_animation()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        Screen.Current.SizeInPixels = (1080, 1920);
        var camera = new Camera();
        var map = new LivingMapController(new SceneryAnimationSettings(), camera) { backgrounds = [], elements = [] };
        var scene = world.Scenes.Add(new SceneObject("demo") { Components = [camera, map, new LivingMapDemo(map)] });
        world.RunFrame();
        Assert.Equal(11.01f, camera.HalfHeight, 0.01f);
        Assert.Equal(camera.HalfHeight, scene.Position.Y);
        Assert.Equal(30, world.WorldRenderer.MaxFrameRate);

        world.Input.PostPointerPosition(new(500, 400));
        Touch(isDown: true);
        // 960 of 1920 pixels is half the screen, which equals one HalfHeight, so the position goes
        // from one to two HalfHeights.
        world.Input.PostPointerPosition(new(500, 400 + 960));
        world.RunFrame();
        Assert.Equal(camera.HalfHeight * 2, scene.Position.Y, 0.01f);

        // The first finger has not been lifted, so this is the second one. The pointer then moves
        // back by 960 pixels, yet the position must stay.
        Touch(isDown: true);
        world.Input.PostPointerPosition(new(500, 400));
        world.RunForSeconds(1);
        Assert.False(map.MotionEnabled);
        Assert.Equal(camera.HalfHeight * 2, scene.Position.Y, 0.01f);
        // One finger goes and comes back, and the animation must be running again after that.
        Touch(isDown: false);
        Touch(isDown: true);
        Assert.True(map.MotionEnabled);
        world.Input.PostKey("Space", isDown: true);
        world.Input.PostWheelMovement(1000);
        world.RunForSeconds(1);
        Assert.False(map.MotionEnabled);
        // The large wheel movement runs into the upper limit, where the position is 184.32 less
        // the HalfHeight.
        Assert.Equal(184.32f - camera.HalfHeight, scene.Position.Y, 0.01f);

        scene.Destroy();
        // The demo's limit of 30 frames must go away with its scene.
        Assert.Null(world.WorldRenderer.MaxFrameRate);

        void Touch(bool isDown)
        {
            // Lifting a finger posts the touch event without releasing the button. The frame at
            // the end makes the world take in the input before the next step.
            world.Input.PostTouchEvent(isDown);
            if (isDown) world.Input.PostButton(PointerButton.Primary, isDown: true);
            world.RunFrame();
        }
    }

    /// <summary>
    /// With a period of 4 and a dy of 2 the offset climbs from -2 by 1 a second and then starts
    /// over: 3 seconds give 1, and 5 seconds are like 1 second and give -1.
    /// </summary>
    [Theory]
    [InlineData(0, -2)]
    [InlineData(3, 1)]
    [InlineData(5, -1)]
    public void The_movement_of_a_drifting_map_decoration_loops(double seconds, float expectedOffsetY) =>
        Assert.Equal(expectedOffsetY, new SceneryMotion(SceneryMotionKind.Drift, period: 4, dy: 2).GetPose(seconds).Offset.Y, 0.001);

    /// <summary>
    /// The nearer the point on the road, the more opaque it is; at 1750 it has vanished and also
    /// counts as not visible.
    /// </summary>
    [Theory]
    [InlineData(1750, false, 0)]
    [InlineData(1700, true, 0.21)]
    [InlineData(1600, true, 0.98)]
    public void The_road_on_the_map_fades_out_at_the_top_of_the_hill(float distanceAlongRoad, bool isVisible, float expectedOpacity)
    {
        var hill = new RollingMapProjection(0, (600, 960), 1100, 0.86f);
        Assert.Equal(isVisible, hill.Visible(distanceAlongRoad));
        Assert.Equal(expectedOpacity, hill.FadeAt(distanceAlongRoad), 0.01);
    }

    [Fact]
    public void The_map_keeps_scrolling_after_a_swipe_and_only_unlocked_levels_can_be_chosen()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        var map = RollingMap2D.Build(new RollingMapSettings(), 120);
        world.Scenes.Add(new Canvas("map") { Children = [map.Object] });
        Assert.Equal(220, map.Scroll);

        Swipe(100);
        // The map starts at 220, and a drag of 100 carries it past 840, so most of the way comes
        // from the movement after release.
        Assert.InRange(map.Scroll, 440 + 400, 440 + 470);
        Assert.Equal(901 * 4, ((MapGroundGraphic)map.View.Children[0]).Mesh.VertexCount);
        Swipe(-400);
        // The swipe back would go below the start of the map, and the scroll stops at 0.
        Assert.Equal(0, map.Scroll);

        List<int> chosenLevels = [];
        map.onLevelSelected.Add(chosenLevels.Add);
        // Of these, 7 alone may be reported: 0 and 121 lie outside the 120 levels, and 8 is not
        // unlocked yet.
        foreach (var level in (int[])[0, 7, 8, 121]) map.SelectLevel(level);
        Assert.Equal([7], chosenLevels);

        void Swipe(float dragDistanceY)
        {
            map.HandleDragStart(new Touch((360, 600), (360, 600), default));
            map.Drag(new Touch((360, 600 + dragDistanceY), (360, 600), (0, dragDistanceY)));
            map.HandleDragEnd(default);
            // Gives the movement after release time to run out, so that the scroll position read
            // next is at rest.
            world.RunForSeconds(3);
        }
    }
}
