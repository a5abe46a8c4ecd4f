namespace Tarnvik.Football;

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
