using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>Draws an effect on a board as a mesh of triangles, which is created anew for each frame.</summary>
internal sealed class BoardEffectMeshRenderer(JuiceImpact24 effects, Action<Mesh> fillMesh, SpriteSheet? sheet = null) : Renderer
{
    /// <summary>If true, the mesh is drawn a second time with the blend mode "screen", which brightens everything behind it.</summary>
    public bool UsesScreenBlend { get; init; }

    public Mesh BuildMesh()
    {
        var mesh = new Mesh();
        fillMesh(mesh);
        return mesh;
    }

    public override void Draw(Painter painter)
    {
        var mesh = painter.GetReusableMesh();
        try
        {
            fillMesh(mesh);
        }
        catch (Exception error)
        {
            effects.Fail(error);
            return;
        }
        painter.DrawMesh(mesh, sheet, Color.White);
        if (UsesScreenBlend) painter.DrawMesh(mesh, sheet, Color.White, usesScreenBlend: true);
    }
}

internal static class MeshExtensions
{
    public static void AddSpritePart(this Mesh mesh, JuiceFractureGeometry.Part part, Vector2 position, Vector2 size, float degrees, SKColor color)
    {
        var transform = Matrix3x2.CreateScale(size) * Matrix3x2.CreateRotation(degrees * (MathF.PI / 180)) * Matrix3x2.CreateTranslation(position);
        var first = mesh.VertexCount;
        foreach (var (corner, uv) in part.Corners) mesh.AddVertex(Vector2.Transform(corner, transform), uv, color);
        for (var i = 2; i < part.Corners.Length; i++) mesh.AddTriangle(first, first + i - 1, first + i);
    }

    /// <summary>Fills a grid of vertices with triangles. The vertices must have been added row by row.</summary>
    public static void ConnectVertexRows(this Mesh mesh, int firstVertex, int rowCount, int verticesPerRow)
    {
        for (var row = 1; row < rowCount; row++)
        {
            for (var column = 1; column < verticesPerRow; column++)
            {
                var corner = firstVertex + row * verticesPerRow + column;
                mesh.AddQuad(corner - verticesPerRow - 1, corner - 1, corner, corner - verticesPerRow);
            }
        }
    }
}
