using System.Globalization;
using System.IO.Compression;
using SkiaSharp;
using Svg.Skia;

namespace Press;

/// <summary>Draws the SVG files of a sheet side by side, once for a window of 720 x 1280 and once for twice that size.</summary>
internal static class SheetBuilder
{
    /// <summary>Graphics cards take 4096 pixels for certain, and the larger of the two sheets has to fit.</summary>
    private const int MaxSheetSide = 2048;

    /// <summary>
    /// In pixels of the smaller sheet, all round a drawing. It is filled with copies of the drawing's own edge, because smooth
    /// drawing reads half a pixel past the edge.
    /// </summary>
    private const int MarginPixels = 1;

    /// <summary>
    /// The cells of the drawings begin and end at multiples of this. Small pictures are drawn from the sheet's half and quarter,
    /// and no pixel of those may mix two drawings.
    /// </summary>
    private const int CellAlignment = 4;

    public static string[] Build(SheetPlan plan, ContentBuilder press)
    {
        var pictures = plan.Drawings.AsParallel().AsOrdered().Select(LoadDrawing).ToArray();
        var sizes = pictures.Select(picture => PixelSizeOf(picture.CullRect.Size, plan.PixelsPerUnit)).ToArray();
        var alone = pictures.Length == 1;
        var rim = alone ? 0 : MarginPixels;
        var cells = alone ? sizes : [.. sizes.Select(static size => new SKSizeI(CellSideOf(size.Width), CellSideOf(size.Height)))];
        var packed = SheetPacking.FindSmallest(cells, MaxSheetSide)
            ?? throw new ContentException("sheets.txt", $"the sheet {plan.Name} is larger than {MaxSheetSide} x {MaxSheetSide}: divide it");
        var places = packed.Positions.Zip(sizes, (corner, size) => SKRectI.Create(corner.X + rim, corner.Y + rim, size.Width, size.Height)).ToArray();

        foreach (var scale in new[] { 1, 2 })
        {
            using var sheet = new SKBitmap(new SKImageInfo(packed.Size.Width * scale, packed.Size.Height * scale, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var canvas = new SKCanvas(sheet);
            for (var i = 0; i < pictures.Length; i++)
            {
                using var drawn = RenderDrawing(pictures[i], sizes[i], scale);
                if (drawn.Bytes.AsSpan().IndexOfAnyExcept((byte)0) < 0) throw new ContentException(plan.Drawings[i].File, "nothing is to be seen");

                DrawIntoCell(canvas, drawn, places[i].Location, SKRectI.Create(packed.Positions[i], cells[i]), scale);
            }

            press.WriteIfChanged($"sheets/{plan.Name}.{scale}x", Compress(sheet));
        }

        return
        [
            IndexLine("sheet", plan.Name, packed.Size.Width, packed.Size.Height),
            .. plan.Drawings.Select((drawing, i) => IndexLine(
                "sprite", drawing.Name, plan.Name, places[i].Left, places[i].Top, places[i].Width, places[i].Height,
                pictures[i].CullRect.Width, pictures[i].CullRect.Height, plan.UnitsPerWorldUnit, drawing.Pivot, drawing.Border)),
        ];
    }

    private static string IndexLine(params object[] parts) => string.Join('\t', parts.Select(part => Convert.ToString(part, CultureInfo.InvariantCulture)));

    private static SKSizeI PixelSizeOf(SKSize size, float density) =>
        new(Math.Max(1, (int)MathF.Round(size.Width * density)), Math.Max(1, (int)MathF.Round(size.Height * density)));

    private static SKPicture LoadDrawing(SvgDrawing drawing)
    {
        try
        {
            var picture = new SKSvg().Load(drawing.File);
            return picture is { CullRect.IsEmpty: false } ? picture : throw new ContentException(drawing.File, "this is no drawing with a size");
        }
        catch (Exception error) when (error is not ContentException)
        {
            throw new ContentException(drawing.File, error.Message, error);
        }
    }

    private static SKBitmap RenderDrawing(SKPicture picture, SKSizeI size, int scale)
    {
        var drawn = new SKBitmap(new SKImageInfo(size.Width * scale, size.Height * scale, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(drawn);
        canvas.Scale(drawn.Width / picture.CullRect.Width, drawn.Height / picture.CullRect.Height);
        canvas.DrawPicture(picture);
        return drawn;
    }

    private static int CellSideOf(int side) => (side + 2 * MarginPixels + CellAlignment - 1) / CellAlignment * CellAlignment;

    private static void DrawIntoCell(SKCanvas canvas, SKBitmap drawn, SKPointI corner, SKRectI cell, int scale)
    {
        using var image = SKImage.FromBitmap(drawn);
        using var edgeToEdge = SKShader.CreateImage(
            image, SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default, SKMatrix.CreateTranslation(corner.X * scale, corner.Y * scale));
        using var paint = new SKPaint { Shader = edgeToEdge, BlendMode = SKBlendMode.Src };
        canvas.DrawRect(SKRect.Create(cell.Left * scale, cell.Top * scale, cell.Width * scale, cell.Height * scale), paint);
    }

    /// <summary>
    /// Width, height, rows in a strip, then each strip deflated behind its length. Strips can be inflated side by side,
    /// which takes a fifth of the time of a PNG.
    /// </summary>
    private static byte[] Compress(SKBitmap sheet)
    {
        const int Rows = 128;
        var pixels = sheet.Bytes;
        var strip = sheet.RowBytes * Rows;
        var strips = Enumerable.Range(0, (pixels.Length + strip - 1) / strip).AsParallel().AsOrdered()
            .Select(i => Deflate(pixels.AsSpan(i * strip, Math.Min(strip, pixels.Length - i * strip)))).ToArray();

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

    private static byte[] Deflate(ReadOnlySpan<byte> bytes)
    {
        using var packed = new MemoryStream();
        using (var deflate = new DeflateStream(packed, CompressionLevel.Optimal))
        {
            deflate.Write(bytes);
        }

        return packed.ToArray();
    }
}
