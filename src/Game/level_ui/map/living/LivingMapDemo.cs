namespace Tarnvik.LevelUi;

/// <summary>A demo of the animated map. The space bar or a second finger stops and restarts the animations.</summary>
public sealed class LivingMapDemo(LivingMapController map) : Component, IUpdate
{
    private const int TileCount = 9;
    private const float WheelStep = 1.2f;

    private int? previousFrameRate;
    private Point fittedPixelSize;
    private float previousPointer;
    private bool dragging, twoTouches;

    public bool demoLimitTo30Fps { get; init; } = true;

    /// <summary>The width and height of the map, in world units. The lower edge of the map is at Y = 0.</summary>
    public float mapWidth { get; init; } = 12.39f;

    public float mapHeight { get; init; } = 184.32f;

    public static void Build(SceneObject root)
    {
        World.Current.Assets.ReplaceLoadedSpriteSheets(MapLandscape.SpriteSheetNames);
        var mapObject = root.Add(new SceneObject("map"));
        for (var land = 0; land < TileCount; land++) mapObject.Add(MapLandscape.CreateTile(land));
        var camera = new Camera();
        var map = AnimatedMapScenery.AddToMap(mapObject, camera);
        root.Add(new SceneObject("map camera")
        {
            Components = [camera, new LivingMapDemo(map) { mapWidth = MapLandscape.TileSize.X, mapHeight = TileCount * MapLandscape.TileSize.Y }],
        });
    }

    public void Toggle() => map.SetMotion(!map.MotionEnabled);

    protected override void OnEnabled()
    {
        var stage = World.Current.WorldRenderer;
        previousFrameRate = stage.MaxFrameRate;
        if (demoLimitTo30Fps) stage.MaxFrameRate = 30;
        FitCamera();
    }

    protected override void OnDisabled()
    {
        if (demoLimitTo30Fps) World.Current.WorldRenderer.MaxFrameRate = previousFrameRate;
    }

    public void Update()
    {
        if (fittedPixelSize != Screen.Current.SizeInPixels) FitCamera();
        var input = World.Current.Input;
        var hasTwoTouches = input.TouchCount > 1;
        if (input.WasKeyPressed("Space") || (hasTwoTouches && !twoTouches)) Toggle();
        twoTouches = hasTwoTouches;

        var cameraY = Object.Position.Y + input.WheelMovement * WheelStep;
        // Move the map before checking whether the pointer was released. Otherwise, the last part of the drag would be lost.
        if (dragging && !hasTwoTouches) cameraY += (input.PointerPosition.Y - previousPointer) * 2 * Camera.HalfHeight / MathF.Max(fittedPixelSize.Y, 1);
        previousPointer = input.PointerPosition.Y;
        dragging = input.IsPointerHeld() && !hasTwoTouches;
        MoveCameraTo(cameraY);
    }

    private Camera Camera => Get<Camera>()!;

    private void FitCamera()
    {
        fittedPixelSize = Screen.Current.SizeInPixels;
        Camera.HalfHeight = MathF.Min(mapHeight, mapWidth / MathF.Max(Camera.AspectRatio, 0.1f)) / 2;
        MoveCameraTo(Object.Position.Y);
    }

    private void MoveCameraTo(float cameraY)
    {
        var size = Camera.HalfHeight;
        Object.Position = new Vector2(Object.Position.X, Math.Clamp(cameraY, size, MathF.Max(size, mapHeight - size)));
    }
}
