namespace Tarnvik.LevelUi;

/// <summary>
/// Shows the living map by itself. The camera is as wide as the map, and follows the finger up and down.
/// The space bar or a second finger stops the life of the map, and starts it again.
/// </summary>
public sealed class LivingMapDemo(LivingMapController map) : Component, IUpdate
{
    private const int LandCount = 9;
    private const float WheelStep = 1.2f;

    private int? previousFrameRate;
    private Point fittedPixelSize;
    private float previousPointer;
    private bool dragging, twoTouches;

    public bool demoLimitTo30Fps { get; init; } = true;

    /// <summary>In world units, like the height. The map's lower edge lies at 0.</summary>
    public float mapWidth { get; init; } = 12.39f;

    public float mapHeight { get; init; } = 184.32f;

    public static void Build(SceneObject root)
    {
        World.Current.Assets.KeepOnlySheets(MapLands.SheetNames);
        var ground = root.Add(new SceneObject("map"));
        for (var land = 0; land < LandCount; land++) ground.Add(MapLands.CreateLand(land));
        var camera = new Camera();
        var map = LivingScenery.AddTo(ground, camera);
        root.Add(new SceneObject("map camera")
        {
            Components = [camera, new LivingMapDemo(map) { mapWidth = MapLands.LandSize.X, mapHeight = LandCount * MapLands.LandSize.Y }],
        });
    }

    public void Toggle() => map.SetMotion(!map.MotionEnabled);

    protected override void OnEnabled()
    {
        var stage = World.Current.Stage;
        previousFrameRate = stage.FrameRate;
        if (demoLimitTo30Fps) stage.FrameRate = 30;
        FitCamera();
    }

    protected override void OnDisabled()
    {
        if (demoLimitTo30Fps) World.Current.Stage.FrameRate = previousFrameRate;
    }

    public void Update()
    {
        if (fittedPixelSize != Screen.Current.PixelSize) FitCamera();
        var input = World.Current.Input;
        var two = input.TouchCount > 1;
        if (input.KeyPressed("Space") || (two && !twoTouches)) Toggle();
        twoTouches = two;

        var height = Object.Position.Y + input.Wheel * WheelStep;
        // The way to where it lets go belongs to the drag.
        if (dragging && !two) height += (input.Pointer.Y - previousPointer) * 2 * Camera.Size / MathF.Max(fittedPixelSize.Y, 1);
        previousPointer = input.Pointer.Y;
        dragging = input.PointerHeld() && !two;
        MoveCameraTo(height);
    }

    private Camera Camera => Get<Camera>()!;

    private void FitCamera()
    {
        fittedPixelSize = Screen.Current.PixelSize;
        Camera.Size = MathF.Min(mapHeight, mapWidth / MathF.Max(Camera.Aspect, 0.1f)) / 2;
        MoveCameraTo(Object.Position.Y);
    }

    private void MoveCameraTo(float height)
    {
        var size = Camera.Size;
        Object.Position = new Vector2(Object.Position.X, Math.Clamp(height, size, MathF.Max(size, mapHeight - size)));
    }
}
