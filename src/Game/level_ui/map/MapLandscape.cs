namespace Tarnvik.LevelUi;

/// <summary>
/// The ground of the map: six lands of ten levels each that follow one another for as long as the road goes on.
/// In a wide window they lie between <see cref="SideBorders"/>.
/// </summary>
public sealed class MapLandscape
{
    public const int LevelsPerLand = 10;
    private const int SortingOrder = -100;

    /// <summary>In world units.</summary>
    private const float Width = 7.2f, Height = 9.6f;

    /// <summary>The road comes from somewhere: this much can be seen below the first land.</summary>
    private const float BottomMargin = 1.6f;

    /// <summary>Neighbours overlap by a tenth of a pixel: less could leave a gap, more would break the road.</summary>
    private const float TileOverlapHeight = 0.001f;

    /// <summary>The air of each land.</summary>
    private static readonly Color[] skyColors =
    [
        Color.FromHex("#A8ECD8"), Color.FromHex("#FFD48C"), Color.FromHex("#FFB4C0"), Color.FromHex("#FFB080"), Color.FromHex("#C8DCFF"), Color.FromHex("#7CDCF4"),
    ];

    /// <summary>Where the levels stand on each tile, from the first on, in pixels from its upper left corner.</summary>
    private static readonly (int X, int Y)[][] levelPixelPositions =
    [
        [(453, 928), (585, 837), (483, 728), (334, 662), (191, 585), (204, 454), (344, 371), (483, 287), (531, 150), (409, 44)],
        [(279, 920), (175, 818), (221, 691), (343, 609), (468, 532), (549, 419), (447, 318), (320, 245), (214, 147), (298, 38)],
        [(425, 922), (508, 812), (401, 714), (271, 642), (168, 541), (249, 427), (376, 351), (500, 270), (546, 142), (441, 40)],
        [(310, 916), (187, 811), (235, 674), (375, 591), (515, 508), (533, 378), (391, 300), (242, 234), (137, 126), (266, 33)],
        [(408, 930), (530, 849), (464, 736), (334, 665), (216, 578), (257, 453), (379, 369), (497, 280), (525, 147), (421, 43)],
        [(301, 916), (195, 812), (224, 678), (344, 589), (467, 505), (503, 379), (382, 294), (251, 223), (186, 110), (310, 30)],
    ];

    /// <summary>The sheets with the medallions, and with what flies above them.</summary>
    private static readonly string[] objectSpriteSheetNames = ["map", "air"];

    private static readonly string[] landSpriteSheetNames = [.. Enumerable.Range(1, levelPixelPositions.Length).Select(number => $"map_tile_{number}")];

    private readonly List<(SceneObject Tile, int LandIndex)> tiles = [];
    private readonly SideBorders sideBorders = new();
    private readonly SceneObject root;
    private readonly int landCount;

    public MapLandscape(SceneObject root, int levelCount)
    {
        this.root = root;
        // One more land shows that the world goes on.
        landCount = (levelCount + LevelsPerLand - 1) / LevelsPerLand + 1;
        root.Add(new Canvas("CanvasSides", order: -SortingOrder) { IsTouchable = false, Children = [sideBorders] });
    }

    /// <summary>Of one land, in world units.</summary>
    public static Vector2 LandSize => new(Width, Height);

    /// <summary>What the camera may see: its lower left and upper right corners.</summary>
    public (Vector2 Low, Vector2 High) Bounds => (new Vector2(-Width / 2, -BottomMargin), new Vector2(Width / 2, landCount * Height));

    /// <summary>Where a level stands, in world units: the road begins at the bottom.</summary>
    public static Vector2 GetLevelPosition(int level)
    {
        var tile = (level - 1) / LevelsPerLand;
        var (x, y) = levelPixelPositions[tile % levelPixelPositions.Length][(level - 1) % LevelsPerLand];
        return new Vector2(x / 100f - Width / 2, tile * Height + Height - y / 100f);
    }

    /// <summary>All that its pictures lie on.</summary>
    public static string[] SpriteSheetNames => [.. objectSpriteSheetNames, .. landSpriteSheetNames];

    /// <summary>Reads the land where the player stands and the nearer of its neighbours, which the picture shows, too; and what stands on them.</summary>
    public static void PreloadSpriteSheets()
    {
        var (land, level) = Math.DivRem(Math.Max(0, Player.HighestLevel), LevelsPerLand);
        var neighborLand = level < LevelsPerLand / 2 ? land - 1 : land + 1;
        World.Current.Assets.PreloadSpriteSheets([.. objectSpriteSheetNames, landSpriteSheetNames[land % landSpriteSheetNames.Length], landSpriteSheetNames[(neighborLand + landSpriteSheetNames.Length) % landSpriteSheetNames.Length]]);
    }

    /// <summary>The map takes much memory, which the levels need.</summary>
    public static void UnloadSpriteSheets() => World.Current.Assets.UnloadSpriteSheets(SpriteSheetNames);

    /// <summary>Places the tiles that can be seen, and takes the others away.</summary>
    public void UpdateVisibleTiles(Vector2 low, Vector2 high)
    {
        // By steps that no eye sees, so that the sides needn't be drawn with each move of the road.
        var middle = MathF.Round(((low.Y + high.Y) / Height - 1) * 4) / 8;
        var land = (int)MathF.Floor(middle);
        sideBorders.SkyColor = Color.Lerp(GetSkyColor(land), GetSkyColor(land + 1), middle - land);
        var first = Math.Max(-1, (int)MathF.Floor(low.Y / Height));
        var last = Math.Min(landCount - 1, (int)MathF.Floor(high.Y / Height));
        for (var i = tiles.Count - 1; i >= 0; i--)
        {
            var (tileObject, landIndex) = tiles[i];
            if (landIndex >= first && landIndex <= last) continue;
            tileObject.Destroy();
            tiles.RemoveAt(i);
        }
        for (var landIndex = first; landIndex <= last; landIndex++) AddTile(landIndex);
    }

    private static Color GetSkyColor(int landIndex) => skyColors[(landIndex + skyColors.Length) % skyColors.Length];

    private void AddTile(int landIndex)
    {
        foreach (var tile in tiles)
        {
            if (tile.LandIndex == landIndex) return;
        }
        tiles.Add((root.Add(CreateLand(landIndex)), landIndex));
    }

    /// <summary>The ground of one land, in its place.</summary>
    public static SceneObject CreateLand(int landIndex) => new($"land {landIndex}")
    {
        Position = new Vector2(0, (landIndex + 0.5f) * Height), Scale = new Vector2(1, 1 + TileOverlapHeight / Height),
        Components = [new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(landSpriteSheetNames[(landIndex + levelPixelPositions.Length) % levelPixelPositions.Length]), OrderInLayer = SortingOrder }],
    };
}
