namespace Tarnvik.Football;

/// <summary>Stands where the pointer is, and shrinks while its button is held.</summary>
public sealed class MousePointerUI : Component, IUpdate
{
    public void Update()
    {
        var input = World.Current.Input;
        Object.WorldPosition = input.PointerPosition;
        Object.Scale = new Vector2(input.IsPointerHeld() ? 0.8f : 1);
    }
}
