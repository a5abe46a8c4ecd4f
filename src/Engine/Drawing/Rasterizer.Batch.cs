using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Consecutive sprites from the same sheet are drawn in one call: as an atlas if all are scaled uniformly, as triangles if any is stretched.
/// </summary>
internal sealed unsafe partial class Rasterizer
{
    private const int MaxQuads = 4096;

    /// <summary>In pixels. Larger sprites without rotation cost only half as much when each is drawn by a call of its own.</summary>
    private const int LargeArea = 200 * 200;

    /// <summary>Sprites that are drawn smaller than this share of their size flicker, unless a half-size texture is used.</summary>
    private const float SmallScale = 0.45f;

    private const int MaxHalvings = 3;

    /// <summary>The number of half-size textures that may be created per frame. As long as one is missing, the larger texture is used.</summary>
    private const int MaxHalvingsPerFrame = 1;

    private readonly SKRotationScaleMatrix[] transforms = new SKRotationScaleMatrix[MaxQuads];
    private readonly SKRect[] sources = new SKRect[MaxQuads];
    private readonly SKColor[] tints = new SKColor[MaxQuads];
    private readonly Mesh quads = new(corners: 1024);
    private Batch batch;
    private int count, halvingsLeft;
    private bool isAnyTinted, isAnyStretched;

    /// <summary>The properties that sprites must share to be drawn in one call.</summary>
    private readonly record struct Batch(Texture Texture, SKRect? Clip, bool IsGrey);

    private void AddToBatch(in DrawCommand stroke, in SpritePart piece)
    {
        var (tint, bleached) = (piece.Tint, piece.IsGrey);
        var (across, down, corner) = (stroke.Transform.X, stroke.Transform.Y, stroke.Transform.Translation);
        if (IsLarge(stroke) && tint.WithAlpha(255) == SKColors.White)
        {
            DrawLarge(stroke, piece, SKBlendMode.SrcOver);
            return;
        }

        var (texture, source) = ChooseTextureSize(piece, across.Length());

        // An atlas allows only rotation and uniform scaling: proportions and right angles must be kept to within a fraction of a pixel.
        var turn = across / source.Width;
        var other = down / source.Height;
        var alike = MathF.Abs(turn.X - other.Y) * source.Height < 0.02f && MathF.Abs(turn.Y + other.X) * source.Height < 0.02f;

        var wanted = new Batch(texture, stroke.Clip, bleached);
        if (count == MaxQuads || count > 0 && wanted != batch) Flush();
        batch = wanted;
        var isTrimmed = (across.Y != 0 || down.X != 0) && !IsWithin(stroke.PixelBounds, corner, across, down);
        if (isTrimmed && !AddClipped(source, stroke, tint)) return;
        if (!isTrimmed) AddQuad(source, corner, across, down, tint);
        transforms[count] = new SKRotationScaleMatrix(turn.X, turn.Y, corner.X, corner.Y);
        sources[count] = source;
        tints[count] = tint;
        count++;
        isAnyTinted |= tint != SKColors.White;
        isAnyStretched |= isTrimmed || !alike;
    }

    /// <summary>Returns the sheet's texture, or a smaller copy of it for a sprite that is drawn small.</summary>
    private (Texture Sheet, SKRect Source) ChooseTextureSize(in SpritePart piece, float width)
    {
        var (texture, source) = (piece.Texture, piece.Source);
        for (var halved = 0; halved < MaxHalvings && width < SmallScale * source.Width; halved++)
        {
            if (!texture.HasHalfSize && halvingsLeft-- <= 0)
            {
                NeedsRedraw = true;
                break;
            }
            texture = texture.HalfSize;
            source = new SKRect(source.Left / 2, source.Top / 2, source.Right / 2, source.Bottom / 2);
        }
        return (texture, source);
    }

    private static bool IsLarge(in DrawCommand stroke) =>
        stroke is { Kind: DrawCommandKind.SpritePart, Transform: { M11: > 0, M12: 0, M21: 0, M22: > 0 } place } && place.M11 * place.M22 > LargeArea;

    /// <summary>Only valid for sprites without rotation.</summary>
    private static SKRect PixelRectOf(in DrawCommand stroke) => SKRect.Create(stroke.Transform.M31, stroke.Transform.M32, stroke.Transform.M11, stroke.Transform.M22);

