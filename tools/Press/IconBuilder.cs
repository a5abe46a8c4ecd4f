using System.Buffers.Binary;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Press;

/// <summary>The icon that Windows (.ico) and macOS (.icns) show of the program: the drawing in several sizes, each a PNG.</summary>
internal static class IconBuilder
{
    private static readonly int[] windowsSizes = [16, 24, 32, 48, 64, 256];

    /// <summary>What macOS calls its sizes.</summary>
    private static readonly (string Name, int Side)[] macSizes = [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic08", 256), ("ic09", 512), ("ic10", 1024)];

    public static void Build(string drawing, string file)
    {
        var picture = new SKSvg().Load(drawing) ?? throw new ContentException(drawing, "this is no drawing");
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        var icon = Path.GetExtension(file) == ".ico" ? BuildIco(picture) : BuildIcns(picture);
        // A new date would have the program built anew.
        if (!File.Exists(file) || !File.ReadAllBytes(file).AsSpan().SequenceEqual(icon)) File.WriteAllBytes(file, icon);
    }

    private static byte[] BuildIco(SKPicture picture)
    {
        const short icon = 1, layers = 1, bits = 32;
        const int head = 6, entry = 16;
        var images = windowsSizes.Select(side => RenderPng(picture, side)).ToArray();
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write((short)0);
        writer.Write(icon);
        writer.Write((short)images.Length);
        var place = head + entry * images.Length;
        foreach (var (side, image) in windowsSizes.Zip(images))
        {
            // 256 doesn't fit into a byte, and is written as 0.
            writer.Write((byte)side);
            writer.Write((byte)side);
            writer.Write((short)0);
            writer.Write(layers);
            writer.Write(bits);
            writer.Write(image.Length);
            writer.Write(place);
            place += image.Length;
        }
        foreach (var image in images) writer.Write(image);
        return file.ToArray();
    }

    private static byte[] BuildIcns(SKPicture picture)
    {
        var parts = macSizes.SelectMany(size => IcnsChunk(size.Name, RenderPng(picture, size.Side))).ToArray();
        return IcnsChunk("icns", parts);
    }

    private static byte[] IcnsChunk(string name, byte[] content)
    {
        const int head = 8;
        var part = new byte[head + content.Length];
        Encoding.ASCII.GetBytes(name, part);
        BinaryPrimitives.WriteInt32BigEndian(part.AsSpan(4), part.Length);
        content.CopyTo(part, head);
        return part;
    }

    private static byte[] RenderPng(SKPicture picture, int side)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(side / picture.CullRect.Width, side / picture.CullRect.Height);
        surface.Canvas.DrawPicture(picture);
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, quality: 100);
        return png.ToArray();
    }
}
