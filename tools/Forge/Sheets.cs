/*
 * Draws the first view of each board of the given levels and saves the pictures as PNG files in
 * the current directory. Draw splits each level's text into one text per board, plays each text up
 * to its first move on a shared screen surface, and copies the board's part of that screen into
 * the next free place on the sheet.
 */
using SkiaSharp;

namespace Tarnvik.Forge;

/// <summary>Pictures on which a person can look through all levels: forty boards on each, as they are when play begins on them.</summary>
internal static class Sheets
{
    private const int Columns = 8, Rows = 5, OnSheet = Columns * Rows;

    /// <summary>The screen that a level is drawn on, and the part of it that shows the board.</summary>
    private const int Width = 288, Height = 512;

    /// <summary>
    /// 344 pixels high, so a full sheet measures 8 * 288 = 2304 by 5 * 344 = 1720 pixels.
    /// </summary>
    private static readonly SKRectI view = new(0, 104, Width, 448);

    public static void Draw(int[] levels, Func<int, string> pathOf)
    {
        var assets = Assets.Open(AssetMode.Pictures1x);
        using var screen = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        // Boards are numbered through all levels before they are divided, so a level can begin on
        // one sheet and end on the next.
        foreach (var part in levels.SelectMany(level => BoardsOf(File.ReadAllText(pathOf(level))).Select((text, board) => (Level: level, Board: board, Text: text))).Chunk(OnSheet))
        {
            using var sheet = SKSurface.Create(new SKImageInfo(Columns * view.Width, Rows * view.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            for (var i = 0; i < part.Length; i++)
            {
                var (level, board, text) = part[i];
                DrawLevel(text, level, assets, screen);
                using var picture = screen.Snapshot();
                // Places are filled row by row: index 10 is column 2 of row 1, at 576, 344.
                var place = SKRect.Create(i % Columns * view.Width, i / Columns * view.Height, view.Width, view.Height);
                sheet.Canvas.DrawImage(picture, view, place, SKSamplingOptions.Default);
                Label(sheet.Canvas, place, board == 0 ? $"{level} {Marks.NameOf(level)}" : $"{level}, board {board + 1}");
            }
            using var image = sheet.Snapshot();
            using var data = image.Encode(SKEncodedImageFormat.Png, 90);
            using var file = File.Create($"levels-{part[0].Level}.png");
            data.SaveTo(file);
        }
    }

    /// <summary>The level's text once for each board, with that board as the first.</summary>
    private static IEnumerable<string> BoardsOf(string text)
    {
        // The first part is what precedes the boards, so the loop starts at 1. For the second of
        // three boards the order becomes 2, 1, 3; a game opens the first board in its text, so
        // each board gets its turn.
        var parts = text.Split("\nboard");
        for (var board = 1; board < parts.Length; board++)
            yield return string.Join("\n\nboard", [parts[0], parts[board], .. parts[1..board], .. parts[(board + 1)..]]);
    }

    private static void DrawLevel(string text, int seed, Assets assets, SKSurface screen)
    {
        // The level number is also the seed, so it doesn't change from one run to the next.
        using var game = new PlayedGame(text, seed, assets);
        game.AwaitMove();
        game.World.Run(0.5f);
        game.World.Stage.Target(screen, null, new Vector2(Width, Height));
        game.World.Step();
        game.World.Stage.Redraw();
        // Detaches the stage from the screen, which is used again after this game is disposed.
        game.World.Stage.Target(null, null, new Vector2(Width, Height));
    }

    private static void Label(SKCanvas canvas, SKRect place, string text)
    {
        using var font = new SKFont(SKTypeface.Default, 22) { Embolden = true };
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var shade = new SKPaint { Color = SKColors.Black.WithAlpha(160) };
        canvas.DrawRect(place.Left, place.Top, 12 + font.MeasureText(text), 28, shade);
        canvas.DrawText(text, place.Left + 6, place.Top + 22, SKTextAlign.Left, font, paint);
    }
}