    private void DrawLarge(in DrawCommand stroke, in SpritePart piece, SKBlendMode blend)
    {
        Flush();
        ApplyClip(null);
        imagePaint.BlendMode = blend;
        imagePaint.Color = piece.Tint;
        imagePaint.ColorFilter = piece.IsGrey ? greyFilter : null;
        canvas.DrawImage(piece.Texture.Image, piece.Source, PixelRectOf(stroke), Sampling, imagePaint);
    }

    private void AddQuad(SKRect source, Vector2 corner, Vector2 across, Vector2 down, SKColor tint)
    {
        var pixel = new Vector2(1f / batch.Texture.Image.Width, 1f / batch.Texture.Image.Height);
        var first = quads.Add(corner, new Vector2(source.Left, source.Top) * pixel, tint);
        quads.Add(corner + across, new Vector2(source.Right, source.Top) * pixel, tint);
        quads.Add(corner + across + down, new Vector2(source.Right, source.Bottom) * pixel, tint);
        quads.Add(corner + down, new Vector2(source.Left, source.Bottom) * pixel, tint);
        quads.Quad(first, first + 1, first + 2, first + 3);
    }

    private static bool IsWithin(SKRect area, Vector2 corner, Vector2 across, Vector2 down)
    {
        return Has(corner) && Has(corner + across) && Has(corner + down) && Has(corner + across + down);

        bool Has(Vector2 place) => area.Contains(place.X, place.Y);
    }

    /// <summary>
    /// Clips a rotated sprite to the visible area before it is drawn. The software driver distorts rotated sprites
    /// that reach far outside the frame.
    /// </summary>
    /// <returns>False if nothing of the sprite is visible.</returns>
    private bool AddClipped(SKRect source, in DrawCommand stroke, SKColor tint)
    {
        Span<Vector2> corners = stackalloc Vector2[QuadClipper.MaxCorners];
        corners = corners[..QuadClipper.Clip(stroke.PixelBounds, stroke.Transform, corners)];
        if (corners.Length < 3 || !Matrix3x2.Invert(stroke.Transform, out var toPicture)) return false;
        var (start, size) = (new Vector2(source.Left, source.Top), new Vector2(source.Width, source.Height));
        var pixel = new Vector2(1f / batch.Texture.Image.Width, 1f / batch.Texture.Image.Height);
        var first = quads.VertexCount;
        foreach (var corner in corners) quads.Add(corner, (start + size * Vector2.Transform(corner, toPicture)) * pixel, tint);
        for (var i = first + 2; i < quads.VertexCount; i++) quads.Triangle(first, i - 1, i);
        return true;
    }

    private void Flush()
    {
        if (count == 0) return;
        var number = count;
        count = 0;
        ApplyClip(batch.Clip);
        batchPaint.ColorFilter = batch.IsGrey ? greyFilter : null;
        if (isAnyStretched) DrawTriangles(batch.Texture.Shader, quads.Positions, quads.Uvs, quads.Colors, quads.Indices);
        else DrawAtlas(number);
        batchPaint.ColorFilter = null;
        isAnyTinted = isAnyStretched = false;
        quads.Clear();
    }

    private void DrawAtlas(int number)
    {
        var (image, sampling) = (batch.Texture.Image.Handle, Sampling);
        fixed (SKRotationScaleMatrix* place = transforms)
        fixed (SKRect* source = sources)
        fixed (SKColor* tint = tints)
        {
            Native.DrawAtlas(
                canvas.Handle, image, place, source, isAnyTinted ? tint : null, number, SKBlendMode.Modulate, &sampling, null, batchPaint.Handle);
        }
    }

    private void DrawTriangles(
        SKShader? picture, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> uvs, ReadOnlySpan<SKColor> colors, ReadOnlySpan<ushort> indices)
    {
        batchPaint.Shader = picture;
        fixed (Vector2* position = positions)
        fixed (Vector2* uv = uvs)
        fixed (SKColor* color = colors)
        fixed (ushort* index = indices)
        {
            var vertices = Native.MakeVertices(
                SKVertexMode.Triangles, positions.Length, position, picture == null ? null : uv, color, indices.Length, index);
            // Without a texture, Skia blends the vertex colours with the paint's colour, which is black. Dst keeps the vertex colours.
            Native.DrawVertices(canvas.Handle, vertices, picture == null ? SKBlendMode.Dst : SKBlendMode.Modulate, batchPaint.Handle);
            Native.ReleaseVertices(vertices);
        }
        batchPaint.Shader = null;
    }
}
