namespace Tarnvik.Feedback;

/// <summary>
/// An impact pushes the board down and aside, and it swings back. The board itself stays where it is: only while the game's
/// camera draws does it look from a little beside its place.
/// </summary>
internal sealed class BoardShake
{
    /// <summary>Cells. More would look like a mistake.</summary>
    private const float MaxOffsetCells = 0.13f;

    private static readonly Vector2 downRightDirection = Vector2.Normalize(new Vector2(0.32f, -1));

    private Camera? shakenCamera;
    private Func<bool>? isBoardShown;
    private Vector2? unshakenCameraPosition;
    private Vector2 direction;
    private float age, duration, amplitude;
    private long startFrameNumber = -1;

    /// <summary>How far the board seems to be pushed away now.</summary>
    public Vector2 CurrentOffset => duration > 0 ? direction * (amplitude * GetOffsetFactor(age / duration)) : default;

    /// <summary>Draws through this camera are shaken, when it shows the board.</summary>
    public void SetCamera(Camera? camera, Func<bool>? isBoardShown)
    {
        RestoreCamera();
        this.shakenCamera?.BeforeRender.Remove(MoveCamera);
        this.shakenCamera?.AfterRender.Remove(RestoreCamera);
        this.shakenCamera = camera;
        this.isBoardShown = isBoardShown;
        camera?.BeforeRender.Add(MoveCamera);
        camera?.AfterRender.Add(RestoreCamera);
    }

    /// <param name="force">In cells, before the kind of impact is considered.</param>
    public void Kick(float cellSize, float force, bool isCombo, JuiceImpactKind kind, bool fromLeft)
    {
        var kindFactor = isCombo ? 1.65f : kind switch { JuiceImpactKind.Flyer => 0.45f, JuiceImpactKind.Stripe => 0.7f, _ => 1 };
        var newAmplitude = cellSize * MathF.Min(kindFactor * force, MaxOffsetCells);
        var seconds = isCombo ? 0.38f : 0.3f;
        var frame = World.Current.Clock.FrameNumber;
        if (startFrameNumber == frame)
        {
            amplitude = MathF.Max(amplitude, newAmplitude);
            duration = MathF.Max(duration, seconds);
            return;
        }
        var remainingAmplitude = amplitude * DestructionJuiceTiming.Envelope(age, duration);
        if (duration > 0 && age < 0.075f && newAmplitude <= remainingAmplitude) return;
        amplitude = MathF.Max(remainingAmplitude, newAmplitude);
        duration = seconds;
        age = 0;
        startFrameNumber = frame;
        direction = fromLeft ? downRightDirection * new Vector2(-1, 1) : downRightDirection;
    }

    public void Advance(float seconds)
    {
        if (startFrameNumber != World.Current.Clock.FrameNumber) age += seconds;
        if (age >= duration) duration = amplitude = 0;
    }

    public void Stop()
    {
        RestoreCamera();
        age = 0;
        duration = 0;
        amplitude = 0;
        startFrameNumber = -1;
    }

    /// <summary>From 1 at once past the middle to the other side, and to rest.</summary>
    public static float GetOffsetFactor(float t) => t switch
    {
        < 0 or >= 1 => 0,
        < 0.1f => 1,
        < 0.36f => 1 - 1.45f * Interpolation.SmoothStep((t - 0.1f) / 0.26f),
        < 0.65f => -0.45f + 0.57f * Interpolation.SmoothStep((t - 0.36f) / 0.29f),
        _ => 0.12f - 0.12f * Interpolation.SmoothStep((t - 0.65f) / 0.35f),
    };

    private void MoveCamera()
    {
        var offset = CurrentOffset;
        if (unshakenCameraPosition != null || offset == default || World.Current.Clock.TimeScale <= 0 || !isBoardShown!()) return;
        unshakenCameraPosition = shakenCamera!.Object.Position;
        shakenCamera.Object.Position = unshakenCameraPosition.Value - offset;
    }

    private void RestoreCamera()
    {
        if (unshakenCameraPosition is { } position && shakenCamera.Exists()) shakenCamera.Object.Position = position;
        unshakenCameraPosition = null;
    }
}
