using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Sprites that are only moved, turned and scaled alike go out as an atlas, stretched ones as triangles.</summary>
public sealed unsafe partial class Painter
{
    private const int MaxQuads = 4096;

    /// <summary>In pixels: larger upright pictures cost only half when they are drawn by themselves.</summary>
    private const int LargeArea = 200 * 200;

    /// <summary>Below this share of their size, pictures flicker unless they are averaged first, which costs a third more.</summary>
    private const float SmallScale = 0.45f;

    private readonly SKRotationScaleMatrix[] places = new SKRotationScaleMatrix[MaxQuads];
    private readonly SKRect[] sources = new SKRect[MaxQuads];
    private readonly SKColor[] tints = new SKColor[MaxQuads];
    private readonly Mesh quads = new(), borrowed = new(corners: 4096);
    private Batch batch;
    private int count;
    private bool tinted;
    private SKColor[] scratch = [];

    /// <summary>What sprites must have in common to be drawn together.</summary>
    private readonly record struct Batch(Textures.Texture Sheet, SKRect? Clip, bool Stretched, bool Small, bool Grey);

    /// <summary>Draws the sprite into a rectangle. Swapped sides mirror it.</summary>
    public void Sprite(Sprite sprite, SKRect area, Color color) => Piece(sprite, sprite.Source, area, color);

    /// <summary>Draws the sprite with its pivot at the given place, in its own size at <paramref name="scale"/> units for each 1x pixel, y down.</summary>
    public void Sprite(Sprite sprite, Vector2 at, Color color, float scale = 1)
    {
        var size = sprite.Size * scale;
        var corner = at - new Vector2(sprite.Pivot.X, 1 - sprite.Pivot.Y) * size;
        Sprite(sprite, SKRect.Create(corner.X, corner.Y, size.X, size.Y), color);
    }

