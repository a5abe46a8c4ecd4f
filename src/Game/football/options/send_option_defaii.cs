namespace Tarnvik.Football;

/// <summary>A trick that has been used rises, swells and flies at the kicker.</summary>
internal sealed class send_option_defaii(Point endMotion) : Component
{
    private const float game1 = 860, speed_motion = 500, speed_scale = 6, yspeed = 1000, Largest = 1.3f;

    protected override void OnStart() => Run(Sending_optionDefaii((Element)Object));

    private static float Passed => World.Current.Clock.DeltaTime;

    private IEnumerator Sending_optionDefaii(Element button)
    {
        for (; button.Offset.Y > game1; button.Offset -= (0, speed_motion * Passed)) yield return null;
        for (button.Scale = Vector2.Zero; button.Scale.X <= Largest; button.Scale += new Vector2(speed_scale * Passed)) yield return null;
        var from = button.Offset;
        Audio.Play("swish_1");
        yield return button.Animate((endMotion - from).Length / yspeed, share =>
        {
            button.Offset = Point.Lerp(from, endMotion, share);
            button.Scale = new Vector2(float.Lerp(Largest, 0.4f, share));
        });
        button.Destroy();
    }
}
