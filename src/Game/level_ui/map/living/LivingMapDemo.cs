namespace Tarnvik.LevelUi;

/// <summary>
/// Shows the living map by itself. The camera is as wide as the map, and follows the finger up and down.
/// The space bar or a second finger stops the life of the map, and starts it again.
/// </summary>
public sealed class LivingMapDemo(LivingMapController map) : Component, IUpdate
{
    private const int Lands = 9;
    private const float WheelStep = 1.2f;

    private int? oldRate;
    private Point fitted;
    private float previousPointer;
    private bool dragging, twoTouches;

    public bool demoLimitTo30Fps { get; init; } = true;

    /// <summary>In world units, like the height. The map's lower edge lies at 0.</summary>
    public float mapWidth { get; init; } = 12.39f;

    public float mapHeight { get; init; } = 184.32f;

    public static void Build(SceneObject root)
    {
        World.Current.Assets.Keep(MapLands.Sheets);
        var ground = root.Add(new SceneObject("map"));
        for (var land = 0; land < Lands; land++) ground.Add(MapLands.LandAt(land));
        var camera = new Camera();
        var map = LivingScenery.AddTo(ground, camera);
        root.Add(new SceneObject("map camera")
        {
            Components = [camera, new LivingMapDemo(map) { mapWidth = MapLands.Size.X, mapHeight = Lands * MapLands.Size.Y }],
        });
    }

    public void Toggle() => map.SetMotion(!map.MotionEnabled);

    protected override void OnEnabled()
    {
        var stage = World.Current.Stage;
        oldRate = stage.Rate;
        if (demoLimitTo30Fps) stage.Rate = 30;
        Fit();
    }

    protected override void OnDisabled()
    {
        if (demoLimitTo30Fps) World.Current.Stage.Rate = oldRate;
    }

    public void Update()
    {
        if (fitted != Screen.Current.Pixels) Fit();
        var input = World.Current.Input;
        var two = input.Touches > 1;
        if (input.KeyPressed("Space") || (two && !twoTouches)) Toggle();
        twoTouches = two;

        var height = Object.Position.Y + input.Wheel * WheelStep;
        // The way to where it lets go belongs to the drag.
        if (dragging && !two) height += (input.Pointer.Y - previousPointer) * 2 * Camera.Size / MathF.Max(fitted.Y, 1);
        previousPointer = input.Pointer.Y;
        dragging = input.Held() && !two;
        LookAt(height);
    }

    private Camera Camera => Get<Camera>()!;

    private void Fit()
    {
        fitted = Screen.Current.Pixels;
        Camera.Size = MathF.Min(mapHeight, mapWidth / MathF.Max(Camera.Aspect, 0.1f)) / 2;
        LookAt(Object.Position.Y);
    }

    private void LookAt(float height)
    {
        var size = Camera.Size;
        Object.Position = new Vector2(Object.Position.X, Math.Clamp(height, size, MathF.Max(size, mapHeight - size)));
    }
}
