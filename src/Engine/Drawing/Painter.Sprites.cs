using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    private readonly Mesh borrowedMesh = new(corners: 4096);

    /// <summary>Draws the sprite into a rectangle. Swapping the rectangle's left and right, or its top and bottom, mirrors the sprite.</summary>
    public void Sprite(Sprite sprite, SKRect area, Color color) => AddSpritePart(sprite, sprite.Source, area, color);

    /// <summary>Draws a nine-slice sprite: its middle is stretched, and its borders keep their size.</summary>
    /// <param name="scale">The size of the borders, in units per 1x pixel.</param>
    public void SlicedSprite(Sprite sprite, SKRect area, Color color, float scale = 1)
    {
        var border = sprite.Border;
        if (border.IsEmpty || sprite.Sheet == null)
        {
            Sprite(sprite, area, color);
            return;
        }

        var source = sprite.Source;
        var size = new Vector2(MathF.Abs(area.Width), MathF.Abs(area.Height));
        // If the area is smaller than the borders, they shrink. Otherwise they would overlap.
        var fitX = MathF.Min(scale, size.X / MathF.Max(border.Left + border.Right, 0.001f)) * MathF.Sign(area.Width);
        var fitY = MathF.Min(scale, size.Y / MathF.Max(border.Top + border.Bottom, 0.001f)) * MathF.Sign(area.Height);
        var pixels = source.Width / sprite.Size.X;
        Span<float> x = [area.Left, area.Left + border.Left * fitX, area.Right - border.Right * fitX, area.Right];
        Span<float> y = [area.Top, area.Top + border.Top * fitY, area.Bottom - border.Bottom * fitY, area.Bottom];
        AvoidPixelCentres(x, state.Matrix.M11, state.Matrix.M31);
        AvoidPixelCentres(y, state.Matrix.M22, state.Matrix.M32);
        Span<float> u = [source.Left, source.Left + border.Left * pixels, source.Right - border.Right * pixels, source.Right];
        Span<float> v = [source.Top, source.Top + border.Top * pixels, source.Bottom - border.Bottom * pixels, source.Bottom];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (x[column] == x[column + 1] || y[row] == y[row + 1]) continue;
                AddSpritePart(sprite, new(u[column], v[row], u[column + 1], v[row + 1]), new(x[column], y[row], x[column + 1], y[row + 1]), color);
            }
        }
    }

    /// <summary>
    /// Moves the inner edges of a nine-slice sprite away from pixel centres. If an edge ran exactly through a row of pixel centres,
    /// both slices beside it might leave out that row, because large slices are drawn by separate calls.
    /// </summary>
    private static void AvoidPixelCentres(Span<float> lines, float scale, float shift)
    {
        const float Near = 0.03f;
        if (scale == 0) return;
        foreach (ref var line in lines[1..^1])
        {
            // If the border's width is 0, this is the outer edge, which must not move.
            if (line == lines[0] || line == lines[^1]) continue;
            var pixel = line * scale + shift;
            var off = pixel - MathF.Floor(pixel) - 0.5f;
            if (MathF.Abs(off) < Near) line += (Near - off) / scale;
        }
    }

    /// <summary>Returns a shared empty mesh, for triangles that are rebuilt in every frame. It is only valid until the next call.</summary>
    public Mesh BorrowMesh()
    {
        borrowedMesh.Clear();
        return borrowedMesh;
    }

    /// <summary>Draws triangles in their vertex colours. With a sheet, its image is multiplied with these colours.</summary>
    /// <param name="shines">True for light effects: the mesh brightens what is behind it and covers nothing.</param>
    public void Mesh(Mesh mesh, Sheet? sheet, Color tint, bool shines = false)
    {
        tint = tint.WithAlpha(tint.A * state.Alpha);
        if (mesh.IsEmpty || tint.A <= 0) return;
        var texture = sheet == null ? null : textures.Get(sheet);
        if (sheet != null && texture == null) return;
        var print = new Fingerprint();
        print.Add<Vector2>(mesh.Positions);
        print.Add<Vector2>(mesh.Uvs);
        print.Add<SKColor>(mesh.Colors);
        print.Add(mesh.Indices);
        print.Add((tint, texture?.Id ?? 0, shines ? 1 : 0));
        AddCommand(DrawCommandKind.Mesh, displayList.Add(mesh, texture, tint, shines), mesh.Bounds, print.Value);
    }

    private void AddSpritePart(Sprite sprite, SKRect source, SKRect area, Color color)
    {
        color = color.WithAlpha(color.A * state.Alpha);
        if (color.A <= 0) return;
        if (sprite.Sheet is not { } from || textures.Get(from) is not { } texture)
        {
            Fill(area, color, radius: 0);
            return;
        }

        var m = state.Matrix;
        var corner = Vector2.Transform(new Vector2(area.Left, area.Top), m);
        var across = Vector2.TransformNormal(new Vector2(area.Width, 0), m);
        var down = Vector2.TransformNormal(new Vector2(0, area.Height), m);

        var low = corner + Vector2.Min(across, Vector2.Zero) + Vector2.Min(down, Vector2.Zero);
        var high = corner + Vector2.Max(across, Vector2.Zero) + Vector2.Max(down, Vector2.Zero);
        var clip = state.Clip;
        if (clip.IsEmpty || high.X <= clip.Left || low.X >= clip.Right || high.Y <= clip.Top || low.Y >= clip.Bottom) return;

        SKRect? needed = null;
        if (state.IsClipped && (low.X < clip.Left || high.X > clip.Right || low.Y < clip.Top || high.Y > clip.Bottom))
        {
            if (across.Y == 0 && down.X == 0) Crop(clip, ref source, ref corner, ref across, ref down);
            else needed = clip;
        }

        SKColor tint = color;
        var place = new Matrix3x2(across.X, across.Y, down.X, down.Y, corner.X, corner.Y);
        var index = displayList.Add(new SpritePart(texture, source, tint, state.IsGrey));
        AddCommand(new DrawCommand(DrawCommandKind.SpritePart, index, place, needed, ClippedBounds(low, high)), (source, texture.Id, (uint)tint, state.IsGrey ? 1 : 0));
    }

    /// <summary>Crops an unrotated sprite to the clip rectangle by calculation, which is cheaper than a clip on the canvas.</summary>
    private static void Crop(SKRect clip, ref SKRect source, ref Vector2 corner, ref Vector2 across, ref Vector2 down)
    {
        var fromX = Share(across.X > 0 ? clip.Left : clip.Right, corner.X, across.X, 0);
        var toX = Share(across.X > 0 ? clip.Right : clip.Left, corner.X, across.X, 1);
        var fromY = Share(down.Y > 0 ? clip.Top : clip.Bottom, corner.Y, down.Y, 0);
        var toY = Share(down.Y > 0 ? clip.Bottom : clip.Top, corner.Y, down.Y, 1);
        source = new SKRect(
            source.Left + fromX * source.Width, source.Top + fromY * source.Height,
            source.Left + toX * source.Width, source.Top + toY * source.Height);
        corner += across * fromX + down * fromY;
        across *= toX - fromX;
        down *= toY - fromY;

        static float Share(float edge, float start, float length, float whole) =>
            whole == 0 ? MathF.Max((edge - start) / length, 0) : MathF.Min((edge - start) / length, 1);
    }
}
