namespace Tarnvik.Engine;

/// <summary>Processes the pointer and keyboard input of each frame.</summary>
public sealed partial class Screen
{
    private IHoverHandler? hoverHandler;

    /// <summary>The current press. Null if the pointer isn't down.</summary>
    private Gesture? gesture;

    internal void HandleInput()
    {
        var input = World.Current.Input;
        Point place = input.Pointer;
        var element = ElementAt(place);
        IsPointerOverInterface = element != null;
        UnderPointer = element ?? WorldObjectAt(place);

        UpdateHover();
        if (input.Wheel != 0) Wheel(input.Wheel);
        if (input.PointerPressed()) Press(place);
        else if (input.PointerHeld() || input.PointerReleased()) PressFilter.Move(place);
        if (gesture?.Move(place) == false) gesture = null;
        if (input.PointerReleased()) Release(place);
        else if (!input.PointerHeld()) CancelGesture(place);
        if (!PressFilter.AcceptsEscape) input.Consume("Escape");
        // Read the key before the text field consumes it: leaving the field counts as going back, too.
        var goesBack = input.KeyPressed("Escape");
        if (Focus != null) Type(input);
        if (input.KeyPressed("Escape")) goesBack = GoBack(input);
        if (goesBack) PressFilter.IgnoreEscapeBriefly();
    }

    private void UpdateHover()
    {
        var now = Gesture.FindHandler<IHoverHandler>(UnderPointer);
        if (now == hoverHandler) return;
        var left = hoverHandler;
        hoverHandler = now;
        if (left != null) SafeCall.Run(left.Leave);
        if (now != null) SafeCall.Run(now.Enter);
    }

    private void Wheel(float by)
    {
        if (Gesture.FindHandler<IWheelHandler>(UnderPointer) is { } wheel) SafeCall.Run(() => wheel.Wheel(by));
    }

    private void Press(Point place)
    {
        if (Focus != null && UnderPointer != Focus) SetFocus(null);
        PressFilter.Press(UnderPointer, place);
        gesture = UnderPointer == null ? null : new Gesture(UnderPointer, place, PressFilter.WasIntended);
    }

    private void Release(Point place)
    {
        PressFilter.Release();
        var ended = gesture;
        gesture = null;
        ended?.End(place, UnderPointer);
    }

    /// <summary>If the app window loses the focus during a press, the press ends without a click or a drop.</summary>
    private void CancelGesture(Point place)
    {
        gesture?.Cancel(place);
        gesture = null;
    }

    /// <summary>
    /// Runs the <see cref="Element.Back"/> action that is furthest in front. If there is none, the scene can still handle the key.
    /// Returns false if the action only blocks the key.
    /// </summary>
    private bool GoBack(Input input)
    {
        Sort();
        foreach (var canvas in canvases)
        {
            if (FindBackAction(canvas.Canvas, first: true) is not { } answer) continue;
            input.Consume("Escape");
            SafeCall.Run(answer);
            return answer != Element.BlockBack;
        }
        return true;
    }

    private static Action? FindBackAction(SceneObject node, bool first = false)
    {
        if (!node.Active || node is Canvas { OverridesSorting: true } && !first) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            if (FindBackAction(node.Children[i]) is { } found) return found;
        }
        if (node is not Element { Back: { } back } element) return null;
        // A closing window isn't interactable. It blocks the key, so that nothing behind it closes as well.
        return element.Interactable ? back : Element.BlockBack;
    }

    private void Type(Input input)
    {
        if (!Focus!.IsUsable)
        {
            SetFocus(null);
            return;
        }
        Focus.Type(input);
    }
}
