/*
 * Scatters butterflies, clouds, balloons, glints and falling things over the level map and keeps
 * them near the camera. AddTo creates one scene object for each entry of itemsByLand, fills it
 * through AddThing, and hands the renderers and their motions to a LivingMapController. LateUpdate
 * then moves these few objects to the rows around the camera, so they serve a map of greater
 * height. It uses one index for itemsByLand and for the controller's backgrounds, so both must
 * keep the same order and length.
 */
using static Tarnvik.LevelUi.LivingMotionKind;

namespace Tarnvik.LevelUi;

/// <summary>What lives on the six lands of the map. Each land has one set of things, which moves to where that land is seen next.</summary>
public sealed class LivingScenery : Component, ILateUpdate
{
    private static readonly SettingsFile<LivingMapSettings> settingsFile = new("LivingMap");

    /// <summary>Above the ground, below the medallions.</summary>
    private const int SortingOrder = -50;

    private const string SnowColor = "#9CCBFF";

    /// <param name="X">In pixels of its land's picture, from the upper left corner.</param>
    private sealed record SceneryItem(
        string SpriteName, int X, int Y, float WidthInPixels, LivingMotion Motion, string Tint = "#FFFFFF", bool IsOptional = false);

    /// <summary>
    /// The number of entries also sets after how many rows a land's things may return. Falling
    /// things spread 44 pixels apart around the given X: three at 150 stand at 106, 150 and 194.
    /// </summary>
    private static readonly SceneryItem[][] itemsByLand =
    [
        [Butterfly(1, 400, 560), Butterfly(2, 610, 230), Glint(148, 215), Glint(565, 385), Cloud(2, 110, 70), .. FallingThings(150, 760, "#FFB3D9", 3)],
        [Butterfly(2, 130, 590), Butterfly(1, 420, 150), Balloon(620, 560), Cloud(3, 600, 40), .. FallingThings(110, 300, "#FF9A3C", 4)],
        [Butterfly(1, 390, 470), Glint(563, 400), Glint(233, 735), .. FallingThings(80, 440, "#FF90BE", 3), .. FallingThings(640, 270, "#FF90BE", 3)],
        [Glint(546, 150), Glint(355, 95), Glint(410, 430), Glint(290, 180), Balloon(110, 640), Cloud(2, 620, 600)],
        [Glint(152, 322), Glint(560, 677), Balloon(90, 560), Cloud(2, 520, 480), .. FallingThings(200, 420, SnowColor, 6), .. FallingThings(560, 560, SnowColor, 6)],
        [Glint(90, 230), Glint(620, 330), Glint(300, 470), Glint(420, 110), Cloud(1, 90, 120), Balloon(630, 440), Butterfly(2, 440, 720)],
    ];

    private readonly Camera camera;
    private readonly LivingMapController map;

    private LivingScenery(Camera camera, LivingMapController map)
    {
        this.camera = camera;
        this.map = map;
    }

    /// <summary>
    /// The map and the board camera must exist by now, as neither is checked for null.
    /// </summary>
    public static void Build(LevelSceneContext stage) => AddTo(stage.Manager.LevelsMap!, stage.Manager.BoardCamera!);

    public static LivingMapController AddTo(SceneObject ground, Camera camera)
    {
        var root = new SceneObject("LivingMap");
        List<LivingMapController.Tile> tiles = [];
        List<LivingMapController.Element> elements = [];
        foreach (var things in itemsByLand)
        {
            var land = root.Add(new SceneObject($"life {tiles.Count + 1}"));
            tiles.Add(new(land, MapLands.LandSize));
            // The land is already in the list, so the count passed on is its number from 1, not
            // its index.
            foreach (var thing in things) elements.Add(new(AddThing(thing, land), tiles.Count, thing.Motion, thing.IsOptional));
        }
        var map = root.Add(new LivingMapController(settingsFile.Value, camera) { backgrounds = tiles, elements = elements });
        root.Add(new LivingScenery(camera, map));
        ground.Add(root);
        return map;
    }

    public void LateUpdate()
    {
        // Row 0 has its centre at half a land's height, so half a land is taken off to make that
        // centre 0.
        var seen = camera.Object.WorldPosition.Y / MapLands.LandSize.Y - 0.5f;
        for (var land = 0; land < itemsByLand.Length; land++)
        {
            // Picks the row nearest to the camera among land, land + 6, land + 12 and so on. With
            // seen at 7.2, land 1 goes to row 7 and land 4 to row 10, and together the six fill
            // rows 5 to 10 without a gap.
            var row = land + itemsByLand.Length * MathF.Round((seen - land) / itemsByLand.Length);
            map.backgrounds[land].Center.Position = new Vector2(0, (row + 0.5f) * MapLands.LandSize.Y);
        }
    }

    private static Renderer AddThing(SceneryItem thing, SceneObject land)
    {
        var sprite = World.Current.Assets.Sprite(thing.SpriteName);
        // A world unit is 100 pixels, so a width of 58 means 0.58 units, and a sprite 1.16 units
        // wide gets a scale of 0.5.
        var scale = thing.WidthInPixels / 100 / sprite.WorldSize.X;
        var renderer = new SpriteRenderer { Sprite = sprite, Color = Color.Hex(thing.Tint), Order = SortingOrder };

        // The motion owns the scale of what it moves, so the size is set around it, and is the unit of its ways.
        land.Add(new SceneObject(thing.SpriteName)
        {
            Position = new Vector2(thing.X / 100f - MapLands.LandSize.X / 2, MapLands.LandSize.Y / 2 - thing.Y / 100f),
            Scale = new Vector2(scale),
            Children = [new SceneObject("moving") { Components = [renderer] }],
        });
        return renderer;
    }

    /// <summary>So that no two things keep time.</summary>
    private static float PhaseAt(int x, int y) => (x * 7 + y * 13) % 63 / 10f;

    /// <summary>
    /// The phase follows from the position, from 0 to 6.2 radians, so moving a thing also changes
    /// where its cycle starts.
    /// </summary>
    private static SceneryItem Butterfly(int kind, int x, int y) =>
        new($"butterfly_{kind}", x, y, 58, new(Flutter, period: 9, angle: 22, dx: 1.5f, dy: 0.6f, PhaseAt(x, y), pause: 0.5f));

    private static SceneryItem Cloud(int kind, int x, int y) =>
        new($"cloud_{kind}", x, y, 170, new(Sway, period: 17, dx: 0.5f, dy: 0.08f, phase: PhaseAt(x, y)), "#FFFFFFE0");

    private static SceneryItem Balloon(int x, int y) =>
        new("balloon", x, y, 96, new(Sway, period: 7, angle: 4, dx: 0.25f, dy: 0.35f, PhaseAt(x, y)));

    private static SceneryItem Glint(int x, int y) =>
        new("star_glint", x, y, 58, new(Pulse, period: 1.8f, angle: 25, phase: PhaseAt(x, y)), IsOptional: true);

    /// <summary>Petals, leaves or snow.</summary>
    private static IEnumerable<SceneryItem> FallingThings(int x, int y, string tint, int count) => Enumerable.Range(0, count).Select(i => new SceneryItem(
        "confetti_3", x + (2 * i - count + 1) * 22, y + i % 3 * 30, 26,
        new(Drift, period: 5 + i % 3, angle: 70, dx: 0.4f, dy: 2.4f, phase: PhaseAt(x + i * 37, y)), tint));
}
