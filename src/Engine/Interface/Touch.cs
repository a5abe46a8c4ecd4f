using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The pointer during a press or drag, in screen pixels, y down. <see cref="Delta"/> is its movement in this frame.</summary>
public readonly record struct Touch(Point Position, Point Start, Point Delta)
{
    public Point TotalDelta => Position - Start;
}

/// <summary>
/// Receives presses. Implemented by elements, and by components of elements or of objects with a <see cref="TouchArea"/>.
/// Only one handler is called: the first that is found from the touched object up through its parents.
/// </summary>
public interface IPressHandler
{
    void Down(Touch touch) { }
    void Up(Touch touch) { }

    /// <summary>The pointer was pressed and released at about the same place.</summary>
    void Click(Touch touch) { }

    /// <summary>
    /// The press turned into a drag, moved too far or was interrupted. Neither <see cref="Up"/> nor <see cref="Click"/> will follow.
    /// </summary>
    void Cancel() { }
}

/// <summary>Receives drags. A press becomes a drag when the pointer has moved a little.</summary>
public interface IDragHandler
{
    /// <summary>Return false to leave the drag to a handler further up the tree, for example because of its direction.</summary>
    bool AcceptsDrag(Touch touch) => true;

    void DragBegin(Touch touch) { }
    void Drag(Touch touch) { }
    void DragEnd(Touch touch) { }

    /// <summary>The drag ended without a release, because the dragged object was hidden or the app window lost the focus.</summary>
    void DragCancel(Touch touch) => DragEnd(touch);
}

/// <summary>Receives objects that are dragged onto it and released.</summary>
public interface IDropHandler
{
    void Drop(Touch touch, SceneObject dragged);
}

public interface IWheelHandler
{
    void Wheel(float by);
}

public interface IHoverHandler
{
    void Enter() { }
    void Leave() { }
}

/// <summary>Lets an object of the world receive touches where no interface element covers it.</summary>
public sealed class TouchArea : Component
{
    /// <summary>In the object's own coordinates, centred on its position.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>If several areas are under the pointer, the one with the highest order is touched. If equal, the newest object.</summary>
    public int Order { get; set; }

    protected override void OnEnabled() => Screen.Current.Add(this);

    protected override void OnDisabled() => Screen.Current.Remove(this);

    internal bool Contains(Vector2 world)
    {
        var own = Vector2.Abs(Object.ToLocal(world)) * 2;
        return own.X <= Size.X && own.Y <= Size.Y && Object.WorldScale is not { X: 0 } and not { Y: 0 };
    }
}

/// <summary>Passes presses, drags and hovering to delegates, so that no handler class is needed.</summary>
public sealed class TouchEvents : Component, IPressHandler, IDragHandler, IHoverHandler
{
    public Action<Touch>? Pressed { get; set; }
    public Action<Touch>? Clicked { get; set; }
    public Action<Touch>? Dragged { get; set; }
    public Action<Touch>? DragEnded { get; set; }
    public Action? Entered { get; set; }
    public Action? Left { get; set; }

    public void Down(Touch touch) => Pressed?.Invoke(touch);
    public void Click(Touch touch) => Clicked?.Invoke(touch);
    public void Drag(Touch touch) => Dragged?.Invoke(touch);
    public void DragEnd(Touch touch) => DragEnded?.Invoke(touch);
    public void DragCancel(Touch touch) { }
    public void Enter() => Entered?.Invoke();
    public void Leave() => Left?.Invoke();
}
