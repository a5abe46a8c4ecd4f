/*
 * Plays the send-off of the button it is attached to, as one coroutine started with the component:
 * slide up, grow from nothing, fly to the end point while shrinking, then be destroyed.
 */
namespace Tarnvik.Football;

/// <summary>Makes the button of a trick card grow and fly to the kicker after the player has played the card.</summary>
internal sealed class send_option_defaii(Point endMotion) : Component
{
    private const float game1 = 860, speed_motion = 500, speed_scale = 6, yspeed = 1000, MaxScale = 1.3f;

    protected override void OnStart() => RunCoroutine(Sending_optionDefaii((Element)Object));

    private static float FrameSeconds => World.Current.Clock.DeltaTime;

    private IEnumerator Sending_optionDefaii(Element button)
    {
        // Y falls as the button rises, so one that starts at 860 or less skips this step.
        for (; button.Offset.Y > game1; button.Offset -= (0, speed_motion * FrameSeconds)) yield return null;
        for (button.Scale = Vector2.Zero; button.Scale.X <= MaxScale; button.Scale += new Vector2(speed_scale * FrameSeconds)) yield return null;
        var startPosition = button.Offset;
        Audio.Play("swish_1");
        // Duration follows distance to keep the speed constant: 500 units take 0.5 seconds.
        yield return button.Animate((endMotion - startPosition).Length / yspeed, progress =>
        {
            button.Offset = Point.Lerp(startPosition, endMotion, progress);
            button.Scale = new Vector2(float.Lerp(MaxScale, 0.4f, progress));
        });
        button.Destroy();
    }
}
