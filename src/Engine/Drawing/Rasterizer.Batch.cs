using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// This part draws consecutive sprites from the same sheet in one call: with Skia's DrawAtlas, or as triangles if any sprite is stretched, mirrored or clipped.
/// </summary>
internal sealed unsafe partial class Rasterizer
{
    private const int MaxSpritesPerBatch = 4096;

    /// <summary>
    /// Sprites that cover more pixels than this are drawn one by one, unless they are rotated, mirrored or tinted. This takes only half as long as drawing them
    /// in a batch.
    /// </summary>
    private const int MinLargeSpritePixels = 200 * 200;

    /// <summary>Sprites that are drawn below this scale use a half-size texture, because with the larger texture they would flicker.</summary>
    private const float MaxScaleForHalfSizeTexture = 0.45f;

    private const int MaxMipmapLevel = 3;

    /// <summary>Half-size textures are created over several frames. Until its half-size texture is ready, a sprite uses the larger one.</summary>
    private const int MaxNewHalfSizeTexturesPerFrame = 1;

    private readonly SKRotationScaleMatrix[] batchedSpriteTransforms = new SKRotationScaleMatrix[MaxSpritesPerBatch];
    private readonly SKRect[] batchedSpriteAreasOnSheet = new SKRect[MaxSpritesPerBatch];
    private readonly SKColor[] batchedSpriteTints = new SKColor[MaxSpritesPerBatch];
    private readonly Mesh batchMesh = new(vertexCapacity: 1024);
    private Batch batch;
    private int batchedSpriteCount, remainingNewHalfSizeTextures;
    private bool isAnySpriteTinted, isAnySpriteStretched;

    /// <summary>The properties that sprites must share to be drawn in one call.</summary>
    private readonly record struct Batch(Texture Texture, SKRect? Clip, bool IsGrey);

    private void AddSpriteToBatch(in DrawCommand command, in SpritePart spritePart)
    {
        var (tint, isGrey) = (spritePart.Tint, spritePart.IsGrey);
        var (xAxis, yAxis, corner) = (command.Transform.X, command.Transform.Y, command.Transform.Translation);
        if (IsLargeSprite(command) && tint.WithAlpha(255) == SKColors.White)
        {
            DrawLargeSprite(command, spritePart, SKBlendMode.SrcOver);
            return;
        }

        var (texture, source) = ChooseTexture(spritePart, xAxis.Length());

        // Check whether the sprite is scaled uniformly, with a tolerance of 0.02 pixels, because Skia's DrawAtlas can't stretch sprites.
        var xStep = xAxis / source.Width;
        var yStep = yAxis / source.Height;
        var isScaledUniformly = MathF.Abs(xStep.X - yStep.Y) * source.Height < 0.02f && MathF.Abs(xStep.Y + yStep.X) * source.Height < 0.02f;

        var newBatch = new Batch(texture, command.Clip, isGrey);
        if (batchedSpriteCount == MaxSpritesPerBatch || batchedSpriteCount > 0 && newBatch != batch) DrawBatch();
        batch = newBatch;
        // Clip rotated sprites to the visible area, because software renderers distort sprites that reach far outside the frame.
        var isClipped = (xAxis.Y != 0 || yAxis.X != 0) && !IsQuadWithin(command.PixelBounds, corner, xAxis, yAxis);
        if (isClipped && !AddClippedSpriteToMesh(source, command, tint)) return;
        if (!isClipped) AddSpriteToMesh(source, corner, xAxis, yAxis, tint);
        batchedSpriteTransforms[batchedSpriteCount] = new SKRotationScaleMatrix(xStep.X, xStep.Y, corner.X, corner.Y);
        batchedSpriteAreasOnSheet[batchedSpriteCount] = source;
        batchedSpriteTints[batchedSpriteCount] = tint;
        batchedSpriteCount++;
        isAnySpriteTinted |= tint != SKColors.White;
        isAnySpriteStretched |= isClipped || !isScaledUniformly;
    }

    /// <summary>Returns the sheet's texture, or a smaller copy of it for a sprite that is drawn small.</summary>
    private (Texture Sheet, SKRect Source) ChooseTexture(in SpritePart spritePart, float drawnWidth)
    {
        var (texture, source) = (spritePart.Texture, spritePart.Source);
        for (var mipmapLevel = 0; mipmapLevel < MaxMipmapLevel && drawnWidth < MaxScaleForHalfSizeTexture * source.Width; mipmapLevel++)
        {
            if (!texture.HasHalfSizeCopy && remainingNewHalfSizeTextures-- <= 0)
            {
                NeedsFullRedraw = true;
                break;
            }
            texture = texture.HalfSizeCopy;
            source = new SKRect(source.Left / 2, source.Top / 2, source.Right / 2, source.Bottom / 2);
        }
        return (texture, source);
    }

    private static bool IsLargeSprite(in DrawCommand command) =>
        command is { Kind: DrawCommandKind.SpritePart, Transform: { M11: > 0, M12: 0, M21: 0, M22: > 0 } transform }
            && transform.M11 * transform.M22 > MinLargeSpritePixels;

    /// <summary>Returns the rectangle that the sprite fills in the frame. Only valid for sprites without rotation.</summary>
    private static SKRect GetPixelRect(in DrawCommand command) =>
        SKRect.Create(command.Transform.M31, command.Transform.M32, command.Transform.M11, command.Transform.M22);

