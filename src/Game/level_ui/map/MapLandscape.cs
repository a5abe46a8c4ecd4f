namespace Tarnvik.LevelUi;

/// <summary>The ground of the level map. It consists of six background images, which repeat along the road. Each image shows ten levels.</summary>
public sealed class MapLandscape
{
    public const int LevelsPerTile = 10;
    private const int SortingOrder = -100;

    /// <summary>The size of one tile (a background image with ten levels), in world units.</summary>
    private const float Width = 7.2f, Height = 9.6f;

    /// <summary>The height of the map below the first tile, in world units. Without this margin, level 1 would be at the edge of the screen.</summary>
    private const float BottomMargin = 1.6f;

    /// <summary>Neighbouring background images overlap by this height, in world units, to hide gaps. A larger overlap would visibly shift the road.</summary>
    private const float TileOverlapHeight = 0.001f;

    /// <summary>A sky colour that suits each background image. The sky is only visible in the borders at the sides of a wide app window.</summary>
    private static readonly Color[] skyColors =
    [
        Color.FromHex("#A8ECD8"), Color.FromHex("#FFD48C"), Color.FromHex("#FFB4C0"), Color.FromHex("#FFB080"), Color.FromHex("#C8DCFF"),
        Color.FromHex("#7CDCF4"),
    ];

    /// <summary>The positions of the ten levels on each background image, in pixels from its upper left corner. The first level is at the bottom.</summary>
    private static readonly (int X, int Y)[][] levelPixelPositions =
    [
        [(453, 928), (585, 837), (483, 728), (334, 662), (191, 585), (204, 454), (344, 371), (483, 287), (531, 150), (409, 44)],
        [(279, 920), (175, 818), (221, 691), (343, 609), (468, 532), (549, 419), (447, 318), (320, 245), (214, 147), (298, 38)],
        [(425, 922), (508, 812), (401, 714), (271, 642), (168, 541), (249, 427), (376, 351), (500, 270), (546, 142), (441, 40)],
        [(310, 916), (187, 811), (235, 674), (375, 591), (515, 508), (533, 378), (391, 300), (242, 234), (137, 126), (266, 33)],
        [(408, 930), (530, 849), (464, 736), (334, 665), (216, 578), (257, 453), (379, 369), (497, 280), (525, 147), (421, 43)],
        [(301, 916), (195, 812), (224, 678), (344, 589), (467, 505), (503, 379), (382, 294), (251, 223), (186, 110), (310, 30)],
    ];

    /// <summary>The sprite sheets with the level buttons, and with flying objects such as butterflies.</summary>
    private static readonly string[] mapObjectSpriteSheetNames = ["map", "air"];

    private static readonly string[] tileSpriteSheetNames = [.. Enumerable.Range(1, levelPixelPositions.Length).Select(number => $"map_tile_{number}")];

    private readonly List<(SceneObject Tile, int TileIndex)> tiles = [];
    private readonly SideDecorations sideDecorations = new();
    private readonly SceneObject root;
    private readonly int tileCount;

    public MapLandscape(SceneObject root, int levelCount)
    {
        this.root = root;
        // Add one more tile than the levels need, so that there is always room for the trophy that stands after the last level.
        tileCount = (levelCount + LevelsPerTile - 1) / LevelsPerTile + 1;
        root.Add(new Canvas("CanvasSides", order: -SortingOrder) { IsTouchable = false, Children = [sideDecorations] });
    }

    /// <summary>The size of one tile (a background image with ten levels), in world units.</summary>
    public static Vector2 TileSize => new(Width, Height);

    /// <summary>The area that the camera may show: the lower left and upper right corners, in world units.</summary>
    public (Vector2 Low, Vector2 High) Bounds => (new Vector2(-Width / 2, -BottomMargin), new Vector2(Width / 2, tileCount * Height));

    /// <summary>Returns the position of a level on the map, in world units. Level 1 is at the bottom.</summary>
    public static Vector2 GetLevelPosition(int level)
    {
        var tile = (level - 1) / LevelsPerTile;
        var (x, y) = levelPixelPositions[tile % levelPixelPositions.Length][(level - 1) % LevelsPerTile];
        return new Vector2(x / 100f - Width / 2, tile * Height + Height - y / 100f);
    }

    public static string[] SpriteSheetNames => [.. mapObjectSpriteSheetNames, .. tileSpriteSheetNames];

    /// <summary>Preloads the images that are visible at the player's level: two background images and the objects on them.</summary>
    public static void PreloadSpriteSheets()
    {
        var (tileIndex, level) = Math.DivRem(Math.Max(0, Player.HighestLevel), LevelsPerTile);
        var neighborTileIndex = level < LevelsPerTile / 2 ? tileIndex - 1 : tileIndex + 1;
        World.Current.Assets.PreloadSpriteSheets(
            [.. mapObjectSpriteSheetNames, tileSpriteSheetNames[tileIndex % tileSpriteSheetNames.Length],
                tileSpriteSheetNames[(neighborTileIndex + tileSpriteSheetNames.Length) % tileSpriteSheetNames.Length]]);
    }

    /// <summary>Frees the images of the map. They take a lot of memory, which is needed during a level.</summary>
    public static void UnloadSpriteSheets() => World.Current.Assets.UnloadSpriteSheets(SpriteSheetNames);

    /// <summary>Creates the background images in the visible area, and removes all others.</summary>
    public void UpdateVisibleTiles(Vector2 low, Vector2 high)
    {
        // The sky colour beside the map depends on the map's scroll position. Round the position, so that small movements don't redraw the sky.
        var middle = MathF.Round(((low.Y + high.Y) / Height - 1) * 4) / 8;
        var middleTileIndex = (int)MathF.Floor(middle);
        sideDecorations.SkyColor = Color.Lerp(GetSkyColor(middleTileIndex), GetSkyColor(middleTileIndex + 1), middle - middleTileIndex);
        var first = Math.Max(-1, (int)MathF.Floor(low.Y / Height));
        var last = Math.Min(tileCount - 1, (int)MathF.Floor(high.Y / Height));
        for (var i = tiles.Count - 1; i >= 0; i--)
        {
            var (tileObject, tileIndex) = tiles[i];
            if (tileIndex >= first && tileIndex <= last) continue;
            tileObject.Destroy();
            tiles.RemoveAt(i);
        }
        for (var tileIndex = first; tileIndex <= last; tileIndex++) AddTile(tileIndex);
    }

    private static Color GetSkyColor(int tileIndex) => skyColors[(tileIndex + skyColors.Length) % skyColors.Length];

    private void AddTile(int tileIndex)
    {
        foreach (var tile in tiles)
        {
            if (tile.TileIndex == tileIndex) return;
        }
        tiles.Add((root.Add(CreateTile(tileIndex)), tileIndex));
    }

    public static SceneObject CreateTile(int tileIndex) => new($"land {tileIndex}")
    {
        Position = new Vector2(0, (tileIndex + 0.5f) * Height), Scale = new Vector2(1, 1 + TileOverlapHeight / Height),
        Components = [new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(
            tileSpriteSheetNames[(tileIndex + levelPixelPositions.Length) % levelPixelPositions.Length]), OrderInLayer = SortingOrder }],
    };
}
