using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>The kinds of draw commands. <see cref="Clip"/> and <see cref="Layer"/> apply to all commands up to their <see cref="End"/>.</summary>
internal enum DrawCommandKind { SpritePart, Box, Mesh, Text, Clip, Layer, End }

/// <summary>One step in drawing a frame.</summary>
/// <param name="DataIndex">The index of the command's data in the list for this kind of command.</param>
/// <param name="Transform">Converts the command's own coordinates to pixels. The coordinates of a sprite run from 0 to 1.</param>
/// <param name="AppearanceHash">A hash of everything that affects how the command looks. 0 for clips and layers.</param>
internal readonly record struct DrawCommand(
    DrawCommandKind Kind, int DataIndex, Matrix3x2 Transform, SKRect? Clip, SKRect PixelBounds, ulong AppearanceHash = 0);

internal readonly record struct SpritePart(Texture Texture, SKRect Source, SKColor Tint, bool IsGrey);

/// <summary>The data of a command that fills a rectangle, clips to a rectangle or begins a layer in a rectangle.</summary>
/// <param name="LayerSnapshotId">If not 0, the layer's content is drawn only once for this ID. See <see cref="Painter.BeginLayer"/>.</param>
internal readonly record struct Box(SKRect Area, float CornerRadius, SKColor Color, int LayerSnapshotId = 0);

internal readonly record struct MeshDrawData(Texture? Texture, Range VertexRange, Range IndexRange, bool UsesScreenBlend);

/// <param name="Scale">Scales the letters, but not the width of their outline.</param>
internal readonly record struct TextDrawData(TextLayout Layout, TextStyle Style, Color Color, float Alpha, float AlignmentWidth, TextAlign Align, float Scale)
{
    /// <summary>The rectangle that contains all letters with their outline and shadow.</summary>
    public SKRect Area { get; init; }

    /// <summary>A hash of everything that affects how the text looks, except <see cref="Alpha"/> and the transform.</summary>
    public ulong AppearanceHash { get; init; }

    /// <summary>The scale that the text will have when the current animation has ended, in pixels per unit. 0 if no animation scales the text.</summary>
    public float ScaleAtAnimationEnd { get; init; }
}

/// <summary>The draw commands of one frame, from back to front, with their data. The lists are reused, so that recording a frame creates no garbage.</summary>
internal sealed class DisplayList
{
    /// <summary>The longest lists start with enough space for the busiest game board, so that they don't have to grow during a level.</summary>
    private const int InitialCommandCapacity = 1024, InitialTextCapacity = 128, InitialVertexCapacity = 8192;

    public List<DrawCommand> Commands { get; } = new(InitialCommandCapacity);
    public List<SpritePart> SpriteParts { get; } = new(InitialCommandCapacity);
    public List<Box> Boxes { get; } = [];
    public List<MeshDrawData> Meshes { get; } = [];
    public List<TextDrawData> Texts { get; } = new(InitialTextCapacity);

    /// <summary>This list and the next three contain the data of all meshes, one mesh after another.</summary>
    public List<Vector2> VertexPositions { get; } = new(InitialVertexCapacity);

    public List<Vector2> VertexTextureCoordinates { get; } = new(InitialVertexCapacity);
    public List<SKColor> VertexColors { get; } = new(InitialVertexCapacity);
    public List<ushort> VertexIndices { get; } = new(3 * InitialVertexCapacity);

    public int Add(in SpritePart spritePart) => Append(SpriteParts, spritePart);

    public int Add(in Box box) => Append(Boxes, box);

    public int Add(in TextDrawData text) => Append(Texts, text);

    /// <summary>Adds a copy of the mesh, because the caller may rebuild the mesh for its next command.</summary>
    public int Add(Mesh mesh, Texture? texture, Color tint, bool usesScreenBlend)
    {
        var (firstVertex, firstIndex) = (VertexPositions.Count, VertexIndices.Count);
        VertexPositions.AddRange(mesh.Positions);
        VertexTextureCoordinates.AddRange(mesh.TextureCoordinates);
        VertexColors.AddRange(mesh.Colors);
        VertexIndices.AddRange(mesh.Indices);
        if (tint != Color.White) MultiplyColors(CollectionsMarshal.AsSpan(VertexColors)[firstVertex..], tint);
        return Append(Meshes, new MeshDrawData(texture, firstVertex..VertexPositions.Count, firstIndex..VertexIndices.Count, usesScreenBlend));
    }

    public void Clear()
    {
        Commands.Clear();
        SpriteParts.Clear();
        Boxes.Clear();
        Meshes.Clear();
        Texts.Clear();
        VertexPositions.Clear();
        VertexTextureCoordinates.Clear();
        VertexColors.Clear();
        VertexIndices.Clear();
    }

    private static int Append<T>(List<T> list, in T element)
    {
        list.Add(element);
        return list.Count - 1;
    }

    private static void MultiplyColors(Span<SKColor> colors, Color tint)
    {
        var (r, g, b, a) = (ToFixedPoint(tint.R), ToFixedPoint(tint.G), ToFixedPoint(tint.B), ToFixedPoint(tint.A));
        foreach (ref var vertexColor in colors)
        {
            var color = (uint)vertexColor;
            vertexColor = (color >> 24) * a >> 8 << 24
                | (color >> 16 & 255) * r >> 8 << 16 | (color >> 8 & 255) * g >> 8 << 8 | (color & 255) * b >> 8;
        }

        static uint ToFixedPoint(float component) => (uint)(Math.Clamp(component, 0, 1) * 256);
    }
}
