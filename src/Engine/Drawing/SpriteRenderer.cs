using System.Numerics;

namespace Tarnvik.Engine;

public sealed class SpriteRenderer : Renderer
{
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;
    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>World size of a nine-slice sprite; null draws the sprite in its own size.</summary>
    public Vector2? Sliced { get; set; }
}
