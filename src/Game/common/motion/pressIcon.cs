namespace Tarnvik.Common;

/// <summary>An icon that gives way when it is pressed, and returns to its size.</summary>
public sealed class pressIcon : Component
{
    private Vector2 Start_scale;
    private bool running;

    protected override void OnStart() => Start_scale = Object.Scale;

    public void change_scale()
    {
        if (!running) Run(Press());
    }

    private IEnumerator Press()
    {
        running = true;
        try
        {
            yield return IconPress.Play(Object, Start_scale, growsTo: 1);
        }
        finally
        {
            // Also when it is hidden in the middle.
            Object.Scale = Start_scale;
            running = false;
        }
    }
}
