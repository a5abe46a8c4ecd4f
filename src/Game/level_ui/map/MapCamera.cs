namespace Tarnvik.LevelUi;

/// <summary>Scrolls the level map by dragging or with the mouse wheel. After a drag, the map keeps moving and slows down.</summary>
public sealed class MapCamera : Component, IUpdate, ILateUpdate
{
    private const float GlideFriction = 10, WheelStep = 0.9f;

    private Vector2 previousPointer, glideStep;
    private bool touched;

    /// <summary>The area of the map: its lower left and upper right corners, in world units.</summary>
    public (Vector2 Low, Vector2 High) Bounds { get; set; }

    private Camera Camera => Get<Camera>()!;

    protected override void OnEnabled()
    {
        glideStep = default;
        touched = false;
        FitZoomToAppWindow();
    }

    public void Update()
    {
        FitZoomToAppWindow();
        var input = World.Current.Input;
        var isPointerOverMap = !Screen.Current.IsPointerOverInterface;
        if (input.WasPointerPressed() && isPointerOverMap)
        {
            touched = true;
            glideStep = default;
            previousPointer = input.PointerPosition;
        }
        if (input.WheelMovement != 0 && isPointerOverMap) glideStep.Y += input.WheelMovement * WheelStep / GlideFriction;
        if (touched)
        {
            var step = Camera.ScreenToWorld(previousPointer) - Camera.ScreenToWorld(input.PointerPosition);
            previousPointer = input.PointerPosition;
            // Move the map before checking whether the pointer was released. Otherwise, the last part of the drag would be lost.
            Move(step);
            touched = input.IsPointerHeld();
            // If the finger stops before it is lifted, the map shouldn't keep moving. So reduce the speed while the finger doesn't move.
            if (touched) glideStep = step == default ? glideStep * 0.8f : step;
        }
        else if (glideStep != default)
        {
            Move(glideStep);
            glideStep -= glideStep * (GlideFriction * World.Current.Clock.RealDeltaTime);
            if (glideStep.LengthSquared() < 1e-7f) glideStep = default;
        }
    }

    public void LateUpdate() => SetPosition(Object.WorldPosition);

    /// <summary>Moves the camera to a position, or as close to it as the edges of the map allow.</summary>
    public void SetPosition(Vector2 position)
    {
        var half = new Vector2(Camera.HalfHeight * Camera.AspectRatio, Camera.HalfHeight);
        // A map that is smaller than the visible area is centered horizontally and aligned to the top of the screen.
        var x = half.X * 2 >= Bounds.High.X - Bounds.Low.X
            ? (Bounds.Low.X + Bounds.High.X) / 2
            : Math.Clamp(position.X, Bounds.Low.X + half.X, Bounds.High.X - half.X);
        var y = Math.Min(Math.Max(position.Y, Bounds.Low.Y + half.Y), Bounds.High.Y - half.Y);
        if (Object.WorldPosition != new Vector2(x, y)) Object.WorldPosition = new Vector2(x, y);
    }

    private void Move(Vector2 offset) => SetPosition(Object.WorldPosition + offset);

    /// <summary>Sets the zoom so that the map has the same scale as the interface: 100 units of the interface are one world unit.</summary>
    private void FitZoomToAppWindow() => Camera.HalfHeight = Screen.Current.SizeInPixels.Y / Screen.Current.PixelsPerUnit / 200;
}
