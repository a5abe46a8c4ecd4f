using System.Globalization;
using System.IO.Compression;
using SkiaSharp;
using Svg.Skia;

namespace Press;

/// <summary>
/// Draws SVG files side by side on a sprite sheet. Each sheet is written in two sizes: one for a window of 720 x 1280 pixels, and one twice as large.
/// </summary>
internal static class SpriteSheetBuilder
{
    /// <summary>The maximum width and height at normal size. At double size, this is 4096 pixels, which every graphics card supports.</summary>
    private const int MaxSheetSide = 2048;

    /// <summary>
    /// The width of the margin around each drawing, if the sheet has several. The margin repeats the drawing's edge pixels, because smooth scaling also reads
    /// pixels just outside the drawing.
    /// </summary>
    private const int DrawingMarginPixels = 1;

    /// <summary>
    /// If a sheet has several drawings, each gets a cell whose position and size are multiples of this number of pixels. This keeps neighbouring drawings
    /// separate in the mipmaps.
    /// </summary>
    private const int CellAlignment = 4;

    public static string[] Build(SpriteSheetDefinition definition, ContentBuilder contentBuilder)
    {
        var drawings = definition.Drawings.AsParallel().AsOrdered().Select(LoadDrawing).ToArray();
        var sizes = drawings.Select(drawing => CalculatePixelSize(drawing.CullRect.Size, definition.PixelsPerUnit)).ToArray();
        var isSingleDrawing = drawings.Length == 1;
        var margin = isSingleDrawing ? 0 : DrawingMarginPixels;
        var cells = isSingleDrawing ? sizes : [.. sizes.Select(static size => new SKSizeI(CalculateCellSize(size.Width), CalculateCellSize(size.Height)))];
        var packing = SpriteSheetPacking.FindSmallestSheet(cells, MaxSheetSide)
            ?? throw new ContentException(
                "sheets.txt", $"the sheet {definition.Name} is larger than {MaxSheetSide} x {MaxSheetSide} pixels. Divide it into several sheets");
        var areas = packing.Positions.Zip(sizes, (corner, size) => SKRectI.Create(corner.X + margin, corner.Y + margin, size.Width, size.Height)).ToArray();

        foreach (var scale in new[] { 1, 2 })
        {
            using var sheet = new SKBitmap(new SKImageInfo(packing.Size.Width * scale, packing.Size.Height * scale, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var canvas = new SKCanvas(sheet);
            for (var i = 0; i < drawings.Length; i++)
            {
                using var bitmap = RenderDrawing(drawings[i], sizes[i], scale);
                if (bitmap.Bytes.AsSpan().IndexOfAnyExcept((byte)0) < 0) throw new ContentException(definition.Drawings[i].File, "the drawing is empty");

                DrawIntoCell(canvas, bitmap, areas[i].Location, SKRectI.Create(packing.Positions[i], cells[i]), scale);
            }

            contentBuilder.WriteIfChanged($"sheets/{definition.Name}.{scale}x", CompressSheet(sheet));
        }

        return
        [
            CreateIndexLine("sheet", definition.Name, packing.Size.Width, packing.Size.Height),
            .. definition.Drawings.Select((svgDrawing, i) => CreateIndexLine(
                "sprite", svgDrawing.Name, definition.Name, areas[i].Left, areas[i].Top, areas[i].Width, areas[i].Height,
                drawings[i].CullRect.Width, drawings[i].CullRect.Height, definition.UnitsPerWorldUnit, svgDrawing.Pivot, svgDrawing.Border)),
        ];
    }

    private static string CreateIndexLine(params object[] parts) =>
        string.Join('\t', parts.Select(part => Convert.ToString(part, CultureInfo.InvariantCulture)));

    private static SKSizeI CalculatePixelSize(SKSize size, float pixelsPerUnit) =>
        new(Math.Max(1, (int)MathF.Round(size.Width * pixelsPerUnit)), Math.Max(1, (int)MathF.Round(size.Height * pixelsPerUnit)));

    private static SKPicture LoadDrawing(SvgDrawing svgDrawing)
    {
        try
        {
            var loadedDrawing = new SKSvg().Load(svgDrawing.File);
            return loadedDrawing is { CullRect.IsEmpty: false }
                ? loadedDrawing
                : throw new ContentException(svgDrawing.File, "this isn't an SVG drawing with a size");
        }
        catch (Exception error) when (error is not ContentException)
        {
            throw new ContentException(svgDrawing.File, error.Message, error);
        }
    }

    private static SKBitmap RenderDrawing(SKPicture drawing, SKSizeI size, int scale)
    {
        var bitmap = new SKBitmap(new SKImageInfo(size.Width * scale, size.Height * scale, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(bitmap.Width / drawing.CullRect.Width, bitmap.Height / drawing.CullRect.Height);
        canvas.DrawPicture(drawing);
        return bitmap;
    }

    private static int CalculateCellSize(int drawingSize) => (drawingSize + 2 * DrawingMarginPixels + CellAlignment - 1) / CellAlignment * CellAlignment;

    private static void DrawIntoCell(SKCanvas canvas, SKBitmap bitmap, SKPointI corner, SKRectI cell, int scale)
    {
        using var image = SKImage.FromBitmap(bitmap);
        using var imageWithRepeatedEdges = SKShader.CreateImage(
            image, SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default, SKMatrix.CreateTranslation(corner.X * scale, corner.Y * scale));
        using var paint = new SKPaint { Shader = imageWithRepeatedEdges, BlendMode = SKBlendMode.Src };
        canvas.DrawRect(SKRect.Create(cell.Left * scale, cell.Top * scale, cell.Width * scale, cell.Height * scale), paint);
    }

    /// <summary>Compresses the sheet in strips. The game decompresses the strips in parallel, which is five times as fast as loading a PNG image.</summary>
    private static byte[] CompressSheet(SKBitmap sheet)
    {
        const int Rows = 128;
        var pixels = sheet.Bytes;
        var strip = sheet.RowBytes * Rows;
        var strips = Enumerable.Range(0, (pixels.Length + strip - 1) / strip).AsParallel().AsOrdered()
            .Select(i => DeflateBytes(pixels.AsSpan(i * strip, Math.Min(strip, pixels.Length - i * strip)))).ToArray();

        using var packed = new MemoryStream();
        using var writer = new BinaryWriter(packed);
        writer.Write(sheet.Width);
        writer.Write(sheet.Height);
        writer.Write(Rows);
        foreach (var bytes in strips)
        {
            writer.Write(bytes.Length);
            writer.Write(bytes);
        }

        return packed.ToArray();
    }

    private static byte[] DeflateBytes(ReadOnlySpan<byte> bytes)
    {
        using var packed = new MemoryStream();
        using (var deflate = new DeflateStream(packed, CompressionLevel.Optimal))
        {
            deflate.Write(bytes);
        }

        return packed.ToArray();
    }
}
