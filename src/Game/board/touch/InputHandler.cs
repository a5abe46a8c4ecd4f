namespace Tarnvik.Board;

/// <summary>
/// Reports when the player presses on the board, drags the pointer, and releases it. Ignores presses on buttons and windows in front of the board.
/// </summary>
public sealed class InputHandler : Component, IUpdate
{
    private sealed class PointerSignals
    {
        public readonly Signal<Vector2> Down = new(), Move = new(), Up = new(), DownRight = new();
    }

    private static readonly PerWorldValue<PointerSignals> events = new(() => new PointerSignals());

    private Vector2 mousePos;
    private bool down;

    /// <summary>The position of a press that isn't reported yet, because it may have been accidental.</summary>
    private Vector2? pendingPressPosition;

    public static InputHandler Instance => Singleton<InputHandler>.Instance;
    public static Signal<Vector2> OnDown => events.Value.Down;
    public static Signal<Vector2> OnMove => events.Value.Move;
    public static Signal<Vector2> OnUp => events.Value.Up;
    public static Signal<Vector2> OnDownRight => events.Value.DownRight;

    /// <summary>The last movement of the pointer, reversed: its old position minus its new position.</summary>
    public Vector2 GetMouseDelta { get; private set; }

    public void Update()
    {
        var input = World.Current.Input;
        if (Camera.Main is not { } camera) return;
        var isPointerOverBoard = !Screen.Current.IsPointerOverInterface;
        var worldPosition = camera.ScreenToWorld(input.PointerPosition);
        // If the pointer moved and was released in the same frame, report the movement first, because it still belongs to the drag.
        if (down && worldPosition != mousePos) MouseMove(worldPosition);
        if (down && !input.IsPointerHeld()) MouseUp(worldPosition);
        if (input.WasPointerPressed()) pendingPressPosition = isPointerOverBoard ? worldPosition : null;
        if (pendingPressPosition is { } pressPosition && Screen.Current.WasLastPressIntended)
        {
            pendingPressPosition = null;
            MouseDown(pressPosition);
        }
        if (input.WasPointerPressed(PointerButton.Secondary) && isPointerOverBoard)
        {
            mousePos = worldPosition;
            OnDownRight.Raise(worldPosition);
        }
    }

    // ---- methods that can also simulate the pointer

    public void MouseDown(Vector2 worldPosition)
    {
        mousePos = worldPosition;
        GetMouseDelta = Vector2.Zero;
        OnDown.Raise(worldPosition);
        down = true;
    }

    public void MouseMove(Vector2 worldPosition)
    {
        GetMouseDelta = mousePos - worldPosition;
        mousePos = worldPosition;
        OnMove.Raise(worldPosition);
    }

    public void MouseUp(Vector2 worldPosition)
    {
        mousePos = worldPosition;
        OnUp.Raise(worldPosition);
        down = false;
    }
}
