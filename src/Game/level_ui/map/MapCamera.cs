namespace Tarnvik.LevelUi;

/// <summary>Lets the map be dragged: it follows the finger, glides on when let go, and never shows what lies beside it.</summary>
public sealed class MapCamera : Component, IUpdate, ILateUpdate
{
    private const float Drag = 10, WheelStep = 0.9f;

    private Vector2 before, glide;
    private bool touched;

    /// <summary>The map: its lower left and upper right corners.</summary>
    public (Vector2 Low, Vector2 High) Bounds { get; set; }

    private Camera Camera => Get<Camera>()!;

    protected override void OnEnabled()
    {
        glide = default;
        touched = false;
        FitWindow();
    }

    public void Update()
    {
        FitWindow();
        var input = World.Current.Input;
        var free = !Screen.Current.IsPointerOverInterface;
        if (input.Pressed() && free)
        {
            touched = true;
            glide = default;
            before = input.Pointer;
        }
        if (input.Wheel != 0 && free) glide.Y += input.Wheel * WheelStep / Drag;
        if (touched)
        {
            var step = Camera.ToWorld(before) - Camera.ToWorld(input.Pointer);
            before = input.Pointer;
            // The way to where it lets go belongs to the drag.
            Move(step);
            touched = input.Held();
            // A finger that rests before it lets go throws nothing.
            if (touched) glide = step == default ? glide * 0.8f : step;
        }
        else if (glide != default)
        {
            Move(glide);
            glide -= glide * (Drag * World.Current.Clock.RealDeltaTime);
            if (glide.LengthSquared() < 1e-7f) glide = default;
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
    private void FitWindow() => Camera.Size = Screen.Current.Pixels.Y / Screen.Current.Factor / 200;
}
