namespace Tarnvik.LevelUi;

/// <summary>Gives the small things of a map a life of their own: some times a second, and only on the tiles that can be seen.</summary>
public sealed class LivingMapController(SceneryAnimationSettings settings, Camera mapCamera) : Component, IUpdate
{
    private const int MinUpdatesPerSecond = 15;

    /// <summary>What stands on a tile reaches so far over its edge.</summary>
    private const float TileOverhangDistance = 2;

    private double elapsed;
    private float accumulator;
    private bool lowPowerMode = settings.lowPowerMode, mapVisible = true;

    /// <summary>A tile of the map: an object in its middle, and its size.</summary>
    public sealed record MapTile(SceneObject Center, Vector2 Size);

    /// <param name="tile">The one it stands on, counted from 1. On any other number it never moves.</param>
    /// <param name="optional">Left out to save power.</param>
    public sealed record Element(Renderer renderer, int tile, SceneryMotion motion, bool optional = false)
    {
        public SceneObject target => renderer.Object;
        public Vector2 restPosition { get; } = renderer.Object.Position;
    }

    public required IReadOnlyList<MapTile> backgrounds { get; init; }
    public required IReadOnlyList<Element> elements { get; init; }

    public bool MotionEnabled { get; private set; } = settings.motion;

    /// <summary>Off, everything goes back to rest; on, it goes on where it was.</summary>
    public void SetMotion(bool isEnabled)
    {
        MotionEnabled = isEnabled;
        accumulator = 1;
        if (isEnabled) return;
        foreach (var element in elements) ApplyPose(element, new SceneryPose(default, 0, Vector2.One));
    }

    public void SetLowPowerMode(bool isEnabled)
    {
        lowPowerMode = isEnabled;
        RefreshVisibility();
    }

    public void SetMapVisible(bool isVisible)
    {
        mapVisible = isVisible;
        accumulator = 1;
        RefreshVisibility();
    }

    public void RefreshVisibility()
    {
        for (var i = 0; i < elements.Count; i++) elements[i].renderer.Enabled = mapVisible && IsElementEnabled(i);
    }

    protected override void OnEnabled() => SetMapVisible(true);

    public void Update()
    {
        if (!MotionEnabled || !mapVisible) return;
        var seconds = World.Current.Clock.RealDeltaTime;
        elapsed += seconds;
        accumulator += seconds;
        var interval = 1f / Math.Max(settings.updatesPerSecond, MinUpdatesPerSecond);
        if (accumulator < interval) return;
        accumulator %= interval;

        var view = mapCamera.VisibleWorldArea;
        for (var i = 0; i < elements.Count; i++)
        {
            var element = elements[i];
            if (IsElementEnabled(i) && IsTileVisible(element.tile, view)) ApplyPose(element, element.motion.GetPose(elapsed));
        }
    }

    /// <summary>To save power, every second drifting thing goes too.</summary>
    private bool IsElementEnabled(int elementIndex) =>
        !lowPowerMode || (!elements[elementIndex].optional && (elements[elementIndex].motion.kind != SceneryMotionKind.Drift || elementIndex % 2 == 0));

    private bool IsTileVisible(int tileNumber, (Vector2 Low, Vector2 High) view)
    {
        if (tileNumber < 1 || tileNumber > backgrounds.Count) return false;
        var (middle, size) = backgrounds[tileNumber - 1];
        var distance = Vector2.Abs(middle.WorldPosition - (view.Low + view.High) / 2) - (size + view.High - view.Low) / 2;
        return distance is { X: <= TileOverhangDistance, Y: <= TileOverhangDistance };
    }

    private void ApplyPose(Element element, SceneryPose pose)
    {
        element.target.Position = element.restPosition + new Vector2(pose.Offset.X, -pose.Offset.Y) * settings.intensity;
        element.target.Rotation = -pose.Degrees * settings.intensity;
        element.target.Scale = pose.Scale;
    }
}

public sealed record SceneryAnimationSettings
{
    public bool motion { get; init; } = true;
    public bool lowPowerMode { get; init; }

    /// <summary>Scales how far things move and turn.</summary>
    public float intensity { get; init; } = 1;

    public int updatesPerSecond { get; init; } = 30;
}
