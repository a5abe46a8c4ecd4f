namespace Tarnvik.Feedback;

/// <summary>Triangles over a board, made anew for each picture and only for pictures.</summary>
internal sealed class JuiceMesh(JuiceImpact24 layer, Action<Mesh> fill, Sheet? sheet = null) : Renderer
{
    /// <summary>It is light: it also brightens what it covers.</summary>
    public bool Shines { get; init; }

    /// <summary>So many corners the last picture had.</summary>
    public int Vertices { get; private set; }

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
        Vertices = mesh.VertexCount;
        painter.Mesh(mesh, sheet, Color.White);
        if (Shines) painter.Mesh(mesh, sheet, Color.White, shines: true);
    }
}

internal static class MeshShapes
{
    /// <summary>Joins corners that stand in rows of equal length, row after row.</summary>
    public static void Weave(this Mesh mesh, int first, int rows, int width)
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