    /// <summary>Stretches the middle of a sprite and keeps its borders (or others, in 1x pixels), at <paramref name="scale"/> units for each 1x pixel.</summary>
    public void Sliced(Sprite sprite, SKRect area, Color color, float scale = 1, Border? borders = null)
    {
        var border = borders ?? sprite.Border;
        if (border.IsEmpty || sprite.Sheet == null)
        {
            Sprite(sprite, area, color);
            return;
        }

        var source = sprite.Source;
        var size = new Vector2(MathF.Abs(area.Width), MathF.Abs(area.Height));
        // A box smaller than its borders shrinks them, as they would otherwise overlap.
        var fitX = MathF.Min(scale, size.X / MathF.Max(border.Left + border.Right, 0.001f)) * MathF.Sign(area.Width);
        var fitY = MathF.Min(scale, size.Y / MathF.Max(border.Top + border.Bottom, 0.001f)) * MathF.Sign(area.Height);
        var pixels = source.Width / sprite.Size.X;
        Span<float> x = [area.Left, area.Left + border.Left * fitX, area.Right - border.Right * fitX, area.Right];
        Span<float> y = [area.Top, area.Top + border.Top * fitY, area.Bottom - border.Bottom * fitY, area.Bottom];
        Span<float> u = [source.Left, source.Left + border.Left * pixels, source.Right - border.Right * pixels, source.Right];
        Span<float> v = [source.Top, source.Top + border.Top * pixels, source.Bottom - border.Bottom * pixels, source.Bottom];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (x[column] == x[column + 1] || y[row] == y[row + 1]) continue;
                Piece(sprite, new(u[column], v[row], u[column + 1], v[row + 1]), new(x[column], y[row], x[column + 1], y[row + 1]), color);
            }
        }
    }

    /// <summary>An empty mesh for whoever builds triangles anew for each picture. It is theirs until the next one asks.</summary>
    public Mesh BorrowMesh()
    {
        borrowed.Clear();
        return borrowed;
    }

    /// <summary>Draws triangles in the current coordinates, coloured, or with a sheet's picture times their colours.</summary>
    /// <param name="shines">It is light: it brightens what is behind it and covers nothing.</param>
    public void Mesh(Mesh mesh, Sheet? sheet, Color tint, bool shines = false)
    {
        tint = tint.WithAlpha(tint.A * now.Alpha);
        if (mesh.IsEmpty || tint.A <= 0) return;
        var texture = sheet == null ? null : textures.Get(sheet);
        if (sheet != null && texture == null) return;
        print.Add<Vector2>(mesh.Positions);
        print.Add<Vector2>(mesh.Uvs);
        print.Add<SKColor>(mesh.Colors);
        print.Add(mesh.Indices);
        if (!IsWanted((tint, texture?.Number ?? 0))) return;
        var target = Canvas;
        if (shines) plain.BlendMode = SKBlendMode.Screen;
        DrawMesh(target, mesh, texture?.Shader(small: false), tint == Color.White ? mesh.Colors : Tinted(mesh.Colors, tint));
        plain.BlendMode = SKBlendMode.SrcOver;
    }

    private void Piece(Sprite sprite, SKRect source, SKRect area, Color color)
    {
        color = color.WithAlpha(color.A * now.Alpha);
        if (color.A <= 0) return;
        if (sprite.Sheet is not { } from || textures.Get(from) is not { } texture)
        {
            Plain(area, color);
            return;
        }

        var m = now.Matrix;
        var corner = Vector2.Transform(new Vector2(area.Left, area.Top), m);
        var across = Vector2.TransformNormal(new Vector2(area.Width, 0), m);
        var down = Vector2.TransformNormal(new Vector2(0, area.Height), m);

        var low = corner + Vector2.Min(across, Vector2.Zero) + Vector2.Min(down, Vector2.Zero);
        var high = corner + Vector2.Max(across, Vector2.Zero) + Vector2.Max(down, Vector2.Zero);
        var clip = now.Clip;
        if (clip.IsEmpty || high.X <= clip.Left || low.X >= clip.Right || high.Y <= clip.Top || low.Y >= clip.Bottom) return;

        SKRect? needed = null;
        if (now.Clipped && (low.X < clip.Left || high.X > clip.Right || low.Y < clip.Top || high.Y > clip.Bottom))
        {
            if (across.Y == 0 && down.X == 0) Crop(clip, ref source, ref corner, ref across, ref down);
            else needed = clip;
        }

        SKColor tint = color;
        print.Add((source, corner, across, down, needed ?? default));
        print.Add((texture.Number, (uint)tint, now.Grey ? 1 : 0));
        if (dry) return;
        if (across is { X: > 0, Y: 0 } && down is { X: 0, Y: > 0 } && across.X * down.Y > LargeArea && tint.WithAlpha(255) == SKColors.White)
        {
            DrawLarge(texture, source, SKRect.Create(corner.X, corner.Y, across.X, down.Y), tint);
            return;
        }

        // The sides must keep the picture's proportions and right angle to within a small part of a pixel.
        var turn = across / source.Width;
        var other = down / source.Height;
        var alike = MathF.Abs(turn.X - other.Y) * source.Height < 0.02f && MathF.Abs(turn.Y + other.X) * source.Height < 0.02f;

        var small = across.LengthSquared() < SmallScale * SmallScale * source.Width * source.Width;
        var wanted = new Batch(texture, needed, Stretched: !alike, small, now.Grey);
        if (count == MaxQuads || count > 0 && wanted != batch) Flush();
        batch = wanted;
        if (batch.Stretched) Stretch(texture, source, corner, across, down, tint);
        else
        {
            places[count] = new SKRotationScaleMatrix(turn.X, turn.Y, corner.X, corner.Y);
            sources[count] = source;
            tints[count] = tint;
            tinted |= tint != SKColors.White;
        }
        count++;
    }

    private void DrawLarge(Textures.Texture texture, SKRect source, SKRect area, SKColor tint)
    {
        Flush();
        ApplyClip(null);
        single.Color = tint;
        single.ColorFilter = now.Grey ? grey : null;
        canvas.DrawImage(texture.Image, source, area, Sampling, single);
    }

    private void Stretch(Textures.Texture texture, SKRect source, Vector2 corner, Vector2 across, Vector2 down, SKColor tint)
    {
        var pixel = new Vector2(1f / texture.Image.Width, 1f / texture.Image.Height);
        var first = quads.Add(corner, new Vector2(source.Left, source.Top) * pixel, tint);
        quads.Add(corner + across, new Vector2(source.Right, source.Top) * pixel, tint);
        quads.Add(corner + across + down, new Vector2(source.Right, source.Bottom) * pixel, tint);
        quads.Add(corner + down, new Vector2(source.Left, source.Bottom) * pixel, tint);
        quads.Quad(first, first + 1, first + 2, first + 3);
    }

    /// <summary>Cuts an upright piece to the clip by its numbers, which is cheaper than a clip on the canvas.</summary>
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

    /// <summary>A sprite without a sheet is a plain rectangle.</summary>
    private void Plain(SKRect area, Color color)
    {
        if (!IsWanted((area, color))) return;
        shape.Color = color;
        Canvas.DrawRect(area.Standardized, shape);
    }

    private void Flush()
    {
        if (count == 0) return;
        var number = count;
        count = 0;
        ApplyClip(batch.Clip);
        plain.ColorFilter = batch.Grey ? grey : null;
        if (batch.Stretched)
        {
            DrawMesh(canvas, quads, batch.Sheet.Shader(batch.Small), quads.Colors);
            quads.Clear();
        }
        else DrawAtlas(number);
        plain.ColorFilter = null;
    }

    private void DrawAtlas(int number)
    {
        var sampling = batch.Small ? Averaged : Sampling;
        fixed (SKRotationScaleMatrix* place = places)
        fixed (SKRect* source = sources)
        fixed (SKColor* tint = tints)
        {
            Native.DrawAtlas(
                canvas.Handle, batch.Sheet.Image.Handle, place, source, tinted ? tint : null, number, SKBlendMode.Modulate, &sampling, null, plain.Handle);
        }
        tinted = false;
    }

    private void DrawMesh(SKCanvas target, Mesh mesh, SKShader? picture, ReadOnlySpan<SKColor> colors)
    {
        plain.Shader = picture;
        fixed (Vector2* positions = mesh.Positions)
        fixed (Vector2* uvs = mesh.Uvs)
        fixed (SKColor* color = colors)
        fixed (ushort* indices = mesh.Indices)
        {
            var vertices = Native.MakeVertices(
                SKVertexMode.Triangles, mesh.VertexCount, positions, picture == null ? null : uvs, color, mesh.IndexCount, indices);
            // Without a picture the paint would count as one, and it is black.
            Native.DrawVertices(target.Handle, vertices, picture == null ? SKBlendMode.Dst : SKBlendMode.Modulate, plain.Handle);
            Native.ReleaseVertices(vertices);
        }
        plain.Shader = null;
    }

    private ReadOnlySpan<SKColor> Tinted(ReadOnlySpan<SKColor> colors, Color tint)
    {
        if (scratch.Length < colors.Length) scratch = new SKColor[colors.Length * 2];
        var (r, g, b, a) = (Share(tint.R), Share(tint.G), Share(tint.B), Share(tint.A));
        for (var i = 0; i < colors.Length; i++)
        {
            var color = (uint)colors[i];
            scratch[i] = (color >> 24) * a >> 8 << 24 | (color >> 16 & 255) * r >> 8 << 16 | (color >> 8 & 255) * g >> 8 << 8 | (color & 255) * b >> 8;
        }
        return scratch.AsSpan(0, colors.Length);

        static uint Share(float part) => (uint)(Math.Clamp(part, 0, 1) * 256);
    }
}
