namespace Tarnvik.LevelUi;

/// <summary>Lets the map be dragged: it follows the finger, glides on when let go, and never shows what lies beside it.</summary>
public sealed class MapCamera : Component, IUpdate, ILateUpdate
{
    private const float GlideFriction = 10, WheelStep = 0.9f;

    private Vector2 previousPointer, glideStep;
    private bool touched;

    /// <summary>The map: its lower left and upper right corners.</summary>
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
        var free = !Screen.Current.IsPointerOverInterface;
        if (input.WasPointerPressed() && free)
        {
            touched = true;
            glideStep = default;
            previousPointer = input.PointerPosition;
        }
        if (input.WheelMovement != 0 && free) glideStep.Y += input.WheelMovement * WheelStep / GlideFriction;
        if (touched)
        {
            var step = Camera.ScreenToWorld(previousPointer) - Camera.ScreenToWorld(input.PointerPosition);
            previousPointer = input.PointerPosition;
            // The way to where it lets go belongs to the drag.
            Move(step);
            touched = input.IsPointerHeld();
            // A finger that rests before it lets go throws nothing.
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

    /// <summary>Looks at a place, as near to it as the edges allow.</summary>
    public void SetPosition(Vector2 position)
    {
        var half = new Vector2(Camera.HalfHeight * Camera.AspectRatio, Camera.HalfHeight);
        // Where the map is smaller than the picture, its far edge decides up and down, and its middle to the sides.
        var x = half.X * 2 >= Bounds.High.X - Bounds.Low.X
            ? (Bounds.Low.X + Bounds.High.X) / 2
            : Math.Clamp(position.X, Bounds.Low.X + half.X, Bounds.High.X - half.X);
        var y = Math.Min(Math.Max(position.Y, Bounds.Low.Y + half.Y), Bounds.High.Y - half.Y);
        if (Object.WorldPosition != new Vector2(x, y)) Object.WorldPosition = new Vector2(x, y);
    }

    private void Move(Vector2 offset) => SetPosition(Object.WorldPosition + offset);

    /// <summary>The map is drawn as large as the interface before it.</summary>
    private void FitZoomToAppWindow() => Camera.HalfHeight = Screen.Current.PixelSize.Y / Screen.Current.PixelsPerUnit / 200;
}
