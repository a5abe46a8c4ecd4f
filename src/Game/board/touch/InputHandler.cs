namespace Tarnvik.Board;

/// <summary>The pointer in places of the world. Presses on the interface in front of the board are not reported.</summary>
public sealed class InputHandler : Component, IUpdate
{
    private sealed class PointerSignals
    {
        public readonly Signal<Vector2> Down = new(), Move = new(), Up = new(), DownRight = new();
    }

    private static readonly PerWorldValue<PointerSignals> events = new(() => new PointerSignals());

    private Vector2 mousePos;
    private bool down;

    /// <summary>Where the last press has touched the board, until it counts.</summary>
    private Vector2? pendingPressPosition;

    public static InputHandler Instance => Singleton<InputHandler>.Instance;
    public static Signal<Vector2> OnDown => events.Value.Down;
    public static Signal<Vector2> OnMove => events.Value.Move;
    public static Signal<Vector2> OnUp => events.Value.Up;
    public static Signal<Vector2> OnDownRight => events.Value.DownRight;

    /// <summary>The last move, backwards: where the pointer was minus where it is.</summary>
    public Vector2 GetMouseDelta { get; private set; }

    public void Update()
    {
        var input = World.Current.Input;
        if (Camera.Main is not { } camera) return;
        var isPointerOverBoard = !Screen.Current.IsPointerOverInterface;
        var worldPosition = camera.ScreenToWorld(input.PointerPosition);
        // The way to where the button is let go belongs to the drag.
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

    // ---- also for whoever plays without a pointer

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
