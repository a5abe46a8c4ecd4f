/*
 * Keeps its object at the pointer from the moment it is enabled, and shrinks it while the pointer
 * is held.
 */
namespace Tarnvik.Football;

public sealed class MousePointerUI : Component, IUpdate
{
    protected override void OnEnabled() => Update();

    public void Update()
    {
        var input = World.Current.Input;
        Object.WorldPosition = input.PointerPosition;
        Object.Scale = new Vector2(input.IsPointerHeld() ? 0.8f : 1);
    }
}
