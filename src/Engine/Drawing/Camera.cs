using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>An upright view onto the world: its object's place is the middle of the picture.</summary>
public sealed class Camera : Component
{
    /// <summary>Half the height of what is seen, in world units.</summary>
    public float Size { get; set; } = 5;

    /// <summary>Cameras are drawn from low to high.</summary>
    public int Order { get; set; }

    /// <summary>Size of the picture in pixels.</summary>
    public Vector2 Pixels { get; set; } = new(720, 1280);

    public float Aspect => Pixels.X / Pixels.Y;

    /// <summary>Called before and after this camera draws, also without a picture.</summary>
    public Signal BeforeRender { get; } = new();
    public Signal AfterRender { get; } = new();

    /// <summary>World to pixels of the picture, y down.</summary>
    public Vector2 ToScreen(Vector2 world)
    {
        var scale = Pixels.Y / (2 * Size);
        var seen = (world - Object.WorldPosition) * scale;
        return new Vector2(Pixels.X / 2 + seen.X, Pixels.Y / 2 - seen.Y);
    }

    public Vector2 ToWorld(Vector2 screen)
    {
        var scale = 2 * Size / Pixels.Y;
        return Object.WorldPosition + new Vector2(screen.X - Pixels.X / 2, Pixels.Y / 2 - screen.Y) * scale;
    }
}
