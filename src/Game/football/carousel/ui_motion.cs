namespace Tarnvik.Football;

public static class ui_motion
{
    /// <summary>Moves an element 40 units up and 40 units to the right. The caller then animates the element back to its place.</summary>
    public static void xy_motion_call(SceneObject element) => element.Position += new Vector2(40, 40);
}
