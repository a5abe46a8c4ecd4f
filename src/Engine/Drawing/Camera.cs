using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Shows a part of the world in the frame, without rotation. The position of the camera's object is at the centre of the view.</summary>
public sealed class Camera : Component
{
    /// <summary>
    /// The main camera: among the active cameras with <see cref="IsPreferredMainCamera"/>, the one that is drawn last. If there are none, the last of all
    /// active cameras.
    /// </summary>
    public static Camera? Main => World.Current.Scenes.Cameras.Main;

    /// <summary>Half the height of the visible area, in world units.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Cameras with a higher value are drawn later, in front of the others.</summary>
    public int DrawOrder { get; set; }

    public bool IsPreferredMainCamera { get; set; }

    /// <summary>
    /// A bit mask of the groups that this camera draws. Bit 0 stands for the renderers whose <see cref="Renderer.CameraGroup"/> is 0, and so on.
    /// </summary>
    public uint VisibleGroupMask { get; set; } = uint.MaxValue;

    /// <summary>The part of the frame that the camera draws on, from (0, 0) at the upper left corner to (1, 1).</summary>
    public SKRect Viewport { get; set; } = new(0, 0, 1, 1);

    public SKRect PixelRect
    {
        get
        {
            var screen = Screen.Current.SizeInPixels;
            return new SKRect(Viewport.Left * screen.X, Viewport.Top * screen.Y, Viewport.Right * screen.X, Viewport.Bottom * screen.Y);
        }
    }

    public Vector2 PixelSize => new(PixelRect.Width, PixelRect.Height);

    public float AspectRatio => PixelSize.X / PixelSize.Y;

    public (Vector2 Low, Vector2 High) VisibleWorldArea
    {
        get
        {
            var half = new Vector2(HalfHeight * AspectRatio, HalfHeight);
            var position = Object.WorldPosition;
            return (position - half, position + half);
        }
    }

    /// <summary>Raised in every frame before the camera draws. Like <see cref="AfterRender"/>, this signal is raised even if nothing is drawn.</summary>
    public Signal BeforeRender { get; } = new();
    public Signal AfterRender { get; } = new();

    /// <summary>Converts world coordinates to pixels of the frame, with y pointing down.</summary>
    public Matrix3x2 WorldToPixelMatrix
    {
        get
        {
            var area = PixelRect;
            var scale = area.Height / (2 * HalfHeight);
            var position = Object.WorldPosition;
            return new Matrix3x2(scale, 0, 0, -scale, area.MidX - position.X * scale, area.MidY + position.Y * scale);
        }
    }

    /// <summary>Converts a position in the world to pixels from the upper left corner of the frame.</summary>
    public Vector2 WorldToScreen(Vector2 worldPosition) => Vector2.Transform(worldPosition, WorldToPixelMatrix);

    public Vector2 ScreenToWorld(Vector2 screenPosition)
    {
        var area = PixelRect;
        return Object.WorldPosition + new Vector2(screenPosition.X - area.MidX, area.MidY - screenPosition.Y) * (2 * HalfHeight / area.Height);
    }
}

internal sealed class CameraList
{
    private readonly List<Camera> activeCameras = [];
    private readonly List<Camera> camerasInDrawOrder = [];

    public Camera? Main
    {
        get
        {
            Camera? best = null;
            foreach (var camera in activeCameras)
            {
                if (best == null || camera.IsPreferredMainCamera && !best.IsPreferredMainCamera
                    || camera.IsPreferredMainCamera == best.IsPreferredMainCamera && CompareDrawOrder(camera, best) > 0) best = camera;
            }
            return best;
        }
    }

    public void Add(Camera camera) => activeCameras.Add(camera);

    public void Remove(Camera camera) => activeCameras.Remove(camera);

    /// <summary>
    /// Returns the cameras in drawing order. This is a separate list, because event handlers may enable or disable cameras while the caller goes through it.
    /// </summary>
    public List<Camera> GetInDrawOrder()
    {
        camerasInDrawOrder.Clear();
        foreach (var camera in activeCameras)
        {
            var index = camerasInDrawOrder.Count;
            while (index > 0 && CompareDrawOrder(camerasInDrawOrder[index - 1], camera) > 0) index--;
            camerasInDrawOrder.Insert(index, camera);
        }
        return camerasInDrawOrder;
    }

    private static int CompareDrawOrder(Camera a, Camera b) => a.DrawOrder != b.DrawOrder ? a.DrawOrder.CompareTo(b.DrawOrder) : a.Id.CompareTo(b.Id);
}
