/*
 * Combines the screenshots of tours into numbered PNG sheets. Lay streams the picture files
 * through InRows, which scales and places them in rows, and gives Draw up to two rows per sheet.
 * The work is lazy: old sheets are deleted and new ones drawn only while the caller enumerates the
 * result.
 */
using SkiaSharp;

namespace Tarnvik.Tours;

/// <summary>Lays the pictures of tours side by side, in the order in which they were taken.</summary>
internal static class Sheets
{
    private const int Width = 2000, Rows = 2, PictureHeight = 700, CaptionHeight = 28, Gap = 6;

    private sealed record Tile(string File, string Caption, SKRect Place);

    /// <summary>Answers with the files that it has drawn.</summary>
    public static IEnumerable<string> Lay(string folder, IEnumerable<string> tours)
    {
        // Otherwise a run with fewer sheets would leave the higher-numbered ones of an earlier
        // run.
        foreach (var old in Directory.GetFiles(folder, "sheet-*.png")) File.Delete(old);
        var files = tours.SelectMany(tour => Directory.GetFiles(Path.Combine(folder, tour), "*.png").OrderBy(File.GetLastWriteTimeUtc));
        foreach (var (index, rows) in InRows(files).Chunk(Rows).Index())
        {
            var file = Path.Combine(folder, $"sheet-{index + 1:00}.png");
            Draw(rows, file);
            yield return file;
        }
    }

    private static IEnumerable<List<Tile>> InRows(IEnumerable<string> files)
    {
        List<Tile> row = [];
        foreach (var file in files)
        {
            var size = SKBitmap.DecodeBounds(file);
            var width = size.Width * PictureHeight / size.Height;
            // Pictures of 1440x1400 become 720 wide: two end at 720 and 1446, and a third would
            // reach 2172, so it starts a new row. The Count check gives a picture wider than Width
            // its own row and prevents empty rows.
            if (row.Count > 0 && row[^1].Place.Right + Gap + width > Width)
            {
                yield return row;
                // Needs a new list, not Clear, because Chunk still holds the yielded one.
                row = [];
            }
            var caption = $"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileNameWithoutExtension(file)}";
            row.Add(new Tile(file, caption, SKRect.Create(row.Count == 0 ? 0 : row[^1].Place.Right + Gap, CaptionHeight, width, PictureHeight)));
        }
        if (row.Count > 0) yield return row;
    }

    private static void Draw(List<Tile>[] rows, string file)
    {
        const int rowHeight = CaptionHeight + PictureHeight;
        // InRows yields no empty row, so row[^1] exists.
        using var sheet = SKSurface.Create(new SKImageInfo((int)rows.Max(row => row[^1].Place.Right), rows.Length * rowHeight));
        using var font = new SKFont(SKTypeface.Default, 20);
        using var white = new SKPaint { Color = SKColors.White, IsAntialias = true };
        sheet.Canvas.Clear(SKColors.Black);
        foreach (var row in rows)
        {
            foreach (var tile in row)
            {
                using var picture = SKImage.FromEncodedData(tile.File);
                sheet.Canvas.DrawImage(picture, tile.Place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                sheet.Canvas.DrawText(tile.Caption, tile.Place.Left + 4, 21, SKTextAlign.Left, font, white);
            }
            // Each Place is relative to the top of its row, so the origin moves down 728 for the
            // next.
            sheet.Canvas.Translate(0, rowHeight);
        }
        using var image = sheet.Snapshot();
        using var data = image.Encode();
        File.WriteAllBytes(file, data.ToArray());
    }
}
