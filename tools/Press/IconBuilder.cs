using System.Buffers.Binary;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Press;

/// <summary>Builds the program's icon for Windows (.ico) or macOS (.icns). The file contains the drawing in several sizes, each as a PNG image.</summary>
internal static class IconBuilder
{
    private static readonly int[] windowsIconSizes = [16, 24, 32, 48, 64, 256];

    /// <summary>The sizes of the images in a macOS icon, in pixels, with the names that the file format gives them.</summary>
    private static readonly (string Name, int Side)[] macIconSizes = [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic08", 256), ("ic09", 512), ("ic10", 1024)];

    public static void Build(string svgFile, string iconFile)
    {
        var drawing = new SKSvg().Load(svgFile) ?? throw new ContentException(svgFile, "this isn't an SVG drawing");
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(iconFile))!);
        var icon = Path.GetExtension(iconFile) == ".ico" ? BuildIco(drawing) : BuildIcns(drawing);
        // Don't write an unchanged icon again. The file's new date would cause the whole program to be compiled again.
        if (!File.Exists(iconFile) || !File.ReadAllBytes(iconFile).AsSpan().SequenceEqual(icon)) File.WriteAllBytes(iconFile, icon);
    }

    private static byte[] BuildIco(SKPicture drawing)
    {
        const short icon = 1, layers = 1, bits = 32;
        const int headerSize = 6, entrySize = 16;
        var images = windowsIconSizes.Select(side => RenderPng(drawing, side)).ToArray();
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write((short)0);
        writer.Write(icon);
        writer.Write((short)images.Length);
        var imageOffset = headerSize + entrySize * images.Length;
        foreach (var (side, image) in windowsIconSizes.Zip(images))
        {
            // The size 256 doesn't fit into a byte. The file format stores it as 0, which is also the result of this conversion.
            writer.Write((byte)side);
            writer.Write((byte)side);
            writer.Write((short)0);
            writer.Write(layers);
            writer.Write(bits);
            writer.Write(image.Length);
            writer.Write(imageOffset);
            imageOffset += image.Length;
        }
        foreach (var image in images) writer.Write(image);
        return file.ToArray();
    }

    private static byte[] BuildIcns(SKPicture drawing)
    {
        var parts = macIconSizes.SelectMany(size => CreateIcnsChunk(size.Name, RenderPng(drawing, size.Side))).ToArray();
        return CreateIcnsChunk("icns", parts);
    }

    private static byte[] CreateIcnsChunk(string name, byte[] content)
    {
        const int headerSize = 8;
        var part = new byte[headerSize + content.Length];
        Encoding.ASCII.GetBytes(name, part);
        BinaryPrimitives.WriteInt32BigEndian(part.AsSpan(4), part.Length);
        content.CopyTo(part, headerSize);
        return part;
    }

    private static byte[] RenderPng(SKPicture drawing, int side)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(side / drawing.CullRect.Width, side / drawing.CullRect.Height);
        surface.Canvas.DrawPicture(drawing);
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, quality: 100);
        return png.ToArray();
    }
}
