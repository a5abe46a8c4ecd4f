namespace Tarnvik.Feedback;

/// <summary>Shakes the board after an explosion by moving the camera, not the board itself.</summary>
internal sealed class BoardShake
{
    /// <summary>The maximum displacement of the board, in cells. A larger one would look like a glitch.</summary>
    private const float MaxOffsetInCells = 0.13f;

    private static readonly Vector2 downRightDirection = Vector2.Normalize(new Vector2(0.32f, -1));

    private Camera? shakenCamera;
    private Func<bool>? isBoardShown;
    private Vector2? unshakenCameraPosition;
    private Vector2 direction;
    private float age, duration, amplitude;
    private long startFrameNumber = -1;

    /// <summary>The board's current displacement on the screen, in world units.</summary>
    public Vector2 CurrentOffset => duration > 0 ? direction * (amplitude * GetAmplitudeFactor(age / duration)) : default;

    /// <summary>Sets the camera that moves to make the board shake. The camera only moves while <paramref name="isBoardShown"/> returns true.</summary>
    public void SetCamera(Camera? camera, Func<bool>? isBoardShown)
    {
        RestoreCamera();
        this.shakenCamera?.BeforeRender.Remove(ShakeCamera);
        this.shakenCamera?.AfterRender.Remove(RestoreCamera);
        this.shakenCamera = camera;
        this.isBoardShown = isBoardShown;
        camera?.BeforeRender.Add(ShakeCamera);
        camera?.AfterRender.Add(RestoreCamera);
    }

    /// <param name="force">The displacement of the board in cells, before it is adjusted to the kind of explosion.</param>
    public void Kick(float cellSize, float force, bool isCombo, JuiceImpactKind kind, bool fromLeft)
    {
        var kindFactor = isCombo ? 1.65f : kind switch { JuiceImpactKind.Flyer => 0.45f, JuiceImpactKind.Stripe => 0.7f, _ => 1 };
        var newAmplitude = cellSize * MathF.Min(kindFactor * force, MaxOffsetInCells);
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

    /// <summary>Returns the displacement relative to the amplitude. It starts at 1, swings back and forth, and ends at 0.</summary>
    public static float GetAmplitudeFactor(float progress) => progress switch
    {
        < 0 or >= 1 => 0,
        < 0.1f => 1,
        < 0.36f => 1 - 1.45f * Interpolation.SmoothStep((progress - 0.1f) / 0.26f),
        < 0.65f => -0.45f + 0.57f * Interpolation.SmoothStep((progress - 0.36f) / 0.29f),
        _ => 0.12f - 0.12f * Interpolation.SmoothStep((progress - 0.65f) / 0.35f),
    };

    private void ShakeCamera()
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
