namespace Tarnvik.LevelUi;

/// <summary>Animates small objects on the map, such as butterflies. To save power, only visible objects move, and not in every frame.</summary>
public sealed class LivingMapController(SceneryAnimationSettings settings, Camera mapCamera) : Component, IUpdate
{
    private const int MinUpdatesPerSecond = 15;

    /// <summary>The distance by which objects may extend beyond the edge of their tile, in world units.</summary>
    private const float TileOverhangDistance = 2;

    private double elapsed;
    private float accumulator;
    private bool lowPowerMode = settings.lowPowerMode, mapVisible = true;

    /// <summary>A rectangular part of the map. Its size is in world units.</summary>
    public sealed record MapTile(SceneObject Center, Vector2 Size);

    /// <param name="tile">The number of the tile on which the object stands, starting at 1. The object only moves while this tile is visible.</param>
    /// <param name="optional">If true, the object is hidden in low power mode.</param>
    public sealed record Element(Renderer renderer, int tile, SceneryMotion motion, bool optional = false)
    {
        public SceneObject target => renderer.Object;
        public Vector2 restPosition { get; } = renderer.Object.Position;
    }

    public required IReadOnlyList<MapTile> backgrounds { get; init; }
    public required IReadOnlyList<Element> elements { get; init; }

    public bool MotionEnabled { get; private set; } = settings.motion;

    /// <summary>Starts or stops all animations. Stopped objects return to their rest positions. Restarted animations continue where they were.</summary>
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

    /// <summary>Scales how far objects move and turn. 1 is normal.</summary>
    public float intensity { get; init; } = 1;

    public int updatesPerSecond { get; init; } = 30;
}
