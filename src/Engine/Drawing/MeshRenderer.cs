namespace Tarnvik.Engine;

public sealed class MeshRenderer : Renderer
{
    public Mesh Mesh { get; set; } = new();

    /// <summary>The sheet that the mesh's texture places refer to; null draws plain colours.</summary>
    public Sheet? Sheet { get; set; }

    /// <summary>Multiplies the colours of all corners.</summary>
    public Color Tint { get; set; } = Color.White;

    public override void Draw(Painter painter) => painter.Mesh(Mesh, Sheet, Tint);
}
