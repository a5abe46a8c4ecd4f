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
        FitZoomToWindow();
    }

    public void Update()
    {
        FitZoomToWindow();
        var input = World.Current.Input;
        var free = !Screen.Current.IsPointerOverInterface;
        if (input.PointerPressed() && free)
        {
            touched = true;
            glideStep = default;
            previousPointer = input.Pointer;
        }
        if (input.Wheel != 0 && free) glideStep.Y += input.Wheel * WheelStep / GlideFriction;
        if (touched)
        {
            var step = Camera.ToWorld(previousPointer) - Camera.ToWorld(input.Pointer);
            previousPointer = input.Pointer;
            // The way to where it lets go belongs to the drag.
            Move(step);
            touched = input.PointerHeld();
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
    public void SetPosition(Vector2 place)
    {
        var half = new Vector2(Camera.Size * Camera.Aspect, Camera.Size);
        // Where the map is smaller than the picture, its far edge decides up and down, and its middle to the sides.
        var x = half.X * 2 >= Bounds.High.X - Bounds.Low.X
            ? (Bounds.Low.X + Bounds.High.X) / 2
            : Math.Clamp(place.X, Bounds.Low.X + half.X, Bounds.High.X - half.X);
        var y = Math.Min(Math.Max(place.Y, Bounds.Low.Y + half.Y), Bounds.High.Y - half.Y);
        if (Object.WorldPosition != new Vector2(x, y)) Object.WorldPosition = new Vector2(x, y);
    }

    private void Move(Vector2 by) => SetPosition(Object.WorldPosition + by);

    /// <summary>The map is drawn as large as the interface before it.</summary>
    private void FitZoomToWindow() => Camera.Size = Screen.Current.PixelSize.Y / Screen.Current.PixelsPerUnit / 200;
}
