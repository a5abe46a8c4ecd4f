namespace Tarnvik.Common;

/// <summary>Stands where the pointer is, and shrinks while its button is held.</summary>
public sealed class MousePointerUI : Component, IUpdate
{
    public void Update()
    {
        var input = World.Current.Input;
        Object.WorldPosition = input.Pointer;
        Object.Scale = new Vector2(input.Held() ? 0.8f : 1);
    }
}

/// <summary>A small chest that throbs twice when it is asked to, or when the key D goes down.</summary>
public sealed class sandughMotion1 : Component, IUpdate
{
    private const float speed_scale_cube = 1, Least = 0.4f, Rest = 0.6f;

    protected override void OnStart() => Object.Scale = new Vector2(Rest);

    public void Update()
    {
        if (World.Current.Input.KeyPressed("D")) Throb();
    }

    public void Throb()
    {
        StopAll();
        Run(change_scale());
    }

    private IEnumerator change_scale()
    {
        var size = 1f;
        for (var beat = 0; beat < 2; beat++)
        {
            for (; size >= Least; Object.Scale = new Vector2(size -= Step)) yield return null;
            for (; size <= Rest; Object.Scale = new Vector2(size += Step)) yield return null;
        }
    }

    private static float Step => speed_scale_cube * World.Current.Clock.DeltaTime;
}

public static class ui_motion
{
    /// <summary>Gives a thing a push up and to the right.</summary>
    public static void xy_motion_call(SceneObject thing) => thing.Position += new Vector2(40, 40);
}
