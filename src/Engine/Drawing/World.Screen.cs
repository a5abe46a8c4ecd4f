using System.Numerics;

namespace Tarnvik.Engine;

public sealed partial class World
{
    /// <summary>Size of the picture in pixels, also when none is drawn.</summary>
    public Vector2 ScreenSize { get; set; } = new(720, 1280);
}