    private void DrawLargeSprite(in DrawCommand command, in SpritePart spritePart, SKBlendMode blendMode)
    {
        DrawBatch();
        ApplyClip(null);
        imagePaint.BlendMode = blendMode;
        imagePaint.Color = spritePart.Tint;
        imagePaint.ColorFilter = spritePart.IsGrey ? greyFilter : null;
        canvas.DrawImage(spritePart.Texture.Image, spritePart.Source, GetPixelRect(command), ImageSampling, imagePaint);
    }

    private void AddSpriteToMesh(SKRect source, Vector2 corner, Vector2 xAxis, Vector2 yAxis, SKColor tint)
    {
        var pixel = new Vector2(1f / batch.Texture.Image.Width, 1f / batch.Texture.Image.Height);
        var first = batchMesh.AddVertex(corner, new Vector2(source.Left, source.Top) * pixel, tint);
        batchMesh.AddVertex(corner + xAxis, new Vector2(source.Right, source.Top) * pixel, tint);
        batchMesh.AddVertex(corner + xAxis + yAxis, new Vector2(source.Right, source.Bottom) * pixel, tint);
        batchMesh.AddVertex(corner + yAxis, new Vector2(source.Left, source.Bottom) * pixel, tint);
        batchMesh.AddQuad(first, first + 1, first + 2, first + 3);
    }

    private static bool IsQuadWithin(SKRect area, Vector2 corner, Vector2 xAxis, Vector2 yAxis)
    {
        return Has(corner) && Has(corner + xAxis) && Has(corner + yAxis) && Has(corner + xAxis + yAxis);

        bool Has(Vector2 point) => area.Contains(point.X, point.Y);
    }

    /// <summary>Clips a rotated sprite to the visible area, and adds the remaining part to the mesh.</summary>
    /// <returns>False if nothing of the sprite is visible.</returns>
    private bool AddClippedSpriteToMesh(SKRect source, in DrawCommand command, SKColor tint)
    {
        Span<Vector2> corners = stackalloc Vector2[QuadClipper.MaxClippedCorners];
        corners = corners[..QuadClipper.ClipToRectangle(command.PixelBounds, command.Transform, corners)];
        if (corners.Length < 3 || !Matrix3x2.Invert(command.Transform, out var toSpriteMatrix)) return false;
        var (start, size) = (new Vector2(source.Left, source.Top), new Vector2(source.Width, source.Height));
        var pixel = new Vector2(1f / batch.Texture.Image.Width, 1f / batch.Texture.Image.Height);
        var first = batchMesh.VertexCount;
        foreach (var corner in corners) batchMesh.AddVertex(corner, (start + size * Vector2.Transform(corner, toSpriteMatrix)) * pixel, tint);
        for (var i = first + 2; i < batchMesh.VertexCount; i++) batchMesh.AddTriangle(first, i - 1, i);
        return true;
    }

    private void DrawBatch()
    {
        if (batchedSpriteCount == 0) return;
        var spriteCount = batchedSpriteCount;
        batchedSpriteCount = 0;
        ApplyClip(batch.Clip);
        batchPaint.ColorFilter = batch.IsGrey ? greyFilter : null;
        if (isAnySpriteStretched) DrawTriangles(batch.Texture.Shader, batchMesh.Positions, batchMesh.TextureCoordinates, batchMesh.Colors, batchMesh.Indices);
        else DrawBatchFromAtlas(spriteCount);
        batchPaint.ColorFilter = null;
        isAnySpriteTinted = isAnySpriteStretched = false;
        batchMesh.Clear();
    }

    private void DrawBatchFromAtlas(int spriteCount)
    {
        var (image, sampling) = (batch.Texture.Image.Handle, ImageSampling);
        fixed (SKRotationScaleMatrix* transform = batchedSpriteTransforms)
        fixed (SKRect* source = batchedSpriteAreasOnSheet)
        fixed (SKColor* tint = batchedSpriteTints)
        {
            SkiaFunctions.DrawAtlas(
                canvas.Handle, image, transform, source, isAnySpriteTinted ? tint : null, spriteCount, SKBlendMode.Modulate, &sampling, null,
                batchPaint.Handle);
        }
    }

    private void DrawTriangles(
        SKShader? texture, ReadOnlySpan<Vector2> positions, ReadOnlySpan<Vector2> uvs, ReadOnlySpan<SKColor> colors, ReadOnlySpan<ushort> indices)
    {
        batchPaint.Shader = texture;
        fixed (Vector2* position = positions)
        fixed (Vector2* uv = uvs)
        fixed (SKColor* color = colors)
        fixed (ushort* index = indices)
        {
            var vertices = SkiaFunctions.CreateVertices(
                SKVertexMode.Triangles, positions.Length, position, texture == null ? null : uv, color, indices.Length, index);
            // Without a texture, Skia blends the vertex colours with the paint's colour, which is black. Dst keeps the vertex colours.
            SkiaFunctions.DrawVertices(canvas.Handle, vertices, texture == null ? SKBlendMode.Dst : SKBlendMode.Modulate, batchPaint.Handle);
            SkiaFunctions.ReleaseVertices(vertices);
        }
        batchPaint.Shader = null;
    }
}
