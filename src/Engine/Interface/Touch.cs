using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The pointer as elements and touchable objects see it, in pixels of the picture, y down.</summary>
public readonly record struct Touch(Point Position, Point Start, Point Delta)
{
    public Point TotalDelta => Position - Start;
}

/// <summary>
/// Hears presses. Elements and components of an element or of an object with a <see cref="TouchArea"/> implement it;
/// the nearest from the touched one upwards is told.
/// </summary>
public interface IPressHandler
{
    void Down(Touch touch) { }
    void Up(Touch touch) { }

    /// <summary>Pressed and released in place.</summary>
    void Click(Touch touch) { }

    /// <summary>Somebody else drags now, or the pointer has gone too far: there will be neither release nor click.</summary>
    void Cancel() { }
}

/// <summary>Hears drags, once the pointer has left the place of the press.</summary>
public interface IDragHandler
{
    /// <summary>False leaves a drag in this direction to those further up.</summary>
    bool AcceptsDrag(Touch touch) => true;

    void DragBegin(Touch touch) { }
    void Drag(Touch touch) { }
    void DragEnd(Touch touch) { }

    /// <summary>Nobody has let go: what was held has vanished, or the window has lost the focus.</summary>
    void DragCancel(Touch touch) => DragEnd(touch);
}

/// <summary>Something was dragged here and let go.</summary>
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

/// <summary>Lets an object of the world be touched where no element lies before it.</summary>
public sealed class TouchArea : Component
{
    /// <summary>In the object's own coordinates, around its place.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Of several under the pointer, the highest is touched, then the youngest.</summary>
    public int Order { get; set; }

    protected override void OnEnabled() => Screen.Current.Add(this);

    protected override void OnDisabled() => Screen.Current.Remove(this);

    internal bool Contains(Vector2 world)
    {
        var own = Vector2.Abs(Object.ToLocal(world)) * 2;
        return own.X <= Size.X && own.Y <= Size.Y && Object.WorldScale is not { X: 0 } and not { Y: 0 };
    }
}

/// <summary>Hands presses, drags and the rest to plain methods.</summary>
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
