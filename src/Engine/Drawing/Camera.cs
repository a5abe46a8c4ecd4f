using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A camera without rotation. Its object's position is at the centre of the view.</summary>
public sealed class Camera : Component
{
    /// <summary>The last drawn of the active cameras that are <see cref="IsPreferredMain"/>, or of all active cameras if none is.</summary>
    public static Camera? Main => World.Current.Scenes.Cameras.Main;

    /// <summary>Half the height of the visible area, in world units.</summary>
    public float Size { get; set; } = 5;

    /// <summary>Cameras with a higher order are drawn later.</summary>
    public int Order { get; set; }

    public bool IsPreferredMain { get; set; }

    /// <summary>One bit for each <see cref="Renderer.CameraGroup"/> that this camera draws.</summary>
    public uint VisibleGroups { get; set; } = uint.MaxValue;

    /// <summary>The part of the frame that the camera draws on, from (0, 0) at the upper left corner to (1, 1).</summary>
    public SKRect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The <see cref="Viewport"/> in pixels.</summary>
    public SKRect PixelRect
    {
        get
        {
            var screen = Screen.Current.PixelSize;
            return new SKRect(Viewport.Left * screen.X, Viewport.Top * screen.Y, Viewport.Right * screen.X, Viewport.Bottom * screen.Y);
        }
    }

    public Vector2 PixelSize => new(PixelRect.Width, PixelRect.Height);

    public float Aspect => PixelSize.X / PixelSize.Y;

    /// <summary>The lower left and upper right corners of the visible area, in world units.</summary>
    public (Vector2 Low, Vector2 High) View
    {
        get
        {
            var half = new Vector2(Size * Aspect, Size);
            var place = Object.WorldPosition;
            return (place - half, place + half);
        }
    }

    /// <summary>Raised in every frame, even if nothing is drawn. The same is true of <see cref="AfterRender"/>.</summary>
    public Signal BeforeRender { get; } = new();
    public Signal AfterRender { get; } = new();

    /// <summary>Converts world coordinates to pixels of the frame, with y down.</summary>
    public Matrix3x2 ToPixels
    {
        get
        {
            var area = PixelRect;
            var scale = area.Height / (2 * Size);
            var place = Object.WorldPosition;
            return new Matrix3x2(scale, 0, 0, -scale, area.MidX - place.X * scale, area.MidY + place.Y * scale);
        }
    }

    /// <summary>Converts a position in the world to pixels from the upper left corner of the frame.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, ToPixels);

    public Vector2 ToWorld(Vector2 screen)
    {
        var area = PixelRect;
        return Object.WorldPosition + new Vector2(screen.X - area.MidX, area.MidY - screen.Y) * (2 * Size / area.Height);
    }
}

/// <summary>The active cameras of a world.</summary>
internal sealed class CameraList
{
    private readonly List<Camera> members = [];
    private readonly List<Camera> sorted = [];

    public Camera? Main
    {
        get
        {
            Camera? best = null;
            foreach (var camera in members)
            {
                if (best == null || camera.IsPreferredMain && !best.IsPreferredMain || camera.IsPreferredMain == best.IsPreferredMain && Compare(camera, best) > 0) best = camera;
            }
            return best;
        }
    }

    public void Add(Camera camera) => members.Add(camera);

    public void Remove(Camera camera) => members.Remove(camera);

    /// <summary>In drawing order. This is a separate list, because handlers of render events may enable or disable cameras.</summary>
    public List<Camera> Sorted()
    {
        sorted.Clear();
        foreach (var camera in members)
        {
            var at = sorted.Count;
            while (at > 0 && Compare(sorted[at - 1], camera) > 0) at--;
            sorted.Insert(at, camera);
        }
        return sorted;
    }

    private static int Compare(Camera a, Camera b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Id.CompareTo(b.Id);
}
