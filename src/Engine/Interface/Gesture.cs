namespace Tarnvik.Engine;

/// <summary>One press of the pointer, until it is released. Decides whether it is a click or a drag, and notifies the handlers.</summary>
internal sealed class Gesture
{
    /// <summary>A press becomes a drag when the pointer has moved this far, in interface units.</summary>
    private const float MinDragDistance = 10;

    /// <summary>
    /// A press that moves farther than this is no click any more. In interface units: half a small button or half a cell of the board.
    /// A shaky hand moves less than that, a swipe more.
    /// </summary>
    private const float MaxClickDistance = 40;

    private readonly SceneObject touched;
    private readonly Point start;
    private Point last;
    private IPressHandler? pressHandler;
    private IDragHandler? dragHandler;

    /// <param name="isMeant">False for an accidental press, such as the second half of a double click. It may still become a drag.</param>
    public Gesture(SceneObject touched, Point place, bool isMeant)
    {
        this.touched = touched;
        start = last = place;
        pressHandler = isMeant ? FindHandler<IPressHandler>(touched) : null;
        Notify(pressHandler, place, static (one, touch) => one.Down(touch));
    }

    /// <summary>Whether two positions that are this far apart, in pixels, count as the same place.</summary>
    public static bool IsWithinClickDistance(Point way) => way.Length <= MaxClickDistance * Screen.Current.PixelsPerUnit;

    /// <summary>Called in each frame. Returns false if the touched object was hidden or destroyed, which cancels the gesture.</summary>
    public bool Move(Point place)
    {
        if (!touched.Exists() || !touched.ActiveInHierarchy)
        {
            Cancel(place);
            return false;
        }
        if (dragHandler == null && (place - start).Length > MinDragDistance * Screen.Current.PixelsPerUnit) BeginDrag(place);
        if (dragHandler == null && !IsWithinClickDistance(place - start)) CancelPress();
        if (place != last) Notify(dragHandler, place, static (one, touch) => one.Drag(touch));
        last = place;
        return true;
    }

    /// <summary>Ends the gesture without a click or a drop.</summary>
    public void Cancel(Point place)
    {
        CancelPress();
        Notify(dragHandler, place, static (one, touch) => one.DragCancel(touch));
    }

    /// <param name="under">The object under the pointer at the release. Null if there is none.</param>
    public void End(Point place, SceneObject? under)
    {
        Notify(pressHandler, place, static (one, touch) => one.Up(touch));
        if (dragHandler == null)
        {
            if (pressHandler != null && pressHandler == FindHandler<IPressHandler>(under)) Notify(pressHandler, place, static (one, touch) => one.Click(touch));
            return;
        }
        Notify(dragHandler, place, static (one, touch) => one.DragEnd(touch));
        if (touched.Exists()) Notify(FindHandler<IDropHandler>(under), place, (one, touch) => one.Drop(touch, touched));
    }

    private void BeginDrag(Point place)
    {
        dragHandler = FindHandler<IDragHandler>(touched);
        while (dragHandler != null && !dragHandler.AcceptsDrag(At(place))) dragHandler = FindHandler<IDragHandler>((dragHandler as SceneObject ?? ((Component)dragHandler).Object).Parent);
        if (dragHandler == null) return;
        Notify(dragHandler, place, static (one, touch) => one.DragBegin(touch));
        if (!ReferenceEquals(pressHandler, dragHandler)) CancelPress();
    }

    private void CancelPress()
    {
        if (pressHandler != null) SafeCall.Run(pressHandler.Cancel);
        pressHandler = null;
    }

    private Touch At(Point place) => new(place, start, place - last);

    private void Notify<T>(T? one, Point place, Action<T, Touch> news) where T : class
    {
        if (one == null) return;
        try { news(one, At(place)); }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>Returns the first handler of this type, searching from the object up through its parents. Null if there is none.</summary>
    public static T? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var node = from; node != null; node = node.Parent)
        {
            if (node is T own) return own;
            if (node.Get<T>() is { } found) return found;
        }
        return null;
    }
}
