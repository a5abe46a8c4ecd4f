using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Native Skia functions for drawing in batches. Their managed versions need arrays of the exact length and allocate an object for each mesh. The functions in
/// this class take a count and allocate no managed objects.
/// </summary>
internal static unsafe partial class SkiaFunctions
{
    private const string LibraryName = "libSkiaSharp";

    [LibraryImport(LibraryName, EntryPoint = "sk_canvas_draw_atlas")]
    public static partial void DrawAtlas(
        nint canvas, nint image, SKRotationScaleMatrix* transforms, SKRect* sources, SKColor* colors, int count,
        SKBlendMode mode, SKSamplingOptions* sampling, SKRect* cull, nint paint);

    [LibraryImport(LibraryName, EntryPoint = "sk_vertices_make_copy")]
    public static partial nint CreateVertices(
        SKVertexMode mode, int count, System.Numerics.Vector2* positions, System.Numerics.Vector2* uvs, SKColor* colors, int indexCount, ushort* indices);

    [LibraryImport(LibraryName, EntryPoint = "sk_canvas_draw_vertices")]
    public static partial void DrawVertices(nint canvas, nint vertices, SKBlendMode mode, nint paint);

    [LibraryImport(LibraryName, EntryPoint = "sk_vertices_unref")]
    public static partial void ReleaseVertices(nint vertices);
}
