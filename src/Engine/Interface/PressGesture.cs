namespace Tarnvik.Engine;

/// <summary>One press of the pointer, until it is released. Decides whether it is a click or a drag, and notifies the handlers.</summary>
internal sealed class PressGesture
{
    /// <summary>The pointer movement that starts a drag, in interface units. If nothing can be dragged, the press can still become a click.</summary>
    private const float MinDragDistance = 10;

    /// <summary>
    /// How far the pointer may move during a click, in interface units: half a small button or board cell. A shaky hand moves less, a swipe more.
    /// </summary>
    private const float MaxClickDistance = 40;

    private readonly SceneObject touchedObject;
    private readonly Point startPosition;
    private Point lastPosition;
    private IPressHandler? pressHandler;
    private IDragHandler? dragHandler;

    /// <param name="isIntended">False for an accidental press, such as the second half of a double click. An accidental press can't be a click, but it may
    /// become a drag.</param>
    public PressGesture(SceneObject touchedObject, Point position, bool isIntended)
    {
        this.touchedObject = touchedObject;
        startPosition = lastPosition = position;
        pressHandler = isIntended ? FindHandler<IPressHandler>(touchedObject) : null;
        CallHandler(pressHandler, position, static (handler, touch) => handler.Down(touch));
    }

    public static bool IsWithinClickDistance(Point movement) => movement.Length <= MaxClickDistance * Screen.Current.PixelsPerUnit;

    /// <summary>
    /// Continues the gesture with the pointer's position in this frame. Returns false if the touched or dragged object was hidden or destroyed, which cancels
    /// the gesture.
    /// </summary>
    public bool Move(Point position)
    {
        // While a list is dragged, its rows may be replaced.
        var heldObject = dragHandler == null ? touchedObject : GetObject(dragHandler);
        if (!heldObject.Exists() || !heldObject.IsActiveInHierarchy)
        {
            Cancel(position);
            return false;
        }
        if (dragHandler == null && (position - startPosition).Length > MinDragDistance * Screen.Current.PixelsPerUnit) BeginDrag(position);
        if (dragHandler == null && !IsWithinClickDistance(position - startPosition)) CancelPress();
        if (position != lastPosition) CallHandler(dragHandler, position, static (handler, touch) => handler.Drag(touch));
        lastPosition = position;
        return true;
    }

    /// <summary>Ends the gesture without a click or a drop.</summary>
    public void Cancel(Point position)
    {
        CancelPress();
        CallHandler(dragHandler, position, static (handler, touch) => handler.HandleDragCancel(touch));
    }

    /// <param name="releasedOver">The object under the pointer at the release. Null if there is none.</param>
    public void End(Point position, SceneObject? releasedOver)
    {
        CallHandler(pressHandler, position, static (handler, touch) => handler.Up(touch));
        if (dragHandler == null)
        {
            if (pressHandler != null && pressHandler == FindHandler<IPressHandler>(releasedOver))
                CallHandler(pressHandler, position, static (handler, touch) => handler.Click(touch));
            return;
        }
        CallHandler(dragHandler, position, static (handler, touch) => handler.HandleDragEnd(touch));
        if (touchedObject.Exists()) CallHandler(FindHandler<IDropHandler>(releasedOver), position, (handler, touch) => handler.Drop(touch, touchedObject));
    }

    private void BeginDrag(Point position)
    {
        dragHandler = FindHandler<IDragHandler>(touchedObject);
        while (dragHandler != null && !dragHandler.AcceptsDrag(CreateTouch(position)))
            dragHandler = FindHandler<IDragHandler>(GetObject(dragHandler).Parent);
        if (dragHandler == null) return;
        CallHandler(dragHandler, position, static (handler, touch) => handler.HandleDragStart(touch));
        if (!ReferenceEquals(pressHandler, dragHandler)) CancelPress();
    }

    private static SceneObject GetObject(IDragHandler handler) => handler as SceneObject ?? ((Component)handler).Object;

    private void CancelPress()
    {
        if (pressHandler != null) SafeCall.Run(pressHandler.Cancel);
        pressHandler = null;
    }

    private Touch CreateTouch(Point position) => new(position, startPosition, position - lastPosition);

    private void CallHandler<T>(T? handler, Point position, Action<T, Touch> call) where T : class
    {
        if (handler == null) return;
        try { call(handler, CreateTouch(position)); }
        catch (Exception error) { Log.Error(error); }
    }

    public static T? FindHandler<T>(SceneObject? startObject) where T : class
    {
        for (var node = startObject; node != null; node = node.Parent)
        {
            if (node is T objectHandler) return objectHandler;
            if (node.Get<T>() is { } componentHandler) return componentHandler;
        }
        return null;
    }
}
