namespace Tarnvik.Engine;

public sealed class MeshRenderer : Renderer
{
    public Mesh Mesh { get; set; } = new();

    /// <summary>The sheet that the mesh is textured with. Null draws only its vertex colours.</summary>
    public SpriteSheet? Sheet { get; set; }

    /// <summary>All vertex colours are multiplied by this colour.</summary>
    public Color Tint { get; set; } = Color.White;

    public override void Draw(Painter painter) => painter.DrawMesh(Mesh, Sheet, Tint);
}
