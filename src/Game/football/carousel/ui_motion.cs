namespace Tarnvik.Football;

public static class ui_motion
{
    /// <summary>Gives a thing a push up and to the right.</summary>
    public static void xy_motion_call(SceneObject element) => element.Position += new Vector2(40, 40);
}
