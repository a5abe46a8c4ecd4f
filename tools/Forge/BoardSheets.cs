/*
 * Draws each board of the given levels as a labelled tile and saves the tiles as PNG images.
 * TilesOf turns a level into one tile per board, DrawAll groups the tiles into sheets, and
 * DrawLevel plays each tile's text in a headless game until the player can move. One screen
 * surface serves all tiles in turn, so each tile must be copied to its sheet before the next is
 * drawn.
 */
using SkiaSharp;

namespace Tarnvik.Forge;

/// <summary>Pictures on which a person can look through all levels: the boards as they are when play begins on them, with limits and goals.</summary>
internal static class BoardSheets
{
    private const int Columns = 6, Rows = 4, LabelHeight = 44;

    /// <summary>The screen that a level is drawn on, and the part of it that shows the board.</summary>
    private const int ScreenWidth = 288, ScreenHeight = 512;

    /// <summary>
    /// The last two numbers are the right and bottom edges, not a size: the area is 288 wide and
    /// 344 high.
    /// </summary>
    private static readonly SKRectI boardArea = new(0, 84, ScreenWidth, 428);

    private sealed record BoardTile(int Level, string LevelText, string Title, string Goals);

    /// <summary>Answers with the files that it has drawn.</summary>
    public static IEnumerable<string> DrawAll(int[] levels, LevelFiles shelf, string folder)
    {
        // As an iterator, this method does nothing until its result is enumerated. Each file is
        // written before its path is returned, and a caller that stops early leaves the remaining
        // sheets undrawn.
        Directory.CreateDirectory(folder);
        var assets = Assets.Open(AssetMode.Pictures1x);
        using var screen = SKSurface.Create(new SKImageInfo(ScreenWidth, ScreenHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
        foreach (var tiles in levels.SelectMany(level => TilesOf(level, shelf)).Chunk(Columns * Rows))
        {
            var tileHeight = LabelHeight + boardArea.Height;
            // Rounds up, so that the last sheet is only as high as it needs to be: 7 tiles give (7
            // + 5) / 6 = 2 rows.
            var rows = (tiles.Length + Columns - 1) / Columns;
            using var sheet = SKSurface.Create(new SKImageInfo(Columns * ScreenWidth, rows * tileHeight, SKColorType.Rgba8888, SKAlphaType.Premul));
            sheet.Canvas.Clear(SKColors.Black);
            foreach (var (i, tile) in tiles.Index())
            {
                DrawLevel(tile, assets, screen);
                using var picture = screen.Snapshot();
                // Tile 8 goes to column 2 of row 1, so its corner is at (576, 388).
                var corner = new SKPoint(i % Columns * ScreenWidth, i / Columns * tileHeight);
                sheet.Canvas.DrawImage(picture, boardArea, SKRect.Create(corner.X, corner.Y + LabelHeight, ScreenWidth, boardArea.Height), SKSamplingOptions.Default);
                DrawLabel(sheet.Canvas, corner + new SKPoint(4, 20), tile.Title, 20);
                DrawLabel(sheet.Canvas, corner + new SKPoint(4, 39), tile.Goals, 16);
            }
            var path = $"{folder}/{tiles[0].Level:000}.png";
            using var image = sheet.Snapshot();
            using var data = image.Encode(SKEncodedImageFormat.Png, 90);
            File.WriteAllBytes(path, data.ToArray());
            yield return path;
        }
    }

    /// <summary>The level's text once for each board, with that board as the first.</summary>
    private static IEnumerable<BoardTile> TilesOf(int number, LevelFiles shelf)
    {
        var (level, parts) = (shelf.ReadLevel(number), shelf.ReadLevelText(number).Split("\nboard"));
        // Part 0 is the text before the first board, so boards count from 1, and a text without a
        // board gives no tile.
        for (var board = 1; board < parts.Length; board++)
        {
            // Moves one board to the front and keeps the others in order: for board 2 of 3, the
            // parts are joined as 0, 2, 1, 3. The separator puts back the word that Split removed.
            var text = string.Join("\n\nboard", [parts[0], parts[board], .. parts[1..board], .. parts[(board + 1)..]]);
            var limit = $"{level.limit} {(level.limitType == LIMIT.TIME ? "s" : "moves")}";
            // Limit and goals are read for the level as a whole, so only its first tile shows
            // them.
            yield return board > 1
                ? new BoardTile(number, text, $"{number}, board {board}", "")
                : new BoardTile(number, text, $"{number} {LevelDifficulty.MarkNameOf(number)}, {limit}", string.Join(' ', LevelContents.GoalNamesOf(level)));
        }
    }

    private static void DrawLevel(BoardTile tile, Assets assets, SKSurface screen)
    {
        using var game = new HeadlessLevel(tile.LevelText, tile.Level, assets);
        game.WaitForMove();
        game.World.Run(0.5f);
        // The surface is attached only after the waiting, so just the final step and redraw use
        // it.
        game.World.Stage.SetTarget(screen, null, new Vector2(ScreenWidth, ScreenHeight));
        game.World.Step();
        game.World.Stage.Redraw();
        // Lets go of the shared surface before this game is disposed, because the next tile's game
        // draws on it too.
        game.World.Stage.SetTarget(null, null, new Vector2(ScreenWidth, ScreenHeight));
    }

    private static void DrawLabel(SKCanvas canvas, SKPoint place, string text, float size)
    {
        using var font = new SKFont(SKTypeface.Default, size) { Embolden = true };
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawText(text, place, SKTextAlign.Left, font, paint);
    }
}
