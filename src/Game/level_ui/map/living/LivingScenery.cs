using static Tarnvik.LevelUi.LivingKind;

namespace Tarnvik.LevelUi;

/// <summary>What lives on the six lands of the map. Each land has one set of things, which moves to where that land is seen next.</summary>
public sealed class LivingScenery : Component, ILateUpdate
{
    private static readonly Tuned<LivingMapSettings> settings = new("LivingMap");

    /// <summary>Above the ground, below the medallions.</summary>
    private const int Order = -50;

    private const string Snow = "#9CCBFF";

    /// <param name="X">In pixels of its land's picture, from the upper left corner.</param>
    private sealed record Thing(
        string Picture, int X, int Y, float Size, LivingMotion Motion, string Tint = "#FFFFFF", bool Optional = false);

    private static readonly Thing[][] lands =
    [
        [Butterfly(1, 400, 560), Butterfly(2, 610, 230), Glint(148, 215), Glint(565, 385), Cloud(2, 110, 70), .. Falling(150, 760, "#FFB3D9", 3)],
        [Butterfly(2, 130, 590), Butterfly(1, 420, 150), Balloon(620, 560), Cloud(3, 600, 40), .. Falling(110, 300, "#FF9A3C", 4)],
        [Butterfly(1, 390, 470), Glint(563, 400), Glint(233, 735), .. Falling(80, 440, "#FF90BE", 3), .. Falling(640, 270, "#FF90BE", 3)],
        [Glint(546, 150), Glint(355, 95), Glint(410, 430), Glint(290, 180), Balloon(110, 640), Cloud(2, 620, 600)],
        [Glint(152, 322), Glint(560, 677), Balloon(90, 560), Cloud(2, 520, 480), .. Falling(200, 420, Snow, 6), .. Falling(560, 560, Snow, 6)],
        [Glint(90, 230), Glint(620, 330), Glint(300, 470), Glint(420, 110), Cloud(1, 90, 120), Balloon(630, 440), Butterfly(2, 440, 720)],
    ];

    private readonly Camera camera;
    private readonly LivingMapController map;

    private LivingScenery(Camera camera, LivingMapController map)
    {
        this.camera = camera;
        this.map = map;
    }

    public static void Build(LevelStage stage) => AddTo(stage.Manager.LevelsMap!, stage.Manager.BoardCamera!);

    public static LivingMapController AddTo(SceneObject ground, Camera camera)
    {
        var root = new SceneObject("LivingMap");
        List<LivingMapController.Tile> tiles = [];
        List<LivingMapController.Element> elements = [];
        foreach (var things in lands)
        {
            var land = root.Add(new SceneObject($"life {tiles.Count + 1}"));
            tiles.Add(new(land, MapLands.Size));
            foreach (var thing in things) elements.Add(new(Place(thing, land), tiles.Count, thing.Motion, thing.Optional));
        }
        var map = root.Add(new LivingMapController(settings.Value, camera) { backgrounds = tiles, elements = elements });
        root.Add(new LivingScenery(camera, map));
        ground.Add(root);
        return map;
    }

    public void LateUpdate()
    {
        var seen = camera.Object.WorldPosition.Y / MapLands.Size.Y - 0.5f;
        for (var land = 0; land < lands.Length; land++)
        {
            var row = land + lands.Length * MathF.Round((seen - land) / lands.Length);
            map.backgrounds[land].Middle.Position = new Vector2(0, (row + 0.5f) * MapLands.Size.Y);
        }
    }

    private static Renderer Place(Thing thing, SceneObject land)
    {
        var sprite = World.Current.Assets.Sprite(thing.Picture);
        var scale = thing.Size / 100 / sprite.WorldSize.X;
        var renderer = new SpriteRenderer { Sprite = sprite, Color = Color.Hex(thing.Tint), Order = Order };

        // The motion owns the scale of what it moves, so the size is set around it, and is the unit of its ways.
        land.Add(new SceneObject(thing.Picture)
        {
            Position = new Vector2(thing.X / 100f - MapLands.Size.X / 2, MapLands.Size.Y / 2 - thing.Y / 100f),
            Scale = new Vector2(scale),
            Children = [new SceneObject("moving") { Components = [renderer] }],
        });
        return renderer;
    }

    /// <summary>So that no two things keep time.</summary>
    private static float PhaseAt(int x, int y) => (x * 7 + y * 13) % 63 / 10f;

    private static Thing Butterfly(int kind, int x, int y) =>
        new($"butterfly_{kind}", x, y, 58, new(Flutter, period: 9, angle: 22, dx: 1.5f, dy: 0.6f, PhaseAt(x, y), pause: 0.5f));

    private static Thing Cloud(int kind, int x, int y) =>
        new($"cloud_{kind}", x, y, 170, new(Sway, period: 17, dx: 0.5f, dy: 0.08f, phase: PhaseAt(x, y)), "#FFFFFFE0");

    private static Thing Balloon(int x, int y) =>
        new("balloon", x, y, 96, new(Sway, period: 7, angle: 4, dx: 0.25f, dy: 0.35f, PhaseAt(x, y)));

    private static Thing Glint(int x, int y) =>
        new("star_glint", x, y, 58, new(Pulse, period: 1.8f, angle: 25, phase: PhaseAt(x, y)), Optional: true);

    /// <summary>Petals, leaves or snow.</summary>
    private static IEnumerable<Thing> Falling(int x, int y, string tint, int count) => Enumerable.Range(0, count).Select(i => new Thing(
        "confetti_3", x + (2 * i - count + 1) * 22, y + i % 3 * 30, 26,
        new(Drift, period: 5 + i % 3, angle: 70, dx: 0.4f, dy: 2.4f, phase: PhaseAt(x + i * 37, y)), tint));
}
