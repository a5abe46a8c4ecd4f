using static Tarnvik.LevelUi.SceneryMotionKind;

namespace Tarnvik.LevelUi;

/// <summary>Adds moving objects to the map, such as butterflies, clouds and snow.</summary>
public sealed class AnimatedMapScenery : Component, ILateUpdate
{
    private static readonly SettingsFile<SceneryAnimationSettings> settingsFile = new("LivingMap");

    /// <summary>Draws the moving objects in front of the ground, but behind the level buttons.</summary>
    private const int SortingOrder = -50;

    private const string SnowColor = "#9CCBFF";

    /// <summary>An object that moves on the map.</summary>
    /// <param name="X">The horizontal position in pixels, from the left edge of the background image.</param>
    /// <param name="Y">The vertical position in pixels, from the top of the background image.</param>
    private sealed record SceneryItem(
        string SpriteName, int X, int Y, float WidthInPixels, SceneryMotion Motion, string Tint = "#FFFFFF", bool IsOptional = false);

    private static readonly SceneryItem[][] itemsByTile =
    [
        [CreateButterfly(1, 400, 560), CreateButterfly(2, 610, 230), CreateSparkle(148, 215), CreateSparkle(565, 385), CreateCloud(2, 110, 70),
            .. CreateFallingItems(150, 760, "#FFB3D9", 3)],
        [CreateButterfly(2, 130, 590), CreateButterfly(1, 420, 150), CreateBalloon(620, 560), CreateCloud(3, 600, 40),
            .. CreateFallingItems(110, 300, "#FF9A3C", 4)],
        [CreateButterfly(1, 390, 470), CreateSparkle(563, 400), CreateSparkle(233, 735), .. CreateFallingItems(80, 440, "#FF90BE", 3),
            .. CreateFallingItems(640, 270, "#FF90BE", 3)],
        [CreateSparkle(546, 150), CreateSparkle(355, 95), CreateSparkle(410, 430), CreateSparkle(290, 180), CreateBalloon(110, 640), CreateCloud(2, 620, 600)],
        [CreateSparkle(152, 322), CreateSparkle(560, 677), CreateBalloon(90, 560), CreateCloud(2, 520, 480), .. CreateFallingItems(200, 420, SnowColor, 6),
            .. CreateFallingItems(560, 560, SnowColor, 6)],
        [CreateSparkle(90, 230), CreateSparkle(620, 330), CreateSparkle(300, 470), CreateSparkle(420, 110), CreateCloud(1, 90, 120), CreateBalloon(630, 440),
            CreateButterfly(2, 440, 720)],
    ];

    private readonly Camera mapCamera;
    private readonly LivingMapController map;

    private AnimatedMapScenery(Camera camera, LivingMapController map)
    {
        this.mapCamera = camera;
        this.map = map;
    }

    public static void Build(LevelMapUi levelMapUi) => AddToMap(levelMapUi.Manager.LevelsMap!, levelMapUi.Manager.BoardCamera!);

    public static LivingMapController AddToMap(SceneObject mapObject, Camera camera)
    {
        var root = new SceneObject("LivingMap");
        List<LivingMapController.MapTile> tiles = [];
        List<LivingMapController.Element> elements = [];
        foreach (var items in itemsByTile)
        {
            var land = root.Add(new SceneObject($"life {tiles.Count + 1}"));
            tiles.Add(new(land, MapLandscape.TileSize));
            foreach (var item in items) elements.Add(new(AddItem(item, land), tiles.Count, item.Motion, item.IsOptional));
        }
        var map = root.Add(new LivingMapController(settingsFile.Value, camera) { backgrounds = tiles, elements = elements });
        root.Add(new AnimatedMapScenery(camera, map));
        mapObject.Add(root);
        return map;
    }

    public void LateUpdate()
    {
        var visibleLand = mapCamera.Object.WorldPosition.Y / MapLandscape.TileSize.Y - 0.5f;
        for (var land = 0; land < itemsByTile.Length; land++)
        {
            var row = land + itemsByTile.Length * MathF.Round((visibleLand - land) / itemsByTile.Length);
            // The background images repeat along the road, but their moving objects exist only once. Move the objects to the image nearest to the camera.
            map.backgrounds[land].Center.Position = new Vector2(0, (row + 0.5f) * MapLandscape.TileSize.Y);
        }
    }

    private static Renderer AddItem(SceneryItem item, SceneObject tileObject)
    {
        var sprite = World.Current.Assets.GetSprite(item.SpriteName);
        var scale = item.WidthInPixels / 100 / sprite.WorldSize.X;
        var renderer = new SpriteRenderer { Sprite = sprite, Color = Color.FromHex(item.Tint), OrderInLayer = SortingOrder };

        // Set the size on a parent object, because the animation overwrites the scale of the moving object. This also scales how far the object moves.
        tileObject.Add(new SceneObject(item.SpriteName)
        {
            Position = new Vector2(item.X / 100f - MapLandscape.TileSize.X / 2, MapLandscape.TileSize.Y / 2 - item.Y / 100f),
            Scale = new Vector2(scale),
            Children = [new SceneObject("moving") { Components = [renderer] }],
        });
        return renderer;
    }

    /// <summary>Gives each object a different starting point in its animation, so that the objects don't all move in sync.</summary>
    private static float CalculateAnimationPhase(int x, int y) => (x * 7 + y * 13) % 63 / 10f;

    private static SceneryItem CreateButterfly(int variant, int x, int y) =>
        new($"butterfly_{variant}", x, y, 58, new(Flutter, period: 9, angle: 22, dx: 1.5f, dy: 0.6f, CalculateAnimationPhase(x, y), pause: 0.5f));

    private static SceneryItem CreateCloud(int variant, int x, int y) =>
        new($"cloud_{variant}", x, y, 170, new(Sway, period: 17, dx: 0.5f, dy: 0.08f, phase: CalculateAnimationPhase(x, y)), "#FFFFFFE0");

    private static SceneryItem CreateBalloon(int x, int y) =>
        new("balloon", x, y, 96, new(Sway, period: 7, angle: 4, dx: 0.25f, dy: 0.35f, CalculateAnimationPhase(x, y)));

    private static SceneryItem CreateSparkle(int x, int y) =>
        new("star_glint", x, y, 58, new(Pulse, period: 1.8f, angle: 25, phase: CalculateAnimationPhase(x, y)), IsOptional: true);

    /// <summary>Creates small falling objects. They all use the same sprite, but look like petals, leaves or snowflakes, depending on the colour.</summary>
    private static IEnumerable<SceneryItem> CreateFallingItems(int x, int y, string tint, int count) => Enumerable.Range(0, count).Select(i => new SceneryItem(
        "confetti_3", x + (2 * i - count + 1) * 22, y + i % 3 * 30, 26,
        new(Drift, period: 5 + i % 3, angle: 70, dx: 0.4f, dy: 2.4f, phase: CalculateAnimationPhase(x + i * 37, y)), tint));
}
