using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>A line through points in the object's own coordinates.</summary>
public sealed class LineRenderer : Renderer
{
    public Vector2[] Points { get; set; } = [];

    /// <summary>The last point is joined to the first.</summary>
    public bool Closed { get; set; }

    public float Width { get; set; } = 0.1f;
    public Color Color { get; set; } = Color.White;

    public override void Draw(Painter painter) => painter.Line(Points, Closed, Width, Color);
}
