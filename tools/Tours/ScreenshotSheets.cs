/*
 * Packs screenshots into rows of equal height and draws the rows on PNG sheets, two to a sheet.
 * DrawSheets lists the files tour by tour, ArrangeInRows places them from their sizes alone, and
 * Draw decodes and paints them. All of this is lazy: old sheets are deleted and new ones drawn
 * only while the caller goes through the returned paths.
 */
using SkiaSharp;

namespace Tarnvik.Tours;

/// <summary>
/// Draws contact sheets: large images that show the screenshots of several tours (test scripts) side by side. The screenshots of each tour are in the order
/// in which they were taken.
/// </summary>
internal static class ScreenshotSheets
{
    private const int SheetWidth = 2000, RowsPerSheet = 2, ImageHeight = 700, CaptionHeight = 28, Gap = 6;

    /// <summary>
    /// Area is relative to the top of the tile's own row, because Draw moves the canvas from row to
    /// row.
    /// </summary>
    private sealed record ScreenshotTile(string File, string Caption, SKRect Area);

    /// <summary>Replaces the contact sheets in the folder and returns the paths of the new ones.</summary>
    public static IEnumerable<string> DrawSheets(string folder, IEnumerable<string> tourNames)
    {
        foreach (var oldFile in Directory.GetFiles(folder, "sheet-*.png")) File.Delete(oldFile);
        var files = tourNames.SelectMany(tour => Directory.GetFiles(Path.Combine(folder, tour), "*.png").OrderBy(File.GetLastWriteTimeUtc));
        foreach (var (index, rows) in ArrangeInRows(files).Chunk(RowsPerSheet).Index())
        {
            var file = Path.Combine(folder, $"sheet-{index + 1:00}.png");
            Draw(rows, file);
            yield return file;
        }
    }

    private static IEnumerable<List<ScreenshotTile>> ArrangeInRows(IEnumerable<string> files)
    {
        List<ScreenshotTile> row = [];
        foreach (var file in files)
        {
            var size = SKBitmap.DecodeBounds(file);
            // Keeps the proportions, rounded down: 1280 x 720 becomes 1244 wide. Two of these with
            // a gap need 2494, more than SheetWidth, so the second starts a new row.
            var width = size.Width * ImageHeight / size.Height;
            // An empty row takes any picture, even one wider than a sheet; otherwise that picture
            // would never find a place.
            if (row.Count > 0 && row[^1].Area.Right + Gap + width > SheetWidth)
            {
                yield return row;
                // A new list is needed, as clearing the old one would empty the row just handed
                // out.
                row = [];
            }
            var caption = $"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileNameWithoutExtension(file)}";
            row.Add(new ScreenshotTile(file, caption, SKRect.Create(row.Count == 0 ? 0 : row[^1].Area.Right + Gap, CaptionHeight, width, ImageHeight)));
        }
        if (row.Count > 0) yield return row;
    }

    private static void Draw(List<ScreenshotTile>[] rows, string file)
    {
        const int rowHeight = CaptionHeight + ImageHeight;
        // The sheet is only as wide as its widest row, and a last sheet with a single row is only
        // 728 high.
        using var sheet = SKSurface.Create(new SKImageInfo((int)rows.Max(row => row[^1].Area.Right), rows.Length * rowHeight));
        using var font = new SKFont(SKTypeface.Default, 20);
        using var white = new SKPaint { Color = SKColors.White, IsAntialias = true };
        sheet.Canvas.Clear(SKColors.Black);
        foreach (var row in rows)
        {
            foreach (var tile in row)
            {
                using var screenshot = SKImage.FromEncodedData(tile.File);
                sheet.Canvas.DrawImage(screenshot, tile.Area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                sheet.Canvas.DrawText(tile.Caption, tile.Area.Left + 4, 21, SKTextAlign.Left, font, white);
            }
            // Shifts the origin down, so that the next row's areas and captions land below this
            // one.
            sheet.Canvas.Translate(0, rowHeight);
        }
        using var image = sheet.Snapshot();
        using var data = image.Encode();
        File.WriteAllBytes(file, data.ToArray());
    }
}
