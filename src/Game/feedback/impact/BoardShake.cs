namespace Tarnvik.Feedback;

/// <summary>
/// An impact pushes the board down and aside, and it swings back. The board itself stays where it is: only while the game's
/// camera draws does it look from a little beside its place.
/// </summary>
internal sealed class BoardShake
{
    /// <summary>Cells. More would look like a mistake.</summary>
    private const float MaxOffsetCells = 0.13f;

    private static readonly Vector2 downRight = Vector2.Normalize(new Vector2(0.32f, -1));

    private Camera? camera;
    private Func<bool>? isBoardShown;
    private Vector2? cameraRestPosition;
    private Vector2 direction;
    private float age, duration, amplitude;
    private long startFrame = -1;

    /// <summary>How far the board seems to be pushed away now.</summary>
    public Vector2 Offset => duration > 0 ? direction * (amplitude * OffsetCurve(age / duration)) : default;

    /// <summary>Draws through this camera are shaken, when it shows the board.</summary>
    public void SetCamera(Camera? camera, Func<bool>? applies)
    {
        RestoreCamera();
        this.camera?.BeforeRender.Remove(MoveCamera);
        this.camera?.AfterRender.Remove(RestoreCamera);
        this.camera = camera;
        this.isBoardShown = applies;
        camera?.BeforeRender.Add(MoveCamera);
        camera?.AfterRender.Add(RestoreCamera);
    }

    /// <param name="force">In cells, before the kind of impact is considered.</param>
    public void Kick(float cell, float force, bool combo, JuiceImpactKind kind, bool fromLeft)
    {
        var weight = combo ? 1.65f : kind switch { JuiceImpactKind.Flyer => 0.45f, JuiceImpactKind.Stripe => 0.7f, _ => 1 };
        var wanted = cell * MathF.Min(weight * force, MaxOffsetCells);
        var seconds = combo ? 0.38f : 0.3f;
        var frame = World.Current.Clock.FrameNumber;
        if (startFrame == frame)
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
        startFrame = frame;
        direction = fromLeft ? downRight * new Vector2(-1, 1) : downRight;
    }

    public void Advance(float seconds)
    {
        if (startFrame != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= duration) duration = amplitude = 0;
    }

    public void Stop()
    {
        RestoreCamera();
        age = 0;
        duration = 0;
        amplitude = 0;
        startFrame = -1;
    }

    /// <summary>From 1 at once past the middle to the other side, and to rest.</summary>
    public static float OffsetCurve(float t) => t switch
    {
        < 0 or >= 1 => 0,
        < 0.1f => 1,
        < 0.36f => 1 - 1.45f * Interpolation.SmoothStep((t - 0.1f) / 0.26f),
        < 0.65f => -0.45f + 0.57f * Interpolation.SmoothStep((t - 0.36f) / 0.29f),
        _ => 0.12f - 0.12f * Interpolation.SmoothStep((t - 0.65f) / 0.35f),
    };

    private void MoveCamera()
    {
        var offset = Offset;
        if (cameraRestPosition != null || offset == default || World.Current.Clock.TimeScale <= 0 || !isBoardShown!()) return;
        cameraRestPosition = camera!.Object.Position;
        camera.Object.Position = cameraRestPosition.Value - offset;
    }

    private void RestoreCamera()
    {
        if (cameraRestPosition is { } place && camera.Exists()) camera.Object.Position = place;
        cameraRestPosition = null;
    }
}
