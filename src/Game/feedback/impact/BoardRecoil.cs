namespace Tarnvik.Feedback;

/// <summary>
/// An impact pushes the board down and aside, and it swings back. The board itself stays where it is: only while the game's
/// camera draws does it look from a little beside its place.
/// </summary>
internal sealed class BoardRecoil
{
    /// <summary>Cells. More would look like a mistake.</summary>
    private const float Most = 0.13f;

    private static readonly Vector2 downRight = Vector2.Normalize(new Vector2(0.32f, -1));

    private Camera? camera;
    private Func<bool>? applies;
    private Vector2? rest;
    private Vector2 direction;
    private float age, duration, amplitude;
    private long kickedFrame = -1;

    /// <summary>How far the board seems to be pushed away now.</summary>
    public Vector2 Offset => duration > 0 ? direction * (amplitude * Curve(age / duration)) : default;

    /// <summary>Draws through this camera are shaken, when it shows the board.</summary>
    public void Watch(Camera? camera, Func<bool>? applies)
    {
        Restore();
        this.camera?.BeforeRender.Remove(Shift);
        this.camera?.AfterRender.Remove(Restore);
        this.camera = camera;
        this.applies = applies;
        camera?.BeforeRender.Add(Shift);
        camera?.AfterRender.Add(Restore);
    }

    /// <param name="force">In cells, before the kind of impact is considered.</param>
    public void Kick(float cell, float force, bool combo, JuiceImpactKind kind, bool fromLeft)
    {
        var weight = combo ? 1.65f : kind switch { JuiceImpactKind.Flyer => 0.45f, JuiceImpactKind.Stripe => 0.7f, _ => 1 };
        var wanted = cell * MathF.Min(weight * force, Most);
        var seconds = combo ? 0.38f : 0.3f;
        var frame = World.Current.Clock.FrameNumber;
        if (kickedFrame == frame)
        {
            amplitude = MathF.Max(amplitude, wanted);
            duration = MathF.Max(duration, seconds);
            return;
        }
        var left = amplitude * DestructionJuiceTiming.Envelope(age, duration);
        if (duration > 0 && age < 0.075f && wanted <= left) return;
        amplitude = MathF.Max(left, wanted);
        duration = seconds;
        age = 0;
        kickedFrame = frame;
        direction = fromLeft ? downRight * new Vector2(-1, 1) : downRight;
    }

    public void Advance(float seconds)
    {
        if (kickedFrame != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= duration) duration = amplitude = 0;
    }

    public void Stop()
    {
        Restore();
        age = 0;
        duration = 0;
        amplitude = 0;
        kickedFrame = -1;
    }

    /// <summary>From 1 at once past the middle to the other side, and to rest.</summary>
    public static float Curve(float t) => t switch
    {
        < 0 or >= 1 => 0,
        < 0.1f => 1,
        < 0.36f => 1 - 1.45f * Ramp.Smooth((t - 0.1f) / 0.26f),
        < 0.65f => -0.45f + 0.57f * Ramp.Smooth((t - 0.36f) / 0.29f),
        _ => 0.12f - 0.12f * Ramp.Smooth((t - 0.65f) / 0.35f),
    };

    private void Shift()
    {
        var offset = Offset;
        if (rest != null || offset == default || World.Current.Clock.TimeScale <= 0 || !applies!()) return;
        rest = camera!.Object.Position;
        camera.Object.Position = rest.Value - offset;
    }

    private void Restore()
    {
        if (rest is { } place && camera.Exists()) camera.Object.Position = place;
        rest = null;
    }
}
