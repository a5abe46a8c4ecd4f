namespace Tarnvik.Board;

/// <summary>The pointer in places of the world.</summary>
public sealed partial class InputHandler : Component
{
    public static Signal<Vector2> OnDown => throw new NotImplementedException();
    public static Signal<Vector2> OnMove => throw new NotImplementedException();
    public static Signal<Vector2> OnUp => throw new NotImplementedException();
    public static Signal<Vector2> OnDownRight => throw new NotImplementedException();
}
