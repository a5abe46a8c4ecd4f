using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The pointer during a press or drag, in screen pixels, y down. <see cref="FrameMovement"/> is its movement in this frame.</summary>
public readonly record struct Touch(Point Position, Point StartPosition, Point FrameMovement)
{
    public Point TotalMovement => Position - StartPosition;
}

/// <summary>Receives presses. Only one handler is called: the touched object or one of its components, or else the nearest parent with a handler.</summary>
public interface IPressHandler
{
    void Down(Touch touch) { }
    void Up(Touch touch) { }

    /// <summary>Called when the pointer was pressed and released at about the same position.</summary>
    void Click(Touch touch) { }

    /// <summary>
    /// Called instead of <see cref="Up"/> and <see cref="Click"/> if another handler starts a drag, the pointer moves too far, or the press is interrupted.
    /// </summary>
    void Cancel() { }
}

/// <summary>Receives drags. A press becomes a drag when the pointer has moved a little.</summary>
public interface IDragHandler
{
    /// <summary>Returns false if a parent should handle the drag instead. A vertical list, for example, doesn't accept horizontal drags.</summary>
    bool AcceptsDrag(Touch touch) => true;

    void HandleDragStart(Touch touch) { }
    void Drag(Touch touch) { }
    void HandleDragEnd(Touch touch) { }

    /// <summary>Called when the drag ended without a release, because the dragged object was hidden or destroyed, or the app window lost the focus.</summary>
    void HandleDragCancel(Touch touch) => HandleDragEnd(touch);
}

/// <summary>Receives objects that the player drags onto it and releases there.</summary>
public interface IDropHandler
{
    void Drop(Touch touch, SceneObject dragged);
}

public interface IMouseWheelHandler
{
    void HandleMouseWheel(float steps);
}

public interface IHoverHandler
{
    void Enter() { }
    void Leave() { }
}

/// <summary>Lets a scene object that isn't part of the interface receive touches, wherever no interface element covers it.</summary>
public sealed class TouchArea : Component
{
    /// <summary>The size of the area in the object's own coordinates. The area is centred on the object's position.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>
    /// If several areas are under the pointer, the one with the highest order receives the touch. If the orders are equal, the newest object does.
    /// </summary>
    public int TouchOrder { get; set; }

    protected override void OnEnabled() => Screen.Current.Add(this);

    protected override void OnDisabled() => Screen.Current.Remove(this);

    internal bool Contains(Vector2 worldPosition)
    {
        var localDistance = Vector2.Abs(Object.WorldToLocal(worldPosition)) * 2;
        return localDistance.X <= Size.X && localDistance.Y <= Size.Y && Object.WorldScale is not { X: 0 } and not { Y: 0 };
    }
}

/// <summary>Passes presses, drags and hovering to delegates, so that no handler class is needed.</summary>
public sealed class TouchEvents : Component, IPressHandler, IDragHandler, IHoverHandler
{
    public Action<Touch>? OnPressed { get; set; }
    public Action<Touch>? OnClicked { get; set; }
    public Action<Touch>? OnDragged { get; set; }
    public Action<Touch>? OnDragEnded { get; set; }
    public Action? OnHoverStarted { get; set; }
    public Action? OnHoverEnded { get; set; }

    /// <summary>If the pointer moves less than this, the press is a click and not a drag. In screen pixels.</summary>
    public float MinDragPixels { get; init; }

    /// <summary>Without a delegate for drags, a press whose pointer moves a little stays a click, as on a button.</summary>
    public bool AcceptsDrag(Touch touch) => (OnDragged != null || OnDragEnded != null) && touch.TotalMovement.Length >= MinDragPixels;

    public void Down(Touch touch) => OnPressed?.Invoke(touch);
    public void Click(Touch touch) => OnClicked?.Invoke(touch);
    public void Drag(Touch touch) => OnDragged?.Invoke(touch);
    public void HandleDragEnd(Touch touch) => OnDragEnded?.Invoke(touch);
    public void HandleDragCancel(Touch touch) { }
    public void Enter() => OnHoverStarted?.Invoke();
    public void Leave() => OnHoverEnded?.Invoke();
}
