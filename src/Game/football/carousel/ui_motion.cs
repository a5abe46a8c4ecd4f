namespace Tarnvik.Football;

public static class ui_motion
{
    /// <summary>Moves an element up and to the right by 40 units. The caller then animates the way back.</summary>
    public static void xy_motion_call(SceneObject element) => element.Position += new Vector2(40, 40);
}
