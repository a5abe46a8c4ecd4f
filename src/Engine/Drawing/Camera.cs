using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>An upright view onto the world: its object's place is the middle of the picture.</summary>
public sealed class Camera : Component
{
    /// <summary>
    /// The active camera that stands for the player's eye: of several, one that <see cref="IsPreferredMain"/>, else the one drawn last.
    /// </summary>
    public static Camera? Main => World.Current.Scenes.Cameras.Main;

    /// <summary>Half the height of what is seen, in world units.</summary>
    public float Size { get; set; } = 5;

    /// <summary>Cameras are drawn from low to high.</summary>
    public int Order { get; set; }

    public bool IsPreferredMain { get; set; }

    /// <summary>One bit for each <see cref="Renderer.CameraGroup"/> that this camera draws.</summary>
    public uint VisibleGroups { get; set; } = uint.MaxValue;

    /// <summary>The part of the picture that it fills, as shares from the upper left corner.</summary>
    public SKRect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The same part in pixels.</summary>
    public SKRect PixelRect
    {
        get
        {
            var screen = Screen.Current.PixelSize;
            return new SKRect(Viewport.Left * screen.X, Viewport.Top * screen.Y, Viewport.Right * screen.X, Viewport.Bottom * screen.Y);
        }
    }

    /// <summary>Size of its picture in pixels.</summary>
    public Vector2 PixelSize => new(PixelRect.Width, PixelRect.Height);

    public float Aspect => PixelSize.X / PixelSize.Y;

    /// <summary>What is seen, in world units: its lower left and upper right corners.</summary>
    public (Vector2 Low, Vector2 High) View
    {
        get
        {
            var half = new Vector2(Size * Aspect, Size);
            var place = Object.WorldPosition;
            return (place - half, place + half);
        }
    }

    /// <summary>Called before and after this camera draws, also without a picture.</summary>
    public Signal BeforeRender { get; } = new();
    public Signal AfterRender { get; } = new();

    /// <summary>World to pixels of the picture.</summary>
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

    /// <summary>World to pixels of the picture, y down.</summary>
    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, ToPixels);

    public Vector2 ToWorld(Vector2 screen)
    {
        var area = PixelRect;
        return Object.WorldPosition + new Vector2(screen.X - area.MidX, area.MidY - screen.Y) * (2 * Size / area.Height);
    }
}

/// <summary>The active cameras of a world, in drawing order.</summary>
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

    /// <summary>A list of its own, because render hooks may switch cameras.</summary>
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
