using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>Triangles over a board, made anew for each picture and only for pictures.</summary>
internal sealed class OverlayMeshRenderer(JuiceImpact24 layer, Action<Mesh> fill, Sheet? sheet = null) : Renderer
{
    /// <summary>It is light: it also brightens what it covers.</summary>
    public bool UsesScreenBlend { get; init; }

    /// <summary>What it would draw now.</summary>
    public Mesh BuildMesh()
    {
        var mesh = new Mesh();
        fill(mesh);
        return mesh;
    }

    public override void Draw(Painter painter)
    {
        var mesh = painter.BorrowMesh();
        try
        {
            fill(mesh);
        }
        catch (Exception error)
        {
            layer.Fail(error);
            return;
        }
        painter.Mesh(mesh, sheet, Color.White);
        if (UsesScreenBlend) painter.Mesh(mesh, sheet, Color.White, shines: true);
    }
}

internal static class MeshExtensions
{
    /// <summary>A part of a broken picture.</summary>
    /// <param name="turn">Degrees.</param>
    public static void AddPart(this Mesh mesh, JuiceFractureGeometry.Part part, Vector2 place, Vector2 size, float turn, SKColor color)
    {
        var way = Matrix3x2.CreateScale(size) * Matrix3x2.CreateRotation(turn * (MathF.PI / 180)) * Matrix3x2.CreateTranslation(place);
        var first = mesh.VertexCount;
        foreach (var (corner, uv) in part.Corners) mesh.Add(Vector2.Transform(corner, way), uv, color);
        for (var i = 2; i < part.Corners.Length; i++) mesh.Triangle(first, first + i - 1, first + i);
    }

    /// <summary>Joins corners that stand in rows of equal length, row after row.</summary>
    public static void ConnectRows(this Mesh mesh, int first, int rows, int width)
    {
        for (var row = 1; row < rows; row++)
        {
            for (var at = 1; at < width; at++)
            {
                var corner = first + row * width + at;
                mesh.Quad(corner - width - 1, corner - 1, corner, corner - width);
            }
        }
    }
}
