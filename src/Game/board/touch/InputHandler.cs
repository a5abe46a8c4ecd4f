namespace Tarnvik.Board;

/// <summary>The pointer in places of the world. Presses on the interface in front of the board are not reported.</summary>
public sealed class InputHandler : Component, IUpdate
{
    private sealed class Events
    {
        public readonly Signal<Vector2> Down = new(), Move = new(), Up = new(), DownRight = new();
    }

    private static readonly WorldLocal<Events> events = new(() => new Events());

    private Vector2 mousePos;
    private bool down;

    /// <summary>Where the last press has touched the board, until it counts.</summary>
    private Vector2? pendingPress;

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
        var free = !Screen.Current.IsPointerOverInterface;
        var place = camera.ToWorld(input.Pointer);
        // The way to where the button is let go belongs to the drag.
        if (down && place != mousePos) MouseMove(place);
        if (down && !input.PointerHeld()) MouseUp(place);
        if (input.PointerPressed()) pendingPress = free ? place : null;
        if (pendingPress is { } start && Screen.Current.IsPressIntended)
        {
            pendingPress = null;
            MouseDown(start);
        }
        if (input.PointerPressed(PointerButton.Secondary) && free)
        {
            mousePos = place;
            OnDownRight.Raise(place);
        }
    }

    // ---- also for whoever plays without a pointer

    public void MouseDown(Vector2 place)
    {
        mousePos = place;
        GetMouseDelta = Vector2.Zero;
        OnDown.Raise(place);
        down = true;
    }

    public void MouseMove(Vector2 place)
    {
        GetMouseDelta = mousePos - place;
        mousePos = place;
        OnMove.Raise(place);
    }

    public void MouseUp(Vector2 place)
    {
        mousePos = place;
        OnUp.Raise(place);
        down = false;
    }
}
