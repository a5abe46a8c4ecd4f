using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary><see cref="Clip"/> and <see cref="Layer"/> apply to all commands up to their <see cref="End"/>.</summary>
internal enum DrawCommandKind { SpritePart, Box, Mesh, Text, Clip, Layer, End }

/// <summary>One step in drawing a frame.</summary>
/// <param name="Index">The position in the <see cref="DisplayList"/>'s list for this kind.</param>
/// <param name="Transform">Converts the command's own coordinates to pixels. Those of a sprite run from 0 to 1.</param>
/// <param name="PixelBounds">The area that the command may draw on.</param>
/// <param name="Fingerprint">A hash of everything that affects how the command looks.</param>
internal readonly record struct DrawCommand(DrawCommandKind Kind, int Index, Matrix3x2 Transform, SKRect? Clip, SKRect PixelBounds, ulong Fingerprint = 0);

internal readonly record struct SpritePart(Texture Texture, SKRect Source, SKColor Tint, bool IsGrey);

/// <summary>The rectangle of a command that fills it, clips to it or begins a layer there.</summary>
/// <param name="SnapshotId">If not 0, the layer's content is drawn only once for this ID. See <see cref="Painter.Layer"/>.</param>
internal readonly record struct Box(SKRect Area, float Radius, SKColor Color, int SnapshotId = 0);

internal readonly record struct DrawnMesh(Texture? Texture, Range Vertices, Range Indices, bool UsesScreenBlend);

/// <param name="Width">The width within which the lines are aligned.</param>
/// <param name="Scale">Scales the letters, but not the width of their outline.</param>
internal readonly record struct DrawnText(TextLayout Layout, TextStyle Style, Color Color, float Alpha, float Width, TextAlign Align, float Scale)
{
    /// <summary>Encloses all letters with their outline and shadow.</summary>
    public SKRect Area { get; init; }

    /// <summary>Covers everything that affects how the text looks, except <see cref="Alpha"/>.</summary>
    public ulong Fingerprint { get; init; }

    /// <summary>While an animation scales the text: the number of pixels per unit after the animation. Otherwise 0.</summary>
    public float FinalScale { get; init; }
}

/// <summary>
/// The draw commands of one frame, from back to front, with their data. Any part of the frame can be drawn from them.
/// The lists are reused, so that recording a frame creates no garbage.
/// </summary>
internal sealed class DisplayList
{
    /// <summary>Enough for the busiest board.</summary>
    private const int CommandCapacity = 1024, TextCapacity = 128, VertexCapacity = 8192;

    public List<DrawCommand> Commands { get; } = new(CommandCapacity);
    public List<SpritePart> SpriteParts { get; } = new(CommandCapacity);
    public List<Box> Boxes { get; } = [];
    public List<DrawnMesh> Meshes { get; } = [];
    public List<DrawnText> Texts { get; } = new(TextCapacity);

    /// <summary>The vertices of all meshes, one mesh after another.</summary>
    public List<Vector2> Positions { get; } = new(VertexCapacity);

    public List<Vector2> Uvs { get; } = new(VertexCapacity);
    public List<SKColor> Colors { get; } = new(VertexCapacity);
    public List<ushort> Indices { get; } = new(3 * VertexCapacity);

    public int Add(in SpritePart piece) => Append(SpriteParts, piece);

    public int Add(in Box box) => Append(Boxes, box);

    public int Add(in DrawnText words) => Append(Texts, words);

    /// <summary>Copies the mesh, because the caller may rebuild it for its next command.</summary>
    public int Add(Mesh mesh, Texture? sheet, Color tint, bool shines)
    {
        var (corner, index) = (Positions.Count, Indices.Count);
        Positions.AddRange(mesh.Positions);
        Uvs.AddRange(mesh.Uvs);
        Colors.AddRange(mesh.Colors);
        Indices.AddRange(mesh.Indices);
        if (tint != Color.White) Multiply(CollectionsMarshal.AsSpan(Colors)[corner..], tint);
        return Append(Meshes, new DrawnMesh(sheet, corner..Positions.Count, index..Indices.Count, shines));
    }

    public void Clear()
    {
        Commands.Clear();
        SpriteParts.Clear();
        Boxes.Clear();
        Meshes.Clear();
        Texts.Clear();
        Positions.Clear();
        Uvs.Clear();
        Colors.Clear();
        Indices.Clear();
    }

    private static int Append<T>(List<T> list, in T one)
    {
        list.Add(one);
        return list.Count - 1;
    }

    private static void Multiply(Span<SKColor> colors, Color tint)
    {
        var (r, g, b, a) = (Share(tint.R), Share(tint.G), Share(tint.B), Share(tint.A));
        foreach (ref var one in colors)
        {
            var color = (uint)one;
            one = (color >> 24) * a >> 8 << 24
                | (color >> 16 & 255) * r >> 8 << 16 | (color >> 8 & 255) * g >> 8 << 8 | (color & 255) * b >> 8;
        }

        static uint Share(float part) => (uint)(Math.Clamp(part, 0, 1) * 256);
    }
}
