/*
 * Animates its object's scale: OnStart sets the resting size, and PulseTwice, which Update also
 * calls on the D key, starts a coroutine that changes the scale frame by frame.
 */
namespace Tarnvik.Football;

/// <summary>Makes a chest's image pulse twice when the player has too few gems to open the chest.</summary>
public sealed class sandughMotion1 : Component, IUpdate
{
    private const float speed_scale_cube = 1, MinScale = 0.4f, RestingScale = 0.6f;

    protected override void OnStart() => Object.Scale = new Vector2(RestingScale);

    public void Update()
    {
        if (World.Current.Input.WasKeyPressed("D")) PulseTwice();
    }

    public void PulseTwice()
    {
        // A pulse that is still running must end first, or two coroutines would write Object.Scale
        // in the same frames.
        StopCoroutines();
        RunCoroutine(change_scale());
    }

    /// <summary>
    /// The step follows the frame time, so the speed doesn't depend on the frame rate. Size runs
    /// from 1 down to about 0.4, up to 0.6, then down and up once more.
    /// </summary>
    private IEnumerator change_scale()
    {
        var size = 1f;
        for (var beat = 0; beat < 2; beat++)
        {
            for (; size >= MinScale; Object.Scale = new Vector2(size -= ScaleStepPerFrame)) yield return null;
            for (; size <= RestingScale; Object.Scale = new Vector2(size += ScaleStepPerFrame)) yield return null;
        }
    }

    private static float ScaleStepPerFrame => speed_scale_cube * World.Current.Clock.DeltaTime;
}
