namespace Tarnvik.Engine;

public sealed class MeshRenderer : Renderer
{
    public Mesh Mesh { get; set; } = new();

    /// <summary>The sheet that is used as the mesh's texture. If null, the mesh is drawn in its vertex colours.</summary>
    public SpriteSheet? Sheet { get; set; }

    public Color Tint { get; set; } = Color.White;

    public override void Draw(Painter painter) => painter.DrawMesh(Mesh, Sheet, Tint);
}
