using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary><see cref="Clip"/> and <see cref="Layer"/> hold for all strokes up to their <see cref="End"/>.</summary>
internal enum DrawCommandKind { SpritePart, Box, Mesh, Text, Clip, Layer, End }

/// <summary>One thing on a picture.</summary>
/// <param name="Index">Its place in the sketch's list for its kind.</param>
/// <param name="Transform">From its coordinates to pixels. Those of a piece run from 0 to 1.</param>
/// <param name="PixelBounds">The pixels that it may touch.</param>
/// <param name="Fingerprint">Of all that it looks like.</param>
internal readonly record struct DrawCommand(DrawCommandKind Kind, int Index, Matrix3x2 Transform, SKRect? Clip, SKRect PixelBounds, ulong Fingerprint = 0);

internal readonly record struct SpritePart(Texture Texture, SKRect Source, SKColor Tint, bool IsGrey);

/// <summary>A rectangle that is filled, looked through or laid over.</summary>
/// <param name="SnapshotId">Stands for whoever fades there as it was when that began; otherwise 0.</param>
internal readonly record struct Box(SKRect Area, float Radius, SKColor Color, int SnapshotId = 0);

internal readonly record struct DrawnMesh(Texture? Texture, Range Vertices, Range Indices, bool UsesScreenBlend);

/// <param name="Width">The lines are aligned between 0 and this.</param>
/// <param name="Scale">Of the letters; their outline keeps its width.</param>
internal readonly record struct DrawnText(TextLayout Layout, TextStyle Style, Color Color, float Alpha, float Width, TextAlign Align, float Scale)
{
    /// <summary>No letter reaches beyond it.</summary>
    public SKRect Area { get; init; }

    /// <summary>A fingerprint of all but the alpha.</summary>
    public ulong Fingerprint { get; init; }

    /// <summary>While they grow: the pixels for each unit when they will have come to rest. Otherwise 0.</summary>
    public float FinalScale { get; init; }
}

/// <summary>All that is on one picture, from back to front, so that any part of it can be drawn. It makes no garbage.</summary>
internal sealed class DisplayList
{
    /// <summary>Room for the busiest board.</summary>
    private const int CommandCapacity = 1024, TextCapacity = 128, VertexCapacity = 8192;

    public List<DrawCommand> Commands { get; } = new(CommandCapacity);
    public List<SpritePart> SpriteParts { get; } = new(CommandCapacity);
    public List<Box> Boxes { get; } = [];
    public List<DrawnMesh> Meshes { get; } = [];
    public List<DrawnText> Texts { get; } = new(TextCapacity);

    /// <summary>The corners of all meshes, one mesh after the other.</summary>
    public List<Vector2> Positions { get; } = new(VertexCapacity);

    public List<Vector2> Uvs { get; } = new(VertexCapacity);
    public List<SKColor> Colors { get; } = new(VertexCapacity);
    public List<ushort> Indices { get; } = new(3 * VertexCapacity);

    public int Add(in SpritePart piece) => Append(SpriteParts, piece);

    public int Add(in Box box) => Append(Boxes, box);

    public int Add(in DrawnText words) => Append(Texts, words);

    /// <summary>Takes a copy: the mesh may be built anew for the next stroke.</summary>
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
