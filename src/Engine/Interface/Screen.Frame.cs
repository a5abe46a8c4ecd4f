namespace Tarnvik.Engine;

/// <summary>This part of the class processes the pointer and keyboard input of each frame.</summary>
public sealed partial class Screen
{
    private IHoverHandler? currentHoverHandler;

    private PressGesture? currentGesture;

    internal void HandleInput()
    {
        var input = World.Current.Input;
        Point position = input.PointerPosition;
        var element = FindElementAt(position);
        IsPointerOverInterface = element != null;
        ObjectUnderPointer = element ?? FindWorldObjectAt(position);

        UpdateHover();
        if (input.WheelMovement != 0) HandleMouseWheel(input.WheelMovement);
        if (input.WasPointerPressed()) HandlePress(position);
        else if (input.IsPointerHeld() || input.WasPointerReleased()) PressFilter.RecordPointerMove(position);
        if (currentGesture?.Move(position) == false) currentGesture = null;
        if (input.WasPointerReleased()) HandleRelease(position);
        else if (!input.IsPointerHeld()) CancelGesture(position);
        if (!PressFilter.AcceptsEscape) input.ConsumeKey("Escape");
        // Check for Escape before the text field consumes the key: leaving a text field counts as going back, too.
        var goesBack = input.WasKeyPressed("Escape");
        if (FocusedTextField != null) HandleTyping(input);
        if (input.WasKeyPressed("Escape")) goesBack = HandleBackKey(input);
        if (goesBack) PressFilter.IgnoreEscapeBriefly();
    }

    private void UpdateHover()
    {
        var newHandler = PressGesture.FindHandler<IHoverHandler>(ObjectUnderPointer);
        if (newHandler == currentHoverHandler) return;
        var oldHandler = currentHoverHandler;
        currentHoverHandler = newHandler;
        if (oldHandler != null) SafeCall.Run(oldHandler.Leave);
        if (newHandler != null) SafeCall.Run(newHandler.Enter);
    }

    private void HandleMouseWheel(float steps)
    {
        if (PressGesture.FindHandler<IMouseWheelHandler>(ObjectUnderPointer) is { } wheel) SafeCall.Run(() => wheel.HandleMouseWheel(steps));
    }

    private void HandlePress(Point position)
    {
        if (FocusedTextField != null && ObjectUnderPointer != FocusedTextField) SetFocus(null);
        // A press on a moving list only stops the list. It doesn't click the button that happens to be there.
        var canClick = PressGesture.FindHandler<ScrollView>(ObjectUnderPointer)?.StopMovement() != true;
        PressFilter.RecordPress(ObjectUnderPointer, position, canClick);
        currentGesture = ObjectUnderPointer == null ? null : new PressGesture(ObjectUnderPointer, position, PressFilter.WasLastPressIntended);
    }

    private void HandleRelease(Point position)
    {
        PressFilter.RecordRelease();
        var ended = currentGesture;
        currentGesture = null;
        ended?.End(position, ObjectUnderPointer);
    }

    private void CancelGesture(Point position)
    {
        currentGesture?.Cancel(position);
        currentGesture = null;
    }

    /// <summary>
    /// Runs the <see cref="Element.BackKeyAction"/> of the frontmost element that has one. Returns false if that action is <see cref="Element.IgnoreBackKey"/>,
    /// which does nothing.
    /// </summary>
    private bool HandleBackKey(Input input)
    {
        SortCanvases();
        foreach (var canvas in canvases)
        {
            if (FindBackAction(canvas.Canvas, isRoot: true) is not { } backAction) continue;
            input.ConsumeKey("Escape");
            SafeCall.Run(backAction);
            return backAction != Element.IgnoreBackKey;
        }
        // No element has consumed the key, so the scene can go back instead.
        return true;
    }

    private static Action? FindBackAction(SceneObject node, bool isRoot = false)
    {
        if (!node.Active || node is Canvas { HasOwnDrawOrder: true } && !isRoot) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            if (FindBackAction(node.Children[i]) is { } childAction) return childAction;
        }
        if (node is not Element { BackKeyAction: { } back } element) return null;
        // An element that isn't interactable, such as a closing window, blocks the back key. The key must not close anything behind the element.
        return element.IsInteractable ? back : Element.IgnoreBackKey;
    }

    private void HandleTyping(Input input)
    {
        if (!FocusedTextField!.IsUsable)
        {
            SetFocus(null);
            return;
        }
        FocusedTextField.HandleTyping(input);
    }
}
