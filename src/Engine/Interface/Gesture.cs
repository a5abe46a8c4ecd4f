namespace Tarnvik.Engine;

/// <summary>One press of the pointer, until it lets go: a click, or a drag once it has left its place.</summary>
internal sealed class Gesture
{
    /// <summary>In units of the interface.</summary>
    private const float DragFrom = 10;

    /// <summary>
    /// A press that has gone farther is no click: half of a small button or of a board's cell. A shaky hand stays within it, a swipe doesn't.
    /// </summary>
    private const float ClickWithin = 40;

    private readonly SceneObject touched;
    private readonly Point start;
    private Point last;
    private IPress? press;
    private IDrag? drag;

    /// <param name="isMeant">Else it is no press, but may still become a drag.</param>
    public Gesture(SceneObject touched, Point place, bool isMeant)
    {
        this.touched = touched;
        start = last = place;
        press = isMeant ? Handler<IPress>(touched) : null;
        Tell(press, place, static (one, touch) => one.Down(touch));
    }

    /// <summary>Of two places so far from each other, in pixels, the one counts for the other.</summary>
    public static bool IsInPlace(Point way) => way.Length <= ClickWithin * Screen.Current.Factor;

    /// <summary>Called in each frame. False when what was touched has vanished under the finger.</summary>
    public bool Move(Point place)
    {
        if (!touched.Exists() || !touched.ActiveInHierarchy)
        {
            Cancel(place);
            return false;
        }
        if (drag == null && (place - start).Length > DragFrom * Screen.Current.Factor) BeginDrag(place);
        if (drag == null && !IsInPlace(place - start)) CancelPress();
        if (place != last) Tell(drag, place, static (one, touch) => one.Drag(touch));
        last = place;
        return true;
    }

    /// <summary>Ends it without a click or a drop.</summary>
    public void Cancel(Point place)
    {
        CancelPress();
        Tell(drag, place, static (one, touch) => one.DragCancel(touch));
    }

    /// <param name="under">What lies under the pointer now.</param>
    public void End(Point place, SceneObject? under)
    {
        Tell(press, place, static (one, touch) => one.Up(touch));
        if (drag == null)
        {
            if (press != null && press == Handler<IPress>(under)) Tell(press, place, static (one, touch) => one.Click(touch));
            return;
        }
        Tell(drag, place, static (one, touch) => one.DragEnd(touch));
        if (touched.Exists()) Tell(Handler<IDrop>(under), place, (one, touch) => one.Drop(touch, touched));
    }

    private void BeginDrag(Point place)
    {
        drag = Handler<IDrag>(touched);
        while (drag != null && !drag.Takes(At(place))) drag = Handler<IDrag>((drag as SceneObject ?? ((Component)drag).Object).Parent);
        if (drag == null) return;
        Tell(drag, place, static (one, touch) => one.DragBegin(touch));
        if (!ReferenceEquals(press, drag)) CancelPress();
    }

    private void CancelPress()
    {
        if (press != null) Guard.Run(press.Cancel);
        press = null;
    }

    private Touch At(Point place) => new(place, start, place - last);

    private void Tell<T>(T? one, Point place, Action<T, Touch> news) where T : class
    {
        if (one == null) return;
        try { news(one, At(place)); }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>The nearest that hears of this, from an object upwards.</summary>
    public static T? Handler<T>(SceneObject? from) where T : class
    {
        for (var node = from; node != null; node = node.Parent)
        {
            if (node is T own) return own;
            if (node.Get<T>() is { } found) return found;
        }
        return null;
    }
}
