using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    private readonly Mesh reusableMesh = new(vertexCapacity: 4096);

    /// <summary>Draws the sprite into a rectangle. Swapping the rectangle's left and right, or its top and bottom, mirrors the sprite.</summary>
    public void DrawSprite(Sprite sprite, SKRect area, Color color) => AddSpritePart(sprite, sprite.SheetArea, area, color);

    /// <summary>Draws a nine-slice sprite: its middle is stretched, and its borders keep their size.</summary>
    /// <param name="borderScale">Multiplies the widths in <see cref="Sprite.Border"/>. The results are in the same unit as <paramref name="area"/>.</param>
    public void DrawNineSliceSprite(Sprite sprite, SKRect area, Color color, float borderScale = 1)
    {
        var border = sprite.Border;
        if (border.IsEmpty || sprite.Sheet == null)
        {
            DrawSprite(sprite, area, color);
            return;
        }

        var source = sprite.SheetArea;
        var size = new Vector2(MathF.Abs(area.Width), MathF.Abs(area.Height));
        // If the area is smaller than the borders, shrink the borders. Otherwise they would overlap.
        var fitX = MathF.Min(borderScale, size.X / MathF.Max(border.Left + border.Right, 0.001f)) * MathF.Sign(area.Width);
        var fitY = MathF.Min(borderScale, size.Y / MathF.Max(border.Top + border.Bottom, 0.001f)) * MathF.Sign(area.Height);
        var imageScale = source.Width / sprite.Size.X;
        Span<float> x = [area.Left, area.Left + border.Left * fitX, area.Right - border.Right * fitX, area.Right];
        Span<float> y = [area.Top, area.Top + border.Top * fitY, area.Bottom - border.Bottom * fitY, area.Bottom];
        MoveEdgesOffPixelCentres(x, state.Matrix.M11, state.Matrix.M31);
        MoveEdgesOffPixelCentres(y, state.Matrix.M22, state.Matrix.M32);
        Span<float> u = [source.Left, source.Left + border.Left * imageScale, source.Right - border.Right * imageScale, source.Right];
        Span<float> v = [source.Top, source.Top + border.Top * imageScale, source.Bottom - border.Bottom * imageScale, source.Bottom];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (x[column] == x[column + 1] || y[row] == y[row + 1]) continue;
                AddSpritePart(sprite, new(u[column], v[row], u[column + 1], v[row + 1]), new(x[column], y[row], x[column + 1], y[row + 1]), color);
            }
        }
    }

    /// <summary>Moves the inner edges of a nine-slice sprite off pixel centres. Otherwise, gaps might appear between the slices.</summary>
    private static void MoveEdgesOffPixelCentres(Span<float> edges, float scale, float offset)
    {
        const float MinDistance = 0.03f;
        if (scale == 0) return;
        foreach (ref var edge in edges[1..^1])
        {
            // Don't move an inner edge that lies exactly on an outer edge. This happens if the sprite has no border on one side.
            if (edge == edges[0] || edge == edges[^1]) continue;
            var pixel = edge * scale + offset;
            var distance = pixel - MathF.Floor(pixel) - 0.5f;
            // If an edge lies exactly on pixel centres, both slices beside it may skip these pixels. So move the edge a little.
            if (MathF.Abs(distance) < MinDistance) edge += (MinDistance - distance) / scale;
        }
    }

    /// <summary>Returns an empty mesh for triangles that are rebuilt in every frame. The mesh is only valid until this method is called again.</summary>
    public Mesh GetReusableMesh()
    {
        reusableMesh.Clear();
        return reusableMesh;
    }

    /// <summary>Draws triangles in their vertex colours. If there is a sheet, its image is multiplied with these colours.</summary>
    /// <param name="usesScreenBlend">True for light effects: the mesh brightens what is behind it and covers nothing.</param>
    public void DrawMesh(Mesh mesh, SpriteSheet? sheet, Color tint, bool usesScreenBlend = false)
    {
        tint = tint.WithAlpha(tint.A * state.Alpha);
        if (mesh.IsEmpty || tint.A <= 0) return;
        var texture = sheet == null ? null : textures.GetTexture(sheet);
        if (sheet != null && texture == null) return;
        var hash = new AppearanceHash();
        hash.Add<Vector2>(mesh.Positions);
        hash.Add<Vector2>(mesh.TextureCoordinates);
        hash.Add<SKColor>(mesh.Colors);
        hash.Add(mesh.Indices);
        hash.Add((tint, texture?.Id ?? 0, usesScreenBlend ? 1 : 0));
        AddCommand(DrawCommandKind.Mesh, displayList.Add(mesh, texture, tint, usesScreenBlend), mesh.Bounds, hash.Value);
    }

    private void AddSpritePart(Sprite sprite, SKRect source, SKRect area, Color color)
    {
        color = color.WithAlpha(color.A * state.Alpha);
        if (color.A <= 0) return;
        if (sprite.Sheet is not { } sheet || textures.GetTexture(sheet) is not { } texture)
        {
            FillRect(area, color, radius: 0);
            return;
        }

        var m = state.Matrix;
        var corner = Vector2.Transform(new Vector2(area.Left, area.Top), m);
        var xAxis = Vector2.TransformNormal(new Vector2(area.Width, 0), m);
        var yAxis = Vector2.TransformNormal(new Vector2(0, area.Height), m);

        var low = corner + Vector2.Min(xAxis, Vector2.Zero) + Vector2.Min(yAxis, Vector2.Zero);
        var high = corner + Vector2.Max(xAxis, Vector2.Zero) + Vector2.Max(yAxis, Vector2.Zero);
        var clip = state.Clip;
        if (clip.IsEmpty || high.X <= clip.Left || low.X >= clip.Right || high.Y <= clip.Top || low.Y >= clip.Bottom) return;

        SKRect? neededClip = null;
        if (state.IsClipped && (low.X < clip.Left || high.X > clip.Right || low.Y < clip.Top || high.Y > clip.Bottom))
        {
            if (xAxis.Y == 0 && yAxis.X == 0) CropToClip(clip, ref source, ref corner, ref xAxis, ref yAxis);
            else neededClip = clip;
        }

        SKColor tint = color;
        var transform = new Matrix3x2(xAxis.X, xAxis.Y, yAxis.X, yAxis.Y, corner.X, corner.Y);
        var index = displayList.Add(new SpritePart(texture, source, tint, state.IsGrey));
        AddCommand(new DrawCommand(DrawCommandKind.SpritePart, index, transform, neededClip, GetClippedBounds(low, high)),
            (source, texture.Id, (uint)tint, state.IsGrey ? 1 : 0));
    }

    /// <summary>Crops an unrotated sprite to the clip rectangle, which is cheaper than setting a clip on the canvas.</summary>
    private static void CropToClip(SKRect clip, ref SKRect source, ref Vector2 corner, ref Vector2 xAxis, ref Vector2 yAxis)
    {
        var fromX = ToFraction(xAxis.X > 0 ? clip.Left : clip.Right, corner.X, xAxis.X, 0);
        var toX = ToFraction(xAxis.X > 0 ? clip.Right : clip.Left, corner.X, xAxis.X, 1);
        var fromY = ToFraction(yAxis.Y > 0 ? clip.Top : clip.Bottom, corner.Y, yAxis.Y, 0);
        var toY = ToFraction(yAxis.Y > 0 ? clip.Bottom : clip.Top, corner.Y, yAxis.Y, 1);
        source = new SKRect(
            source.Left + fromX * source.Width, source.Top + fromY * source.Height,
            source.Left + toX * source.Width, source.Top + toY * source.Height);
        corner += xAxis * fromX + yAxis * fromY;
        xAxis *= toX - fromX;
        yAxis *= toY - fromY;

        static float ToFraction(float edge, float start, float length, float limit) =>
            limit == 0 ? MathF.Max((edge - start) / length, 0) : MathF.Min((edge - start) / length, 1);
    }
}
