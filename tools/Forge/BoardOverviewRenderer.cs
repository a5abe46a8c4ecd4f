using SkiaSharp;

namespace Tarnvik.Forge;

/// <summary>
/// Draws small images of boards, so that a person can look through them quickly. The image of a level's first board also shows the goals and the number of
/// moves or seconds.
/// </summary>
internal static class BoardOverviewRenderer
{
    private const int TilesPerRow = 6, TileRowsPerImage = 4, TileLabelHeight = 44;

    /// <summary>The size of the screen on which each level is drawn, in pixels. The overview shows only the part with the board.</summary>
    private const int ScreenWidth = 288, ScreenHeight = 512;

    private static readonly SKRectI boardAreaOnScreen = new(0, 84, ScreenWidth, 428);

    private sealed record BoardTile(int Level, string LevelFileText, string Title, string GoalNames);

    /// <summary>Draws the boards of these levels on large images, with up to 24 boards on each. Returns the paths of the images.</summary>
    public static IEnumerable<string> DrawOverviewImages(int[] levelNumbers, LevelFiles levelFiles, string folder)
    {
        Directory.CreateDirectory(folder);
        var assets = Assets.Open(AssetLoadingMode.Images1x);
        using var screen = SKSurface.Create(new SKImageInfo(ScreenWidth, ScreenHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
        foreach (var tiles in levelNumbers.SelectMany(level => CreateTiles(level, levelFiles)).Chunk(TilesPerRow * TileRowsPerImage))
        {
            var tileHeight = TileLabelHeight + boardAreaOnScreen.Height;
            var rows = (tiles.Length + TilesPerRow - 1) / TilesPerRow;
            using var overviewSurface = SKSurface.Create(
                new SKImageInfo(TilesPerRow * ScreenWidth, rows * tileHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
            overviewSurface.Canvas.Clear(SKColors.Black);
            foreach (var (i, tile) in tiles.Index())
            {
                DrawBoardOnScreen(tile, assets, screen);
                using var boardImage = screen.Snapshot();
                var corner = new SKPoint(i % TilesPerRow * ScreenWidth, i / TilesPerRow * tileHeight);
                overviewSurface.Canvas.DrawImage(
                    boardImage, boardAreaOnScreen, SKRect.Create(corner.X, corner.Y + TileLabelHeight, ScreenWidth, boardAreaOnScreen.Height),
                    SKSamplingOptions.Default);
                DrawTileLabel(overviewSurface.Canvas, corner + new SKPoint(4, 20), tile.Title, 20);
                DrawTileLabel(overviewSurface.Canvas, corner + new SKPoint(4, 39), tile.GoalNames, 16);
            }
            var path = $"{folder}/{tiles[0].Level:000}.png";
            using var overviewImage = overviewSurface.Snapshot();
            using var data = overviewImage.Encode(SKEncodedImageFormat.Png, 90);
            File.WriteAllBytes(path, data.ToArray());
            yield return path;
        }
    }

    /// <summary>
    /// Creates one tile for each board of a level. Each tile has a copy of the level file in which its board comes first, because the game always starts with
    /// the first board.
    /// </summary>
    private static IEnumerable<BoardTile> CreateTiles(int levelNumber, LevelFiles levelFiles)
    {
        var (level, parts) = (levelFiles.ReadLevel(levelNumber), levelFiles.ReadLevelFileText(levelNumber).Split("\nboard"));
        for (var board = 1; board < parts.Length; board++)
        {
            var text = string.Join("\n\nboard", [parts[0], parts[board], .. parts[1..board], .. parts[(board + 1)..]]);
            var limit = $"{level.limit} {(level.limitType == LIMIT.TIME ? "s" : "moves")}";
            yield return board > 1
                ? new BoardTile(levelNumber, text, $"{levelNumber}, board {board}", "")
                : new BoardTile(levelNumber, text, $"{levelNumber} {LevelDifficultyPlan.GetDifficultyCategoryName(levelNumber)}, {limit}",
                    string.Join(' ', LevelContentInspector.GetGoalNames(level)));
        }
    }

    private static void DrawBoardOnScreen(BoardTile tile, Assets assets, SKSurface screen)
    {
        using var game = new HeadlessGame(tile.LevelFileText, tile.Level, assets);
        game.WaitUntilPlayerCanMove();
        game.World.RunForSeconds(0.5f);
        game.World.WorldRenderer.SetSurface(screen, null, new Vector2(ScreenWidth, ScreenHeight));
        game.World.RunFrame();
        game.World.WorldRenderer.Redraw();
        game.World.WorldRenderer.SetSurface(null, null, new Vector2(ScreenWidth, ScreenHeight));
    }

    private static void DrawTileLabel(SKCanvas canvas, SKPoint position, string text, float size)
    {
        using var font = new SKFont(SKTypeface.Default, size) { Embolden = true };
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawText(text, position, SKTextAlign.Left, font, paint);
    }
}
